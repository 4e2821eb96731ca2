#pragma once

#include "foundation/text/CString.h"

#include <cstdint>
#include <span>

namespace Teskar {
class CComboBox;
}

namespace Project {

struct QVPiece;

/// A photograph's exposure as entered by the user. The exposure value is in stops; higher is brighter.
struct ExpInfo {
    double exposureTime = 0;
    /// The f-number
    double aperture = 0;
    uint32_t ISO = 0;
    double exposureValue = 0;
    bool isEntered = false;
};

// The choices in the exposure dialog's lists
std::span<const char* const> ExposureTimeTexts();
std::span<const char* const> FStopTexts();
std::span<const char* const> ISOTexts();

/// Parses "1/125", "0.5 s", "f/8" and the like. Everything but digits, decimal separators and the slash of a
/// fraction is ignored.
double ParseExposureTime(const Teskar::CString& text);
double GetComboBoxValue(const Teskar::CComboBox& box);
/// Selects the entry with this value, or else shows it as a number.
void SetComboBoxValue(Teskar::CComboBox& box, double value);

/// The exposure stored in a photograph. Missing values come from `usual`.
ExpInfo StoredExposure(const QVPiece& piece, const ExpInfo& usual);
/// Whether a photograph with these settings can be merged: all of them must be above 0.
bool IsComplete(const ExpInfo& info);
/// Calculates the exposure value from the other settings and returns it.
double ExpInfoToEV(ExpInfo& info);
/// Finds settings that have this exposure value.
void EVToExpInfo(double exposureValue, ExpInfo& info);

} // namespace Project
