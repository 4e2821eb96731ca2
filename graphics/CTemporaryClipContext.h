#pragma once

namespace platform {
class CGContext;
}

namespace Teskar {

class CSystemPort;

/// Readies the context of a port for one piece of drawing: draw coordinates can be used directly, nothing
/// reaches beyond the clip region, and everything blends normally. At its end the context is as before.
class CTemporaryClipContext {
public:
    explicit CTemporaryClipContext(const CSystemPort& port);
    ~CTemporaryClipContext();
    CTemporaryClipContext(const CTemporaryClipContext&) = delete;
    CTemporaryClipContext& operator=(const CTemporaryClipContext&) = delete;

    /// Null when the port has no context: then there is nothing to draw into.
    platform::CGContext* Context() const { return fContext; }
    explicit operator bool() const { return fContext != nullptr; }

private:
    platform::CGContext* fContext = nullptr;
};

} // namespace Teskar
