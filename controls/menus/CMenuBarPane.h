#pragma once

#include "graphics/CFont.h"
#include "views/CPane.h"

#include <vector>

namespace Teskar {

class CMenu;
class CMenuBar;

/// Shows the menus of a menu bar inside a window. Whoever has the focus gets their commands.
class CMenuBarPane : public CPane {
public:
    CMenuBarPane(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, const CFont& font, CMenuBar* menuBar);
    CMenuBarPane(CView& parent, CJorvane& layout);
    ~CMenuBarPane() override { DestructPane(); }

    static void Measure(CContext& context, CJorvane& layout);
    static int32_t DefaultWidth() { return 100; }
    static int32_t DefaultHeight() { return 23; }

    /// The menu bar isn't owned. Set null before deleting it.
    virtual void SetMenuBar(CMenuBar* menuBar, ERepaint when);
    /// To be called when the menus, their titles or the height of the pane have changed.
    virtual void InvalidateMenuBar(ERepaint when);
    /// Null means whoever has the focus
    virtual CMessenger* GetMenuReceiver() { return nullptr; }

    // The rectangle of a menu's title, without and with the space around it. Both are empty if the index is
    // beyond the end.
    virtual CRectL GetItemBox(uint32_t index) const;
    virtual CRectL GetItemFrame(uint32_t index) const;
    /// The index of a menu, or -1 if there is none
    virtual int32_t HitTestItem(const CPointL& point) const;
    virtual void RedrawItem(uint32_t index, ERepaint when);
    /// The index of the menu whose title looks pressed because it is open, or -1 if there is none.
    int32_t GetState() const { return fPressedItem; }
    virtual void SetState(int32_t pressedItem, ERepaint when);

    CBrush GetEraser(CPointL* origin = nullptr) const override;
    void Draw(const CViewState& state) override;
    void Click(const CMouseClick& click) override;
    void ClickContextual(const CMouseClick& click) override;

private:
    struct CItem {
        int32_t left;
        int32_t width;
    };

    void UpdateLayout();

    CMenuBar* fMenuBar = nullptr;
    CFont fFont;
    std::vector<CItem> fItems;
    /// Half the space between two titles
    int32_t fGap = 0;
    int32_t fPressedItem = -1;
    bool fIsLaidOut = false;
};

} // namespace Teskar
