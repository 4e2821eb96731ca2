#pragma once

#include "controls/sheets/CRowItem.h"

namespace Teskar {

class CBrush;
class CComboBox;

enum EComboItemFlags : uint32_t {
    kComboItem_Disabled = kRowItem_Disabled,
    kComboItem_Divider = kRowItem_Divider,
};

/// An entry of a combo box, which owns it. It is only indented in the open list.
class CComboItem : public CRowItem {
public:
    CComboItem(CComboBox& owner, CFlags<uint32_t> flags, void* data = nullptr);
    CComboItem(CComboBox& owner, const CString& text, CFlags<uint32_t> flags = {}, int32_t indent = 0,
        void* data = nullptr);
    CComboItem(CComboBox& owner, const CString& text, const CIconSet& icon, CFlags<uint32_t> flags = {},
        int32_t indent = 0, int32_t iconSpace = 0, void* data = nullptr);
    CComboItem(const CComboItem&) = delete;
    CComboItem& operator=(const CComboItem&) = delete;

    /// Draws the entry in the open list or, if `list` is null, in the combo box itself.
    virtual void Draw(const CComboBox& comboBox, const CView* list, const CRectL& rect,
        const CBrush& background, bool isHighlighted) const;

protected:
    void Changed(ERepaint when) override;

private:
    CComboBox& fOwner;
};

} // namespace Teskar
