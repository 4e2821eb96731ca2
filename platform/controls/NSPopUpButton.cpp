/*
 * Shows a menu's selected title in a Qt combo box and opens the menu on a mouse press. The button
 * stores just an index into the menu, and looks the item up each time it draws. A choice is
 * selected first, then the item's action runs, and then the button's own.
 */
#include "platform/controls/NSPopUpButton.h"

#include "platform/controls/MenuPopup.h"
#include "platform/controls/NSMenu.h"
#include "platform/desktop/Desktop.h"
#include "platform/drawing/Canvas.h"
#include "platform/drawing/NSFont.h"
#include "platform/drawing/NSGraphicsContext.h"
#include "platform/drawing/ThemeStyle.h"

#include <QApplication>
#include <QPainter>
#include <QStyle>
#include <QStyleOption>

namespace platform {

NSPopUpButton::~NSPopUpButton()
{
    setMenu(nullptr);
}

void NSPopUpButton::setMenu(NSMenu* menu)
{
    Hold(fMenu, menu);
    setNeedsDisplay(true);
}

void NSPopUpButton::selectItemAtIndex(int index)
{
    // The index isn't checked against the menu, so it can be set before the menu is filled. While
    // it matches no item, the button is drawn without text.
    fSelectedIndex = index;
    setNeedsDisplay(true);
}

void NSPopUpButton::drawRect(const NSRect&)
{
    PaintUpright(NSGraphicsContext::currentContext()->graphicsPort(), bounds(), [this](QPainter& painter) {
        QStyleOptionComboBox option;
        SetThemeState(option, bounds(), { ThemeStateOf(isEnabled(), true, fIsPressed), 0 });
        const NSMenuItem* item = fMenu ? fMenu->itemAtIndex(fSelectedIndex) : nullptr;
        const QFont& font = FontToDraw()->Font();
        painter.setFont(font);
        option.fontMetrics = QFontMetrics(font);
        QStyle& style = *QApplication::style();
        const QRect field = style.subControlRect(QStyle::CC_ComboBox, &option, QStyle::SC_ComboBoxEditField);
        // Long titles lose their middle, so that the beginning and end stay readable within the
        // edit field.
        if (item)
            option.currentText = option.fontMetrics.elidedText(
                QString::fromStdString(item->title()), Qt::ElideMiddle, field.width());
        // The frame goes first, because the label is painted on top of it.
        style.drawComplexControl(QStyle::CC_ComboBox, &option, &painter);
        style.drawControl(QStyle::CE_ComboBoxLabel, &option, &painter);
    });
}

void NSPopUpButton::mouseDown(NSEvent*)
{
    if (!isEnabled() || !fMenu)
        return;
    const Kept kept(this);
    // The actions may give the button another menu, so the one that was opened is remembered and
    // kept until the end.
    NSMenu* const menu = fMenu;
    const Kept keptMenu(menu);
    // Not `mapToGlobal`, which is wrong if the window's corner is on a monitor with another scale.
    const QWidget& window = *Widget()->window();
    // This is the button's lower left corner on the screen. A button 20 points high at (30, 40) in
    // a window at (100, 200) gives (130, 260).
    const QPoint below
        = window.geometry().topLeft() + Widget()->mapTo(&window, QPoint(0, Widget()->height()));
    ShowPressed(true);
    const int chosen = ChooseFromMenu(*menu, below, fSelectedIndex, Widget()->width());
    ShowPressed(false);
    // A negative index means that nothing was chosen: the selection stays and no action runs.
    // Choosing the selected item again does run both actions.
    if (chosen >= 0) {
        selectItemAtIndex(chosen);
        // Either of these can refill the menu.
        Guarded([&] { menu->performActionForItemAtIndex(chosen); });
        sendAction();
    }
}

void NSPopUpButton::ShowPressed(bool isPressed)
{
    fIsPressed = isPressed;
    setNeedsDisplay(true);
}

} // namespace platform
