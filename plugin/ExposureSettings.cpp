/*
 * Converts exposure settings between text, the numbers in ExpInfo and the values stored with a
 * photograph. Text from a combo box goes through ParseExposureTime, which collects the numerator
 * and the denominator in a Digits each. SetComboBoxValue goes the other way and parses the list
 * entries to find the one to show. ExpInfoToEV leaves the formula to QVPiece, and StoredExposure
 * calls it once the settings are filled in.
 */
#include "plugin/ExposureSettings.h"

#include "controls/popups/CComboBox.h"
#include "foundation/Numbers.h"
#include "foundation/text/Language.h"
#include "foundation/text/NumberText.h"
#include "host/HostProtocol.h"
#include "host/QVPiece.h"

#include <cmath>
#include <string>
#include <string_view>

namespace Project {

using Teskar::CString;

namespace {

constexpr const char* kExposureTimes[] = { "1/2000", "1/1000", "1/500", "1/250", "1/125", "1/60", "1/30",
    "1/15", "1/8", "1/4", "1/2", "1", "2", "4", "8", "16" };
constexpr const char* kFStops[]
    = { "1.0", "1.4", "2.0", "2.8", "4.0", "5.6", "8.0", "11.0", "16.0", "22.0", "32.0" };
constexpr const char* kISOs[] = { "25", "50", "100", "200", "400", "800", "1600" };

// The settings used to represent an exposure value
constexpr double kDefaultAperture = 4;
constexpr uint32_t kDefaultISO = 100;

/// What comes before the slash in an f-number
constexpr std::u32string_view kApertureSigns = U"fF\u0192";

/// A number that is being parsed.
struct Digits {
    void Take(const char32_t* character)
    {
        if (const int32_t digit = Teskar::DigitValue(*character); digit >= 0) {
            text += char('0' + digit);
        } else if (IsDecimalMark(character) && !hasMark) {
            text += '.';
            hasMark = true;
        }
    }
    /// Even where the decimal separator is a point, many people type a comma.
    bool IsDecimalMark(const char32_t* character) const
    {
        const char32_t usual = Teskar::GetDecimalChar();
        return *character == '.' || *character == usual
            || (*character == ',' && usual == '.' && !GroupsThousands(character));
    }
    // A comma separates thousands if exactly three digits follow it and the number so far isn't 0.
    // Where the usual separator is a point, "1,000" is therefore 1000, but "0,125" is 0.125 and
    // "2,5" is 2.5.
    bool GroupsThousands(const char32_t* comma) const
    {
        const char32_t* end = comma + 1;
        while (Teskar::DigitValue(*end) >= 0)
            ++end;
        return Value() != 0 && end - comma == 4;
    }
    double Value() const { return Teskar::StringToFloat(CString(text.c_str())); }

    std::string text;
    bool hasMark = false;
};

/// Never uses an exponent, which `ParseExposureTime` wouldn't understand.
CString NumberText(double value)
{
    const auto whole = [](double number) { return Teskar::FloatToString(number, 0, true); };
    const CString text = Teskar::FloatToString(value);
    if (text.View().find('e') == std::string_view::npos)
        return text;
    // The reciprocal of such a small number is large enough to be written as a whole one: 0.00001
    // becomes 1/100000.
    return value < 1 ? CString("1/").Append(whole(1 / value)) : whole(value);
}

} // namespace

std::span<const char* const> ExposureTimeTexts()
{
    return kExposureTimes;
}

std::span<const char* const> FStopTexts()
{
    return kFStops;
}

std::span<const char* const> ISOTexts()
{
    return kISOs;
}

double ParseExposureTime(const CString& text)
{
    Digits numerator;
    Digits denominator;
    Digits* part = &numerator;
    char32_t before = 0;
    for (const char32_t* character = text.AsUTF32(); *character; before = *character++) {
        if (*character != '/') {
            part->Take(character);
            continue;
        }
        // The slash in "f/8" starts no fraction, so the 8 goes to the numerator. In "1/125" the
        // slash follows a digit, and 125 becomes the denominator.
        if (kApertureSigns.find(before) != kApertureSigns.npos)
            continue;
        if (part == &denominator)
            break;
        part = &denominator;
    }
    const double divisor = denominator.Value();
    return numerator.Value() / (divisor == 0 ? 1 : divisor);
}

double GetComboBoxValue(const Teskar::CComboBox& box)
{
    return ParseExposureTime(box.GetString());
}

void SetComboBoxValue(Teskar::CComboBox& box, double value)
{
    CString text = value == 0 ? CString(" ") : NumberText(value);
    // Positions count from 1. Entries are compared by their parsed values, so 0.5 finds the entry
    // "1/2".
    for (uint32_t position = 1; position <= box.ItemCount(); ++position) {
        if (const CString item = box.GetItemText(position); ParseExposureTime(item) == value)
            text = item;
    }
    box.SetString(text);
    box.SetSelection(0, 0);
}

ExpInfo StoredExposure(const QVPiece& piece, const ExpInfo& usual)
{
    ExpInfo info = usual;
    // These settings come from the photograph, even if those in `usual` were entered by hand.
    info.isEntered = false;
    if (piece.fExposure > 0)
        info.exposureTime = piece.fExposure;
    // The stored aperture is twice the base 2 logarithm of the f-number: 3 gives 2.828, rounded to
    // 2.83.
    if (piece.fAperture != 0)
        info.aperture = std::round(std::exp2(piece.fAperture / 2) * 100) / 100;
    if (piece.fISOValue != 0)
        info.ISO = Teskar::Saturate<uint32_t>(piece.fISOValue);
    // The exposure value copied from `usual` no longer fits once a setting has been replaced.
    ExpInfoToEV(info);
    return info;
}

bool IsComplete(const ExpInfo& info)
{
    const auto isUsable = [](double value) { return std::isfinite(value) && value > 0; };
    return isUsable(info.exposureTime) && isUsable(info.aperture) && info.ISO > 0;
}

double ExpInfoToEV(ExpInfo& info)
{
    QVPiece piece;
    piece.fExposure = info.exposureTime;
    piece.fAperture = host::ApertureValue(info.aperture);
    piece.fISOValue = info.ISO;
    info.exposureValue = piece.GetLogEV();
    return info.exposureValue;
}

// Fixes the aperture and ISO, so that only the time has to be found: an exposure value of 9 gives
// 1/100 s, and 10 gives 1/50 s. The 9 in the formula belongs to f/4 and has to change along with
// kDefaultAperture. isEntered stays as it was.
void EVToExpInfo(double exposureValue, ExpInfo& info)
{
    info.exposureValue = exposureValue;
    info.aperture = kDefaultAperture;
    info.ISO = kDefaultISO;
    // At f/4 and ISO 1, a second is 9 stops.
    info.exposureTime = std::exp2(exposureValue - 9) / kDefaultISO;
}

} // namespace Project
