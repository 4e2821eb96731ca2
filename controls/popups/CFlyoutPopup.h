#pragma once

#include "controls/popups/CMenuPopup.h"
#include "graphics/DrawModes.h"

namespace Teskar {

/// A small arrow that opens a menu. It looks disabled if it has no menu.
class CFlyoutPopup : public CMenuPopup {
public:
    CFlyoutPopup(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, CMenu* menu, EControlSize size);
    CFlyoutPopup(CView& parent, CJorvane& layout);

    static void Measure(CContext& context, CJorvane& layout);

    CPointL GetMinSize() const override;
    void Draw(const CViewState& state) override;

private:
    EControlSize fSize;
};

} // namespace Teskar
