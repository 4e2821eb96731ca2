#pragma once

#include "views/tracking/CDrag.h"

namespace Teskar {

class CTabPane;

/// Carries a tab to another place among docks, or out of them. The outline that it shows is that of the dock
/// with the tab.
class CTabDrag : public CDrag {
public:
    /// The offset is the mouse's from the dock's top left corner.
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
