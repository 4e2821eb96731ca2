#pragma once

#include "foundation/CRect.h"

#include <cstdint>

namespace platform {
class CGColorSpace;
}

namespace Teskar {

/// Which of several monitors is meant. There is but one answer here, the main one.
enum class EMonitor : int32_t { Main, Big, Small, Deep, Shallow, Tall, Short, Wide, Thin };

/// A display as it was when it was last asked. Rectangles are global.
class CMonitor {
public:
    /// The main one for 0.
    explicit CMonitor(uint32_t displayID = 0);
    CMonitor(const CMonitor&) = delete;
    CMonitor& operator=(const CMonitor&) = delete;
    ~CMonitor();

    void Update();

    uint32_t GetMonitorID() const { return fDisplayID; }
    const CRectL& GetBounds() const { return fBounds; }
    /// Without what the desktop keeps for itself.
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
