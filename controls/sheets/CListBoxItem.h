#pragma once

#include "controls/sheets/CCellSheetItem.h"
#include "foundation/text/CString.h"
#include "graphics/CIconSet.h"

namespace Teskar {

class CListBox;
struct CTextRow;

enum EListItemFlags : uint32_t {
    kListItem_Disabled = 1,
    kListItem_Divider = 2,
};

/// A row of a list box. Texts given by their key are localised.
class CListBoxItem : public CCellSheetItem {
public:
    CListBoxItem(CListBox& listBox, const CString& text, CFlags<uint32_t> flags = {}, int32_t indent = 0,
        void* data = nullptr);
    /// An icon space of 0 is the icon's width.
    CListBoxItem(CListBox& listBox, const CString& text, const CIconSet& icon, CFlags<uint32_t> flags = {},
        int32_t indent = 0, int32_t iconSpace = 0, void* data = nullptr);

    CListBox& GetListBox() const;
    const CString& GetText() const { return fText; }
    void* GetUserData() const { return fData; }
    bool IsSelectable() const { return !fFlags.Has(kListItem_Disabled | kListItem_Divider); }

    virtual void SetText(const CString& text, ERepaint when = ERepaint::Later);
    virtual void SetIcon(const CIconSet& icon, ERepaint when = ERepaint::Later);
    virtual void SetIconSpace(int32_t width, ERepaint when = ERepaint::Later);
    virtual void SetIndent(int32_t indent, ERepaint when = ERepaint::Later);
    virtual void ClearIcon(ERepaint when = ERepaint::Later);

    void DrawCell(int32_t index, const CRectL& cell, const CRectL& frame, CSheetRegions& regions) override;

protected:
    CPointL CalculateSize(const CPointL& available) override;

private:
    CTextRow Row() const;
    void Changed(ERepaint when);

    CFlags<uint32_t> fFlags;
    CString fText;
    std::optional<CIconSet> fIcon;
    int32_t fIndent;
    int32_t fIconSpace = 0;
    void* fData;
};

} // namespace Teskar
