/*
 * Registers the toolbar button look under its name and defines its spacing.
 */
#include "graphics/CToolButtonGraphic.h"

namespace Teskar {

namespace {

const CButtonStyleRegistrar gToolButtonGraphic("CToolButtonGraphic", CToolButtonGraphic::Make);

} // namespace

std::unique_ptr<CButtonGraphic> CToolButtonGraphic::Make()
{
    return std::make_unique<CToolButtonGraphic>(EButtonState::Normal, EButtonValue::Off);
}

void CToolButtonGraphic::GetInterior(CRectL& interior) const
{
    interior = bounds;
    // Must match GetOutset: bounds 27 wide leave 23, the default interior width. Pressing shifts
    // the content without resizing it.
    interior.Inset(2);
    if (state == EButtonState::Pressed)
        interior.Offset(1, 1);
}

void CToolButtonGraphic::GetOutset(CRectL& outset) const
{
    outset = { 2, 2, 2, 2 };
}

} // namespace Teskar
