#pragma once

#include "platform/controls/NSControl.h"
#include "platform/drawing/NSAttributedString.h"

#include <memory>

namespace platform {

class NSColor;
class NSTextView;
class TextPeer;

/// What a key does in a text, unless the field handles it itself.
enum class NSTextCommand {
    InsertNewline,
    InsertTab,
    InsertBacktab,
    CancelOperation,
    MoveLeft,
    MoveRight,
    MoveUp,
    MoveDown,
    DeleteBackward,
    DeleteForward,
};

/// A text that the user can edit, only copy, or only read. Return runs its action. Texts are UTF-8; setting
/// one doesn't notify anyone.
class NSTextField : public NSControl {
public:
    explicit NSTextField(const NSRect& frame = {});
    ~NSTextField() override;

    std::string stringValue() const;
    void setStringValue(const std::string& text);
    /// The style is only displayed while the field is neither editable nor selectable.
    void setAttributedStringValue(NSAttributedString* text);

    bool isEditable() const { return fIsEditable; }
    void setEditable(bool editable);
    void setSelectable(bool selectable);

    void setFont(NSFont* font) override;
    void setEnabled(bool enabled) override;
    void setTextColor(NSColor* color);
    void setBackgroundColor(NSColor* color);
    void setDrawsBackground(bool draws);
    void setBezeled(bool bezeled);
    void setBordered(bool bordered);
    void setAlignment(NSTextAlignment alignment);
    NSTextAlignment alignment() const { return fAlignment; }
    /// A single line that scrolls with the caret, instead of several lines that wrap.
    void setScrollable(bool scrollable);
    /// For texts with several lines. Without a scroller, they scroll with the caret.
    void setHasVerticalScroller(bool has);

    /// The editor while the field is being edited, null otherwise.
    NSTextView* currentEditor() const;

    /// Called after every change by the user.
    virtual void textDidChange() { }
    /// Return false to reject text composed by an input method, which leaves the previous text unchanged.
    virtual bool shouldInsertText(const std::string& /*text*/) { return true; }
    /// Whether a double click selects the whole text.
    virtual bool isOneWord() const { return false; }
    /// Return false to keep the keyboard focus in the field.
    virtual bool textShouldEndEditing() { return true; }
    /// Returns true if the field handles the command itself.
    virtual bool doCommandBySelector(NSTextView*, NSTextCommand) { return false; }
    /// The field's own editor, or null for the window's standard one.
    virtual NSTextView* _fieldEditor() { return nullptr; }

    /// Scrolls to the caret in a field with several lines.
    void scrollRectToVisible(const NSRect& rect);

    bool acceptsFirstResponder() const override { return fIsSelectable && isEnabled(); }
    void geometryChanged() override;
    void drawRect(const NSRect& rect) override;

protected:
    enum class Secrecy { Open, Secret };
    NSTextField(const NSRect& frame, Secrecy secrecy);

private:
    friend class NSWindow;

    void MakeText();
    void ShowColors();

    std::shared_ptr<TextPeer> fText;
    Secrecy fSecrecy;
    NSAttributedString* fAttributedText = nullptr;
    NSColor* fTextColor = nullptr;
    NSColor* fBackgroundColor = nullptr;
    NSTextAlignment fAlignment = NSTextAlignment::Natural;
    bool fIsEditable = true;
    bool fIsSelectable = true;
    bool fIsScrollable = true;
    bool fHasScroller = false;
    bool fIsBezeled = true;
    bool fIsBordered = false;
    bool fDrawsBackground = true;
};

/// Shows a dot for each character, and doesn't allow copying them.
class NSSecureTextField : public NSTextField {
public:
    explicit NSSecureTextField(const NSRect& frame = {})
        : NSTextField(frame, Secrecy::Secret)
    {
    }
};

} // namespace platform
