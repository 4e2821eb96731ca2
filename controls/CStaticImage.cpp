/*
 * Draws an icon in the middle of a framed pane and works out the space for it. Measure is static
 * and sizes a layout from its values alone, without a pane, while GetMinSize uses the icon that is
 * really shown.
 */
#include "controls/CStaticImage.h"

#include "graphics/CFrameGraphic.h"
#include "graphics/CSystemPort.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutMeasures.h"
#include "layout/LayoutVariables.h"
#include "views/CViewState.h"

#include <algorithm>

namespace Teskar {

namespace {

const CPaneBuilder<CStaticImage> gStaticImageBuilder("CStaticImage");

constexpr int32_t kDefaultImageSize = 32;

} // namespace

CStaticImage::CStaticImage(CView& parent, const CRectL& frame, const CRectL& insets, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, CObjID id, const CIconSet& icons, EFrameStyle style)
    : CFramePane(parent, frame, insets, options, binding, id, style)
    , fIcons(icons)
{
}

CStaticImage::CStaticImage(CView& parent, CJorvane& layout)
    : CFramePane(parent, layout)
    , fIcons(KivIconSet(layout))
{
}

void CStaticImage::Measure(CContext& context, CJorvane& layout)
{
    const CRectL line = CFrameGraphic::FrameSize(KivFrameStyle(layout, EFrameStyle::Empty));
    const CRectL band = KivFrameSize(layout, {});
    // Each side takes the larger of the frame's line and the band, not their sum: an interior of
    // 32 with lines of 1 and bands of 4 gives 32 + 4 + 4 = 40.
    SetOpenMeasure(layout.fWidth, [&] {
        return KivInteriorWidth(layout, kDefaultImageSize) + std::max(line.left, band.left)
            + std::max(line.right, band.right);
    });
    SetOpenMeasure(layout.fHeight, [&] {
        return KivInteriorHeight(layout, kDefaultImageSize) + std::max(line.top, band.top)
            + std::max(line.bottom, band.bottom);
    });
    // Comes last, so that the base class finds both measures filled in.
    CFramePane::Measure(context, layout);
}

void CStaticImage::SetIcon(const CIconSet& icons, ERepaint when)
{
    // The pane keeps its size, even if the new icons have another.
    fIcons = icons;
    RedrawContent(when);
}

CPointL CStaticImage::GetMinSize() const
{
    const CRectL band = GetInteriorDelta();
    return { fIcons.Width() + band.left + band.right, fIcons.Height() + band.top + band.bottom };
}

void CStaticImage::DrawInterior(const CViewState& state)
{
    PaintBehind(state);
    CSystemPort* port = state.GetDrawPort();
    if (!port)
        return;
    const CRectL interior = Interior(kInterior_FrameInterior);
    const CIcon icon = fIcons.State(IsAble(), IsActive(), false, false);
    // A 16-pixel icon in an interior of 32 starts 8 pixels in. A larger one sticks out on both
    // sides: 40 in 32 starts at -4.
    const CPointL at(interior.left + (interior.Width() - icon.Width()) / 2,
        interior.top + (interior.Height() - icon.Height()) / 2);
    port->Plot(icon, { at.x, at.y, at.x + icon.Width(), at.y + icon.Height() });
}

} // namespace Teskar
