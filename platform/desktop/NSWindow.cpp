#include "platform/desktop/NSWindow.h"

#include "platform/desktop/Desktop.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSView.h"

#include <QApplication>
#include <QVBoxLayout>
#include <QWidget>

namespace platform {

NSWindow::NSWindow(const NSRect& contentRect, uint32_t styleMask)
    : fStyleMask(styleMask)
{
    static int lastNumber = 0;
    fNumber = ++lastNumber;

    auto& windows = NSApplication::sharedApplication()->fWindows;
    fWidget = new QWidget;
    windows.push_back(this);

    const NSRect& rect = contentRect;
    const NSPoint topLeft = FlipOnScreen({ rect.origin.x, rect.origin.y + rect.size.height });
    fWidget->setGeometry(int(topLeft.x), int(topLeft.y), int(rect.size.width), int(rect.size.height));
    auto* layout = new QVBoxLayout(fWidget);
    layout->setContentsMargins(0, 0, 0, 0);
}

NSWindow::~NSWindow()
{
    std::erase(NSApplication::sharedApplication()->fWindows, this);
    setContentView(nullptr);
    // One of its controls may be the one that ends the window.
    fWidget->hide();
    fWidget->deleteLater();
}

void NSWindow::setContentView(NSView* view)
{
    if (view) {
        view->retain();
        // In place at once: a click may be on its way already.
        fWidget->layout()->addWidget(view->Widget());
        view->Widget()->show();
        fWidget->layout()->activate();
    }
    if (fContentView) {
        fContentView->Widget()->setParent(nullptr);
        fContentView->release();
    }
    fContentView = view;
}

NSRect NSWindow::frame() const
{
    const QRect content = fWidget->geometry();
    const double height = content.bottom() + 1 - fWidget->frameGeometry().top();
    const NSPoint origin = FlipOnScreen({ double(content.left()), double(content.bottom() + 1) });
    return { origin, { double(content.width()), height } };
}

bool NSWindow::isVisible() const
{
    return fWidget->isVisible();
}

void NSWindow::makeKeyAndOrderFront()
{
    if (isVisible())
        fWidget->raise();
    else
        fWidget->show();
    makeKeyWindow();
}

void NSWindow::orderOut()
{
    fWidget->hide();
}

bool NSWindow::isKeyWindow() const
{
    return QApplication::activeWindow() == fWidget;
}

void NSWindow::makeKeyWindow()
{
    if (canBecomeKeyWindow())
        fWidget->activateWindow();
}

bool NSWindow::makeFirstResponder(NSView* view)
{
    QWidget* previous = fWidget->focusWidget();
    if (!view && previous)
        previous->clearFocus();
    if (!view || previous == view->Widget())
        return true;
    // First in place, then asked: the answer may come back here.
    view->Widget()->setFocus();
    if (view->becomeFirstResponder())
        return true;
    view->Widget()->clearFocus();
    return false;
}

void NSWindow::setStyleMask(uint32_t mask)
{
    fStyleMask = mask;
}

void NSWindow::setTitle(const std::string& title)
{
    fTitle = title;
    fWidget->setWindowTitle(QString::fromStdString(title));
}

void NSWindow::setFrame(const NSRect& frame, bool)
{
    const NSRect rect = contentRectForFrameRect(frame);
    const NSPoint topLeft = FlipOnScreen({ rect.origin.x, rect.origin.y + rect.size.height });
    fWidget->setGeometry(int(topLeft.x), int(topLeft.y), int(rect.size.width), int(rect.size.height));
}

void NSWindow::setFrameOrigin(const NSPoint& origin)
{
    setFrame({ origin, frame().size });
}

NSRect NSWindow::frameRectForContentRect(const NSRect& contentRect) const
{
    return contentRect;
}

NSRect NSWindow::contentRectForFrameRect(const NSRect& frameRect) const
{
    return frameRect;
}

NSRect NSWindow::constrainFrameRect(const NSRect& frameRect, const NSScreen&) const
{
    return frameRect;
}

void NSWindow::center() { }

std::optional<NSScreen> NSWindow::screen() const
{
    return {};
}

void NSWindow::orderFront()
{
    fWidget->show();
    fWidget->raise();
}

void NSWindow::orderWindow(NSWindowOrderingMode, int) { }

void NSWindow::close()
{
    orderOut();
}

void NSWindow::setLevel(int level)
{
    fLevel = level;
}

bool NSWindow::isMiniaturized() const
{
    return false;
}

void NSWindow::miniaturize() { }

void NSWindow::deminiaturize() { }

bool NSWindow::isZoomed() const
{
    return false;
}

void NSWindow::zoom() { }

void NSWindow::addChildWindow(NSWindow*, NSWindowOrderingMode) { }

void NSWindow::removeChildWindow(NSWindow*) { }

bool NSWindow::isMainWindow() const
{
    return false;
}

bool NSWindow::canBecomeKeyWindow() const
{
    return fStyleMask & NSTitledWindowMask;
}

bool NSWindow::canBecomeMainWindow() const
{
    return fStyleMask & NSTitledWindowMask;
}

NSView* NSWindow::firstResponder() const
{
    return ViewOfWidget(fWidget->focusWidget());
}

NSTextView* NSWindow::fieldEditor(bool, NSView*)
{
    return nullptr;
}

void NSWindow::setDefaultButtonCell(NSButton*) { }

void NSWindow::setAlphaValue(double alpha)
{
    fAlphaValue = alpha;
}

void NSWindow::setOpaque(bool opaque)
{
    fIsOpaque = opaque;
}

void NSWindow::setBackgroundColor(NSColor*) { }

std::vector<NSWindow*> NSWindowList()
{
    return {};
}

NSPoint NSWindow::convertBaseToScreen(const NSPoint& point) const
{
    const NSPoint origin = frame().origin;
    return { origin.x + point.x, origin.y + point.y };
}

NSPoint NSWindow::convertScreenToBase(const NSPoint& point) const
{
    const NSPoint origin = frame().origin;
    return { point.x - origin.x, point.y - origin.y };
}

} // namespace platform
