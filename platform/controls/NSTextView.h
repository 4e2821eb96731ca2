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

/// Edits the text of the focused field. Each window has a standard editor, but fields can provide their own.
class NSTextView : public NSView {
public:
    explicit NSTextView(const NSRect& frame = {});
    ~NSTextView() override;

    /// The field that is being edited. Null if there is none, and in Qt's own dialogs.
    NSTextField* editedField() const { return fField; }

    /// In a field editor, Return and Tab aren't inserted into the text.
    bool isFieldEditor() const { return fIsFieldEditor; }
    void setFieldEditor(bool isFieldEditor) { fIsFieldEditor = isFieldEditor; }
    // Have no effect, since these depend on the field.
    void setEditable(bool) { }
    void setSelectable(bool) { }

    NSRange selectedRange() const;
    /// The range is limited to the text.
    void setSelectedRange(const NSRange& range);
    /// Whether an input method is composing a character.
    bool hasMarkedText() const;
    /// Inserts the text that is being composed as it is.
    void unmarkText();

    bool canUndo() const;
    void undo();
    /// Makes previous changes impossible to undo.
    void forgetUndo();
    void cut();
    void copy();
    void paste();
    void deleteSelection();
    void selectAll();

    /// Receives every key before the text does.
    void keyDown(NSEvent* event) override;
    bool performKeyEquivalent(NSEvent* event) override;
    /// In a field editor, runs the field's action instead.
    virtual void insertNewline();
    void insertNewlineIgnoringFieldEditor();

    // The lines as laid out, in the text's coordinates
    int numberOfLines() const;
    double defaultLineHeightForFont(NSFont* font) const;
    /// The line that contains the character at an index.
    NSRect lineFragmentRect(int index) const;

private:
    friend class NSWindow;

    void Begin(NSTextField* field, std::shared_ptr<TextPeer> text);
    void End();

    NSTextField* fField = nullptr;
    /// Null while nothing is being edited.
    std::shared_ptr<TextPeer> fText;
    bool fIsFieldEditor = true;
};

} // namespace platform
