#include "controls/sheets/CListBoxItem.h"

#include "controls/sheets/CListBox.h"
#include "graphics/CBrush.h"
#include "graphics/CDrawTools.h"
#include "graphics/CSystemPort.h"
#include "views/CContext.h"

namespace Teskar {

CListBoxItem::CListBoxItem(
    CListBox& listBox, const CString& text, CFlags<uint32_t> flags, int32_t indent, void* data)
    : CCellSheetItem(listBox)
    , CRowItem(text, flags, indent, data)
{
}

CListBoxItem::CListBoxItem(CListBox& listBox, const CString& text, const CIconSet& icon,
    CFlags<uint32_t> flags, int32_t indent, int32_t iconSpace, void* data)
    : CCellSheetItem(listBox)
    , CRowItem(text, icon, flags, indent, iconSpace, data)
{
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

CTextRow CListBoxItem::ListRow() const
{
    return Row(GetListBox(), GetListBox().GetFont(), IsSelected());
}

CPointL CListBoxItem::CalculateSize(const CPointL&)
{
    const CContext* const context = GetListBox().GetContext();
    return { context ? ListRow().Width(*context) : 0, GetListBox().GetItemsHeight() };
}

void CListBoxItem::DrawCell(int32_t index, const CRectL& cell, const CRectL& frame, CSheetRegions& regions)
{
    const CTextRow row = ListRow();
    CSystemPort& port = *GetListBox().GetDrawPort();
    if (row.IsHighlighted())
        port.FillRect(cell, CDrawTools::Get()->Brush_3DSelect());
    else
        GetListBox().EraseSheetCell(index, regions.rest, cell);
    row.Draw(port, cell);
    regions.frames += CRegion(frame);
    regions.rest -= CRegion(cell);
}

} // namespace Teskar
