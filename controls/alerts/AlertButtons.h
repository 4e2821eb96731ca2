#pragma once

#include "controls/alerts/CSystemAlert.h"

#include <array>

namespace Teskar {

/// A button of an alert. There is none without an id.
struct CAlertButtonText {
    const CObjID* id = nullptr;
    const char* text = "";
};

/// The buttons that a style has, the default one first
const std::array<CAlertButtonText, 4>& AlertButtonsOf(EAlertStyle style);

} // namespace Teskar
