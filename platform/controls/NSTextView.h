#pragma once

#include "platform/desktop/NSView.h"

#include <memory>

namespace platform {

class NSFont;
class NSTextField;
class TextPeer;

/// A part of a text, in UTF-16 units.
struct NSRange {
    int location = 0;
    int length = 0;

    friend bool operator==(const NSRange&, const NSRange&) = default;
};

/// Edits the text of the field that has the keys. A window has a standard one; a field may bring its own.
class NSTextView : public NSView {
public:
    explicit NSTextView(const NSRect& frame = {});
    ~NSTextView() override;

    /// The field that is being edited; null when there is none, and in the desktop's own dialogs.
    NSTextField* editedField() const { return fField; }

    /// A field's editor leaves Return and Tab to the field.
    bool isFieldEditor() const { return fIsFieldEditor; }
    void setFieldEditor(bool isFieldEditor) { fIsFieldEditor = isFieldEditor; }
    // The field decides these.
    void setEditable(bool) { }
    void setSelectable(bool) { }

    NSRange selectedRange() const;
    /// A range beyond the text ends with it.
    void setSelectedRange(const NSRange& range);
    /// Whether an input method is composing a character.
    bool hasMarkedText() const;

    bool canUndo() const;
    void undo();
    /// What has been typed so far can't be undone any more.
    void forgetUndo();
    void cut();
    void copy();
    void paste();
    void deleteSelection();
    void selectAll();

    /// Sees every key before the text does.
    void keyDown(NSEvent* event) override;
    bool performKeyEquivalent(NSEvent* event) override;
    /// Return ends the editing of a field.
    virtual void insertNewline();
    void insertNewlineIgnoringFieldEditor();

    // Lines as they are laid out, in the text's own coordinates
    int numberOfLines() const;
    double defaultLineHeightForFont(NSFont* font) const;
    /// The line that holds the character at an index.
    NSRect lineFragmentRect(int index) const;

private:
    friend class NSWindow;

    void Begin(NSTextField* field, std::shared_ptr<TextPeer> text);
    void End();

    NSTextField* fField = nullptr;
    /// Null while nothing is edited.
    std::shared_ptr<TextPeer> fText;
    bool fIsFieldEditor = true;
};

} // namespace platform
