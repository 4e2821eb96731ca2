#pragma once

#include "foundation/CFlags.h"
#include "foundation/CRect.h"
#include "foundation/text/CString.h"
#include "graphics/CIconSet.h"
#include "views/ViewOptions.h"

#include <optional>

namespace Teskar {

class CBrush;
class CComboBox;
class CView;

enum EComboItemFlags : uint32_t {
    kComboItem_Disabled = 1,
    /// Dividers can't be chosen, either.
    kComboItem_Divider = 2,
};

/// An entry of a combo box, which owns it. Texts given by their key are localised.
class CComboItem {
public:
    CComboItem(CComboBox& owner, CFlags<uint32_t> flags, void* data = nullptr);
    CComboItem(CComboBox& owner, const CString& text, CFlags<uint32_t> flags = {}, int32_t indent = 0,
        void* data = nullptr);
    /// An icon space of 0 is the icon's width.
    CComboItem(CComboBox& owner, const CString& text, const CIconSet& icon, CFlags<uint32_t> flags = {},
        int32_t indent = 0, int32_t iconSpace = 0, void* data = nullptr);
    CComboItem(const CComboItem&) = delete;
    CComboItem& operator=(const CComboItem&) = delete;
    virtual ~CComboItem() = default;

    const CString& GetText() const { return fText; }
    void* GetUserData() const { return fData; }
    bool IsEnabled() const { return !fFlags.Has(kComboItem_Disabled); }
    bool IsDivider() const { return fFlags.Has(kComboItem_Divider); }
    bool IsSelectable() const { return IsEnabled() && !IsDivider(); }

    virtual void SetText(const CString& text, ERepaint when = ERepaint::Later);
    virtual void SetEnabled(bool enabled, ERepaint when = ERepaint::Later);
    virtual void SetIcon(const CIconSet& icon, ERepaint when = ERepaint::Later);
    virtual void SetIconSpace(int32_t width, ERepaint when = ERepaint::Later);
    /// Only shows in the open list.
    virtual void SetIndent(int32_t indent, ERepaint when = ERepaint::Later);
    virtual void SetUserData(void* data) { fData = data; }

    /// Draws the entry in the combo box itself or, when that is given, in its open list.
    virtual void Draw(const CComboBox& comboBox, const CView* list, const CRectL& rect,
        const CBrush& background, bool isHighlighted) const;

private:
    void Changed(ERepaint when);

    CComboBox& fOwner;
    CFlags<uint32_t> fFlags;
    CString fText;
    std::optional<CIconSet> fIcon;
    int32_t fIndent = 0;
    int32_t fIconSpace = 0;
    void* fData = nullptr;
};

} // namespace Teskar
