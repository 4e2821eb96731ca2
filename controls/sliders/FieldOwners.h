#pragma once

#include <cstdint>

namespace Teskar {

class CEditNumber;
class CKeyboardMessage;
class CMouseState;
class CPane;

// For controls that consist of a number field and a slider.

/// Hands a drag across the control's label on to the field, which gets the focus unless clicks shall leave
/// that.
void ScrubField(CPane& owner, CEditNumber& field, const CMouseState& state, int32_t dx, int32_t action);
/// The field leaves the vertical arrow keys to the control: 1 for up, -1 for down, and 0 for any other key or
/// while the control can't be used.
int ArrowKeyDirection(const CPane& owner, const CKeyboardMessage& key);

} // namespace Teskar
