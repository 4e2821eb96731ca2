#pragma once

#include "graphics/CImage.h"

#include <string>
#include <vector>

/// A white image in memory whose pixels can be read.
class TestImage : public Teskar::CImage {
public:
    TestImage(int width, int height);

    uint32_t Pixel(int x, int y) const;

    /// Each row of pixels as text: '.' white, '#' black, 'r', 'g', 'b' pure colours, '?' anything else.
    std::vector<std::string> Rows() const;

    /// The smallest rectangle around everything that isn't white, in pixels from the top left corner.
    Teskar::CRectL Ink() const;
};
