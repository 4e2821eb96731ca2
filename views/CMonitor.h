#pragma once

#include "foundation/CRect.h"

#include <cstdint>

namespace platform {
class CGColorSpace;
}

namespace Teskar {

/// Ways to choose a monitor. All of them select the main one here.
enum class EMonitor : int32_t { Main, Big, Small, Deep, Shallow, Tall, Short, Wide, Thin };

/// The properties of a display when it was last updated. Rectangles are in global coordinates.
class CMonitor {
public:
    /// 0 selects the main display.
    explicit CMonitor(uint32_t displayID = 0);
    CMonitor(const CMonitor&) = delete;
    CMonitor& operator=(const CMonitor&) = delete;
    ~CMonitor();

    void Update();

    uint32_t GetMonitorID() const { return fDisplayID; }
    const CRectL& GetBounds() const { return fBounds; }
    /// Without the areas that the desktop reserves for itself
    const CRectL& GetWork() const { return fWork; }
    const CRectL& GetDesk() const { return fWork; }
    int32_t GetDepth() const { return fDepth; }
    /// Pixels per inch
    double GetXResolution() const { return fXResolution; }
    double GetYResolution() const { return fYResolution; }
    bool IsMain() const { return fIsMain; }
    platform::CGColorSpace* GetColorSpace() const { return fColorSpace; }

private:
    uint32_t fDisplayID;
    CRectL fBounds;
    CRectL fWork;
    int32_t fDepth = 1;
    double fXResolution = 72;
    double fYResolution = 72;
    bool fIsMain = false;
    platform::CGColorSpace* fColorSpace = nullptr;
};

} // namespace Teskar
