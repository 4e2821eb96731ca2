#pragma once

#include "platform/NSObject.h"

namespace platform {

class CGContext;
class NSWindow;

/// A drawing context together with whether y grows downwards in it. Colours, texts and views draw into the
/// current one; there may be none.
class NSGraphicsContext : public NSObject {
public:
    static NSGraphicsContext* currentContext();
    /// Retained.
    static void setCurrentContext(NSGraphicsContext* context);

    /// Lives until the innermost pool is drained, unless it is retained.
    static NSGraphicsContext* graphicsContextWithGraphicsPort(CGContext* port, bool flipped);
    /// Belongs to the window, and draws on its content view, whichever that is and whatever its size.
    static NSGraphicsContext* graphicsContextWithWindow(NSWindow* window);

    /// Null only for a window without a content view.
    CGContext* graphicsPort() const { return fPort; }
    bool isFlipped() const { return fIsFlipped; }

    void saveGraphicsState();
    void restoreGraphicsState();
    /// What was drawn is on the screen when this returns.
    void flushGraphics();

    // For the layer's own use
    /// Another goal of all further drawing.
    void SetPort(CGContext* port, bool flipped);
    /// Makes a context current over the port, which it takes over, until the matching `Pop`.
    static void Push(CGContext* port, bool flipped);
    static void Pop();

private:
    ~NSGraphicsContext() override;

    CGContext* fPort = nullptr;
    bool fIsFlipped = false;
};

} // namespace platform
