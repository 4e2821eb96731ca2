#pragma once

#include "platform/NSObject.h"

namespace platform {

class CGContext;
class NSWindow;

/// A drawing context, and whether y grows downwards in it. Colours, texts and views use the current context,
/// which can be null.
class NSGraphicsContext : public NSObject {
public:
    static NSGraphicsContext* currentContext();
    /// Retains the context.
    static void setCurrentContext(NSGraphicsContext* context);

    /// Exists until the innermost pool is drained, unless it is retained.
    static NSGraphicsContext* graphicsContextWithGraphicsPort(CGContext* port, bool flipped);
    /// Owned by the window. Draws on its current content view, even after that is replaced or resized.
    static NSGraphicsContext* graphicsContextWithWindow(NSWindow* window);

    /// Only null for a window without a content view.
    CGContext* graphicsPort() const { return fPort; }
    bool isFlipped() const { return fIsFlipped; }

    void saveGraphicsState();
    void restoreGraphicsState();
    /// Returns once everything drawn is on the screen.
    void flushGraphics();

    // For use in `platform/` only
    /// Redirects all further drawing.
    void SetPort(CGContext* port, bool flipped);
    /// Draws to the port until the matching `Pop`. Takes ownership of it.
    static void Push(CGContext* port, bool flipped);
    static void Pop();

private:
    ~NSGraphicsContext() override;

    CGContext* fPort = nullptr;
    bool fIsFlipped = false;
};

} // namespace platform
