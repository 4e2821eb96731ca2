#pragma once

#include "foundation/CRect.h"

#include <cstdint>

namespace Teskar {

class CStream;

enum EWindowState : int32_t {
    kWinState_Default = 0,
    kWinState_Normal = 1,
    kWinState_Minimized = 2,
    kWinState_Maximized = 3,
};

/// Where a window stands, kept so that it comes back there. The default size and position are in pixels, or
/// when negative in percent of the monitor's room.
struct CWindowState {
    int32_t fState = kWinState_Default;
    int32_t fMonitor = 0;
    CRectL fLast;
    CRectL fUser;
    CPointL fSize{ -100, -100 };
    CPointL fPos;
    /// What stays free along the monitor's edges.
    CPointS fSlop{ 2, 2 };

    void PutStream(CStream& stream) const;
    /// A record of a later version is passed over, and leaves the defaults. One that is cut off throws and
    /// changes nothing.
    void GetStream(CStream& stream);
};

} // namespace Teskar
