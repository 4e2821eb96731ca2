#pragma once

namespace platform {
class NSGraphicsContext;
}

namespace Teskar {

class CSystemPort;

enum class ERestore { No, AtEnd };

/// The default drawing state: black lines, white areas.
class CDrawState {
public:
    CDrawState() = default;
    /// If asked to restore, the destructor applies this state to the port, which must outlive it.
    CDrawState(CSystemPort& port, ERestore restore);
    /// Copies don't restore.
    CDrawState(const CDrawState& other);
    CDrawState& operator=(const CDrawState& other);
    ~CDrawState();

    /// A context can't report its state, so this one stays at the defaults.
    void Record(const CSystemPort&) { }
    /// Returns the port's context, or null if it has none.
    platform::NSGraphicsContext* Apply(CSystemPort& port) const;

private:
    CSystemPort* fPort = nullptr;
    ERestore fRestore = ERestore::No;
};

} // namespace Teskar
