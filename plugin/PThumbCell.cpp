/*
 * Draws one photograph of the sheet with its exposure and check box, and turns clicks into changes
 * of the merge. A press on the box flips fIsChecked at once; the tracker then calls TrackBox as
 * the mouse moves and EndTracking when it stops. EndTracking passes the new state on through the
 * sheet's UpdateCheckStates, which also decides which boxes stay enabled. A click on the picture
 * instead changes the reference photograph kept by the merger. Drawing and hit testing share the
 * same rectangle methods, so they agree.
 */
#include "plugin/PThumbCell.h"

#include "foundation/text/NumberText.h"
#include "graphics/CDrawTools.h"
#include "graphics/CSystemPort.h"
#include "merge/PLumifuseUIPlugin.h"
#include "plugin/PThumbnails.h"
#include "views/CContext.h"
#include "views/tracking/CTracker.h"

namespace Project {

using Teskar::CColor;
using Teskar::CPen;
using Teskar::CPointL;
using Teskar::CRectL;
using Teskar::CSystemPort;

namespace {

// The position of the box in the caption
constexpr int32_t kBoxTop = 5;
constexpr int32_t kBoxSize = 11;
constexpr int32_t kTextLeft = 16;

constexpr int32_t kThickLine = 3;
constexpr CColor kGreen(0, 200, 0);
constexpr CColor kPaleGreen(138, 230, 138);
constexpr CColor kGray(138, 138, 138);

PMerger& Merger()
{
    return *PLumifuseUIPlugin::Get()->GetMerger();
}

} // namespace

/// Tracks the mouse from a press on the box until it is released.
class PThumbCheckboxTracker : public Teskar::CTracker {
public:
    explicit PThumbCheckboxTracker(PThumbCell& cell)
        : CTracker(&cell.GetSheet(), Teskar::kTrack_KeyEvents | Teskar::kTrack_ClickEvents)
        , fCell(cell)
    {
    }

protected:
    bool TrackChange(bool moved, bool) override
    {
        if (moved)
            fCell.TrackBox(CurrentState().Where());
        return moved;
    }
    void TrackEnd(bool cancelled) override { fCell.EndTracking(cancelled); }

private:
    PThumbCell& fCell;
};

PThumbCell::PThumbCell(PThumbnails& sheet, const Teskar::CMemoryPixmap& pixmap, float exposure)
    : CCellSheetItem(sheet)
    , fPixmap(pixmap)
    , fExposure(exposure)
{
}

PThumbnails& PThumbCell::GetThumbSheet() const
{
    return static_cast<PThumbnails&>(GetSheet());
}

void PThumbCell::SetCheckEnabled(bool enabled)
{
    if (enabled == fIsCheckEnabled)
        return;
    fIsCheckEnabled = enabled;
    RedrawCell(Teskar::ERepaint::Later);
}

bool PThumbCell::IsDeghostRef() const
{
    return Merger().GetDeghostingReference() == GetIndex();
}

// Geometry

CRectL PThumbCell::GetPixmapRect() const
{
    const CRectL cell = GetSheet().GetCellRect(GetSheet().IndexToCell(GetIndex()));
    // Narrower photographs are centered: in a cell 100 wide, one of 66 starts 17 from the left.
    // The caption doesn't follow, but starts at the cell's left edge.
    const int32_t left = cell.left + (cell.Width() - fPixmap.GetWidth()) / 2;
    return { left, cell.top, left + fPixmap.GetWidth(), cell.top + fPixmap.GetHeight() };
}

CRectL PThumbCell::GetCaptionRect() const
{
    const CRectL cell = GetSheet().GetCellRect(GetSheet().IndexToCell(GetIndex()));
    const int32_t top = cell.top + fPixmap.GetHeight();
    return { cell.left, top, cell.right, top + PThumbnails::kCaptionHeight };
}

CRectL PThumbCell::GetCheckboxRect() const
{
    const CRectL caption = GetCaptionRect();
    const int32_t top = caption.top + kBoxTop;
    return { caption.left, top, caption.left + kBoxSize, top + kBoxSize };
}

Teskar::CString PThumbCell::GetCaption() const
{
    Teskar::CString text("$$$/VarnelPlugin/Shared/Lumifuse/UI/EVStr=EV ");
    text.ConvertZString();
    if (fExposure > 0)
        text.Append(U'+');
    return text.Append(Teskar::FloatToLocalizedString(fExposure, 2, true));
}

int32_t PThumbCell::GetMinimumWidth() const
{
    const Teskar::CFont& font = Teskar::CDrawTools::Get()->Font_UISmall();
    // The text starts 16 from the left, behind the box. A caption 60 wide therefore needs 76, and
    // a photograph of 90 would still decide the width.
    return std::max(fPixmap.GetWidth(), kTextLeft + GetSheet().GetContext()->StringWidth(GetCaption(), font));
}

void PThumbCell::DrawCell(int32_t, const CRectL& cell, const CRectL&, Teskar::CSheetRegions& regions)
{
    CSystemPort* const port = GetSheet().GetDrawPort();
    if (!port)
        return;
    port->FillRect(cell, Teskar::CDrawTools::Get()->Brush_White());
    const CRectL picture = GetPixmapRect();
    PLumifuseUIPlugin::Get()->DisplayModePixmap(fPixmap, fPixmap.Bounds(), *port, picture.left, picture.top,
        false, fPixmap.GetPlanes() < 3 ? host::kGrayMode : host::kRGBMode);
    if (IsDeghostRef())
        port->Frame(picture, { kThickLine, kThickLine, kThickLine, kThickLine }, Teskar::CBrush(kGreen));
    DrawCaption(*port);
    regions.rest -= Teskar::CRegion(cell);
}

void PThumbCell::DrawCaption(CSystemPort& port) const
{
    const CRectL box = GetCheckboxRect();
    port.StrokeRect(box, CPen(fIsCheckEnabled ? CColor(0, 0, 0) : kGray));
    if (fIsChecked) {
        // Down to the third column, then up
        const Teskar::CBrush tick(fIsCheckEnabled ? kGreen : kPaleGreen);
        // For columns 0 to 6 the offsets are 4, 5, 6, 5, 4, 3 and 2. Each bar is three pixels
        // high, so the lowest ends at 9 and the tick stays within the box of 11.
        for (int32_t column = 0; column < 7; ++column) {
            const int32_t left = box.left + 2 + column;
            const int32_t top = box.top + (column < 2 ? 4 + column : 8 - column);
            port.FillRect({ left, top, left + 1, top + kThickLine }, tick);
        }
    }

    port.DrawString(GetCaption(), CPointL(box.left + kTextLeft, box.bottom - 2),
        Teskar::CDrawTools::Get()->Font_UISmall(), Teskar::ETextAlign::Left, Teskar::ETextPos::Baseline);
}

// The mouse

void PThumbCell::ClickCell(const Teskar::CMouseClick& click, int32_t index, const CPointL&)
{
    if (fIsCheckEnabled && GetCheckboxRect().Contains(click.Where())) {
        // These are set before tracking starts, because TrackBox compares the mouse with
        // fIsInside, and EndTracking may go back to fWasChecked.
        fWasChecked = fIsChecked;
        fIsInside = true;
        Toggle();
        PThumbCheckboxTracker(*this).Track(click);
    } else if (fIsChecked && Merger().GetDeghostingReference() >= 0
        && GetPixmapRect().Contains(click.Where())) {
        // Only a checked photograph can become the reference, and only if there is one already; a
        // negative index stands for none.
        Merger().SetDeghostingReference(index);
        GetThumbSheet().UpdateCheckStates(true);
    }
}

void PThumbCell::Toggle()
{
    fIsChecked = !fIsChecked;
    RedrawCell(Teskar::ERepaint::Later);
}

// Toggles only when the mouse crosses the edge of the box. Dragging out restores the old state and
// dragging back in flips it again, so the box shows what a release would give.
void PThumbCell::TrackBox(const CPointL& mouse)
{
    if (GetCheckboxRect().Contains(mouse) == fIsInside)
        return;
    fIsInside = !fIsInside;
    Toggle();
}

void PThumbCell::EndTracking(bool cancelled)
{
    // While the box is pressed, neither the pieces nor the merge know of the change, so a
    // cancelled press only has to restore the box.
    if (cancelled) {
        if (fIsChecked != fWasChecked)
            Toggle();
        return;
    }
    try {
        GetThumbSheet().UpdateCheckStates(true);
    } catch (const PProgressCanceledException&) {
        // UpdateCheckStates has already marked the pieces when the merge is interrupted. Once the
        // box is restored, it runs again to bring the pieces, the enabled boxes and the merge back
        // in line.
        fIsChecked = fWasChecked;
        GetThumbSheet().UpdateCheckStates(true);
    }
}

} // namespace Project
