/*
 * Offers keys and clipboard shortcuts to the edited field before the native text handles them.
 * Without a field, the editor acts as a plain text view.
 */
#include "views/windows/CFieldEditor.h"

#include "app/CKeyboardMessage.h"
#include "app/DisposeLater.h"
#include "platform/desktop/NSEvent.h"
#include "views/ControlInterfaces.h"

namespace Teskar {

namespace {

bool IsCommand(const CKeyboardMessage& message, char32_t letter)
{
    return message.MatchesLetterCommand(letter, CKeyboardMod::kCommand, true, true);
}

} // namespace

CFieldEditor::CFieldEditor()
{
    // Makes Return and Tab end the editing instead of inserting characters.
    setFieldEditor(true);
    setEditable(true);
    setSelectable(true);
}

void CFieldEditor::keyDown(platform::NSEvent* event)
{
    const CEventScope scope;
    // While an input method is composing marked text, the keys belong to it, and the field must
    // not take them. Events without characters skip the field too.
    const bool isForField = fEdit && !hasMarkedText() && !event->charactersIgnoringModifiers().empty();
    if (!isForField || fEdit->HandleEditStringEvent(event) == kEventNotHandled)
        NSTextView::keyDown(event);
}

bool CFieldEditor::performKeyEquivalent(platform::NSEvent* event)
{
    if (!fEdit)
        return NSTextView::performKeyEquivalent(event);
    const CEventScope scope;
    const CKeyboardMessage message(event);
    if (IsCommand(message, U'x'))
        Guarded([this] { fEdit->DoCut(); });
    else if (IsCommand(message, U'c'))
        Guarded([this] { fEdit->DoCopy(); });
    else if (IsCommand(message, U'v'))
        Guarded([this] {
            // If pasting isn't possible, the shortcut is still used up, so the native text doesn't
            // paste on its own.
            if (fEdit->CanPaste())
                fEdit->DoPaste();
        });
    else if (IsCommand(message, U'a'))
        Guarded([this] { fEdit->SelectAll(); });
    else
        return NSTextView::performKeyEquivalent(event);
    return true;
}

void CFieldEditor::insertNewline()
{
    if (fEdit && fEdit->ShouldInsertNewLine())
        insertNewlineIgnoringFieldEditor();
    else
        NSTextView::insertNewline();
}

} // namespace Teskar
