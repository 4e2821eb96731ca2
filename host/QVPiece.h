#pragma once

#include "foundation/CRect.h"

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

namespace Project {

/// A source image as described by the host, and whether it is included in the merge.
struct QVPiece {
    int64_t fWidth = 0;
    int64_t fHeight = 0;
    int64_t fDepth = 8;
    int64_t fLayerID = 0;
    int64_t fConnectedTo = -1;
    double fAspectRatio = 1;

    /// Exposure time in seconds, aperture as 2 log2 (f-number), ISO speed. 0 means unknown.
    double fExposure = 0;
    double fAperture = 0;
    double fISOValue = 0;

    /// The path in normalisation form C, truncated to 299 units, and its last component, which is taken from
    /// the full path.
    std::u16string fName;
    std::u16string fFileName;
    std::string fCameraID;

    /// Top left, top right, bottom right and bottom left.
    std::array<Teskar::CPointD, 4> fCorners{};
    /// The image's position on a cylinder, if any of the first four isn't 0.
    std::array<double, 7> fCylinder{};
    Teskar::CPointS fCylinderOffset;
    bool fUsed = false;

    /// Fills the record from the first line of the text, whose fields have a key, a separator, a value and a
    /// tab. Fields that can't be parsed keep their value; most missing ones are set to 0.
    void ReadFromString(std::string_view text);
    /// Sets up an image that is included in the merge and isn't transformed.
    void Set(int64_t depth, double aspectRatio, int64_t width, int64_t height);
    void SetName(const std::u16string& path);

    /// The host's name for a layer from this file.
    std::u16string GetLayerName() const;
    /// With four bytes per pixel.
    uint64_t GetRectBytes() const { return 4 * uint64_t(fWidth) * uint64_t(fHeight); }

    /// The exposure in stops; higher is brighter.
    double GetLogEV() const;

    bool IsCylMapped() const;
    /// Whether the corners are anything other than the image's own, possibly shifted.
    bool IsTransformed() const;
    Teskar::CRectL GetCornerBounds() const;
    Teskar::CPointL GetCornersOffset() const;
};

} // namespace Project
