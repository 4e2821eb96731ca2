#include "controls/popups/CComboItem.h"

#include "controls/popups/CComboBox.h"
#include "controls/sheets/CTextRow.h"
#include "graphics/CBrush.h"
#include "graphics/CDrawTools.h"
#include "graphics/CSystemPort.h"

namespace Teskar {

CComboItem::CComboItem(CComboBox& owner, CFlags<uint32_t> flags, void* data)
    : fOwner(owner)
    , fFlags(flags)
    , fData(data)
{
}

CComboItem::CComboItem(
    CComboBox& owner, const CString& text, CFlags<uint32_t> flags, int32_t indent, void* data)
    : fOwner(owner)
    , fFlags(flags)
    , fText(text)
    , fIndent(indent)
    , fData(data)
{
    fText.ConvertZString();
}

CComboItem::CComboItem(CComboBox& owner, const CString& text, const CIconSet& icon, CFlags<uint32_t> flags,
    int32_t indent, int32_t iconSpace, void* data)
    : CComboItem(owner, text, flags, indent, data)
{
    fIcon = icon;
    fIconSpace = iconSpace > 0 ? iconSpace : icon.Width();
}

void CComboItem::Changed(ERepaint when)
{
    fOwner.UpdateItem(fOwner.ItemToPosition(this), when);
}

void CComboItem::SetText(const CString& text, ERepaint when)
{
    fText = text;
    fText.ConvertZString();
    Changed(when);
}

void CComboItem::SetEnabled(bool enabled, ERepaint when)
{
    fFlags.Set(kComboItem_Disabled, !enabled);
    Changed(when);
}

void CComboItem::SetIcon(const CIconSet& icon, ERepaint when)
{
    fIcon = icon;
    Changed(when);
}

void CComboItem::SetIconSpace(int32_t width, ERepaint when)
{
    fIconSpace = width;
    Changed(when);
}

void CComboItem::SetIndent(int32_t indent, ERepaint when)
{
    fIndent = indent;
    Changed(when);
}

void CComboItem::Draw(const CComboBox& comboBox, const CView* list, const CRectL& rect,
    const CBrush& background, bool isHighlighted) const
{
    const CView& view = list ? *list : comboBox;
    const CTextRow row{ .text = fText,
        .font = comboBox.GetFont(),
        .icon = fIcon ? &*fIcon : nullptr,
        .iconSpace = fIconSpace,
        .indent = list ? fIndent : 0,
        .isDivider = IsDivider(),
        .isAble = view.IsAble() && IsSelectable(),
        .isActive = view.IsActive(),
        .isHighlighted = isHighlighted };
    CSystemPort& port = *view.GetDrawPort();
    port.FillRect(rect, row.IsHighlighted() ? CDrawTools::Get(true)->Brush_3DSelect() : background);
    row.Draw(port, rect);
}

} // namespace Teskar
