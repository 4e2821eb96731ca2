#pragma once

#include "platform/controls/NSTextView.h"

#include <functional>
#include <memory>
#include <string>

class QLineEdit;
class QWidget;

namespace platform {

/// The desktop's text widget behind a field, of one line or of several. Only the layer's own files include
/// this.
class TextPeer {
public:
    struct Callbacks {
        /// After every change by the user
        std::function<void()> changed;
        /// Whether the text takes what an input method has composed
        std::function<bool(const std::string&)> accepts;
        /// Whether a double click selects the whole text
        std::function<bool()> isOneWord;
    };
    static std::unique_ptr<TextPeer> MakeLine(QWidget* parent, bool isSecret, Callbacks callbacks);
    static std::unique_ptr<TextPeer> MakePage(QWidget* parent, Callbacks callbacks);
    /// For a text field in one of the desktop's own dialogs.
    static std::unique_ptr<TextPeer> Over(QLineEdit& line);

    /// The widget lives until the next turn of the loop: it may be calling.
    virtual ~TextPeer() = default;

    virtual QWidget* Widget() const = 0;
    virtual std::u16string Text() const = 0;
    virtual void SetText(const std::u16string& text) = 0;
    virtual void SetReadOnly(bool isReadOnly) = 0;
    virtual void SetFramed(bool isFramed) = 0;
    /// The desktop's flags.
    virtual void SetAlignment(int alignment) = 0;
    virtual void SetScroller(bool) { }

    virtual NSRange Selection() const = 0;
    virtual void Select(int start, int length) = 0;
    virtual void Insert(const std::u16string& text) = 0;
    virtual bool CanUndo() const = 0;
    virtual void Undo() = 0;
    virtual void ForgetUndo() = 0;
    virtual void Cut() = 0;
    virtual void Copy() = 0;
    virtual void Paste() = 0;
    virtual bool IsComposing() const = 0;

    virtual int LineCount() const { return 1; }
    virtual NSRect LineRect(int index) const = 0;
    virtual void ShowCaret() { }
};

} // namespace platform
