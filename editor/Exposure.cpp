/*
 * Turns exposures, typed by the user or read from a photograph's metadata with Exiv2, into numbers
 * that can be compared in stops. A value of 0 means that it is unknown, and the parsers accept
 * only positive, finite numbers, so the two can't be confused. ComparableExposures must see all
 * the photographs at once, because it decides for the whole set whether apertures and ISO values
 * count. Stops and ExposedAlike work on its results.
 */
#include "editor/Exposure.h"

#include "editor/Terminal.h"
#include "host/HostProtocol.h"

#include <exiv2/exiv2.hpp>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <filesystem>

namespace editor {

namespace {

/// Parses a positive number, ignoring the user's locale.
bool ParsePositive(std::string_view text, double& value)
{
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // The whole text must be used up, so "5.6mm" fails. from_chars also accepts "inf" and "nan",
    // which isfinite rejects.
    return error == std::errc() && end == text.data() + text.size() && std::isfinite(value) && value > 0;
}

// Accepts a decimal number or a fraction: "1/125" gives 0.008. A second slash ends up in the
// divisor, which then fails to parse.
bool ParseTime(std::string_view text, double& seconds)
{
    const size_t slash = text.find('/');
    if (slash == std::string_view::npos)
        return ParsePositive(text, seconds);
    double divisor = 0;
    if (!ParsePositive(text.substr(0, slash), seconds) || !ParsePositive(text.substr(slash + 1), divisor))
        return false;
    seconds /= divisor;
    // Two valid numbers can still have a quotient that overflows to infinity or underflows to 0.
    return std::isfinite(seconds) && seconds > 0;
}

using Finder = Exiv2::ExifData::const_iterator (*)(const Exiv2::ExifData&);

double PositiveValue(const Exiv2::ExifData& exif, Finder find)
{
    const auto datum = find(exif);
    if (datum == exif.end() || datum->count() == 0)
        return 0;
    const auto [numerator, denominator] = datum->toRational();
    // Metadata may hold rationals such as 0/0, so both parts are tested before dividing; anything
    // that isn't positive counts as unknown.
    return numerator > 0 && denominator > 0 ? double(numerator) / denominator : 0;
}

/// Reads a value that some cameras store on a logarithmic scale. Returns 0 if it is missing.
double LogarithmicValue(const Exiv2::ExifData& exif, Finder find, double perStop)
{
    const auto datum = find(exif);
    if (datum == exif.end() || datum->count() == 0)
        return 0;
    const auto [numerator, denominator] = datum->toRational();
    if (denominator == 0)
        return 0;
    // With -1 per stop, a shutter speed value of 7/1 gives 2^-7, or 1/128 second. With 0.5, an
    // aperture value of 4/1 gives 2^2, or f/4.
    const double value = std::exp2(perStop * numerator / denominator);
    return std::isfinite(value) ? value : 0;
}

std::string ExifText(const Exiv2::ExifData& exif, Finder find)
{
    const auto datum = find(exif);
    std::string text = datum == exif.end() ? "" : datum->toString();
    std::erase_if(text, [](unsigned char c) { return c < ' '; });
    const size_t last = text.find_last_not_of(' ');
    // If the text is empty or all spaces, last is npos, and adding 1 wraps it to 0, which gives an
    // empty string.
    return text.substr(0, last + 1);
}

/// Exposure data can be anywhere in a PNG file, so all of it is read, which takes long on a slow disk.
class CancellableFile : public Exiv2::FileIo {
public:
    using FileIo::FileIo;

