/*
 * Helps a control that contains a number field to handle drags across its label and arrow keys.
 */
#include "controls/sliders/FieldOwners.h"

#include "app/CKeyboardMessage.h"
#include "controls/fields/CEditNumber.h"

namespace Teskar {

void ScrubField(CPane& owner, CEditNumber& field, const CMouseState& state, int32_t dx, int32_t action)
{
    const bool takesFocus = !owner.NoFocusOnClick();
    // If the field could take the focus but fails to, the drag is dropped. A field that already
    // has the focus, or can't take it, is still scrubbed.
    if (takesFocus && field.CanBullseye() && !field.IsBullseye()
        && !field.BecomeBullseyeWithSelect(field.DoesSupressSurrenders()))
        return;
    field.ScrubEdit(state, dx, action, takesFocus);
}

int ArrowKeyDirection(const CPane& owner, const CKeyboardMessage& key)
{
    if (!owner.IsVisible() || !owner.IsActive() || !owner.IsAble() || !key.IsKeyDown())
        return 0;
    return key.Key().IsUpArrowKey() ? 1 : key.Key().IsDownArrowKey() ? -1 : 0;
}

} // namespace Teskar
