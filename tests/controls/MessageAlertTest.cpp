/*
 * Plays the user of modal alerts and checks which answer comes back, whether the views find room,
 * and what the check box and the prompt return. An alert is handed to RunWith together with an
 * action that runs while RunAlert waits. The action has to end the alert, with a key, the window's
 * close button or Close, or the run would not finish. Typed text and check box state are read
 * after RunWith has returned.
 */
#include "TestControls.h"

#include "app/CommandIds.h"
#include "controls/CStaticText.h"
#include "controls/alerts/CMessageAlert.h"
#include "controls/buttons/CPushButton.h"
#include "controls/fields/CEditString.h"
#include "controls/menus/CMenu.h"
#include "views/ViewIds.h"

#include <gmock/gmock.h>

namespace Teskar {
namespace {

using namespace test;

const char* const kLong = "This message says what has happened, at such length that it needs several lines, "
                          "and then it goes on to say why that was to be expected, and what to do about it.";

/// Runs an alert, and calls `act` while it is open.
CObjID RunWith(
    ControlsProcess& process, CMessageAlert& alert, std::function<void()> act, bool* check = nullptr)
{
    CObjID result;
    Post([&] {
        // Queued from within the first call, so that it is still waiting when RunAlert starts to
        // serve the queue. Calling act directly here would play the user before the alert is open.
        Post([&] { act(); });
        result = alert.RunAlert(check);
    });
    // Has to run before the return, as the queued calls hold references to result and to the
    // parameters.
    process.RunQueue();
    return result;
}

/// Views must not overlap or extend beyond the window, and texts need their full height.
void ExpectAllToBeSeen(const CMessageAlert& alert)
{
    for (const CPane* pane : alert.Children()) {
        const CRectL frame = pane->GetEnclosureView();
        // Contains covers the left and top edges. The other two are compared with <=, so a view
        // that ends exactly at the window's edge passes.
        EXPECT_TRUE(alert.GetBounds().Contains(frame.TopLeft()) && frame.right <= alert.GetBounds().right
            && frame.bottom <= alert.GetBounds().bottom);
        EXPECT_TRUE(!dynamic_cast<const CStaticText*>(pane) || frame.Height() >= pane->GetDefaultSize().y);
        for (const CPane* other : alert.Children()) {
            CRectL common;
            EXPECT_TRUE(pane == other || !CRectL::_Intersect(frame, other->GetEnclosureView(), common));
        }
    }
}

} // namespace

// The extras are empty, so Return has to work without a default button being named here. Escape
// answers Cancel for OKCancel, and No for YesNo.
TEST(CMessageAlert, HandlesReturnAndEscape)
{
    ControlsProcess process;
    const struct {
        EAlertStyle style;
        uint16_t key;
        CObjID answer;
    } cases[] = {
        { EAlertStyle::OK, kCode_Return, kAlert_OK },
        { EAlertStyle::OKCancel, kCode_Escape, kAlert_Cancel },
        { EAlertStyle::YesNo, kCode_Escape, kAlert_No },
        { EAlertStyle::YesCancelAllNo, kCode_Return, kAlert_Yes },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(int(c.style));
        CMessageAlert alert(&process, c.style, EAlertIcon::Caution, "Message", {}, {}, {});
        EXPECT_EQ(RunWith(process, alert, [&] { PressKey(c.key); }), c.answer);
    }
}

// EAlertStyle::OK yields kID_NULL when it is closed. None of the expected answers is the default
// button kAlert_OK, so an alert that took closing for Return would fail.
TEST(CMessageAlert, TreatsTheCloseButtonAsEscape)
{
    ControlsProcess process;
    const struct {
        EAlertStyle style;
        CObjID answer;
    } cases[] = {
        { EAlertStyle::OK, kID_NULL },
        { EAlertStyle::OKCancel, kAlert_Cancel },
        { EAlertStyle::YesNo, kAlert_No },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(int(c.style));
        CMessageAlert alert(
            &process, c.style, EAlertIcon::Caution, "Message", {}, {}, { .defaultButton = kAlert_OK });
        EXPECT_EQ(
            RunWith(process, alert, [&] { platform::test::CloseWindow(*alert.GetOSWindow()); }), c.answer);
    }
}

TEST(CMessageAlert, FitsItsTextsAndButtons)
{
    ControlsProcess process;
    const struct {
        const char* what;
        EAlertStyle style;
        EAlertIcon icon;
        const char* message;
        const char* information;
        CAlertExtras extras;
    } cases[] = {
        { "little", EAlertStyle::OK, EAlertIcon::None, "Done.", "", {} },
        { "an icon", EAlertStyle::YesCancelNo, EAlertIcon::Stop, "Stop.", "", {} },
        { "long texts", EAlertStyle::SaveCancelNo, EAlertIcon::Caution, kLong, kLong, {} },
        { "all", EAlertStyle::YesCancelAllNo, EAlertIcon::Note, kLong, kLong,
            { .defaultButton = kAlert_OK, .hasCheckBox = true, .hasPrompt = true } },
        { "all in a row", EAlertStyle::YesCancelNo, EAlertIcon::Note, "Well?", "",
            { .defaultButton = kAlert_OK, .hasCheckBox = true, .isEvenSpaced = true } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        CMessageAlert alert(&process, c.style, c.icon, c.message, c.information, "Alert", c.extras);
        // Set before the run, so that the layout checked below has to make room for the long
        // labels.
        alert.SetButtonLabel(kAlert_OK, "A button with a long label");
        alert.SetButtonLabel(kAlert_Other, "Another button with a long label");
        RunWith(process, alert, [&] {
            Serve();
            ExpectAllToBeSeen(alert);
            EXPECT_EQ(alert.FindChild<CPushButton>(kAlert_OK)->Title().View(), "A button with a long label");
            alert.Close();
        });
    }
}

TEST(CMessageAlert, ReturnsTheCheckBoxAndTheTypedText)
{
    ControlsProcess process;
    CMessageAlert alert(&process, EAlertStyle::OKCancel, EAlertIcon::None, "Name?", {}, {},
        { .defaultButton = kAlert_OK, .hasCheckBox = true, .hasPrompt = true });
    alert.SetPromptText("old");
    // Goes in as the box's first state and comes out as its last. One click turns true into false,
    // so the flag has to be both read and written.
    bool isChecked = true;
    const CObjID answer = RunWith(
        process, alert,
        [&] {
            Serve();
            Click(*alert.FindChildPane(kAlert_DoNotShowAgain));
            CMenu edit(kMenu_Edit, 0);
            edit.Update();
            EXPECT_TRUE(edit.IsEnabled());
            // Has to replace the prompt's text: the result is "new" and not "oldnew", although
            // nothing is selected or deleted here first.
            platform::test::Type(u"new");
            Serve();
            PressKey(kCode_Return);
        },
        &isChecked);
    EXPECT_EQ(answer, kAlert_OK);
    EXPECT_EQ(alert.GetPromptText(), CString("new"));
    EXPECT_FALSE(isChecked);
}

} // namespace Teskar
