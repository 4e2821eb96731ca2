#pragma once

#include "platform/controls/NSControl.h"
#include "platform/drawing/NSAttributedString.h"

#include <memory>

namespace platform {

class NSColor;
class NSTextView;
class TextPeer;

/// What a key does in a text unless the field takes it.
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

/// A text that the user can edit, or only copy from, or only see. Its action comes with Return. Texts are
/// UTF-8; setting one tells nobody.
class NSTextField : public NSControl {
public:
    explicit NSTextField(const NSRect& frame = {});
    ~NSTextField() override;

    std::string stringValue() const;
    void setStringValue(const std::string& text);
    /// Shown as it is styled, while the field is neither editable nor selectable.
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
    /// One line that moves with the caret, instead of several that wrap.
    void setScrollable(bool scrollable);
    /// Beside several lines. Without it they move with the caret.
    void setHasVerticalScroller(bool has);

    /// The editor while the field is being edited, null otherwise.
    NSTextView* currentEditor() const;
    /// Takes over what the editor holds.
    void validateEditing() { }

    /// Follows every change by the user.
    virtual void textDidChange() { }
    /// False keeps out what an input method has composed, and the text as it was before.
    virtual bool shouldInsertText(const std::string& /*text*/) { return true; }
    /// Whether a double click selects the whole text.
    virtual bool isOneWord() const { return false; }
    /// False keeps the keys in the field.
    virtual bool textShouldEndEditing() { return true; }
    /// Answers true for a command that the field takes itself.
    virtual bool doCommandBySelector(NSTextView*, NSTextCommand) { return false; }
    /// The editor that the field wants; null for the window's standard one.
    virtual NSTextView* _fieldEditor() { return nullptr; }

    /// Brings the caret into view in a field of several lines.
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

/// Shows a dot for each character, and gives none of them away.
class NSSecureTextField : public NSTextField {
public:
    explicit NSSecureTextField(const NSRect& frame = {})
        : NSTextField(frame, Secrecy::Secret)
    {
    }
};

} // namespace platform
