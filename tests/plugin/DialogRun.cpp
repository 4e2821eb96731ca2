#include "tests/plugin/DialogRun.h"

#include "app/CTimer.h"
#include "foundation/ScreenPoints.h"
#include "merge/PLumifuseUIPlugin.h"
#include "platform/Clock.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/TestSeam.h"
#include "platform/files/Resources.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <filesystem>

using Project::PDialog;
using Project::PLumifuseUIPlugin;

namespace {

uint16_t SampleOf(int photograph, int x, int width)
{
    const double light = std::exp2(10.0 * x / width - 6 - photograph);
    return uint16_t(std::lround(255 * std::pow(std::min(light, 1.0), 1 / 2.2)));
}

/// The plug-in's pictures, cursors and layouts
class CResources {
public:
    CResources()
        : fFile(
            platform::OpenResFile(std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path()
                / "Lumifuse.plugin/resources"))
    {
    }
    ~CResources() { platform::CloseResFile(fFile); }

private:
    int16_t fFile;
};

} // namespace

DialogRun::DialogRun(const DialogScene& scene)
    : TestRun(scene.photographs, scene.width, scene.height, 8,
        [=](int photograph, int, int x, int) { return SampleOf(photograph, x, scene.width); })
{
    platform::test::SetScreens({ scene.screen });
    parameters.playMode = host::kPlayWithDialog;
}

int16_t DialogRun::Run(const Script& script)
{
    const CResources resources;
    if (const int16_t prepared = Call(host::kPrepare))
        return prepared;
    struct Play {
        const Script& script;
        bool isPlayed = false;
    } play{ script };
    Teskar::CTimer timer(
        Teskar::CSystemTime(0.01),
        [](Teskar::CTimer& timer, const Teskar::CSystemTime&, const Teskar::CSystemTime&, void* data) {
            auto* const dialog = dynamic_cast<PDialog*>(PLumifuseUIPlugin::Get()->GetProjectDialog());
            if (!dialog || !dialog->IsVisible())
                return;
            timer.StopTicking();
            auto& play = *static_cast<Play*>(data);
            play.isPlayed = true;
            play.script(*dialog);
            if (!dialog->IsClosing())
                dialog->SetClosing(true);
        },
        &play, nullptr);
    timer.StartTicking();
    const int16_t started = Call(host::kStart);
    Call(host::kFinish);
    EXPECT_TRUE(play.isPlayed);
    return started;
}

void Serve()
{
    auto& application = *platform::NSApplication::sharedApplication();
    const platform::NSAutoreleasePool pool;
    while (platform::NSEvent* event = application.nextEventMatchingMask(platform::NSAnyEventMask,
               platform::GetCurrentEventTime() + 0.02, platform::NSRunLoopMode::Default, true))
        application.sendEvent(event);
}

platform::NSPoint PlaceIn(const Teskar::CView& pane, double x, double y)
{
    const Teskar::CRectL& view = pane.GetView();
    Teskar::CPointL place(view.left + int32_t(view.Width() * x), view.top + int32_t(view.Height() * y));
    pane.LocalToGlobal(place);
    return Teskar::TranslateScreenCPointToCG(place);
}

void Click(const Teskar::CView& pane, double x, double y)
{
    platform::test::Click(PlaceIn(pane, x, y));
    Serve();
}

void Drag(const Teskar::CView& pane, double fromX, double fromY, double toX, double toY)
{
    platform::test::PressMouse(PlaceIn(pane, fromX, fromY));
    platform::test::MoveMouse(PlaceIn(pane, (fromX + toX) / 2, (fromY + toY) / 2));
    platform::test::MoveMouse(PlaceIn(pane, toX, toY));
    platform::test::ReleaseMouse(PlaceIn(pane, toX, toY));
    Serve();
}
