#pragma once

#include "graphics/CRegion.h"
#include "graphics/CRetained.h"
#include "views/CMonitor.h"

#include <cstdint>
#include <memory>
#include <vector>

namespace platform {
class NSDraggingInfo;
class NSWindow;
} // namespace platform

namespace Teskar {

class CMainMenuBar;
class CMessenger;
class CWindow;
enum class EMenuUpdate;

/// The monitors, and the states that affect all windows: modal, dormant and full screen. Each state can be
/// nested. Also shows the menu bar, and handles drags from the platform.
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
    /// The monitor that shows the largest part of the rectangle. The main monitor wins ties, and is also
    /// returned if none of them shows it.
    virtual const CMonitor& GetMaximumIntersectingMonitor(const CRectL& rect) const;
    virtual const CMonitor& GetLargestIntersectingMonitor(const CRectL& rect) const;
    virtual const CMonitor& GetDeepestIntersectingMonitor(const CRectL& rect) const;

    // While a second modal window is open, the window below it is kept above all others.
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

    // The user may be typing in a palette when a dialog opens, another program comes to the front or a
    // document closes. Afterwards, typing goes on there.
    /// Call this before the focus leaves the palette.
    void PauseTyping();
    /// Gives the focus back to the palette, if nothing else keeps it from having the keyboard.
    void GoOnTyping();

    /// Forgets a window that is closing, so that it isn't moved back to its old level later.
    void VoidWindow(const CWindow* window);

    // The menu bar
    virtual void UpdateMenuBar(EMenuUpdate update);
    virtual void InstallMenuBar(CMainMenuBar* menuBar);
    virtual void RemoveMenuBar();
    virtual void RedrawMenuBar();
    CMainMenuBar* GetMenuBar() const { return fMenuBar; }
    int32_t GetMainMenuBarHeight() const;

    // Drags over a window. Operations and statuses are the platform's.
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
    /// The palette that waits for the focus, and the document that was in front when it lost that
    CRetained<platform::NSWindow> fTypedPalette;
    CRetained<platform::NSWindow> fFrontDocument;
    /// The view that had the focus in the palette; only for comparison
    const CMessenger* fTypedView = nullptr;
};

} // namespace Teskar
