#pragma once

#include "foundation/CPoint.h"
#include "foundation/text/CString.h"

#include <cstdint>

namespace Teskar {

class CMenu;
class CTabDock;
class CTabPane;

/// Something that an application shows in a dock of tabs. It stores its own position and size, which the
/// docks read and set, so that it can be shown there again.
class CTabPanel {
public:
    virtual ~CTabPanel() = default;

    // Read by the docks
    virtual CString TabTitle() const = 0;
    /// Null if there is none.
    virtual CMenu* GetFlyoutMenu() = 0;
    /// The pane that currently shows the panel, or null
    virtual CTabPane* GetTabPane() const = 0;
    virtual CPointL GetPanelSize() const = 0;
    virtual CPointL GetMinimumSize() const = 0;
    virtual CPointL GetMaximumSize() const = 0;
    virtual bool IsSelected() const = 0;
    virtual uint32_t GetDockIndex() const = 0;
    virtual uint32_t GetTabIndex() const = 0;

    // Set by the docks
    virtual void SetTabPane(CTabPane* pane) = 0;
    /// A pane that is kept while it isn't in a dock; null once it is in one again
    virtual void SetDetachedPane(CTabPane* pane) = 0;
    virtual void SetDockIndex(uint32_t dock) = 0;
    virtual void SetTabIndex(uint32_t tab) = 0;
    /// Where the hub can find the panel from now on
    virtual void SetLocation(uint32_t enclosure, uint32_t dock, uint32_t tab) = 0;
    virtual void SetSelected(bool selected) = 0;
    virtual void SetPanelSize(const CPointL& size) = 0;
    virtual void SetPanelLimits(const CPointL& size, const CPointL& minimum, const CPointL& maximum) = 0;

    /// Creates the panel's pane as a child of the dock.
    virtual CTabPane* MakeTabPane(CTabDock& dock) = 0;
};

} // namespace Teskar
