#include "platform/desktop/NSView.h"

#include "platform/desktop/Desktop.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSWindow.h"

#include <QWidget>

namespace platform {

namespace {

class ViewWidget : public QWidget {
public:
    explicit ViewWidget(NSView& view)
        : view(view)
    {
        setFocusPolicy(Qt::StrongFocus);
    }

    NSView& view;
};

} // namespace

NSView::NSView()
    : fWidget(new ViewWidget(*this))
{
}

NSView::~NSView()
{
    delete fWidget;
}

NSWindow* NSView::window() const
{
    for (NSWindow* window : NSApplication::sharedApplication()->windows()) {
        if (window->Widget() == fWidget->window())
            return window;
    }
    return nullptr;
}

NSView* ViewOfWidget(const QWidget* widget)
{
    const auto* peer = dynamic_cast<const ViewWidget*>(widget);
    return peer ? &peer->view : nullptr;
}

} // namespace platform
