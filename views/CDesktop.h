#pragma once

#include "graphics/CRegion.h"
#include "views/CMonitor.h"

#include <cstdint>
#include <memory>
#include <vector>

namespace platform {
class NSDraggingInfo;
}

namespace Teskar {

class CMainMenuBar;
class CWindow;
enum class EMenuUpdate;

/// The monitors, and the states that concern all windows: modal, dormant and full screen, each nested. Also
/// where the menu bar is shown, and where drags arrive.
class CDesktop {
public:
    CDesktop();
    CDesktop(const CDesktop&) = delete;
    CDesktop& operator=(const CDesktop&) = delete;
    virtual ~CDesktop();

    static CDesktop* Get(bool create = true);

    // Monitors, the main one first
    virtual void UpdateMonitors();
    virtual uint32_t MonitorCount() const { return uint32_t(fMonitors.size()); }
    virtual const CMonitor& GetMonitor(uint32_t index) const { return *fMonitors[index]; }
    virtual const CMonitor& GetMainMonitor() const;
    virtual const CMonitor& FindMonitor(EMonitor) const { return GetMainMonitor(); }
    virtual CRectL GetMonitorsBounds() const;
    virtual CRectL GetWorkBounds() const;
    virtual CRectL GetDeskBounds() const;
    virtual CRegion GetMonitorsRegion() const;
    virtual CRegion GetWorkRegion() const;
    virtual CRegion GetDeskRegion() const;
    virtual uint32_t CountIntersectingMonitors(const CRectL& rect) const;
    /// The one that shows most of the rectangle; of several, and of none, the main one.
    virtual const CMonitor& GetMaximumIntersectingMonitor(const CRectL& rect) const;
    virtual const CMonitor& GetLargestIntersectingMonitor(const CRectL& rect) const;
    virtual const CMonitor& GetDeepestIntersectingMonitor(const CRectL& rect) const;

    // While a second modal window is open, the one that is below it stands above all others.
    void EnterModalState();
    void LeaveModalState();
    bool InModalState() const { return fModalLevel != 0; }
    void EnterDormantState();
    void LeaveDormantState();
    bool InDormantState() const { return fDormantLevel != 0; }
    void EnterFullScreenState(bool hideAll);
    void LeaveFullScreenState();
    void ToggleFullScreen(bool hideAll);
    void EnableFullScreen(bool enable);
    bool InFullScreenState() const { return fFullScreenLevel != 0; }
    /// A window that is gone can't be put back into its place.
    void VoidWindow(const CWindow* window);

    // The menu bar
    virtual void UpdateMenuBar(EMenuUpdate update);
    virtual void InstallMenuBar(CMainMenuBar* menuBar);
    virtual void RemoveMenuBar();
    virtual void RedrawMenuBar();
    CMainMenuBar* GetMenuBar() const { return fMenuBar; }
    int32_t GetMainMenuBarHeight() const;

    // What is dragged over a window, by the operations and statuses of the platform
    virtual uint32_t HandleDragEntered(CWindow* window, platform::NSDraggingInfo* info);
    virtual uint32_t HandleDragUpdated(CWindow* window, platform::NSDraggingInfo* info);
    virtual void HandleDragExited(CWindow* window, platform::NSDraggingInfo* info);
    virtual int32_t HandlePerformDragOperation(CWindow* window, platform::NSDraggingInfo* info);
    virtual void HandleConcludeDragOperation(platform::NSDraggingInfo* info);
    void SetDragCursor(int32_t action);

protected:
    virtual void BeginModalState() { }
    virtual void EndModalState() { }
    virtual void BeginDormantState() { EnterModalState(); }
    virtual void EndDormantState() { LeaveModalState(); }
    virtual void BeginFullScreenState();
    virtual void EndFullScreenState();
    virtual void ActivateFullScreen(bool on);

private:
    void RaiseFrontWindow();
    void LowerRaisedWindow();

    std::vector<std::unique_ptr<CMonitor>> fMonitors;
    uint32_t fModalLevel = 0;
    uint32_t fDormantLevel = 0;
    uint32_t fFullScreenLevel = 0;
    bool fIsFullScreenEnabled = true;
    bool fIsFullScreenActive = false;
    bool fHidesAll = true;
    CMainMenuBar* fMenuBar = nullptr;
    CWindow* fRaisedWindow = nullptr;
    int32_t fSavedLevel = 0;
};

} // namespace Teskar
