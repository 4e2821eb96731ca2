#pragma once

#include "graphics/CImagePort.h"

namespace Teskar {

/// An offscreen image that owns its pixels.
class CImage : public CImagePort {
public:
    CImage(EImageFormat format, int32_t depth, int32_t width, int32_t height);
    ~CImage() override;

private:
    CDisplayPixmap fOwnPixmap;
};

} // namespace Teskar
