#pragma once

#include <cstdint>

namespace Teskar {

class CEditNumber;
class CKeyboardMessage;
class CMouseState;
class CPane;

// For controls that consist of a number field and a slider.

/// Passes a drag across the control's label on to the field. The field gets the focus unless `NoFocusOnClick`
/// is set.
void ScrubField(CPane& owner, CEditNumber& field, const CMouseState& state, int32_t dx, int32_t action);
/// The direction of a vertical arrow key, which the field leaves to the control: 1 for up, -1 for down, and 0
/// for any other key or if the control is disabled.
int ArrowKeyDirection(const CPane& owner, const CKeyboardMessage& key);

} // namespace Teskar
