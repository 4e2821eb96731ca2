#include "graphics/CEmptyButtonGraphic.h"

namespace Teskar {

namespace {

const CButtonStyleRegistrar gEmptyButtonGraphic("CEmptyButtonGraphic", CEmptyButtonGraphic::Make);

} // namespace

std::unique_ptr<CButtonGraphic> CEmptyButtonGraphic::Make()
{
    return std::make_unique<CEmptyButtonGraphic>(EButtonState::Normal, EButtonValue::Off);
}

void CEmptyButtonGraphic::GetInterior(CRectL& interior) const
{
    interior = bounds;
    interior.Inset(2);
}

void CEmptyButtonGraphic::GetOutset(CRectL& outset) const
{
    outset = { 2, 2, 2, 2 };
}

} // namespace Teskar
