#pragma once

#include "graphics/CIconSet.h"
#include "views/panes/CCasePane.h"

namespace Teskar {

class CMenu;

/// A page of a tabbed frame. Its tab shows the title or the icon. Hiding the tab also hides the page.
class CTabbedPane : public CCasePane {
public:
    CTabbedPane(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, const CString& title, const CIconSet& icon, bool isTabVisible = true);
    CTabbedPane(CView& parent, CJorvane& layout);
    ~CTabbedPane() override { DestructPane(); }

    virtual const CIconSet& GetIcon() const { return fIcon; }
    virtual void SetIcon(const CIconSet& icon) { fIcon = icon; }
    virtual CMenu* GetFlyoutMenu() const { return fMenu; }
    /// Doesn't take ownership of the menu. Pass null before the menu is destroyed.
    virtual void SetFlyoutMenu(CMenu* menu) { fMenu = menu; }
    /// The frame's `SetTabVisiblePane` also selects another page to show.
    void SetTabVisible(bool visible);
    bool IsTabVisible() const { return fIsTabVisible; }
    virtual void SetDefaultTips();

    /// The tab's position in the frame
    const CRectL& GetTabRect() const { return fTabRect; }
    void PlaceTab(const CRectL& rect) { fTabRect = rect; }

    void SetTip(const CMouseState& state) override;
    void CalcTipRect(const CTip& tip, CRectL& rect) const override;

private:
    CMenu* fMenu = nullptr;
    CIconSet fIcon;
    CRectL fTabRect;
    bool fIsTabVisible = true;
};

} // namespace Teskar
