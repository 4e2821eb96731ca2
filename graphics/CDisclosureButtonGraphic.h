#pragma once

#include "graphics/CButtonGraphic.h"

namespace Teskar {

/// A button with an arrow that points down while it is off, since there is more to show.
class CDisclosureButtonGraphic : public CButtonGraphic {
public:
    using CButtonGraphic::CButtonGraphic;

    static std::unique_ptr<CButtonGraphic> Make();

    void GetInterior(CRectL& interior) const override;
    void GetOutset(CRectL& outset) const override;
    void GetCushion(CRectL& cushion) const override;
    int32_t DefaultInteriorWidth() const override { return 19; }
    int32_t DefaultInteriorHeight() const override { return 19; }
    bool TransparentButton() const override;

protected:
    void DrawNormalOff(CSystemPort& port) const override;
    void DrawNormalOn(CSystemPort& port) const override;
    void DrawPressOff(CSystemPort& port) const override;
    void DrawPressOn(CSystemPort& port) const override;
    void DrawInactiveOff(CSystemPort& port) const override;
    void DrawInactiveOn(CSystemPort& port) const override;
};

} // namespace Teskar
