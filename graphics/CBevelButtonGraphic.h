#pragma once

#include "graphics/CToolButtonGraphic.h"

namespace Teskar {

/// A tool button that also shows whether it is on while it is pressed.
class CBevelButtonGraphic : public CToolButtonGraphic {
public:
    using CToolButtonGraphic::CToolButtonGraphic;

    static std::unique_ptr<CButtonGraphic> Make();

protected:
    void DrawPressOff(CSystemPort& port) const override;
    void DrawPressOn(CSystemPort& port) const override;
};

} // namespace Teskar
