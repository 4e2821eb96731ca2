/*
 * Combines a Qt text widget, reached through TextPeer, with a field that keeps all settings
 * itself. The setters store a value and pass it to the widget, so MakeText can build a different
 * widget at any time and apply everything again. A selectable field is displayed by the widget;
 * otherwise the widget is hidden and drawRect paints the text, but the widget still holds the
 * string. Before the widget is hidden, disabled or replaced, the window has to forget the field as
 * its responder.
 */
#include "platform/controls/NSTextField.h"

#include "platform/controls/TextPeer.h"
#include "platform/desktop/Desktop.h"
#include "platform/desktop/NSWindow.h"
#include "platform/drawing/Canvas.h"
#include "platform/drawing/CGContext.h"
#include "platform/drawing/NSColor.h"
#include "platform/drawing/NSFont.h"
#include "platform/drawing/NSGraphicsContext.h"

#include <QApplication>
#include <QPalette>
#include <QWidget>

#include <algorithm>
#include <utility>

namespace platform {

namespace {

/// Between the edge and a text that can't be selected.
constexpr double kTextMargin = 6;

} // namespace

NSTextField::NSTextField(const NSRect& frame)
    : NSTextField(frame, Secrecy::Open)
{
}

NSTextField::NSTextField(const NSRect& frame, Secrecy secrecy)
    : NSControl(frame)
    , fSecrecy(secrecy)
{
    MakeText();
}

NSTextField::~NSTextField()
{
    for (NSObject* each : std::initializer_list<NSObject*>{ fAttributedText, fTextColor, fBackgroundColor }) {
        if (each)
            each->release();
    }
}

// Replaces the widget and carries over the text, which is empty on the first call from the
// constructor. The selection and the undo history are lost.
void NSTextField::MakeText()
{
    const std::u16string text = fText ? fText->Text() : std::u16string();
    const TextPeer::Callbacks callbacks{
        .changed =
            [this] {
                // The overridable functions may release the field while its callback is still
                // running.
                const Kept kept(this);
                Guarded([this] { textDidChange(); });
            },
        .accepts =
            [this](const std::string& composed) {
                const Kept kept(this);
                // Remains false, and so rejects the text, if no answer is assigned.
                bool answer = false;
                Guarded([&] { answer = shouldInsertText(composed); });
                return answer;
            },
        .isOneWord = [this] { return isOneWord(); },
    };
    // Secret text is always a single line, even if the field isn't scrollable, because only a line
    // can hide its characters.
    if (fIsScrollable || fSecrecy == Secrecy::Secret)
        fText = TextPeer::MakeLine(Widget(), fSecrecy == Secrecy::Secret, callbacks);
    else
        fText = TextPeer::MakePage(Widget(), callbacks);
    fText->SetText(text);
    fText->SetReadOnly(!fIsEditable);
    fText->SetFramed(fIsBezeled || fIsBordered);
    fText->SetAlignment(ToQt(fAlignment));
    fText->SetScroller(fHasScroller);
    if (font())
        fText->Widget()->setFont(font()->Font());
    fText->Widget()->setEnabled(isEnabled());
    ShowColors();
    geometryChanged();
    // Hidden widgets leave the display to drawRect.
    fText->Widget()->setVisible(fIsSelectable);
}

std::string NSTextField::stringValue() const
{
    return QString::fromStdU16String(fText->Text()).toStdString();
}

void NSTextField::setStringValue(const std::string& text)
{
    // Dropped first, since drawRect would prefer the old styled text to the new string. Passing
    // null leaves the widget's text alone, so that is set next.
    setAttributedStringValue(nullptr);
    fText->SetText(QString::fromStdString(text).toStdU16String());
    setNeedsDisplay(true);
}

void NSTextField::setAttributedStringValue(NSAttributedString* text)
{
    Hold(fAttributedText, text);
    // The widget gets the plain characters, so stringValue matches what is drawn.
    if (text)
        fText->SetText(text->string());
    setNeedsDisplay(true);
}

void NSTextField::setEditable(bool editable)
{
    fIsEditable = editable;
    fText->SetReadOnly(!editable);
    // Editable text has to be selectable, but the reverse isn't true: after setEditable(false),
    // the text can still be selected and copied until setSelectable(false).
    if (editable)
        setSelectable(true);
}

void NSTextField::setSelectable(bool selectable)
{
    if (!selectable && window())
        window()->ForgetResponder(*this);
    fIsSelectable = selectable;
    fText->Widget()->setVisible(selectable);
    setNeedsDisplay(true);
}

void NSTextField::setFont(NSFont* font)
{
    NSControl::setFont(font);
    // With null, the widget keeps its previous font.
    if (font)
        fText->Widget()->setFont(font->Font());
}

void NSTextField::setEnabled(bool enabled)
{
    if (!enabled && window())
        window()->ForgetResponder(*this);
    NSControl::setEnabled(enabled);
    fText->Widget()->setEnabled(enabled);
}

void NSTextField::setTextColor(NSColor* color)
{
    Hold(fTextColor, color);
    ShowColors();
}

void NSTextField::setBackgroundColor(NSColor* color)
{
    Hold(fBackgroundColor, color);
    ShowColors();
}

void NSTextField::setDrawsBackground(bool draws)
{
    fDrawsBackground = draws;
    ShowColors();
}

void NSTextField::ShowColors()
{
    // Starts from the default palette each time, so a color that has been set to null falls back
    // to the application's. A background that isn't drawn takes precedence over its color.
    QPalette palette;
    if (fTextColor)
        palette.setColor(QPalette::Text, ToQt(*fTextColor));
    if (!fDrawsBackground)
        palette.setColor(QPalette::Base, Qt::transparent);
    else if (fBackgroundColor)
        palette.setColor(QPalette::Base, ToQt(*fBackgroundColor));
    // While something else has the focus, long texts keep their selection, but in grey.
    palette.setColor(QPalette::Inactive, QPalette::Highlight,
        QApplication::palette().color(QPalette::Disabled, QPalette::Highlight));
    fText->Widget()->setPalette(palette);
    setNeedsDisplay(true);
}

void NSTextField::setBezeled(bool bezeled)
{
    fIsBezeled = bezeled;
    // Either flag is enough for a frame, so removing the bezel of a bordered field changes nothing
    // visible.
    fText->SetFramed(fIsBezeled || fIsBordered);
}

void NSTextField::setBordered(bool bordered)
{
    fIsBordered = bordered;
    fText->SetFramed(fIsBezeled || fIsBordered);
}

void NSTextField::setAlignment(NSTextAlignment alignment)
{
    fAlignment = alignment;
    fText->SetAlignment(ToQt(alignment));
    setNeedsDisplay(true);
}

void NSTextField::setScrollable(bool scrollable)
{
    if (scrollable == fIsScrollable)
        return;
    fIsScrollable = scrollable;
    // The editor shares the old widget's peer and would go on editing it.
    if (window())
        window()->ForgetResponder(*this);
    MakeText();
}

void NSTextField::setHasVerticalScroller(bool has)
{
    fHasScroller = has;
    fText->SetScroller(has);
}

NSTextView* NSTextField::currentEditor() const
{
    const NSWindow* window = this->window();
    NSTextView* const editor = window ? window->CurrentEditor() : nullptr;
    // The window's editor may be busy with another field.
    return editor && editor->editedField() == this ? editor : nullptr;
}

void NSTextField::scrollRectToVisible(const NSRect&)
{
    // The rectangle is ignored; the widget scrolls to its own caret.
    fText->ShowCaret();
}

void NSTextField::geometryChanged()
{
    fText->Widget()->setGeometry(Widget()->rect());
}

void NSTextField::drawRect(const NSRect&)
{
    if (fIsSelectable)
        return;
    if (fDrawsBackground && fBackgroundColor) {
        fBackgroundColor->setFill();
        CGContextFillRect(NSGraphicsContext::currentContext()->graphicsPort(), bounds());
    }
    NSAttributedString* text = fAttributedText;
    // Retained so that the release at the end is right for both the stored text and the temporary
    // one.
    if (text)
        text->retain();
    else {
        text = new NSAttributedString(stringValue(), font());
        text->setAlignment(fAlignment);
        text->setForegroundColor(fTextColor);
    }
    const NSSize size = bounds().size;
    const NSSize used
        = text->boundingRectWithSize({ size.width, 0 }, NSStringDrawingUsesLineFragmentOrigin).size;
    // Centers the text horizontally only while that needs less than the margin. In a width of 100,
    // a text of 92 starts at 4 and one of 50 at 6; a text that is too wide starts at 0.
    // Vertically, it is centered, or starts at the top if it is too tall.
    const double x = std::clamp((size.width - used.width) / 2, 0.0, kTextMargin);
    const double y = std::max(0.0, (size.height - used.height) / 2);
    text->drawWithRect(
        { { x, y }, { size.width - 2 * x, size.height - y } }, NSStringDrawingUsesLineFragmentOrigin);
    text->release();
}

} // namespace platform
