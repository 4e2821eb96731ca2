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

    /// Both live until the innermost pool is drained, unless they are retained.
    static NSGraphicsContext* graphicsContextWithGraphicsPort(CGContext* port, bool flipped);
    /// Draws on the window's content view, whichever it is and whatever its size.
    static NSGraphicsContext* graphicsContextWithWindow(NSWindow* window);

    CGContext* graphicsPort() const;
    bool isFlipped() const;

    void saveGraphicsState();
    void restoreGraphicsState();
    /// What was drawn is on the screen when this returns.
    void flushGraphics();

private:
    NSGraphicsContext(CGContext* port, bool flipped);
    ~NSGraphicsContext() override;

    CGContext* fPort;
    bool fIsFlipped;
};

} // namespace platform
