/*
 * Drives the plug-in through its host calls while a timer plays the user. The host call that shows
 * a window doesn't return until the window closes, so UserAt looks for the window from a timer,
 * runs the script on it and closes it if the script hasn't. DialogRun puts such a user around the
 * start call, and the free functions below serve scripts as keyboard and mouse.
 */
#include "tests/plugin/DialogRun.h"

#include "merge/PLumifuseUIPlugin.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/NSTimer.h"
#include "platform/desktop/TestSeam.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

using Project::PDialog;
using Project::PLumifuseUIPlugin;

namespace {

uint16_t SampleOf(int photograph, int x, int width)
{
    // Light doubles every tenth of the width and halves with each photograph. In photograph 1, the
    // middle has 2^(5 - 7) = 1/4, which the gamma curve below turns into 136. Light above 1 is
    // clipped.
    const double light = std::exp2(10.0 * x / width - 6 - photograph);
    return uint16_t(std::lround(255 * std::pow(std::min(light, 1.0), 1 / 2.2)));
}

} // namespace

UserAt::UserAt(Find find, Script script)
    : fFind(std::move(find))
    , fScript(std::move(script))
    , fTimer(platform::NSTimer::scheduledTimerWithTimeInterval(
          0.01, true, [this](platform::NSTimer*) { Look(); }))
{
}

UserAt::~UserAt()
{
    EXPECT_TRUE(fHasPlayed) << "the window never appeared";
    // The timer repeats and its callback uses this object, so it must stop before the object is
    // gone.
    fTimer->invalidate();
}

void UserAt::Look()
{
    Teskar::CWindow* const window = fHasPlayed ? nullptr : fFind();
    if (!window || !window->IsVisible())
        return;
    // Set before the script runs, because the script may serve events, and the timer would then
    // start it a second time.
    fHasPlayed = true;
    fScript(*window);
    // An open window would keep the host call from returning.
    if (!window->IsClosing())
        window->SetClosing(true);
}

DialogRun::DialogRun(const DialogScene& scene)
    : TestRun(scene.photographs, scene.width, scene.height, 8,
        [=](int photograph, int, int x, int) { return SampleOf(photograph, x, scene.width); })
{
    std::vector<platform::NSSize> screens = scene.otherScreens;
    // The screen on which the dialog opens must come first.
    screens.insert(screens.begin(), scene.screen);
    platform::test::SetScreens(screens);
    parameters.playMode = host::kPlayWithDialog;
}

int16_t DialogRun::Run(const Script& script)
{
    const PluginResources resources;
    // After a failed preparation there is nothing to start or finish.
    if (const int16_t prepared = Call(host::kPrepare)) {
        ADD_FAILURE() << "the dialog doesn't open: preparing it returned " << prepared;
        return prepared;
    }
    int16_t started;
    {
        // The search yields null until the dialog exists. The user lives only during the start
        // call, and its destructor reports a dialog that never appeared.
        const UserAt user([] { return dynamic_cast<PDialog*>(PLumifuseUIPlugin::Get()->GetProjectDialog()); },
            [&](Teskar::CWindow& window) { script(dynamic_cast<PDialog&>(window)); });
        started = Call(host::kStart);
    }
    Call(host::kFinish);
    return started;
}

void Type(std::u16string_view text)
{
    platform::test::Type(text);
    Teskar::test::Serve();
}

void Replace(const Teskar::CPane& field, std::u16string_view text)
{
    Teskar::test::Click(field, 0.2);
    Teskar::test::PressKey(Teskar::test::kCode_A, platform::NSCommandKeyMask);
    Type(text);
}

void ClickWithoutAlert(const Teskar::CPane& button)
{
    // An alert would use up this answer. If it can still be taken after the click, none appeared.
    platform::test::QueueAnswer({ .choice = 0, .paths = {} });
    Teskar::test::Click(button);
    EXPECT_TRUE(platform::test::TakeAnswer()) << "an alert appeared";
}
