#include "platform/drawing/NSGraphicsContext.h"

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
    return static_cast<NSGraphicsContext*>((new NSGraphicsContext(port, flipped))->autorelease());
}

NSGraphicsContext* NSGraphicsContext::graphicsContextWithWindow(NSWindow*)
{
    return nullptr;
}

NSGraphicsContext::NSGraphicsContext(CGContext* port, bool flipped)
    : fPort(port)
    , fIsFlipped(flipped)
{
}

NSGraphicsContext::~NSGraphicsContext() = default;

CGContext* NSGraphicsContext::graphicsPort() const
{
    return fPort;
}

bool NSGraphicsContext::isFlipped() const
{
    return fIsFlipped;
}

void NSGraphicsContext::saveGraphicsState()
{
    CGContextSaveGState(graphicsPort());
}

void NSGraphicsContext::restoreGraphicsState()
{
    CGContextRestoreGState(graphicsPort());
}

void NSGraphicsContext::flushGraphics()
{
    CanvasOf(graphicsPort())->Flush();
}

} // namespace platform
