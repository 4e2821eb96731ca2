/*
 * Draws push buttons, check boxes and radio buttons through the Qt style, and turns a mouse press
 * into a state change followed by the action. The setters store a value and request a redraw, and
 * drawRect later reads the stored values. While the mouse is held, the inherited tracking loop
 * reports positions, which switch the pressed look on and off. The window's setter for its default
 * button is here too, and keeps the flag that drawRect reads in step with the window's pointer.
 */
#include "platform/controls/NSButton.h"

#include "platform/desktop/Desktop.h"
#include "platform/desktop/NSWindow.h"
#include "platform/drawing/Canvas.h"
#include "platform/drawing/NSFont.h"
#include "platform/drawing/NSGraphicsContext.h"
#include "platform/drawing/ThemeStyle.h"

#include <QApplication>
#include <QFont>
#include <QPainter>
#include <QStyle>
#include <QStyleOption>

namespace platform {

NSButton::NSButton(const NSRect& frame)
    : NSControl(frame)
{
}

void NSButton::setButtonType(NSButtonType type)
{
    fType = type;
    setNeedsDisplay(true);
}

void NSButton::setObjectValue(int state)
{
    if (fState == state)
        return;
    fState = state;
    setNeedsDisplay(true);
}

void NSButton::SetPressed(bool isPressed)
{
    if (fIsPressed == isPressed)
        return;
    fIsPressed = isPressed;
    setNeedsDisplay(true);
}

void NSButton::drawRect(const NSRect&)
{
    PaintUpright(NSGraphicsContext::currentContext()->graphicsPort(), bounds(), [this](QPainter& painter) {
        // A push button is drawn as off whatever state is stored, so setObjectValue has no visible
        // effect on it.
        const ThemeButtonDrawInfo info{ ThemeStateOf(isEnabled(), true, fIsPressed),
            uint16_t(fType == NSButtonType::MomentaryPushIn ? NSOffState : fState) };
        QStyleOptionButton option;
        SetThemeState(option, bounds(), info);
        const QFont& font = FontToDraw()->Font();
        painter.setFont(font);
        option.fontMetrics = QFontMetrics(font);
        // Qt takes a single ampersand as the mark of a shortcut letter. "Cut & Paste" becomes "Cut
        // && Paste" here, which is displayed with one ampersand.
        option.text = QString::fromStdString(title()).replace('&', "&&");
        option.features.setFlag(QStyleOptionButton::DefaultButton, fIsDefault);
        const QStyle::ControlElement element = fType == NSButtonType::Switch ? QStyle::CE_CheckBox
            : fType == NSButtonType::Radio                                   ? QStyle::CE_RadioButton
                                                                             : QStyle::CE_PushButton;
        QApplication::style()->drawControl(element, &option, &painter);
    });
}

void NSButton::mouseDown(NSEvent*)
{
    if (!isEnabled())
        return;
    // Events handled during tracking, or the action, may release the button, and its members are
    // still used afterwards.
    const Kept kept(this);
    bool isInside = true;
    SetPressed(true);
    const bool isReleased = TrackMouse([&](const NSPoint& point) {
        isInside = NSPointInRect(point, bounds());
        SetPressed(isInside);
    });
    SetPressed(false);
    // The button may have been disabled or hidden while the loop was handling events, so the check
    // at the top isn't enough.
    if (isReleased && isInside && isEnabled() && !isHidden()) {
        // The state changes before the action runs, so the action reads the new one. A radio
        // button that is on stays on, and a mixed check box turns on.
        if (fType == NSButtonType::Radio)
            setObjectValue(NSOnState);
        else if (fType == NSButtonType::Switch)
            setObjectValue(fState == NSOnState ? NSOffState : NSOnState);
        sendAction();
    }
}

void NSWindow::setDefaultButtonCell(NSButton* button)
{
    // Without this return, passing the current button again would set its flag and then clear it
    // below.
    if (button == fDefaultButton)
        return;
    if (button) {
        button->retain();
        button->fIsDefault = true;
        button->setNeedsDisplay(true);
    }
    if (fDefaultButton) {
        fDefaultButton->fIsDefault = false;
        fDefaultButton->setNeedsDisplay(true);
        fDefaultButton->release();
    }
    fDefaultButton = button;
}

} // namespace platform
