#pragma once

#include "controls/alerts/CSystemAlert.h"

#include <array>

namespace Teskar {

/// A button of an alert. An entry without an id means no button.
struct CAlertButtonText {
    const CObjID* id = nullptr;
    const char* text = "";
};

/// The buttons of a style, default button first
const std::array<CAlertButtonText, 4>& AlertButtonsOf(EAlertStyle style);

} // namespace Teskar
