#pragma once

#include "foundation/CRect.h"
#include "graphics/CBrush.h"
#include "graphics/CColor.h"
#include "graphics/CFont.h"
#include "graphics/CIcon.h"
#include "graphics/CIconSet.h"
#include "graphics/CPen.h"
#include "graphics/DrawModes.h"

#include <memory>
#include <optional>

namespace Teskar {

class CImage;

/// The colours, brushes, pens, fonts and pictures that views and controls share, and offscreen images to draw
/// into. Each is created on first use. A reset invalidates references, so keep copies instead.
class CDrawTools {
public:
    CDrawTools();
    ~CDrawTools();

    static CDrawTools* Get(bool create = true);
    static void Reset();

    // Color_3DFace(), Brush_White(), Pen_Black(), Font_UISmall(), Icon_..., IconSet_... : see the list.
#define TOOL(Type, name, ...)                                                                                \
    const Type& name()                                                                                       \
    {                                                                                                        \
        return f##name ? *f##name : Make_##name();                                                           \
    }
#include "graphics/DrawToolItems.def"
#undef TOOL

    // Images that cover at least the given rectangle, in its coordinates. The next call reuses the same
    // image.
    CImage& RGBDisplayImage(const CRectL& rect);
    CImage& GrayDisplayImage(const CRectL& rect);
    CImage& ViewDisplayImage(const CRectL& rect);
    CImage& CopyDisplayImage(const CRectL& rect);

private:
#define TOOL(Type, name, ...)                                                                                \
    const Type& Make_##name();                                                                               \
    std::optional<Type> f##name;
#include "graphics/DrawToolItems.def"
#undef TOOL

    std::unique_ptr<CImage> fRGBImage;
    std::unique_ptr<CImage> fGrayImage;
    std::unique_ptr<CImage> fViewImage;
    std::unique_ptr<CImage> fCopyImage;
};

/// One of the shared fonts by its number.
const CFont& GetDrawToolsFont(EFont font);

} // namespace Teskar
