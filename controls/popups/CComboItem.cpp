#include "controls/popups/CComboItem.h"

#include "controls/popups/CComboBox.h"
#include "graphics/CBrush.h"
#include "graphics/CDrawTools.h"
#include "graphics/CSystemPort.h"

namespace Teskar {

CComboItem::CComboItem(CComboBox& owner, CFlags<uint32_t> flags, void* data)
    : CComboItem(owner, {}, flags, 0, data)
{
}

CComboItem::CComboItem(
    CComboBox& owner, const CString& text, CFlags<uint32_t> flags, int32_t indent, void* data)
    : CRowItem(text, flags, indent, data)
    , fOwner(owner)
{
}

CComboItem::CComboItem(CComboBox& owner, const CString& text, const CIconSet& icon, CFlags<uint32_t> flags,
    int32_t indent, int32_t iconSpace, void* data)
    : CRowItem(text, icon, flags, indent, iconSpace, data)
    , fOwner(owner)
{
}

void CComboItem::Changed(ERepaint when)
{
    fOwner.UpdateItem(fOwner.ItemToPosition(this), when);
}

void CComboItem::Draw(const CComboBox& comboBox, const CView* list, const CRectL& rect,
    const CBrush& background, bool isHighlighted) const
{
    const CView& view = list ? *list : comboBox;
    CTextRow row = Row(view, comboBox.GetFont(), isHighlighted);
    if (!list)
        row.indent = 0;
    CSystemPort& port = *view.GetDrawPort();
    port.FillRect(rect, row.IsHighlighted() ? CDrawTools::Get()->Brush_3DSelect() : background);
    row.Draw(port, rect);
}

} // namespace Teskar
