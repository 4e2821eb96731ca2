/*
 * Checks how the process answers commands, menus, Apple events and changes of activation. Editor
 * supplies a History whose position runs from 0 to 2, so the effect of each undo command can be
 * read as a number. Commands and events from the platform are passed through the process to the
 * messenger with the focus, where local listeners record them. The tests that change the global
 * application hooks set them back afterwards.
 */
#include "TestProcess.h"

#include "app/AppHooks.h"
#include "app/CAppleEvent.h"
#include "app/CCommandMessage.h"
#include "app/CMenuMessage.h"
#include "app/CommandIds.h"
#include "app/CProcessDelegate.h"
#include "app/CTaskStack.h"
#include "platform/desktop/AppleEvents.h"

#include <gmock/gmock.h>

using namespace Teskar;
using namespace Teskar::test;
using testing::ElementsAre;

namespace {

/// An undo history that only counts the steps.
class History : public CTaskStack {
public:
    bool CanUndo() const override { return done > 0; }
    bool CanRedo() const override { return done < 2; }
    // The text is written only if the step is possible, because && skips Say otherwise.
    bool GetUndoText(CString& text) const override { return CanUndo() && Say("Undo", text); }
    bool GetRedoText(CString& text) const override { return CanRedo() && Say("Redo", text); }
    bool UndoIsNext() const override { return CanUndo(); }
    // Undo and Redo don't check the limits themselves, so the caller has to ask CanUndo or CanRedo
    // first.
    void Undo() override { --done; }
    void Redo() override { ++done; }
    // Goes one step back if it can, otherwise one step forward, so repeated calls from 1 give 0,
    // 1, 0.
    void UndoRedo() override { done += CanUndo() ? -1 : 1; }

    int done = 0;

private:
    static bool Say(const char* what, CString& text)
    {
        text = what;
        return true;
    }
};

struct Editor : TestProcess {
    std::unique_ptr<CTaskStack> MakeTaskStack() override { return std::make_unique<History>(); }
};

struct Item : CMenuItemLook {
    void SetEnabled(bool enabled) override { isEnabled = enabled; }
    void SetText(const CString& newText) override { text = newText; }

    bool isEnabled = false;
    CString text;
};

} // namespace

TEST(ProcessCommands, UndoAndRedoStepThroughTheHistory)
{
    Editor process;
    const auto command = [&](CItemID id) { return process.ReceiveCommand(CCommandMessage(id)); };
    EXPECT_FALSE(command(kCmnd_Redo)) << "there is no history yet";
    // The cast is valid because Editor makes a History. This call also creates it, which the
    // command above did not.
    auto& history = static_cast<History&>(*process.GetTaskStack());
    const struct {
        CItemID id;
        bool isHandled;
        int done;
    } steps[] = {
        { kCmnd_Undo, false, 0 },
        { kCmnd_Redo, true, 1 },
        { kCmnd_StepForward, true, 2 },
        { kCmnd_Redo, false, 2 },
        { kCmnd_UndoRedo, true, 1 },
        { kCmnd_StepBackward, true, 0 },
        { kCmnd_Copy, false, 0 },
    };
    for (const auto& step : steps) {
        EXPECT_EQ(command(step.id), step.isHandled);
        EXPECT_EQ(history.done, step.done);
    }
}

TEST(ProcessCommands, MenusShowWhatUndoWouldDo)
{
    Editor process;
    // The position is now 1 of 2, so undo and redo are both possible.
    process.GetTaskStack()->Redo();
    // Gives the item's text with "+" if it was enabled or "-" if not. It also checks that the
    // process handles a menu message exactly when it enables the item.
    const auto prepare = [&](CItemID id) {
        Item item;
        EXPECT_EQ(process.ReceiveMenu(CMenuMessage(id, &item, false)), item.isEnabled);
        return std::string(item.text.View()) + (item.isEnabled ? "+" : "-");
    };
    EXPECT_EQ(prepare(kCmnd_Undo), "Undo+");
    EXPECT_EQ(prepare(kCmnd_Redo), "Redo+");
    EXPECT_EQ(prepare(kCmnd_UndoRedo), "Undo+");
    // The step commands are enabled but keep the text that the menu already has.
    EXPECT_EQ(prepare(kCmnd_StepForward), "+");
    EXPECT_EQ(prepare(kCmnd_Save), "-");
    process.GetTaskStack()->Undo();
    EXPECT_EQ(prepare(kCmnd_Undo), "-");
    // At position 0 nothing can be undone, so the combined item offers redo.
    EXPECT_EQ(prepare(kCmnd_UndoRedo), "Redo+");

    AppHooks().isInModalState = [] { return true; };
    EXPECT_EQ(prepare(kCmnd_Redo), "-");
    // Without this reset, the modal state would still disable the item and hide whether Suspend
    // does so.
    AppHooks() = {};
    process.Suspend();
    EXPECT_EQ(prepare(kCmnd_Redo), "-");
}

