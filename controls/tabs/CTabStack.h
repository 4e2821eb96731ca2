#pragma once

#include "controls/tabs/CTabDock.h"

namespace Teskar {

/// The docks of an enclosure, one below the other. When the enclosure snaps, it takes the size that they
/// have; otherwise they share its room.
class CTabStack : public CPane {
public:
    CTabStack(CTabEnclosure& enclosure, const CRectL& frame, CFlags<uint32_t> options, uint32_t index);
    ~CTabStack() override;

    CTabEnclosure& GetEnclosure() const { return fEnclosure; }
    CTabHub& GetHub() const { return fHub; }

    virtual uint32_t DockCount() const { return uint32_t(fDocks.size()); }
    virtual CTabDock* GetDock(uint32_t index) const { return fDocks[index]; }
    /// Fills the new dock with the panels that the hub has for this place.
    virtual CTabDock* InsertDock(uint32_t index);
    virtual CTabDock* AppendDock() { return InsertDock(DockCount()); }
    virtual CTabDock* PrependDock() { return InsertDock(0); }
    virtual void RemoveDock(uint32_t index);

    /// The bar below the last dock lies outside the stack.
    virtual CTabSizes GetSizeInfo() const;
    virtual int32_t GetCommonWidth() const { return GetSizeInfo().size.x; }
    // Whether the docks above or below the bar of one can take or give room.
    virtual bool SizeableAboveBar(uint32_t index) const;
    virtual bool SizeableBelowBar(uint32_t index) const;

    /// Whether panels hear of their size while it changes.
    virtual bool RecordPanelResizes() const { return fRecordsPanelResizes; }
    virtual void SetRecordPanelResizes(bool records) { fRecordsPanelResizes = records; }
    virtual void RecordDockProportions();

    /// Places the docks, and has the enclosure follow them.
    void Rearrange();
    virtual void ArrangeDocks();
    /// Fits the docks into the room that the enclosure has.
    virtual void SnapDocks();
    /// Puts docks of these heights below each other. Answers how high the stack becomes.
    int32_t PlaceDocks(int32_t width, const std::vector<int32_t>& heights);

    // Which dock follows when the stack's height changes: none, this one, or the last that can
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
    /// Of the enclosure
    uint32_t fIndex;
    std::vector<CTabDock*> fDocks;
};

} // namespace Teskar
