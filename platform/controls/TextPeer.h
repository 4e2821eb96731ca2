#pragma once

#include "platform/controls/NSTextView.h"

#include <functional>
#include <memory>
#include <string>

class QLineEdit;
class QWidget;

namespace platform {

/// The Qt widget of a text field, with a single line or several, for files in `platform/`. Don't include this
/// anywhere else.
class TextPeer {
public:
    struct Callbacks {
        /// Called after every change by the user
        std::function<void()> changed;
        /// Whether to accept text composed by an input method
        std::function<bool(const std::string&)> accepts;
        /// Whether a double click selects the whole text
        std::function<bool()> isOneWord;
    };
    static std::unique_ptr<TextPeer> MakeLine(QWidget* parent, bool isSecret, Callbacks callbacks);
    static std::unique_ptr<TextPeer> MakePage(QWidget* parent, Callbacks callbacks);
    /// For a text field in one of Qt's dialogs.
    static std::unique_ptr<TextPeer> Over(QLineEdit& line);

    /// The widget exists until the next iteration of the run loop, since it may be the caller.
    virtual ~TextPeer() = default;

    virtual QWidget* Widget() const = 0;
    virtual std::u16string Text() const = 0;
    virtual void SetText(const std::u16string& text) = 0;
    virtual void SetReadOnly(bool isReadOnly) = 0;
    virtual void SetFramed(bool isFramed) = 0;
    /// Takes Qt's flags.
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
