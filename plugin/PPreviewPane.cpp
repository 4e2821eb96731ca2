/*
 * Keeps a toned picture in the merge's size and a copy scaled to the zoom, and paints from the
 * copy. Each change asks for a level of work, and Update runs the steps from that level down:
 * merging, toning, scaling. The order matters because each step uses the result of the one before.
 * A zoom change needs only the last step. Inside a group of changes the requests are collected,
 * and the work is done once when the group ends.
 */
#include "plugin/PPreviewPane.h"

#include "app/CCursor.h"
#include "app/CValueMessage.h"
#include "controls/menus/CMenu.h"
#include "foundation/CTemporaryValue.h"
#include "graphics/CSystemPort.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutVariables.h"
#include "merge/PLumifuseUIPlugin.h"
#include "pixels/ScalePixels.h"
#include "plugin/PDialog.h"
#include "plugin/PHistogram.h"
#include "views/CViewState.h"

#include <algorithm>

namespace Project {

using Teskar::CPointL;
using Teskar::CRectL;

namespace {

const Teskar::CPaneBuilder<PPreviewPane> gPreviewPaneBuilder("PPreviewPane");

constexpr double kMinimumZoom = 0.0625;
constexpr double kMaximumZoom = 2;
/// The distance between the mouse and the zoom menu
constexpr int32_t kMenuDistance = 4;

Teskar::CMemoryPixmap MakeImage(const PLumifuseUIPlugin& plugin)
{
    const CPointL size = plugin.GetMerger()->GetCurrentLayerSize();
    return Teskar::CMemoryPixmap(8, size.x, size.y, plugin.GetModeSamples(), 1, 0);
}

/// Shows the wait cursor.
class CWaiting {
public:
    // The wait cursor lasts as long as the object. The destructor sets the arrow, whatever the
    // cursor was before.
    CWaiting() { Teskar::WaitCursor()->Set(); }
    ~CWaiting() { Teskar::ArrowCursor()->Set(); }
};

} // namespace

PPreviewPane::PPreviewPane(Teskar::CView& parent, Teskar::CJorvane& layout)
    : CZoomPane(parent, layout, 0, 0, { 72, 72 }, 1, KivZoomMin(layout, kMinimumZoom),
        KivZoomMax(layout, kMaximumZoom))
    , fPlugin(*PLumifuseUIPlugin::Get())
    , fPreviewImage(MakeImage(fPlugin))
    , fDisplayImage(fPreviewImage)
{
    fPlugin.GetMerger()->FinMinMax(fMinimumLight, fMaximumLight);
    // Each pixel of the preview is one pixel on the screen, regardless of the document's resolution.
    const Teskar::CPointD resolution(fPlugin.GetImageXRes(), fPlugin.GetImageYRes());
    SetScale({
        .base = fPreviewImage.Bounds(),
        .scale = Teskar::CPointD(GetZoom(), GetZoom()),
        .baseResolution = resolution,
        .localResolution = resolution,
    });
    UpdateZoom();
}

PDialog* PPreviewPane::GetProjectDialog() const
{
    return dynamic_cast<PDialog*>(GetWindow());
}

// The picture

void PPreviewPane::SourceImageChanged()
{
    Update(EWork::Merging, EWaitCursor::Shown);
}

void PPreviewPane::RecomputePreviewImage(EWaitCursor cursor)
{
    Update(EWork::Toning, cursor);
}

void PPreviewPane::ChangeTogether(const std::function<void()>& changes)
{
    {
        // Groups can be nested, since each adds one to the count for the length of this block. The
        // block has to end before the test below, which then finds zero only after the outermost
        // group.
        const Teskar::CTemporaryValue<int32_t> open(fOpenChanges, fOpenChanges + 1);
        changes();
    }
    if (fOpenChanges == 0)
        Update(fPendingWork, fPendingCursor);
}

void PPreviewPane::Update(EWork work, EWaitCursor cursor)
{
    if (fOpenChanges > 0) {
        // The larger request wins because it includes the smaller: Scaling followed by Toning
        // leaves Toning pending, and a later Scaling doesn't lower it.
        fPendingWork = std::max(fPendingWork, work);
        fPendingCursor = std::max(fPendingCursor, cursor);
        return;
    }
    // The arguments are copies, so clearing the members doesn't lose the work that ChangeTogether
    // passes in from them.
    fPendingWork = EWork::Nothing;
    fPendingCursor = EWaitCursor::Hidden;
    if (work >= EWork::Merging)
        MergePreview();
    if (work >= EWork::Toning)
        TonePreview(cursor);
    if (work >= EWork::Scaling)
        ScalePreview();
}

void PPreviewPane::MergePreview()
{
    PMerger& merger = *fPlugin.GetMerger();
    merger.ApplyResponseCurves(*merger.GetHDRPixels());
    fPlugin.ResetHDRToning();
    // The light range is fetched again after the merge, because toning a 32-bit result uses it
    // next.
    merger.FinMinMax(fMinimumLight, fMaximumLight);
    if (PDialog* dialog = GetProjectDialog())
        dialog->UpdateHistogram();
}

void PPreviewPane::TonePreview(EWaitCursor cursor)
{
    PMerger& merger = *fPlugin.GetMerger();
    // A 32-bit result is scaled rather than tone mapped. White is the light at the bin fFPScale,
    // or the maximum light if there is no dialog to ask for a histogram.
    if (fPlugin.GetOutputBitDepth() >= 32) {
        const PDialog* const dialog = GetProjectDialog();
        const float white = dialog ? dialog->GetHistogram().GetPreviewScaleFactor(fFPScale) : fMaximumLight;
        merger.ScaleHDRData(fPreviewImage, fMinimumLight, PMerger::GetPixelScale(fMinimumLight, white));
        return;
    }
    // Being optional, the wait cursor can be set under a condition and still last until the
    // function returns. Only local adaptation gets it, and only when the caller asked.
    std::optional<CWaiting> waiting;
    if (cursor == EWaitCursor::Shown && merger.GetToningVars().method == host::kLocalAdaptation)
        waiting.emplace();
    // The second argument is the preview's width relative to that of piece 0: 500 against 4000
    // gives 0.125.
    merger.TonemapHDRData(fPreviewImage, float(fPreviewImage.GetWidth()) / float(fPlugin.GetPieceSize(0).x));
}

void PPreviewPane::ScalePreview()
{
    // The copy takes the pane's current size first, so that the scaled pixels fill it exactly.
    fDisplayImage.SetSize(GetBounds().Size());
    ScalePixels(fDisplayImage, fPreviewImage, Teskar::kPixSample_U8);
    InvalidateContent();
}

bool PPreviewPane::HandleFPScale(const Teskar::CValueMessage& message)
{
    const auto* number = dynamic_cast<const Teskar::CValMsg<Teskar::CNumber>*>(&message);
    // False means that the message holds no number. A number that equals the current bin still
    // counts as handled, but saves the toning.
    if (!number)
        return false;
    if (number->Current().Int() != fFPScale) {
        fFPScale = number->Current().Int();
        RecomputePreviewImage();
    }
    return true;
}

void PPreviewPane::DrawBounds(const Teskar::CViewState& state)
{
    const CRectL area = state.GetDrawBounds();
    if (Teskar::CSystemPort* port = state.GetDrawPort()) {
        fPlugin.DisplayModePixmap(fDisplayImage, area, *port, area.left, area.top, false,
            fDisplayImage.GetPlanes() < 3 ? host::kGrayMode : host::kRGBMode);
    }
}

// Zoom

void PPreviewPane::ScaleToFitInView(bool onlyShrink)
{
    // The size is kept to see whether the first fit changed the space. The second fit isn't
    // checked again, so this can't go back and forth.
    const CPointL size = GetView().Size();
    CZoomPane::ScaleToFitInView(onlyShrink);
    // If the picture fits, there are no scroll bars, which leaves more space.
    if (GetView().Size() != size)
        CZoomPane::ScaleToFitInView(onlyShrink);
}

void PPreviewPane::ZoomChanged()
{
    CZoomPane::ZoomChanged();
    Update(EWork::Scaling, EWaitCursor::Hidden);
    if (PDialog* dialog = GetProjectDialog()) {
        dialog->UpdateZoomPanel();
        dialog->UpdateTitle();
    }
}

// The mouse

void PPreviewPane::SetCursor(const Teskar::CMouseState& state)
{
    switch (ToolFor(state.Mods())) {
    case ETool::None:
        return Teskar::ArrowCursor()->Set();
    case ETool::Pan:
        return Teskar::HandCursor()->Set();
    case ETool::ZoomIn:
        return (CanZoomIn() ? Teskar::PlusMagCursor() : Teskar::BlankMagCursor())->Set();
    case ETool::ZoomOut:
        return (CanZoomOut() ? Teskar::MinusMagCursor() : Teskar::BlankMagCursor())->Set();
    }
}

void PPreviewPane::SetContextualCursor(const Teskar::CMouseState&)
{
    Teskar::ContextualCursor()->Set();
}

void PPreviewPane::ClickContextual(const Teskar::CMouseClick& click)
{
    PDialog* const dialog = GetProjectDialog();
    // A click from before the menu closed is ignored, so that the click that dismisses the menu
    // doesn't open it again at once.
    if (!dialog || dialog->GetZoomMenu().BeforeClosed(click.When()))
        return;
    CPointL where = click.Where();
    // The menu is placed in global coordinates: a click at a global x of 200 opens it at 204.
    LocalToGlobal(where);
    dialog->GetZoomMenu().Popup(this, click.At({ where.x + kMenuDistance, where.y }));
}

} // namespace Project
