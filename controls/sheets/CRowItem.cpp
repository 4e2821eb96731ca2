#include "controls/sheets/CRowItem.h"

#include "views/CView.h"

namespace Teskar {

CRowItem::CRowItem(const CString& text, CFlags<uint32_t> flags, int32_t indent, void* data)
    : fText(text)
    , fFlags(flags)
    , fIndent(indent)
    , fData(data)
{
    fText.ConvertZString();
    if (IsDivider())
        fFlags.Set(kRowItem_Disabled);
}

CRowItem::CRowItem(const CString& text, const CIconSet& icon, CFlags<uint32_t> flags, int32_t indent,
    int32_t iconSpace, void* data)
    : CRowItem(text, flags, indent, data)
{
    fIcon = icon;
    fIconSpace = iconSpace > 0 ? iconSpace : icon.Width();
}

void CRowItem::SetText(const CString& text, ERepaint when)
{
    fText = text;
    fText.ConvertZString();
    Changed(when);
}

void CRowItem::SetEnabled(bool enabled, ERepaint when)
{
    fFlags.Set(kRowItem_Disabled, !enabled);
    Changed(when);
}

void CRowItem::SetIcon(const CIconSet& icon, ERepaint when)
{
    fIcon = icon;
    Changed(when);
}

void CRowItem::SetIconSpace(int32_t width, ERepaint when)
{
    fIconSpace = width;
    Changed(when);
}

void CRowItem::ClearIcon(ERepaint when)
{
    fIcon.reset();
    Changed(when);
}

void CRowItem::SetIndent(int32_t indent, ERepaint when)
{
    fIndent = indent;
    Changed(when);
}

CTextRow CRowItem::Row(const CView& view, const CFont& font, bool isHighlighted) const
{
    return { .text = fText,
        .font = font,
        .icon = fIcon ? &*fIcon : nullptr,
        .iconSpace = fIconSpace,
        .indent = fIndent,
        .isDivider = IsDivider(),
        .isAble = view.IsAble() && IsSelectable(),
        .isActive = view.IsActive(),
        .isHighlighted = isHighlighted };
}

} // namespace Teskar
