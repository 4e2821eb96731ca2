#pragma once

#include "graphics/CImagePort.h"

namespace Teskar {

/// An image in memory to draw into, with pixels of its own.
class CImage : public CImagePort {
public:
    CImage(EImageFormat format, int32_t depth, int32_t width, int32_t height);
    ~CImage() override;

private:
    CDisplayPixmap fOwnPixmap;
};

} // namespace Teskar
