#pragma once

namespace platform {
class CGContext;
}

namespace Teskar {

class CSystemPort;

/// Prepares a port's context for one drawing operation: in draw coordinates, clipped to the clip region, with
/// normal blending. The destructor restores the context.
class CTemporaryClipContext {
public:
    explicit CTemporaryClipContext(const CSystemPort& port);
    ~CTemporaryClipContext();
    CTemporaryClipContext(const CTemporaryClipContext&) = delete;
    CTemporaryClipContext& operator=(const CTemporaryClipContext&) = delete;

    /// Null if the port has no context, so there is nothing to draw into.
    platform::CGContext* Context() const { return fContext; }
    explicit operator bool() const { return fContext != nullptr; }

private:
    platform::CGContext* fContext = nullptr;
};

} // namespace Teskar
