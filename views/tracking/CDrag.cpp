/*
 * Runs a drag either inside the program, drawing its own outline, or through the desktop's drag
 * and drop. Drag resets the state and starts tracking; once the pointer has moved far enough,
 * StartDrag picks one of the two ways. Inside the program, each movement updates the outline and
 * the target, and TrackEnd delivers the drop. For the desktop, DoSystemDrag hands over an image,
 * and DoDragEnded translates the outcome. Either way the result ends up in fDropPerformed.
 */
#include "views/tracking/CDrag.h"

#include "foundation/ScreenPoints.h"
#include "foundation/text/CString.h"
#include "graphics/CDrawTools.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSDragging.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/NSView.h"
#include "platform/desktop/NSWindow.h"
#include "platform/drawing/CGContext.h"
#include "platform/drawing/CGImage.h"
#include "platform/drawing/NSGraphicsContext.h"
#include "platform/drawing/NSImage.h"
#include "views/CContext.h"
#include "views/CDesktopPort.h"
#include "views/CView.h"

#include <algorithm>
#include <cstdlib>

namespace Teskar {

namespace {

/// The ring around the click that serves as the outline if none has been set.
constexpr int32_t kRingRadius = 16;
constexpr int32_t kRingWidth = 2;

CRegion RingAround(const CPointL& at)
{
    // The extra 1 makes room for the clicked pixel itself, so the ring is symmetric around it. A
    // click at 100 gives an outer span from 84 to 117, which is 33 pixels, and an inner one from
    // 86 to 115.
    const CRectL outer(
        at.x - kRingRadius, at.y - kRingRadius, at.x + kRingRadius + 1, at.y + kRingRadius + 1);
    CRectL inner = outer;
    inner.Inset(kRingWidth);
    CRegion ring;
    ring.SetFrame(outer, inner);
    return ring;
}

/// Creates an image and draws into it.
template <typename Draw> CRetained<platform::NSImage> MakeImage(int width, int height, Draw draw)
{
    auto image = CRetained<platform::NSImage>::Adopt(new platform::NSImage(width, height));
    image->lockFocus();
    draw(platform::NSGraphicsContext::currentContext()->graphicsPort(),
        platform::NSRect{ {}, { double(width), double(height) } });
    // Each lockFocus needs its unlockFocus, or later drawing would still go into this image.
    image->unlockFocus();
    return image;
}

CRetained<platform::NSImage> OutlineImage(const CRectL& bounds)
{
    if (bounds.IsEmpty())
        return CRetained<platform::NSImage>::Adopt(new platform::NSImage(1, 1));
    return MakeImage(
        bounds.Width(), bounds.Height(), [](platform::CGContext* context, const platform::NSRect& rect) {
            CGContextSetRGBStrokeColor(context, 0.5, 0.5, 0.5, 1);
            // A stroke is centred on the edge of the rectangle, so about half of this width falls
            // outside the image.
            CGContextSetLineWidth(context, 5);
            CGContextStrokeRect(context, rect);
        });
}

int32_t ActionOf(uint32_t operation)
{
    // The value is compared as a whole. A combination such as copy and link together matches no
    // case and gives kDrop_None.
    switch (operation) {
    case platform::NSDragOperationCopy:
        return kDrop_Copy;
    case platform::NSDragOperationLink:
        return kDrop_Link;
    case platform::NSDragOperationMove:
        return kDrop_Move;
    case platform::NSDragOperationDelete:
        return kDrop_Delete;
    default:
        return kDrop_None;
    }
}

/// The modifier key that determines a drag's action: the first of Command, Option and Control that is held.
CKeyboardMod DragKey(const platform::NSEvent* event, const CKeyboardMod& otherwise)
{
    const CKeyboardMod held(event);
    if (held.Command())
        return CKeyboardMod::kCommand;
    if (held.Option())
        return CKeyboardMod::kOption;
    return held.Control() ? CKeyboardMod(CKeyboardMod::kControl) : otherwise;
}

} // namespace

// A null view is allowed: the tracker then has no context, and DoSystemDrag looks for its window
// through another messenger.
CDrag::CDrag(CView* view, CFlags<uint32_t> options)
    : CTracker(0, view ? view->GetContext() : nullptr)
    , fOptions(options)
{
}

CDrag::~CDrag() = default;

bool CDrag::SetDraggingFilesForType(const std::vector<CString>& files, EDragContent type)
{
    platform::NSPasteboard& pasteboard = *platform::NSPasteboard::dragPasteboard();
    std::vector<std::string> paths;
    for (const CString& file : files) {
        if (file.NotEmpty())
            paths.emplace_back(file.View());
    }
    // This comes before any change to the pasteboard, so a list without usable names leaves its
    // old contents alone.
    if (paths.empty())
        return false;
    if (type == EDragContent::URL) {
        pasteboard.declareTypes({ platform::NSURLPboardType });
        // A URL drag carries just the first usable name; the others are dropped.
        return pasteboard.setURL(CDrop::AddressOf(paths.front()));
    }
    // Declaring the types clears the old contents and must come before the names are written.
    ClearAndPrepareFirstItem();
    return pasteboard.setFilenames(std::move(paths));
}

void CDrag::ClearAndPrepareFirstItem()
{
    platform::NSPasteboard::dragPasteboard()->declareTypes({ platform::NSFilenamesPboardType });
}

void CDrag::SetDragImage(platform::CGImage* image)
{
    fImage = MakeImage(
        image->width(), image->height(), [=](platform::CGContext* context, const platform::NSRect& rect) {
            CGContextDrawImage(context, rect, image);
        });
    for (uint32_t& pixel : fImage->pixels)
        pixel = (pixel >> 25) << 24 | (pixel & 0xFFFFFF);
}

bool CDrag::Drag(const CMouseClick& click, const CPointL& minimumDistance)
{
    fMinimumDistance = minimumDistance;
    fDropPerformed = kDrop_None;
    fHasStarted = false;
    fShowCount = 0;
    Track(click);
    // True means that the drag began, not that something accepted it; fDropPerformed tells that.
    return fHasStarted;
}

void CDrag::TrackInitialize()
{
    // Without this port, ShowDrag and HideDrag neither draw nor count, so they can be called
    // during a desktop drag too.
    if (fOptions.Has(kDrag_InWindow))
        fDesktopPort = std::make_unique<CDesktopPort>();
}

void CDrag::TrackDispose()
{
    fDesktopPort.reset();
}

bool CDrag::TrackBegin()
{
    if (fRegion.IsEmpty())
        fRegion = RingAround(OriginalClick().Where());
    fDropTarget = nullptr;
    // With a minimum below 1 in either direction, the click itself starts the drag.
    fHasStarted = fMinimumDistance.x < 1 || fMinimumDistance.y < 1;
    return !fHasStarted || StartDrag();
}

bool CDrag::TrackChange(bool, bool)
{
    const CPointL way = CurrentState().Where() - OriginalClick().Where();
    // Reaching the minimum in one direction is enough: with a minimum of 4 by 4, a movement of 3
    // by 4 starts the drag. Once started, it stays so even if the pointer returns.
    fHasStarted
        = fHasStarted || std::abs(way.x) >= fMinimumDistance.x || std::abs(way.y) >= fMinimumDistance.y;
    return !fHasStarted || StartDrag();
}

/// Returns whether to continue tracking. A drag run by the desktop is already over by then.
bool CDrag::StartDrag()
{
    // For a drag in the program this runs again at each movement, not just at the first.
    if (fOptions.Has(kDrag_InWindow))
        HandleDrag();
    else
        DoSystemDrag();
    return fOptions.Has(kDrag_InWindow);
}

void CDrag::HandleDrag()
{
    CView* const view = CView::ViewFromPoint(CurrentState().Where());
    CDrop drop(this, CurrentState());
    // The old place is kept because the outline has to be erased where it was last drawn.
    const CPointL shownAt = std::exchange(fShownAt, CurrentState().Where());
    if (fShowCount > 0) {
        MoveDragGraphic(shownAt, fShownAt);
    } else {
        fShowCount = 0;
        ShowDrag();
    }
    CView* const target = view ? view->DragTarget(drop) : nullptr;
    // With neither an old nor a new target there is nobody to tell. If just the old one exists,
    // the code goes on, so that leaving it is noticed.
    if (!target && !fDropTarget)
        return;
    // The outline is off the screen while the targets respond. Nested calls stay balanced: the
    // count drops from 1 to 0 here, a SetDragRegion within Pass takes it to -1 and back to 0, and
    // the last ShowDrag draws the outline once.
    HideDrag();
    drop.Pass(std::exchange(fDropTarget, target), target);
    ShowDrag();
}

void CDrag::TrackEnd(bool cancelled)
{
    if (!fOptions.Has(kDrag_InWindow) || !fHasStarted)
        return;
    HideDrag();
    CDrop drop(this, CurrentState());
    // The member is cleared before any target is called, so no old target remains for a later
    // drag. A cancelled drag without a target calls nobody.
    CView* const target = std::exchange(fDropTarget, nullptr);
    if (!target && !cancelled)
        NullDrop();
    else if (target && cancelled)
        target->DragLeave(drop);
    else if (target)
        target->DragDrop(drop);
    // The action is read after DragDrop has returned, so one set on the drop during that call
    // counts.
    fDropPerformed = target && !cancelled ? drop.GetDropAction() : kDrop_None;
}

void CDrag::SetDragRegion(const CRegion& region)
{
    HideDrag();
    fRegion = region;
    ShowDrag();
}

void CDrag::ShowDrag()
{
    if (fDesktopPort && ++fShowCount == 1)
        DrawDragGraphic(fShownAt);
}

void CDrag::HideDrag()
{
    if (fDesktopPort && --fShowCount == 0)
        EraseDragGraphic(fShownAt);
}

void CDrag::MoveDragGraphic(const CPointL& from, const CPointL& to)
{
    EraseDragGraphic(from);
    DrawDragGraphic(to);
}

void CDrag::DrawDragGraphic(const CPointL& at)
{
    const CPointL way = at - OriginalClick().Where();
    // A copy is moved, so that fRegion keeps its place relative to the original click and the
    // offsets don't add up. With a click at (100, 100) and the pointer at (130, 90), it moves by
    // (30, -10).
    CRegion outline = fRegion;
    outline.Offset(way.x, way.y);
    fDesktopPort->GlobalToDraw(outline);
    fDesktopPort->FillRegion(outline, CDrawTools::Get()->Brush_Invert50());
    fDesktopPort->FlushPortBuffer();
}

void CDrag::DoSystemDrag()
{
    // The desktop follows the mouse itself during its drag, so the tracker lets go of it first.
    ReleaseMouseCapture();
    const CMessenger* const source = GetContext() ? GetContext() : CMessenger::Bullseye();
    platform::NSWindow* const window = source ? source->OSWindowTarget() : nullptr;
    if (!window || !window->contentView())
        return;
    if (!fImage)
        fImage = OutlineImage(fRegion.GetBounds());
    // The click goes from screen to window to view coordinates, since the event needs the window
    // point and the image the view point.
    const platform::NSPoint base
        = window->convertScreenToBase(TranslateScreenCPointToCG(OriginalClick().Where()));
    const platform::NSPoint at = window->contentView()->convertPoint(base, nullptr);
    auto* const event = new platform::NSEvent({ .type = platform::NSEventType::LeftMouseDown,
        .locationInWindow = base,
        .windowNumber = window->windowNumber(),
        .clickCount = 1 });
    // The position is that of the image's lower left corner. In a view whose y grows downwards,
    // this centres the image on the click: an image of 40 by 20 at (200, 100) is placed at (180,
    // 110).
    window->contentView()->dragImage(fImage.Get(),
        { at.x - fImage->width / 2.0, at.y + fImage->height / 2.0 }, {}, event,
        platform::NSPasteboard::dragPasteboard(), window->contentView(), true);
    event->release();
}

void CDrag::DoDragEnded(const CPointL& endedAt, uint32_t operation)
{
    const auto* const event = platform::NSApplication::sharedApplication()->currentEvent();
    const CPointL size = fImage ? CPointL(fImage->width, fImage->height) : CPointL();
    // The desktop reports the image's lower left corner with y growing upwards, so half the size
    // is added to get the centre: (180, 300) becomes (200, 310) for an image of 40 by 20. Without
    // an image the point is used as it is.
    const CPointL where = TranslateScreenCGToCPoint({ endedAt.x + size.x / 2.0, endedAt.y + size.y / 2.0 });
    // If no key is held now, the modifiers from the last tracked state are kept.
    fCurrent = { where, DragKey(event, fCurrent.Mods()), CSystemTime::Now() };
    fPrevious = fCurrent;
    // The result is stored before DroppedOnTrash is called, so an override can already read it.
    fDropPerformed = ActionOf(operation);
    if (fDropPerformed == kDrop_Delete)
        DroppedOnTrash(where);
}

} // namespace Teskar
