#pragma once

#include "controls/tabs/CTabDock.h"

namespace Teskar {

/// The docks of an enclosure, one below the other. If the enclosure snaps, it adapts to their size; otherwise
/// they share its space.
class CTabStack : public CPane {
public:
    CTabStack(CTabEnclosure& enclosure, const CRectL& frame, CFlags<uint32_t> options, uint32_t index);
    ~CTabStack() override;

    CTabEnclosure& GetEnclosure() const { return fEnclosure; }
    CTabHub& GetHub() const { return fHub; }

    virtual uint32_t DockCount() const { return uint32_t(fDocks.size()); }
    virtual CTabDock* GetDock(uint32_t index) const { return fDocks[index]; }
    /// Fills the new dock with the panels that the hub has for this position.
    virtual CTabDock* InsertDock(uint32_t index);
    virtual CTabDock* AppendDock() { return InsertDock(DockCount()); }
    virtual CTabDock* PrependDock() { return InsertDock(0); }
    virtual void RemoveDock(uint32_t index);

    /// Doesn't include the bar below the last dock, which is outside the stack.
    virtual CTabSizes GetSizeInfo() const;
    virtual int32_t GetCommonWidth() const { return GetSizeInfo().size.x; }
    // Whether any docks above or below a dock's bar can be resized
    virtual bool SizeableAboveBar(uint32_t index) const;
    virtual bool SizeableBelowBar(uint32_t index) const;

    /// Whether panels record their size whenever it changes.
    virtual bool RecordPanelResizes() const { return fRecordsPanelResizes; }
    virtual void SetRecordPanelResizes(bool records) { fRecordsPanelResizes = records; }
    virtual void RecordDockProportions();

    /// Arranges the docks, and has the enclosure adapt to them.
    void Rearrange();
    virtual void ArrangeDocks();
    /// Fits the docks into the enclosure.
    virtual void SnapDocks();
    /// Places the docks below each other with these heights. Returns the resulting height of the stack.
    int32_t PlaceDocks(int32_t width, const std::vector<int32_t>& heights);

    // Determines which dock is resized with the stack: none, the one at `index`, or the last one that can be.
    virtual void SetFreeBindings();
    virtual void SetSizeBindings(uint32_t index);
    virtual void SetDefaultBindings();

    void RemoveChild(CPane* pane) override;

protected:
    virtual CTabDock* MakeDock(uint32_t index);

private:
    bool HasSizeableDock(uint32_t from, uint32_t to) const;

    CTabEnclosure& fEnclosure;
    CTabHub& fHub;
    bool fRecordsPanelResizes = true;
    /// The enclosure's index
    uint32_t fIndex;
    std::vector<CTabDock*> fDocks;
};

} // namespace Teskar