    /// Called once the file is open, and before each chunk.
    bool eof() const override
    {
        ShowProgress("Reading photographs", 0);
        ThrowIfInterrupted();
        return FileIo::eof();
    }
};

/// The name of the library's smart pointer depends on its version.
using FilePointer = decltype(Exiv2::ImageFactory::createIo(std::string()));

std::string ProfileOf(Exiv2::Image& image)
{
#if EXIV2_TEST_VERSION(0, 28, 0)
    const Exiv2::DataBuf& profile = image.iccProfile();
    // The size is passed along because a profile is binary and can contain zero bytes.
    return { profile.c_str(), profile.size() };
#else
    const Exiv2::DataBuf& profile = *image.iccProfile();
    return { reinterpret_cast<const char*>(profile.pData_), size_t(profile.size_) };
#endif
}

Exposure ExposureOf(const Exiv2::ExifData& exif)
{
    Exposure exposure;
    exposure.time = PositiveValue(exif, Exiv2::exposureTime);
    // The plain values take precedence; the logarithmic ones are only consulted when those are
    // missing or unusable.
    if (exposure.time == 0)
        exposure.time = LogarithmicValue(exif, Exiv2::shutterSpeedValue, -1);
    exposure.fNumber = PositiveValue(exif, Exiv2::fNumber);
    if (exposure.fNumber == 0)
        exposure.fNumber = LogarithmicValue(exif, Exiv2::apertureValue, 0.5);
    exposure.iso = PositiveValue(exif, Exiv2::isoSpeed);
    return exposure;
}

} // namespace

bool ParseExposure(std::string_view text, Exposure& exposure)
{
    std::string_view fields[3];
    // Fields that are left out become empty: "4,,100" gives "4", "" and "100". Text that remains
    // after three fields makes the result false.
    for (auto& field : fields) {
        const size_t comma = text.find(',');
        field = text.substr(0, comma);
        text.remove_prefix(comma == std::string_view::npos ? text.size() : comma + 1);
    }
    // Clears old values, so that omitted fields read as unknown. After a failure, the exposure may
    // be partly filled.
    exposure = {};
    return text.empty() && ParseTime(fields[0], exposure.time)
        && (fields[1].empty()
            || (fields[1].starts_with('f') && ParsePositive(fields[1].substr(1), exposure.fNumber)))
        && (fields[2].empty() || ParsePositive(fields[2], exposure.iso));
}

PhotographData ReadPhotographData(const std::string& path)
{
    // Otherwise, Exiv2 would print its own warnings to the standard error stream.
    Exiv2::LogMsg::setLevel(Exiv2::LogMsg::mute);
    PhotographData data;
    std::error_code unknown;
    if (!std::filesystem::is_regular_file(path, unknown)) // reading a pipe could block forever
        return data;
    try {
        const auto image = Exiv2::ImageFactory::open(FilePointer(new CancellableFile(path)));
        if (!image.get()) // not a picture
            return data;
        image->readMetadata();
        const Exiv2::ExifData& exif = image->exifData();
        // Each item is stored as soon as it is read, so an exception further down doesn't lose the
        // earlier ones.
        data.exposure = ExposureOf(exif);
        data.camera = ExifText(exif, Exiv2::make) + ' ' + ExifText(exif, Exiv2::model);
        const int orientation = int(PositiveValue(exif, Exiv2::orientation));
        // Values outside 1 to 8, including the 0 for a missing one, become 1, the upright
        // orientation.
        data.orientation = orientation >= 1 && orientation <= 8 ? orientation : 1;
        if (image->iccProfileDefined())
            data.profile = ColorProfile(ProfileOf(*image));
    } catch (const Cancelled&) {
        // This handler must come before the general one, which would otherwise be free to swallow
        // the interrupt as if it were unreadable data.
        throw;
    } catch (const std::exception&) {
        // Unreadable data is treated as missing. If the picture itself is damaged, decoding it will fail.
    }
    return data;
}

std::vector<SourceExposure> ComparableExposures(std::span<const Exposure> exposures)
{
    const auto haveAll = [&](double Exposure::*value) {
        return std::ranges::all_of(exposures, [=](const Exposure& e) { return e.*value > 0; });
    };
    // If one of three photographs lacks its ISO value, all three get 100, so that ISO makes no
    // difference between them. If a time is missing, nothing is levelled out, and known values are
    // kept.
    const bool isTimeMissing = !haveAll(&Exposure::time);
    const bool apertures = isTimeMissing || haveAll(&Exposure::fNumber);
    const bool isos = isTimeMissing || haveAll(&Exposure::iso);
    std::vector<SourceExposure> comparable;
    for (const Exposure& e : exposures) {
        // When a time is missing, apertures is true even if some f-numbers are 0, so each is
        // tested before the conversion.
        const double aperture = apertures && e.fNumber > 0 ? host::ApertureValue(e.fNumber) : 0;
        comparable.push_back({ e.time, aperture, isos ? e.iso : 100 });
    }
    return comparable;
}

double Stops(const SourceExposure& exposure)
{
    return host::ExposureStops(exposure.time, exposure.aperture, exposure.iso);
}

bool ExposedAlike(std::span<const SourceExposure> exposures)
{
    // There must be at least one exposure, since both iterators are dereferenced.
    const auto [darkest, brightest] = std::ranges::minmax_element(exposures, {}, Stops);
    return Stops(*brightest) - Stops(*darkest) < host::kMinimumRange;
}

} // namespace editor
