#pragma once

#include "app/CProcessEvent.h"
#include "controls/tabs/CTabDock.h"

namespace Teskar {

/// Moves a tab to where it was dropped. That waits until the drag is over, since the docks change by it.
class CTabEvent : public CProcessEvent {
public:
    CTabEvent(CTabPane& tab, CTabDock* dock, ETabDrag mode, const CPointL& topLeft);

    static void Post(CTabPane& tab, CTabDock& dock, ETabDrag mode);
    /// Into an enclosure of its own, at a point of the screen
    static void Post(CTabPane& tab, const CPointL& topLeft);

    bool IsValid() const override { return fTab; }
    void VoidMessenger(const CMessenger* messenger) override;
    void Execute() override;

private:
    void TearOff(CTabPane& tab) const;
    void MoveTo(CTabPane& tab, CTabDock& dock) const;
    bool StaysInPlace(const CTabPane& tab, const CTabDock& dock) const;

    /// Null when the tab or its goal is gone.
    CMessenger* fTab;
    CMessenger* fDock;
    ETabDrag fMode;
    CPointL fTopLeft;
};

} // namespace Teskar
