#pragma once

#include "foundation/CRect.h"

#include <cstdint>

namespace Teskar {

class CJorvane;
class CStream;
class CWindow;

enum EWindowState : int32_t {
    kWinState_Default = 0,
    kWinState_Normal = 1,
    kWinState_Minimized = 2,
    kWinState_Maximized = 3,
    kWinState_FullScreen = 4,
};

/// A default position: centred, and a third of the way down.
inline constexpr CPointL kUpperMiddle{ -50, -33 };

/// A window's position, saved so that it can be restored. The default size and position are in pixels or, if
/// negative, in percent of the available space. Unless they are set, the window covers all of it; with a size
/// of 0, it is as large as its layout needs.
struct CWindowState {
    CWindowState() = default;
    explicit CWindowState(int32_t state)
        : fState(state)
    {
    }
    CWindowState(int32_t state, const CRectL& bounds)
        : CWindowState(state, bounds, bounds)
    {
    }
    CWindowState(int32_t state, const CRectL& last, const CRectL& user)
        : fState(state)
        , fLast(last)
        , fUser(user)
    {
    }
    CWindowState(
        int32_t monitor, const CPointL& size, const CPointL& position, const CPointS& slop = { 2, 2 })
        : fMonitor(monitor)
        , fSize(size)
        , fPos(position)
        , fSlop(slop)
    {
    }
    explicit CWindowState(const CJorvane& layout) { SetKiv(layout); }

    void SetState(int32_t state) { fState = state; }
    void SetState(int32_t state, const CRectL& bounds) { SetState(state, bounds, bounds); }
    void SetState(int32_t state, const CRectL& last, const CRectL& user);
    void SetBounds(const CRectL& bounds) { fLast = fUser = bounds; }
    void SetLastBounds(const CRectL& bounds) { fLast = bounds; }
    void SetUserBounds(const CRectL& bounds) { fUser = bounds; }
    const CRectL& LastBounds() const { return fLast; }
    const CRectL& UserBounds() const { return fUser; }
    void SetDefault(
        int32_t monitor, const CPointL& size, const CPointL& position, const CPointS& slop = { 2, 2 });
    void SetSizeIfZero(const CPointL& size);
    /// Reads the fields from a layout.
    void SetKiv(const CJorvane& layout);
    /// The content's bounds when the window first opens, in global coordinates.
    CRectL GetDefaultBounds(CWindow& window) const;

    void PutStream(CStream& stream) const;
    /// A record with another version is skipped, which leaves the defaults. A truncated record throws and
    /// changes nothing.
    void GetStream(CStream& stream);

    int32_t fState = kWinState_Default;
    int32_t fMonitor = 0;
    CRectL fLast;
    CRectL fUser;
    CPointL fSize{ -100, -100 };
    CPointL fPos;
    /// The distance to keep from the monitor's edges.
    CPointS fSlop{ 2, 2 };
};

} // namespace Teskar
