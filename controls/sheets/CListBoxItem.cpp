#include "controls/sheets/CListBoxItem.h"

#include "controls/sheets/CListBox.h"
#include "controls/sheets/CTextRow.h"
#include "graphics/CBrush.h"
#include "graphics/CDrawTools.h"
#include "graphics/CSystemPort.h"
#include "views/CContext.h"

namespace Teskar {

CListBoxItem::CListBoxItem(
    CListBox& listBox, const CString& text, CFlags<uint32_t> flags, int32_t indent, void* data)
    : CCellSheetItem(listBox)
    , fFlags(flags)
    , fText(text)
    , fIndent(indent)
    , fData(data)
{
    fText.ConvertZString();
}

CListBoxItem::CListBoxItem(CListBox& listBox, const CString& text, const CIconSet& icon,
    CFlags<uint32_t> flags, int32_t indent, int32_t iconSpace, void* data)
    : CListBoxItem(listBox, text, flags, indent, data)
{
    fIcon = icon;
    fIconSpace = iconSpace > 0 ? iconSpace : icon.Width();
}

CListBox& CListBoxItem::GetListBox() const
{
    return static_cast<CListBox&>(GetSheet());
}

void CListBoxItem::Changed(ERepaint when)
{
    InvalidateSize();
    GetListBox().InvalidateItemsWidth();
    GetListBox().UpdateItemsSize();
    RedrawCell(when);
}

void CListBoxItem::SetText(const CString& text, ERepaint when)
{
    fText = text;
    fText.ConvertZString();
    Changed(when);
}

void CListBoxItem::SetIcon(const CIconSet& icon, ERepaint when)
{
    fIcon = icon;
    Changed(when);
}

void CListBoxItem::SetIconSpace(int32_t width, ERepaint when)
{
    fIconSpace = width;
    Changed(when);
}

void CListBoxItem::SetIndent(int32_t indent, ERepaint when)
{
    fIndent = indent;
    Changed(when);
}

void CListBoxItem::ClearIcon(ERepaint when)
{
    fIcon.reset();
    Changed(when);
}

CTextRow CListBoxItem::Row() const
{
    return { .text = fText,
        .font = GetListBox().GetFont(),
        .icon = fIcon ? &*fIcon : nullptr,
        .iconSpace = fIconSpace,
        .indent = fIndent,
        .isDivider = fFlags.Has(kListItem_Divider),
        .isAble = GetListBox().IsAble() && IsSelectable(),
        .isActive = GetListBox().IsActive(),
        .isHighlighted = IsSelected() };
}

CPointL CListBoxItem::CalculateSize(const CPointL&)
{
    const CContext* const context = GetListBox().GetContext();
    return { context ? Row().Width(*context) : 0, GetListBox().GetItemsHeight() };
}

void CListBoxItem::DrawCell(int32_t index, const CRectL& cell, const CRectL& frame, CSheetRegions& regions)
{
    const CTextRow row = Row();
    CSystemPort& port = *GetListBox().GetDrawPort();
    if (row.IsHighlighted())
        port.FillRect(cell, CDrawTools::Get(true)->Brush_3DSelect());
    else
        GetListBox().EraseSheetCell(index, regions.rest, cell);
    row.Draw(port, cell);
    regions.frames += CRegion(frame);
    regions.rest -= CRegion(cell);
}

} // namespace Teskar
