#include "graphics/CTemporaryClipContext.h"

#include "graphics/CSystemPort.h"
#include "graphics/ContextAttributes.h"
#include "platform/drawing/CGContext.h"
#include "platform/drawing/NSGraphicsContext.h"

#include <cmath>
#include <vector>

namespace Teskar {

namespace {

/// Smaller differences are rounding errors.
constexpr double kShift = 0.01;

/// Outside every port. Clipping to an empty list of rectangles would have no effect.
constexpr platform::NSRect kNowhere{ { 65534, 65534 }, { 1, 1 } };

void ClipTo(platform::CGContext& context, const RegionBoxes& boxes)
{
    if (boxes.size() <= 1) {
        CGContextClipToRect(&context, boxes.empty() ? kNowhere : OSRect(boxes.front()));
        return;
    }
    // Called for every drawing operation under a complex clip, so the memory is reused.
    static std::vector<platform::NSRect> rects;
    rects.clear();
    for (const CRectL& box : boxes)
        rects.push_back(OSRect(box));
    CGContextClipToRects(&context, rects);
}

} // namespace

CTemporaryClipContext::CTemporaryClipContext(const CSystemPort& port)
{
    platform::NSGraphicsContext* graphicsContext = port.GetOSPort();
    if (!graphicsContext)
        return;
    fContext = graphicsContext->graphicsPort();
    CGContextSaveGState(fContext);

    CRectL bounds;
    port.GetPortBounds(bounds);
    const platform::CGAffineTransform matrix = CGContextGetCTM(fContext);
    const double dx = -port.fOrigin.x - matrix.tx;
    const double dy = matrix.ty - bounds.Height() - port.fOrigin.y;
    if (std::abs(dx) > kShift || std::abs(dy) > kShift)
        CGContextTranslateCTM(fContext, dx, dy);

    ClipTo(*fContext, port.fClip.Boxes());
    // Applying a brush or pen directly leaves its blend mode behind.
    CGContextSetBlendMode(fContext, platform::kCGBlendModeNormal);
}

CTemporaryClipContext::~CTemporaryClipContext()
{
    if (fContext)
        CGContextRestoreGState(fContext);
}

} // namespace Teskar
