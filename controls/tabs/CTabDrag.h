#pragma once

#include "views/tracking/CDrag.h"

namespace Teskar {

class CTabPane;

/// Drags a tab to another position in the docks, or out of them. Shows the outline of the dock with the tab.
class CTabDrag : public CDrag {
public:
    /// `offset` is the mouse position relative to the dock's top left corner.
    CTabDrag(CTabPane& tab, const CPointL& offset);

    CTabPane& GetTab() const { return fTab; }

    void DoDragEnded(const CPointL& endedAt, uint32_t operation) override;

protected:
    void NullDrop() override;

private:
    CTabPane& fTab;
    CPointL fOffset;
};

} // namespace Teskar
