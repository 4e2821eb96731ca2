#pragma once

#include "foundation/CRect.h"
#include "graphics/CGraphic.h"
#include "graphics/DrawModes.h"

namespace Teskar {

/// The face of a small button that opens a menu.
class CFlyoutGraphic : public CGraphic {
public:
    CFlyoutGraphic(const CRectL& bounds, EButtonState state, EControlSize size);
    CFlyoutGraphic(EButtonState state, EControlSize size);

    void Draw(CSystemPort& port) const override;

    static int32_t DefaultWidth(EControlSize size);
    static int32_t DefaultHeight(EControlSize size);

private:
    CRectL fBounds;
    EButtonState fState;
    EControlSize fSize;
};

} // namespace Teskar