TEST(ProcessCommands, FromThePlatformReachTheBullseye)
{
    // The process is the owner and is looked up in the constructor, so a process must exist before
    // a Listener is made.
    struct Listener : CExecutable {
        Listener()
            : CExecutable(CProcess::Get(), "listener", true, true, false, false)
        {
        }
        bool HandleCommand(const CCommandMessage& message) override
        {
            EXPECT_EQ(message.Sender(), CProcess::Get());
            commands.push_back(message.ID());
            return true;
        }
        bool HandleApple(const CAppleEventMessage& message) override
        {
            events.push_back(message.EventID());
            // The handler never reads the direct parameter of the event, so the event must report
            // that not all required parameters were fetched.
            hadAllParameters = message.Event()->GotRequiredParams();
            return true;
        }
        std::vector<CObjID> commands;
        std::vector<uint32_t> events;
        bool hadAllParameters = true;
    };
    TestProcess process;
    Listener listener;
    EXPECT_TRUE(listener.BecomeBullseye());
    EXPECT_TRUE(process.HandleHICommand({ 'cut ' }));
    // An unknown platform command is refused and never gets to the listener, which has just Cut in
    // its list.
    EXPECT_FALSE(process.HandleHICommand({ 'what' }));
    EXPECT_THAT(listener.commands, ElementsAre(kCmnd_Cut));

    process.InstallEventHooks();
    // The cast relies on InstallEventHooks having set the process's own delegate.
    auto* delegate = static_cast<CProcessDelegate*>(platform::NSApplication::sharedApplication()->delegate());
    platform::AppleEvent event{ 'aevt', 'odoc', { { '----', {} } } };
    platform::AppleEvent reply;
    delegate->handleAppleEvent(event, reply);
    EXPECT_THAT(listener.events, ElementsAre('odoc'));
    EXPECT_FALSE(listener.hadAllParameters);
}

TEST(CProcessActivation, NotifiesExecutablesInOrder)
{
    // Static, because the members of a local class can't use the automatic variables of the
    // function around it.
    static std::vector<std::string> steps;
    steps.clear();
    struct Document : CExecutable {
        Document()
            : CExecutable(CProcess::Get(), "document", true, true, false, false)
        {
        }
        void DoSuspend() override { steps.push_back("suspend"); }
        void DoResume(bool) override { steps.push_back("resume"); }
        void Bullseye_Activate() override { steps.push_back("focus"); }
    };
    TestProcess process;
    Document document;
    document.BecomeBullseye();
    // Taking the focus above has recorded "focus", which isn't part of the activation.
    steps.clear();
    AppHooks().closeAllPopups = [] { steps.push_back("popups"); };
    process.InstallEventHooks();
    platform::NSApplicationDelegate* delegate = platform::NSApplication::sharedApplication()->delegate();
    delegate->applicationDidBecomeActive();
    // An activation without an earlier resignation must do nothing.
    EXPECT_THAT(steps, ElementsAre()) << "the process is already in front";
    delegate->applicationDidResignActive();
    delegate->applicationDidBecomeActive();
    // Resigning closes the popups before it suspends the executables. Activation resumes them
    // first and then tells the focused one that it has the focus again.
    EXPECT_THAT(steps, ElementsAre("popups", "suspend", "resume", "focus"));
    AppHooks() = {};
}
