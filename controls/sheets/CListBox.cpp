#include "controls/sheets/CListBox.h"

#include "layout/CViewBuilder.h"
#include "layout/LayoutVariables.h"

#include <algorithm>

namespace Teskar {

namespace {

const CPaneBuilder<CListBox> gListBoxBuilder("CListBox");

/// Height that a row adds to its line of text
constexpr int32_t kRowSpace = 2;

uint32_t CellOptions(CFlags<uint32_t> options)
{
    constexpr struct {
        uint32_t list;
        uint32_t cells;
    } kOptions[] = {
        { kListBox_MultiSelect, kCellSheet_MultiSelect },
        { kListBox_ContiguousSelect, kCellSheet_ContiguousSelect },
        { kListBox_TrackSelect, kCellSheet_TrackSelect },
        { kListBox_TrackRange, kCellSheet_TrackRange },
        { kListBox_DeselectOutside, kCellSheet_DeselectOutside },
    };
    uint32_t cellOptions = kCellSheet_OneDimension;
    for (const auto& option : kOptions) {
        if (options.Has(option.list))
            cellOptions |= option.cells;
    }
    return cellOptions;
}

int32_t RowHeight(const CFont& font)
{
    return font.Metrics().LineHeight() + kRowSpace;
}

CCellInfo RowInfo(CFlags<uint32_t> options, const CFont& font, CCellInfo cells)
{
    cells.options = CellOptions(options);
    if (cells.size.y < 1)
        cells.size.y = RowHeight(font);
    return cells;
}

} // namespace

CListBox::CListBox(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
    CObjID id, CFlags<uint32_t> listOptions, const CFont& font, const CCellInfo& cells)
    : CCellSheet(parent, frame, options, binding, id, RowInfo(listOptions, font, cells))
    , fFont(font)
{
}

CListBox::CListBox(CView& parent, CJorvane& layout)
    : CListBox(parent, layout, KivFrame(layout, &parent), KivViewOptions(layout, kView_ContextClick),
        KivViewBinding(layout, kBind_LimitTopLeft | kBind_YScrollable | kBind_YSizeable),
        KivViewID(layout, kID_NULL), KivListOptions(layout, 0), KivControlFont(layout))
{
}

CListBox::CListBox(CView& parent, CJorvane& layout, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, CObjID id, CFlags<uint32_t> listOptions, const CFont& font,
    const CCellInfo& cells)
    : CCellSheet(parent, layout, frame, options, binding, id, RowInfo(listOptions, font, cells))
    , fFont(font)
{
}

int32_t CListBox::BuildCells()
{
    InvalidateItemsWidth();
    BuildList();
    UpdateItemsSize();
    return CellItemCount();
}

CListBoxItem* CListBox::GetItemByIndex(uint32_t index) const
{
    return dynamic_cast<CListBoxItem*>(GetCellItem(int32_t(index)));
}

uint32_t CListBox::ItemToPosition(const CListBoxItem* item) const
{
    return uint32_t(CellItemIndex(item) + 1);
}

uint32_t CListBox::GetSelectedPosition() const
{
    const CSelectedCells selected = GetSelected();
    return selected.count == 0 ? 0 : uint32_t(selected.first) + 1;
}

void CListBox::SetSelectedPosition(uint32_t position, ERepaint when)
{
    if (position >= 1 && position <= uint32_t(GetCellCount()))
        SelectCell(int32_t(position) - 1, kSelect_Only, 0, when);
    else
        SelectNone(0, when);
}

void CListBox::InsertItem(
    std::unique_ptr<CListBoxItem> item, uint32_t position, ERepaint when, EItemUpdate update)
{
    if (!item)
        return;
    CListBoxItem& added = *item;
    InsertCell(int32_t(std::clamp(position, 1u, ItemCount() + 1)) - 1, std::move(item));
    // A new item can only make the rows wider.
    if (fItemsWidth)
        fItemsWidth = std::max(*fItemsWidth, added.GetSize().x);
    if (update == EItemUpdate::Now)
        UpdateCount(when);
}

void CListBox::RemoveItem(uint32_t position, ERepaint when, EItemUpdate update)
{
    if (ItemCount() == 0)
        return;
    RemoveCell(int32_t(std::clamp(position, 1u, ItemCount())) - 1);
    InvalidateItemsWidth();
    if (update == EItemUpdate::Now)
        UpdateCount(when);
}

void CListBox::RemoveAllItems(ERepaint when)
{
    RemoveAllCells(ERepaint::Never);
    InvalidateItemsWidth();
    UpdateCount(when);
}

void CListBox::UpdateItems(ERepaint when)
{
    InvalidateItemsWidth();
    UpdateCount(when);
}

void CListBox::UpdateCount(ERepaint when)
{
    const ERepaint sizing = when == ERepaint::Never ? ERepaint::Never : ERepaint::Later;
    ForgetMouse();
    SetCellCount(CellItemCount(), 0, sizing);
    UpdateItemsSize(sizing);
    RedrawView(when);
}

void CListBox::UpdateItemsSize(ERepaint when)
{
    SetCellSize({ GetItemsWidth(), GetCellSize().y }, when);
}

int32_t CListBox::CalcItemsWidth()
{
    int32_t width = 0;
    for (int32_t index = 0; index < CellItemCount(); ++index)
        width = std::max(width, GetCellItem(index)->GetSize().x);
    return width;
}

int32_t CListBox::GetItemsWidth()
{
    if (!fItemsWidth)
        fItemsWidth = CalcItemsWidth();
    return *fItemsWidth;
}

int32_t CListBox::GetItemsHeight() const
{
    return RowHeight(fFont);
}

} // namespace Teskar
