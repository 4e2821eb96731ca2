/*
 * Handles what reaches the process from its messenger chain and from the platform. Native
 * commands, key events and quit requests are turned into messages and sent to the bullseye; those
 * that nobody takes on the way can come back to the process's own handlers at the top of the
 * chain. Activation events drive Suspend and Resume, which keep fIsFront in step with the
 * application. Undo and redo work only once a task stack exists, as the handlers don't create one.
 */
#include "app/CProcess.h"

#include "app/AppHooks.h"
#include "app/CCommandMessage.h"
#include "app/CCursor.h"
#include "app/CGesture.h"
#include "app/CKeyboardMessage.h"
#include "app/CMenuMessage.h"
#include "app/CommandIds.h"
#include "app/CProcessDelegate.h"
#include "app/CTaskStack.h"
#include "platform/desktop/Processes.h"

#include <iterator>

namespace Teskar {

namespace {

struct NativeCommand {
    uint32_t id;
    const CItemID& command;
};

// An id takes four characters, hence the space that pads 'cut '.
const NativeCommand kNativeCommands[] = {
    { 'abou', kCmnd_About },
    { 'clea', kCmnd_Clear },
    { 'copy', kCmnd_Copy },
    { 'cut ', kCmnd_Cut },
    { 'past', kCmnd_Paste },
    { 'pref', kCmnd_Preferences },
    { 'quit', kCmnd_Quit },
    { 'redo', kCmnd_Redo },
    { 'sall', kCmnd_SelectAll },
    { 'undo', kCmnd_Undo },
};

/// Performs one of the undo commands, if there is something to undo or redo.
bool PerformTask(CTaskStack& tasks, CObjID command)
{
    const bool isUndo = command == kCmnd_Undo || command == kCmnd_StepBackward;
    const bool isRedo = command == kCmnd_Redo || command == kCmnd_StepForward;
    // A command whose direction has nothing to offer falls through to false, so HandleCommand
    // reports it as not handled.
    if (isUndo && tasks.CanUndo())
        tasks.Undo();
    else if (isRedo && tasks.CanRedo())
        tasks.Redo();
    else if (command == kCmnd_UndoRedo && (tasks.CanUndo() || tasks.CanRedo()))
        tasks.UndoRedo();
    else
        return false;
    return true;
}

/// Sets the text of an undo item. Returns false for other items, or if there is nothing to undo or redo.
bool PrepareTaskItem(const CTaskStack& tasks, const CMenuMessage& message)
{
    const CObjID item = message.ID();
    CString text;
    bool isPossible = false;
    // The combined item follows the next step: if that is an undo it takes the undo text,
    // otherwise this test fails and the next one takes the redo text.
    if (item == kCmnd_Undo || (item == kCmnd_UndoRedo && tasks.UndoIsNext()))
        isPossible = tasks.GetUndoText(text);
    else if (item == kCmnd_Redo || item == kCmnd_UndoRedo)
        isPossible = tasks.GetRedoText(text);
    else if (item == kCmnd_StepBackward)
        isPossible = tasks.CanUndo();
    else if (item == kCmnd_StepForward)
        isPossible = tasks.CanRedo();
    if (!isPossible)
        return false;
    message.Enable();
    // The step items leave the text empty and so keep their own.
    if (text.NotEmpty())
        message.SetText(text);
    return true;
}

} // namespace

bool CProcess::HandleCommand(const CCommandMessage& message)
{
    if (fTaskStack && PerformTask(*fTaskStack, message.ID()))
        return true;
    if (message.ID() != kCmnd_Quit)
        return false;
    // Quitting only marks executables as closing. The loop itself ends later, when LoopWillWait
    // finds that the run is over.
    if (CExecutable* running = CExecutable::GetRunning())
        running->SetAllClosing(true);
    else
        SetClosing(true);
    return true;
}

bool CProcess::HandleMenu(const CMenuMessage& message)
{
    return fTaskStack && IsFrontProcess() && !AppHooks().isInModalState()
        && PrepareTaskItem(*fTaskStack, message);
}

bool CProcess::HandleKeyboard(const CKeyboardMessage& message)
{
    return message.IsOK() && AppHooks().leaveFloater();
}

void CProcess::Bullseye_Changed()
{
    // Menu items are prepared by the chain, so a new bullseye can change which ones are enabled.
    UpdateMainMenuBar(EMenuUpdate::Menus);
}

// Only asks for the front. fIsFront changes when Resume runs, so a caller that depends on it has
// to use AwaitFront.
void CProcess::MakeFrontProcess(bool)
{
    platform::SetFrontProcess();
    AppHooks().raiseFrontWindow();
}

void CProcess::Suspend()
{
    // Keeps the calls to the base class paired with those in Resume. A second Suspend in a row
    // only forgets the mouse view.
    if (fIsFront) {
        CExecutable::Suspend();
        fIsFront = false;
    }
    AppHooks().forgetMouseView();
}

void CProcess::Resume(bool flag)
{
    if (fIsFront)
        return;
    // Set before the calls below, so that code they reach sees the process in front, and a nested
    // Resume returns at once.
    fIsFront = true;
    CExecutable::Resume(flag);
    ResumeActivate();
    UpdateMainMenuBar(EMenuUpdate::Menus);
}

void CProcess::ResumeActivate()
{
    CMessenger::Bullseye()->ActivateBullseye();
}

void CProcess::InstallEventHooks()
{
    // A second delegate would take the first for the host's, so repeated calls do nothing.
    if (!fDelegate)
        fDelegate = std::make_unique<CProcessDelegate>(*this);
}

void CProcess::RemoveEventHooks()
{
    // Destroying the delegate puts the host's back. Without a delegate this does nothing, so the
    // destructor can call it in any case.
    fDelegate.reset();
    ClearLastOSEvent();
}

bool CProcess::GestureSwipe(const CSwipeGesture& gesture)
{
    return AppHooks().deliverGesture(gesture);
}

bool CProcess::GestureRotate(const CRotateGesture& gesture)
{
    return AppHooks().deliverGesture(gesture);
}

bool CProcess::GestureMagnify(const CMagnifyGesture& gesture)
{
    return AppHooks().deliverGesture(gesture);
}

void CProcess::ChangeHelpText(const CString& text, CView* view)
{
    if (view)
        AppHooks().changeHelpText(text, view);
}

void CProcess::MouseEvent(const CMouseState&)
{
    // Behind another application, the cursor is left alone.
    if (IsFrontProcess())
        ArrowCursor()->Set();
    AppHooks().forgetMouseView();
}

bool CProcess::UpdateHICommand(const HICommand&, bool& enabled)
{
    enabled = false;
    return false;
}

bool CProcess::HandleHICommand(const HICommand& command)
{
    for (const NativeCommand& known : kNativeCommands) {
        // The first match decides: 'copy' is sent as kCmnd_Copy, and the bullseye's answer is
        // returned even if it is false.
        if (known.id == command.commandID)
            return CMessenger::Bullseye()->ReceiveCommand(CCommandMessage(this, known.command));
    }
    return false;
}

THandlerStatus CProcess::HandleAppActivated(THandlerInfo& info)
{
    const THandlerStatus status = HandleDefaultEvent(info);
    Resume(false);
    return status;
}

THandlerStatus CProcess::HandleAppDeactivated(THandlerInfo& info)
{
    // Popups are closed while the process still counts as being in front.
    AppHooks().closeAllPopups();
    Suspend();
    return HandleDefaultEvent(info);
}

THandlerStatus CProcess::HandleAppQuit(THandlerInfo&)
{
    // The answer is ignored: the event counts as handled even if a messenger keeps the command
    // from reaching HandleCommand.
    CMessenger::Bullseye()->ReceiveCommand(CCommandMessage(this, kCmnd_Quit));
    return kEventHandled;
}

THandlerStatus CProcess::HandleMouseMoved(THandlerInfo& info)
{
    if (fIsHoverEnabled)
        MouseEvent(CMouseState(info.event));
    return HandleDefaultEvent(info);
}

THandlerStatus CProcess::HandleRawKeyDown(THandlerInfo& info)
{
    const bool isHandled = CMessenger::Bullseye()->ReceiveKeyboard(CKeyboardMessage(info.event));
    // A key that nobody takes gets the default status, kEventNotHandled unless overridden. Repeats
    // and key releases also come here by default.
    return isHandled ? kEventHandled : HandleDefaultEvent(info);
}

} // namespace Teskar
