#pragma once

#include "graphics/CButtonGraphic.h"

namespace Teskar {

/// A button that shows nothing but its content.
class CEmptyButtonGraphic : public CButtonGraphic {
public:
    using CButtonGraphic::CButtonGraphic;

    static std::unique_ptr<CButtonGraphic> Make();

    void Draw(CSystemPort&) const override { }
    void GetInterior(CRectL& interior) const override;
    void GetOutset(CRectL& outset) const override;
    bool TransparentButton() const override { return true; }
};

} // namespace Teskar
