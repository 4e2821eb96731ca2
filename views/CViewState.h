#pragma once

#include "graphics/CRegion.h"

#include <utility>

namespace Teskar {

class CSystemPort;

/// What a painting function should paint: a region, in the port's current coordinates.
class CViewState {
public:
    CViewState() = default;
    CViewState(CSystemPort* port, CRegion area)
        : fPort(port)
        , fArea(std::move(area))
    {
    }
    /// Another area of the same port.
    CViewState(const CViewState& other, CRegion area)
        : CViewState(other.fPort, std::move(area))
    {
    }

    CSystemPort* GetDrawPort() const { return fPort; }
    const CRegion& GetDrawArea() const { return fArea; }
    void SetDrawArea(const CRegion& area) { fArea = area; }
    CRectL GetDrawBounds() const { return fArea.GetBounds(); }
    void GetDrawBounds(CRectL& bounds) const { bounds = GetDrawBounds(); }

private:
    CSystemPort* fPort = nullptr;
    CRegion fArea;
};

} // namespace Teskar
