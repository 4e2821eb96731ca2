#pragma once

#include "controls/sheets/CTextRow.h"
#include "foundation/CFlags.h"
#include "foundation/text/CString.h"
#include "graphics/CIconSet.h"
#include "views/ViewOptions.h"

#include <optional>

namespace Teskar {

class CView;

enum ERowItemFlags : uint32_t {
    kRowItem_Disabled = 1,
    /// Dividers can't be selected, either.
    kRowItem_Divider = 2,
};

/// An item in a list: text with an optional icon, or a divider. If the text is a localisation key, it is
/// replaced with the localised text.
class CRowItem {
public:
    CRowItem(const CString& text, CFlags<uint32_t> flags, int32_t indent, void* data);
    /// If `iconSpace` is 0, the icon's width is used.
    CRowItem(const CString& text, const CIconSet& icon, CFlags<uint32_t> flags, int32_t indent,
        int32_t iconSpace, void* data);
    virtual ~CRowItem() = default;

    const CString& GetText() const { return fText; }
    void* GetUserData() const { return fData; }
    bool IsEnabled() const { return !fFlags.Has(kRowItem_Disabled); }
    bool IsDivider() const { return fFlags.Has(kRowItem_Divider); }
    bool IsSelectable() const { return IsEnabled() && !IsDivider(); }

    virtual void SetText(const CString& text, ERepaint when = ERepaint::Later);
    virtual void SetEnabled(bool enabled, ERepaint when = ERepaint::Later);
    virtual void SetIcon(const CIconSet& icon, ERepaint when = ERepaint::Later);
    virtual void SetIconSpace(int32_t width, ERepaint when = ERepaint::Later);
    virtual void ClearIcon(ERepaint when = ERepaint::Later);
    virtual void SetIndent(int32_t indent, ERepaint when = ERepaint::Later);
    virtual void SetUserData(void* data) { fData = data; }

protected:
    /// Called when the item's appearance has changed.
    virtual void Changed(ERepaint when) = 0;
    CTextRow Row(const CView& view, const CFont& font, bool isHighlighted) const;

private:
    CString fText;
    CFlags<uint32_t> fFlags;
    std::optional<CIconSet> fIcon;
    int32_t fIndent;
    int32_t fIconSpace = 0;
    void* fData;
};

} // namespace Teskar
