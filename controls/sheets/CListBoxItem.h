#pragma once

#include "controls/sheets/CCellSheetItem.h"
#include "controls/sheets/CRowItem.h"

namespace Teskar {

class CListBox;

enum EListItemFlags : uint32_t {
    kListItem_Disabled = kRowItem_Disabled,
    kListItem_Divider = kRowItem_Divider,
};

/// A row of a list box
class CListBoxItem : public CCellSheetItem, public CRowItem {
public:
    CListBoxItem(CListBox& listBox, const CString& text, CFlags<uint32_t> flags = {}, int32_t indent = 0,
        void* data = nullptr);
    CListBoxItem(CListBox& listBox, const CString& text, const CIconSet& icon, CFlags<uint32_t> flags = {},
        int32_t indent = 0, int32_t iconSpace = 0, void* data = nullptr);

    CListBox& GetListBox() const;

    void DrawCell(int32_t index, const CRectL& cell, const CRectL& frame, CSheetRegions& regions) override;

protected:
    CPointL CalculateSize(const CPointL& available) override;
    void Changed(ERepaint when) override;

private:
    CTextRow ListRow() const;
};

} // namespace Teskar
