/*
 * Keeps the bytes of an ICC profile only if they describe an RGB space that Qt can read; otherwise
 * they stay empty, which SpaceOf turns into sRGB for comparing profiles and building level tables.
 */
#include "editor/ColorProfile.h"

#include <QColor>
#include <QColorSpace>
#include <QColorTransform>

#include <cstdint>
#include <string_view>
#include <utility>

namespace editor {

namespace {

/// The offset of the colour space in a profile.
constexpr size_t kColorsPlace = 16;
constexpr std::string_view kRgb = "RGB ";

QColorSpace SpaceOf(const std::string& bytes)
{
    if (bytes.empty())
        return QColorSpace::SRgb;
    return QColorSpace::fromIccProfile(QByteArray::fromStdString(bytes));
}

} // namespace

ColorProfile::ColorProfile(std::string bytes)
{
    // The size is tested first because compare throws if it starts past the end.
    if (bytes.size() > kColorsPlace && bytes.compare(kColorsPlace, kRgb.size(), kRgb) == 0
        && SpaceOf(bytes).isValid())
        fBytes = std::move(bytes);
}

bool ColorProfile::operator==(const ColorProfile& other) const
{
    return fBytes == other.fBytes || SpaceOf(fBytes) == SpaceOf(other.fBytes);
}

std::vector<float> ColorProfile::LevelsForSrgb() const
{
    const QColorSpace space = SpaceOf(fBytes);
    // Both spaces have the same primaries, so for a gray only the curve changes, and green can
    // stand for every channel.
    const QColorTransform transform
        = space.withTransferFunction(QColorSpace::TransferFunction::SRgb).transformationToColorSpace(space);
    std::vector<float> levels;
    for (int level = 0; level <= UINT16_MAX; ++level) {
        const auto gray = uint16_t(level);
        levels.push_back(float(transform.map(QColor::fromRgba64(gray, gray, gray)).greenF()));
    }
    return levels;
}

} // namespace editor
