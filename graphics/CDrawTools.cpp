#include "graphics/CDrawTools.h"

#include "foundation/CReporter.h"
#include "foundation/CService.h"
#include "foundation/SystemQueries.h"
#include "graphics/CImage.h"
#include "graphics/FrameworkFonts.h"

#include <algorithm>
#include <iterator>

namespace Teskar {

namespace {

constexpr int16_t kWindowFace = 5;

CServiceT<CDrawTools>& DrawTools()
{
    static CServiceT<CDrawTools> tools;
    return tools;
}

CTexture Checkerboard()
{
    CTexture texture;
    texture.upperRows = texture.lowerRows = 0xAA55AA55;
    return texture;
}

/// Creates the tool on first use.
template <typename Tool, typename Recipe> const Tool& Keep(std::optional<Tool>& tool, Recipe recipe)
{
    return tool.emplace(recipe());
}

/// Loads the picture on first use. A damaged one is reported once and then stays empty, so that everything
/// painted after it still appears. If memory runs out, the next call tries again.
template <typename Picture, typename Recipe>
const Picture& KeepPicture(std::optional<Picture>& picture, Recipe recipe)
{
    try {
        return picture.emplace(recipe());
    } catch (...) {
        if (!IsShortOfMemory())
            picture.emplace();
        throw;
    }
}

template <typename Recipe> const CIcon& Keep(std::optional<CIcon>& icon, Recipe recipe)
{
    return KeepPicture(icon, recipe);
}

template <typename Recipe> const CIconSet& Keep(std::optional<CIconSet>& icons, Recipe recipe)
{
    return KeepPicture(icons, recipe);
}

/// Makes the image at least as large as the rectangle, with some to spare, and moves it there.
CImage& PrepareImage(std::unique_ptr<CImage>& image, EImageFormat format, int32_t depth, const CRectL& rect)
{
    constexpr int32_t kMinimum = 128;
    constexpr int32_t kMargin = 4;
    const int32_t width = std::max(kMinimum, rect.Width() + kMargin);
    const int32_t height = std::max(kMinimum, rect.Height() + kMargin);
    if (!image)
        image = std::make_unique<CImage>(format, depth, width, height);

    CRectL bounds;
    image->GetBounds(bounds);
    if (width > bounds.Width() || height > bounds.Height())
        image->SetBounds({ rect.left, rect.top, rect.left + std::max(width, bounds.Width()),
            rect.top + std::max(height, bounds.Height()) });
    image->SetOriginAndClip(rect.TopLeft(), CRegion(rect));
    return *image;
}

} // namespace

CDrawTools::CDrawTools() = default;
CDrawTools::~CDrawTools() = default;

CDrawTools* CDrawTools::Get(bool create)
{
    return DrawTools().Get(create);
}

void CDrawTools::Reset()
{
    DrawTools().Reset();
}

#define TOOL(Type, name, ...)                                                                                \
    const Type& CDrawTools::Make_##name()                                                                    \
    {                                                                                                        \
        return Keep(f##name, [this]() -> Type { return __VA_ARGS__; });                                      \
    }
#include "graphics/DrawToolItems.def"
#undef TOOL

CImage& CDrawTools::RGBDisplayImage(const CRectL& rect)
{
    return PrepareImage(fRGBImage, EImageFormat::Color, 32, rect);
}

CImage& CDrawTools::GrayDisplayImage(const CRectL& rect)
{
    return PrepareImage(fGrayImage, EImageFormat::Gray, 8, rect);
}

CImage& CDrawTools::ViewDisplayImage(const CRectL& rect)
{
    return PrepareImage(fViewImage, EImageFormat::Color, 32, rect);
}

CImage& CDrawTools::CopyDisplayImage(const CRectL& rect)
{
    return PrepareImage(fCopyImage, EImageFormat::Color, 32, rect);
}

const CFont& GetDrawToolsFont(EFont font)
{
    using Accessor = const CFont& (CDrawTools::*)();
    // In the order of `EFont`
    static constexpr Accessor kFonts[] = {
        &CDrawTools::Font_System, &CDrawTools::Font_Application, //
        &CDrawTools::Font_UI, &CDrawTools::Font_UIBold, &CDrawTools::Font_UIItalic,
        &CDrawTools::Font_UIBoldItalic, //
        &CDrawTools::Font_UILarge, &CDrawTools::Font_UILargeBold, &CDrawTools::Font_UILargeItalic,
        &CDrawTools::Font_UILargeBoldItalic, //
        &CDrawTools::Font_UIMedium, &CDrawTools::Font_UIMediumBold, &CDrawTools::Font_UIMediumItalic,
        &CDrawTools::Font_UIMediumBoldItalic, //
        &CDrawTools::Font_UISmall, &CDrawTools::Font_UISmallBold, &CDrawTools::Font_UISmallItalic,
        &CDrawTools::Font_UISmallBoldItalic, //
        &CDrawTools::Font_UIMicro, &CDrawTools::Font_UIMicroBold, &CDrawTools::Font_UIMicroItalic,
        &CDrawTools::Font_UIMicroBoldItalic, //
    };
    const uint32_t number = uint32_t(font);
    return (CDrawTools::Get()->*kFonts[number < std::size(kFonts) ? number : 0])();
}

} // namespace Teskar
