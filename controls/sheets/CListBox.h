#pragma once

#include "controls/sheets/CCellSheet.h"
#include "controls/sheets/CItemList.h"
#include "controls/sheets/CListBoxItem.h"
#include "graphics/CFont.h"

namespace Teskar {

/// A list of rows with text and icons. Selection changes are reported as in any cell sheet. Positions start
/// at 1; 0 means none. Rows added before the list box is in a window are lost, unless `BuildList` adds them.
class CListBox : public CCellSheet, public CItemList<CListBox, CListBoxItem> {
public:
    /// `listOptions` are `EListBoxOptions`, which determine the options of the cells. If `cells` has no
    /// height, it is calculated from the font.
    CListBox(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, CFlags<uint32_t> listOptions, const CFont& font, const CCellInfo& cells = {});
    CListBox(CView& parent, CJorvane& layout);
    /// For subclasses whose layouts have their own settings
    CListBox(CView& parent, CJorvane& layout, const CRectL& frame, CFlags<uint32_t> options,
        CFlags<uint32_t> binding, CObjID id, CFlags<uint32_t> listOptions, const CFont& font,
        const CCellInfo& cells = {});
    ~CListBox() override { DestructPane(); }

    const CFont& GetFont() const { return fFont; }

    uint32_t ItemCount() const override { return uint32_t(CellItemCount()); }
    CListBoxItem* GetItemByIndex(uint32_t index) const override;
    uint32_t ItemToPosition(const CListBoxItem* item) const override;
    /// The first selected row
    virtual uint32_t GetSelectedPosition() const;
    /// Doesn't notify anyone.
    virtual void SetSelectedPosition(uint32_t position, ERepaint when = ERepaint::Later);

    void InsertItem(std::unique_ptr<CListBoxItem> item, uint32_t position, ERepaint when = ERepaint::Later,
        EItemUpdate update = EItemUpdate::Now) override;
    virtual void RemoveItem(
        uint32_t position, ERepaint when = ERepaint::Later, EItemUpdate update = EItemUpdate::Now);
    virtual void RemoveAllItems(ERepaint when = ERepaint::Later);
    virtual void UpdateItems(ERepaint when = ERepaint::Later);
    virtual void RebuildList(ERepaint when) { RebuildCells(when); }

    // The cells are as wide as the widest row.
    virtual void UpdateItemsSize(ERepaint when = ERepaint::Later);
    virtual void InvalidateItemsWidth() { fItemsWidth.reset(); }
    virtual int32_t CalcItemsWidth();
    virtual int32_t GetItemsWidth();
    virtual int32_t GetItemsHeight() const;

    bool TestCellRollover(int32_t, const CPointL&, int32_t&) override { return false; }

protected:
    /// Adds the initial rows with `AppendCell`.
    virtual void BuildList() { }
    int32_t BuildCells() override;

private:
    void UpdateCount(ERepaint when);

    CFont fFont;
    std::optional<int32_t> fItemsWidth;
};

} // namespace Teskar
