#pragma once

#include "graphics/CToolButtonGraphic.h"

namespace Teskar {

/// A tool button that shows while it is pressed whether it is on.
class CBevelButtonGraphic : public CToolButtonGraphic {
public:
    using CToolButtonGraphic::CToolButtonGraphic;

    static std::unique_ptr<CButtonGraphic> Make();

protected:
    void DrawPressOff(CSystemPort& port) const override;
    void DrawPressOn(CSystemPort& port) const override;
};

} // namespace Teskar
