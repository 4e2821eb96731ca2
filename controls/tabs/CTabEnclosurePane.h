#pragma once

#include "controls/tabs/CTabEnclosure.h"
#include "views/CPane.h"

namespace Teskar {

/// A pane for docks of tabs, which share its space. It is empty without a hub.
class CTabEnclosurePane : public CPane, public CTabEnclosure {
public:
    CTabEnclosurePane(CView& parent, CJorvane& layout);
    /// Creates at least one dock, with the panels that the hub has for it.
    CTabEnclosurePane(CView& parent, CJorvane& layout, CTabHub& hub);
    ~CTabEnclosurePane() override { DestructPane(); }

    static void Measure(CContext& context, CJorvane& layout);

    CTabHub* GetHub() const override { return fHub; }
    CTabStack* GetStack() const override { return fStack; }
    CView* GetStackParent() override { return this; }
    uint32_t EnclosureIndex() const override { return fIndex; }
    void UpdateStack() override { UpdateAll(ERepaint::Now); }

    void RemoveChild(CPane* pane) override;
    void AdjustView(const CRectL& change) override;
    void Draw(const CViewState& state) override;

private:
    CTabHub* fHub = nullptr;
    CTabStack* fStack = nullptr;
    uint32_t fIndex;
};

} // namespace Teskar
