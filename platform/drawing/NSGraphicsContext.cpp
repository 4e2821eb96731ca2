#include "platform/drawing/NSGraphicsContext.h"

#include "platform/desktop/NSWindow.h"
#include "platform/drawing/Canvas.h"

namespace platform {

namespace {

NSGraphicsContext* gCurrentContext = nullptr;

} // namespace

NSGraphicsContext* NSGraphicsContext::currentContext()
{
    return gCurrentContext;
}

void NSGraphicsContext::setCurrentContext(NSGraphicsContext* context)
{
    if (context)
        context->retain();
    if (gCurrentContext)
        gCurrentContext->release();
    gCurrentContext = context;
}

NSGraphicsContext* NSGraphicsContext::graphicsContextWithGraphicsPort(CGContext* port, bool flipped)
{
    auto* context = new NSGraphicsContext;
    context->SetPort(port, flipped);
    return static_cast<NSGraphicsContext*>(context->autorelease());
}

NSGraphicsContext* NSGraphicsContext::graphicsContextWithWindow(NSWindow* window)
{
    return window->graphicsContext();
}

NSGraphicsContext::~NSGraphicsContext()
{
    if (fPort)
        fPort->release();
}

void NSGraphicsContext::SetPort(CGContext* port, bool flipped)
{
    port->retain();
    if (fPort)
        fPort->release();
    fPort = port;
    fIsFlipped = flipped;
}

void NSGraphicsContext::saveGraphicsState()
{
    if (fPort)
        CGContextSaveGState(fPort);
}

void NSGraphicsContext::restoreGraphicsState()
{
    if (fPort)
        CGContextRestoreGState(fPort);
}

void NSGraphicsContext::flushGraphics()
{
    if (fPort)
        CanvasOf(fPort)->Flush();
}

} // namespace platform
