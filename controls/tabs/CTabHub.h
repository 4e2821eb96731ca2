#pragma once

#include "foundation/CPoint.h"

#include <cstdint>

namespace Teskar {

class CTabPanel;

/// The application's list of all panels with their places: the enclosure, the dock in it, the tab in that.
class CTabHub {
public:
    virtual ~CTabHub() = default;

    /// Whether a tab that is dropped outside every dock gets an enclosure of its own.
    virtual bool CanTearOff() const = 0;
    virtual uint32_t DockCount(uint32_t enclosure) const = 0;
    /// Null past the last tab
    virtual CTabPanel* GetPanel(uint32_t enclosure, uint32_t dock, uint32_t tab) const = 0;
    virtual uint32_t NewEnclosureIndex() = 0;
    /// Opens the enclosure with its top left corner on a point of the screen.
    virtual void OpenEnclosure(uint32_t enclosure, const CPointL& topLeft) = 0;
};

} // namespace Teskar
