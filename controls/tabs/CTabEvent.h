#pragma once

#include "app/CProcessEvent.h"
#include "controls/tabs/CTabDock.h"

namespace Teskar {

/// Moves a tab to where it was dropped. This waits until the drag is over, since it changes the docks.
class CTabEvent : public CProcessEvent {
public:
    CTabEvent(CTabPane& tab, CTabDock* dock, ETabDrag mode, const CPointL& topLeft);

    static void Post(CTabPane& tab, CTabDock& dock, ETabDrag mode);
    /// Moves the tab to its own enclosure, at a point on the screen.
    static void Post(CTabPane& tab, const CPointL& topLeft);

    bool IsValid() const override { return fTab; }
    void VoidMessenger(const CMessenger* messenger) override;
    void Execute() override;

private:
    void TearOff(CTabPane& tab) const;
    void MoveTo(CTabPane& tab, CTabDock& dock) const;
    bool StaysInPlace(const CTabPane& tab, const CTabDock& dock) const;

    /// Null if the tab or its destination no longer exists.
    CMessenger* fTab;
    CMessenger* fDock;
    ETabDrag fMode;
    CPointL fTopLeft;
};

} // namespace Teskar
