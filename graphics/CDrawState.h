#pragma once

namespace platform {
class NSGraphicsContext;
}

namespace Teskar {

class CSystemPort;

enum class ERestore { No, AtEnd };

/// The plain state of drawing: black lines, white areas.
class CDrawState {
public:
    CDrawState() = default;
    /// When it shall restore, it applies itself to the port at its end; the port must still live then.
    CDrawState(CSystemPort& port, ERestore restore);
    /// Copies don't restore.
    CDrawState(const CDrawState& other);
    CDrawState& operator=(const CDrawState& other);
    ~CDrawState();

    /// Contexts can't be asked for what they have, so the state stays plain.
    void Record(const CSystemPort&) { }
    /// Answers the port's context, or null without one.
    platform::NSGraphicsContext* Apply(CSystemPort& port) const;

private:
    CSystemPort* fPort = nullptr;
    ERestore fRestore = ERestore::No;
};

} // namespace Teskar
