#pragma once

#include "platform/controls/NSControl.h"
#include "platform/drawing/NSAttributedString.h"

namespace platform {

class NSColor;
class NSTextView;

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
    NSAttributedString* attributedStringValue() const { return fAttributedText; }

    bool isEditable() const { return fIsEditable; }
    void setEditable(bool editable);
    bool isSelectable() const { return fIsSelectable; }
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

    /// The editor while the field is being edited, null otherwise.
    NSTextView* currentEditor() const;
    /// Takes over what the editor holds.
    void validateEditing() { }

    /// Follows every change by the user.
    virtual void textDidChange() { }
    /// False keeps the keys in the field.
    virtual bool textShouldEndEditing() { return true; }
    /// Answers true for a command that the field takes itself.
    virtual bool doCommandBySelector(NSTextView*, NSTextCommand) { return false; }
    /// The editor that the field wants; null for the window's standard one.
    virtual NSTextView* _fieldEditor() { return nullptr; }

    bool acceptsFirstResponder() const override { return fIsSelectable && isEnabled(); }
    void drawRect(const NSRect& rect) override;

private:
    NSAttributedString* fAttributedText = nullptr;
    NSColor* fTextColor = nullptr;
    NSColor* fBackgroundColor = nullptr;
    NSTextAlignment fAlignment = NSTextAlignment::Natural;
    bool fIsEditable = true;
    bool fIsSelectable = true;
    bool fIsScrollable = true;
    bool fIsBezeled = true;
    bool fIsBordered = false;
    bool fDrawsBackground = true;
};

/// Shows a dot for each character, and gives none of them away.
class NSSecureTextField : public NSTextField {
public:
    explicit NSSecureTextField(const NSRect& frame = {});
};

} // namespace platform
