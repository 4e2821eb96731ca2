/*
 * Acts as the editor that a window lends to the field with the focus. Begin connects it to the
 * field and its text, End disconnects it, and in between the editing functions go straight to the
 * shared TextPeer. Without a text they do nothing or return empty results. Keys arrive in keyDown,
 * which offers commands to the field first, handles Return and Tab itself in a field editor, and
 * hands the rest back to the Qt widget.
 */
#include "platform/controls/NSTextView.h"

#include "platform/controls/NSTextField.h"
#include "platform/controls/TextPeer.h"
#include "platform/desktop/Desktop.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/NSWindow.h"
#include "platform/drawing/NSFont.h"

#include <QGuiApplication>
#include <QInputMethod>
#include <QTextLayout>
#include <QWidget>

#include <algorithm>
#include <optional>

namespace platform {

namespace {

constexpr uint16_t kTabKey = 48;

/// The command of an editing key. Empty for other keys, and in combination with the command key.
std::optional<NSTextCommand> CommandOf(const NSEvent& event)
{
    constexpr struct {
        uint16_t key;
        NSTextCommand command;
    } kCommands[] = {
        { 36, NSTextCommand::InsertNewline },
        { 76, NSTextCommand::InsertNewline },
        { kTabKey, NSTextCommand::InsertTab },
        { 53, NSTextCommand::CancelOperation },
        { 123, NSTextCommand::MoveLeft },
        { 124, NSTextCommand::MoveRight },
        { 125, NSTextCommand::MoveDown },
        { 126, NSTextCommand::MoveUp },
        { 51, NSTextCommand::DeleteBackward },
        { 117, NSTextCommand::DeleteForward },
    };
    if (event.modifierFlags() & NSCommandKeyMask)
        return {};
    // Has to come before the table, which ignores the shift key and would find InsertTab.
    if (event.keyCode() == kTabKey && event.modifierFlags() & NSShiftKeyMask)
        return NSTextCommand::InsertBacktab;
    for (const auto& each : kCommands) {
        if (each.key == event.keyCode())
            return each.command;
    }
    return {};
}

/// F1 to F35, which type nothing.
bool IsFunctionKey(const NSEvent& event)
{
    constexpr char16_t kF1 = 0xF704;
    constexpr char16_t kF35 = 0xF726;
    const std::u16string& typed = event.charactersIgnoringModifiers();
    return !typed.empty() && typed[0] >= kF1 && typed[0] <= kF35;
}

} // namespace

NSTextView::NSTextView(const NSRect& frame)
    : NSView(frame)
{
}

NSTextView::~NSTextView() = default;

// The field isn't retained, so End has to be called before it goes away. The text is shared and
// can outlive the field.
void NSTextView::Begin(NSTextField* field, std::shared_ptr<TextPeer> text)
{
    fField = field;
    fText = std::move(text);
}

void NSTextView::End()
{
    fField = nullptr;
    fText = nullptr;
}

NSRange NSTextView::selectedRange() const
{
    return fText ? fText->Selection() : NSRange();
}

void NSTextView::setSelectedRange(const NSRange& range)
{
    if (!fText)
        return;
    const int end = int(fText->Text().size());
    const int start = std::clamp(range.location, 0, end);
    // In a text of 5 units, { 3, 10 } becomes { 3, 2 } and { 9, 1 } becomes { 5, 0 }. Limiting the
    // length to what remains after the start also avoids an overflow for the huge length from
    // selectAll.
    fText->Select(start, std::clamp(range.length, 0, end - start));
}

bool NSTextView::hasMarkedText() const
{
    return fText && fText->IsComposing();
}

void NSTextView::unmarkText()
{
    if (hasMarkedText())
        QGuiApplication::inputMethod()->commit();
}

bool NSTextView::canUndo() const
{
    return fText && fText->CanUndo();
}

void NSTextView::undo()
{
    if (fText)
        fText->Undo();
}

void NSTextView::forgetUndo()
{
    // This would interrupt an input method that is composing.
    if (fText && !hasMarkedText())
        fText->ForgetUndo();
}

void NSTextView::cut()
{
    if (fText)
        fText->Cut();
}

void NSTextView::copy()
{
    if (fText)
        fText->Copy();
}

void NSTextView::paste()
{
    if (fText)
        fText->Paste();
}

void NSTextView::deleteSelection()
{
    // A selection implies that there is a text, so fText needs no check of its own. Inserting
    // nothing replaces the selection.
    if (selectedRange().length > 0)
        fText->Insert({});
}

void NSTextView::selectAll()
{
    setSelectedRange({ 0, std::numeric_limits<int>::max() });
}

void NSTextView::keyDown(NSEvent* event)
{
    // The field may be destroyed meanwhile.
    const std::shared_ptr<TextPeer> text = fText;
    // While composing, keys such as Return and the arrows belong to the input method. Without a
    // field, there is nobody to ask about commands.
    if (hasMarkedText() || !fField) {
        event->HandBack();
        return;
    }
    const auto command = CommandOf(*event);
    if (command && fField->doCommandBySelector(this, *command))
        return;
    // The command may have ended the editing even though the field didn't handle it.
    if (!fField)
        return;

    const bool isTab = command == NSTextCommand::InsertTab || command == NSTextCommand::InsertBacktab;
    if (command == NSTextCommand::InsertNewline)
        insertNewline();
    else if (isTab && fIsFieldEditor)
        fField->window()->SelectNextField(command == NSTextCommand::InsertBacktab);
    else {
        // Determined before the key is handed back, since that can end the editing and clear
        // fField. Keys the widget doesn't use move on to the views only if they couldn't have been
        // typing: in a read-only field, for Cancel, and for function keys.
        const bool mayPassOn
            = !fField->isEditable() || command == NSTextCommand::CancelOperation || IsFunctionKey(*event);
        if (!event->HandBack() && mayPassOn && fField)
            fField->NSView::keyDown(event);
    }
}

bool NSTextView::performKeyEquivalent(NSEvent*)
{
    return false;
}

void NSTextView::insertNewline()
{
    if (!fIsFieldEditor || !fField)
        return insertNewlineIgnoringFieldEditor();
    // The calls below may end the editing and clear fField, or release the field, so both the
    // pointer and the object are kept.
    NSTextField* const field = fField;
    const Kept kept(field);
    if (field->textShouldEndEditing()) {
        // Selected before the action runs, so the action can still choose another selection. If
        // the editing has ended by now, this does nothing.
        selectAll();
        field->sendAction();
    }
}

void NSTextView::insertNewlineIgnoringFieldEditor()
{
    if (fText)
        fText->Insert(u"\n");
}

int NSTextView::numberOfLines() const
{
    return fText ? fText->LineCount() : 0;
}

double NSTextView::defaultLineHeightForFont(NSFont* font) const
{
    // Lines are taller than the font's own line height, since they are aligned to whole pixels.
    QTextLayout layout("x", font->Font());
    layout.beginLayout();
    const QTextLine line = layout.createLine();
    layout.endLayout();
    return line.height();
}

NSRect NSTextView::lineFragmentRect(int index) const
{
    return fText ? fText->LineRect(index) : NSRect();
}

} // namespace platform
