#pragma once

#include "foundation/text/CString.h"

#include <cstdint>
#include <span>

namespace Teskar {
class CComboBox;
}

namespace Project {

struct QVPiece;

/// What the user tells of a photograph's exposure. The exposure value is in stops; larger is brighter.
struct ExpInfo {
    double exposureTime = 0;
    /// The f-number
    double aperture = 0;
    uint32_t ISO = 0;
    double exposureValue = 0;
    bool isEntered = false;
};

// What the lists of the exposure dialog offer
std::span<const char* const> ExposureTimeTexts();
std::span<const char* const> FStopTexts();
std::span<const char* const> ISOTexts();

/// Reads "1/125", "0.5 s", "f/8" and the like: all but digits, decimal marks and the slash of a fraction is
/// passed over.
double ParseExposureTime(const Teskar::CString& text);
double GetComboBoxValue(const Teskar::CComboBox& box);
/// Chooses the entry with this value, or else writes it as a number.
void SetComboBoxValue(Teskar::CComboBox& box, double value);

/// What a photograph says of its exposure. `usual` stands for what it doesn't say: for all when it has no
/// time.
ExpInfo ToldExposure(const QVPiece& piece, const ExpInfo& usual);
/// Whether a photograph with these settings can be merged: each is a number above 0.
bool IsComplete(const ExpInfo& info);
/// Works out the exposure value from the rest, and answers it.
double ExpInfoToEV(ExpInfo& info);
/// Finds settings that have this exposure value.
void EVToExpInfo(double exposureValue, ExpInfo& info);

} // namespace Project
