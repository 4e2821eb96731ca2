/*
 * Keeps one current drawing context for the whole program and a stack of those it displaced, so
 * that drawing can be redirected for a while and then restored. Each `Push` needs its `Pop`. A
 * context holds a reference to its port; without a port, saving, restoring and flushing do
 * nothing.
 */
#include "platform/drawing/NSGraphicsContext.h"

#include "platform/desktop/NSWindow.h"
#include "platform/drawing/Canvas.h"

#include <vector>

namespace platform {

namespace {

NSGraphicsContext* gCurrentContext = nullptr;
/// The contexts that were current before each `Push`.
std::vector<NSGraphicsContext*> gFormerContexts;

} // namespace

NSGraphicsContext* NSGraphicsContext::currentContext()
{
    return gCurrentContext;
}

void NSGraphicsContext::setCurrentContext(NSGraphicsContext* context)
{
    Hold(gCurrentContext, context);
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
    // Retained before the old port is released, because both can be the same one and its last
    // reference could otherwise go.
    port->retain();
    if (fPort)
        fPort->release();
    fPort = port;
    fIsFlipped = flipped;
}

void NSGraphicsContext::Push(CGContext* port, bool flipped)
{
    // The stack takes over the reference along with the pointer, so nothing is retained here or in
    // `Pop`.
    gFormerContexts.push_back(gCurrentContext);
    gCurrentContext = new NSGraphicsContext;
    gCurrentContext->SetPort(port, flipped);
    // `SetPort` has retained the port, so this gives up the caller's reference.
    port->release();
}

void NSGraphicsContext::Pop()
{
    if (gFormerContexts.empty())
        return;
    if (gCurrentContext)
        gCurrentContext->release();
    gCurrentContext = gFormerContexts.back();
    gFormerContexts.pop_back();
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
