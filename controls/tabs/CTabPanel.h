#pragma once

#include "foundation/CPoint.h"
#include "foundation/text/CString.h"

#include <cstdint>

namespace Teskar {

class CMenu;
class CTabDock;
class CTabPane;

/// What an application shows in a dock of tabs. It keeps its own place and size, which the docks read and
/// set, so that it can be shown there again.
class CTabPanel {
public:
    virtual ~CTabPanel() = default;

    // What the docks read
    virtual CString TabTitle() const = 0;
    /// Null for none.
    virtual CMenu* GetFlyoutMenu() = 0;
    /// The pane that shows the panel now, or null
    virtual CTabPane* GetTabPane() const = 0;
    virtual CPointL GetPanelSize() const = 0;
    virtual CPointL GetMinimumSize() const = 0;
    virtual CPointL GetMaximumSize() const = 0;
    virtual bool IsSelected() const = 0;
    virtual uint32_t GetDockIndex() const = 0;
    virtual uint32_t GetTabIndex() const = 0;

    // What they set
    virtual void SetTabPane(CTabPane* pane) = 0;
    /// A pane that is kept but stands in no dock for now; null when it is back in one
    virtual void SetDetachedPane(CTabPane* pane) = 0;
    virtual void SetDockIndex(uint32_t dock) = 0;
    virtual void SetTabIndex(uint32_t tab) = 0;
    /// Where the hub is to find the panel from now on
    virtual void SetLocation(uint32_t enclosure, uint32_t dock, uint32_t tab) = 0;
    virtual void SetSelected(bool selected) = 0;
    virtual void SetPanelSize(const CPointL& size) = 0;
    virtual void SetPanelLimits(const CPointL& size, const CPointL& minimum, const CPointL& maximum) = 0;

    /// Makes the panel's pane as a child of the dock.
    virtual CTabPane* MakeTabPane(CTabDock& dock) = 0;
};

} // namespace Teskar
