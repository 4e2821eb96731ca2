#pragma once

#include "foundation/CPoint.h"

#include <cstdint>

namespace Teskar {

class CTabPanel;

/// The application's list of all panels and their positions: the enclosure, the dock in it, and the tab in
/// the dock.
class CTabHub {
public:
    virtual ~CTabHub() = default;

    /// Whether a tab that is dropped outside all docks gets its own enclosure.
    virtual bool CanTearOff() const = 0;
    virtual uint32_t DockCount(uint32_t enclosure) const = 0;
    /// Null past the last tab
    virtual CTabPanel* GetPanel(uint32_t enclosure, uint32_t dock, uint32_t tab) const = 0;
    virtual uint32_t NewEnclosureIndex() = 0;
    /// Opens the enclosure with its top left corner at a point on the screen.
    virtual void OpenEnclosure(uint32_t enclosure, const CPointL& topLeft) = 0;
};

} // namespace Teskar
