/*
 * Asks the user a question with up to three buttons and returns which one was chosen. An alert is
 * created with its texts and then run: the question is first recorded for tests, then answered by
 * a test if one has supplied an answer, by the cancelling result if there is no display, and
 * otherwise by a Qt message box. All three ways share the same return values and the same idea of
 * cancelling.
 */
#include "platform/controls/NSAlert.h"

#include "platform/controls/MenuPopup.h"
#include "platform/desktop/Desktop.h"
#include "platform/desktop/TestSeam.h"
#include "platform/drawing/Canvas.h"
#include "platform/drawing/IconServices.h"
#include "platform/drawing/NSGraphicsContext.h"
#include "platform/drawing/NSImage.h"

#include <QLabel>
#include <QMessageBox>
#include <QPushButton>

#include <cstdio>

namespace platform {

namespace {

constexpr int kIconSide = 64;

QPixmap IconOf(NSAlertStyle style)
{
    IconRef icon = GetIconRef(style == NSAlertStyle::Critical ? kAlertStopIcon
            : style == NSAlertStyle::Warning                  ? kAlertCautionIcon
                                                              : kAlertNoteIcon);
    auto* picture = new NSImage(kIconSide, kIconSide);
    picture->lockFocus();
    PlotIconRefInContext(NSGraphicsContext::currentContext()->graphicsPort(),
        { {}, { kIconSide, kIconSide } }, kAlignNone, kTransformNone, icon);
    // Drawing goes to the image only between `lockFocus` and here; its pixels are copied to a
    // pixmap before it is released.
    picture->unlockFocus();
    ReleaseIconRef(icon);
    const QPixmap pixmap = QPixmap::fromImage(QImageOf(*picture));
    picture->release();
    return pixmap;
}

} // namespace

NSAlert* NSAlert::alertWithMessageText(std::string message, std::string defaultButton,
    std::string alternateButton, std::string otherButton, std::string informativeText)
{
    auto* alert = new NSAlert;
    alert->fMessage = std::move(message);
    alert->fDefaultButton = std::move(defaultButton);
    alert->fAlternateButton = std::move(alternateButton);
    alert->fOtherButton = std::move(otherButton);
    alert->fInformativeText = std::move(informativeText);
    // The caller gets no reference of its own and must retain the alert to keep it beyond the
    // current pool.
    alert->autorelease();
    return alert;
}

int NSAlert::runModal()
{
    constexpr int kReturns[] = { NSAlertDefaultReturn, NSAlertAlternateReturn, NSAlertOtherReturn };
    // Dismissing the alert counts as the alternate button, or as the default one if that is the
    // only one of the two.
    const int cancelled = fAlternateButton.empty() ? NSAlertDefaultReturn : NSAlertAlternateReturn;

    test::SetLastQuestion(
        { fTitle, fMessage, fInformativeText, { fDefaultButton, fAlternateButton, fOtherButton } });
    // Choices 0, 1 and 2 stand for default, alternate and other; any other number, such as -1,
    // cancels.
    if (const auto answer = test::TakeAnswer())
        return answer->choice >= 0 && answer->choice < 3 ? kReturns[answer->choice] : cancelled;
    if (!HasDisplay()) {
        std::fprintf(stderr, "%s\n%s\n", fMessage.c_str(), fInformativeText.c_str());
        return cancelled;
    }
    return RunBox(cancelled);
}

int NSAlert::RunBox(int cancelled)
{
    QMessageBox box;
    // From the right: default, alternate, other.
    box.setStyleSheet("QDialogButtonBox { button-layout: 1 }");
    box.setWindowTitle(QString::fromStdString(fTitle));
    box.setIconPixmap(IconOf(fStyle));
    box.setText(QString::fromStdString(fMessage));
    box.setInformativeText(QString::fromStdString(fInformativeText));
    // Keeps Qt from interpreting characters such as `<` in the texts as markup. It has to follow
    // `setInformativeText`, which creates that label.
    for (QLabel* label : box.findChildren<QLabel*>())
        label->setTextFormat(Qt::PlainText);
    // Looks the label up by Qt's internal name; if it isn't found, the message just isn't bold.
    if (auto* const message = box.findChild<QLabel*>("qt_msgbox_label");
        message && !fInformativeText.empty()) {
        QFont font = message->font();
        font.setBold(true);
        message->setFont(font);
    }

    const auto add = [&box](const std::string& title, QMessageBox::ButtonRole role) {
        return title.empty() ? nullptr : box.addButton(MenuText(title), role);
    };
    QPushButton* const standard = add(fDefaultButton, QMessageBox::AcceptRole);
    QPushButton* const alternate = add(fAlternateButton, QMessageBox::RejectRole);
    QPushButton* const other = add(fOtherButton, QMessageBox::DestructiveRole);
    box.setDefaultButton(standard);
    // Escape presses the button that matches `cancelled`.
    box.setEscapeButton(alternate ? alternate : standard);

    RunDialog(box);
    const QAbstractButton* const clicked = box.clickedButton();
    // Null is tested first: a button without a title is null as well, so a missing `other` would
    // equal a missing click.
    return !clicked           ? cancelled
        : clicked == standard ? NSAlertDefaultReturn
        : clicked == other    ? NSAlertOtherReturn
                              : NSAlertAlternateReturn;
}

} // namespace platform
