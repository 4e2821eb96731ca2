#pragma once

#include "graphics/CButtonGraphic.h"

namespace Teskar {

/// The look of toolbar buttons: the plain one with more space inside.
class CToolButtonGraphic : public CButtonGraphic {
public:
    using CButtonGraphic::CButtonGraphic;

    static std::unique_ptr<CButtonGraphic> Make();

    void GetInterior(CRectL& interior) const override;
    void GetOutset(CRectL& outset) const override;
    int32_t DefaultInteriorWidth() const override { return 23; }
    int32_t DefaultInteriorHeight() const override { return 19; }
};

} // namespace Teskar
