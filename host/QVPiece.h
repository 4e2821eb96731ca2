#pragma once

#include "foundation/CRect.h"

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

namespace Project {

/// One source image as the host describes it, and whether the user wants it in the merge.
struct QVPiece {
    int64_t fWidth = 0;
    int64_t fHeight = 0;
    int64_t fDepth = 8;
    int64_t fLayerID = 0;
    int64_t fConnectedTo = -1;
    double fAspectRatio = 1;

    /// Exposure time in seconds, aperture on the scale of 2 log2 (f-number), ISO speed. 0 is unknown.
    double fExposure = 0;
    double fAperture = 0;
    double fISOValue = 0;

    /// The path in normalisation form C, cut after 299 units, and its last component, which isn't lost
    /// by that.
    std::u16string fName;
    std::u16string fFileName;
    std::string fCameraID;

    /// Top left, top right, bottom right and bottom left.
    std::array<Teskar::CPointD, 4> fCorners{};
    /// How the image lies on a cylinder, which it does when any of the first four isn't 0, and where.
    std::array<double, 7> fCylinder{};
    Teskar::CPointS fCylinderOffset;
    bool fUsed = false;

    /// Fills the record from the first line of the text: fields of a key, one separator, a value and a
    /// tab. What can't be read keeps its value, most of what is missing becomes 0.
    void ReadFromString(std::string_view text);
    /// An image that takes part and lies where it was taken.
    void Set(int64_t depth, double aspectRatio, int64_t width, int64_t height);
    void SetName(const std::u16string& path);

    /// The name that the host gives a layer of this file.
    std::u16string GetLayerName() const;
    /// Of four samples of a byte for each pixel.
    uint64_t GetRectBytes() const { return 4 * uint64_t(fWidth) * uint64_t(fHeight); }

    /// The exposure in stops: larger is brighter.
    double GetLogEV() const;

    bool IsCylMapped() const;
    /// Whether the corners are anything but the image's own, moved at most.
    bool IsTransformed() const;
    Teskar::CRectL GetCornerBounds() const;
    Teskar::CPointL GetCornersOffset() const;
};

} // namespace Project
