#pragma once

#include "controls/sheets/CCellSheet.h"
#include "views/tracking/CTracker.h"

namespace Teskar {

/// Selects the cells of a sheet that intersect a rectangle dragged with the mouse. With shift or command,
/// they are added to the current selection. Cancelling the drag keeps what has been selected.
class CCellBandSelector : public CTracker {
public:
    CCellBandSelector(CCellSheet& sheet, CFlags<uint32_t> options, const CPointL& minimumScroll = {})
        : CTracker(&sheet, options, minimumScroll)
        , fSheet(sheet)
    {
    }

    void DrawView(const CViewState& state) override;

protected:
    virtual void DrawBand(const CViewState& state, const CRectL& band);
    virtual void RenderBand(const CRectL& band, const CRegion& region);
    /// Adds the cells that intersect the band, which is in normal coordinates.
    virtual void SelectArea(const CRectL& band, CCellSheet::CSelection& selection) const;

    bool TrackBegin() override;
    bool TrackChange(bool moved, bool modifiersChanged) override;
    void TrackEnd(bool cancelled) override;

private:
    CRectL LocalBand() const;
    void SelectBand();

    CCellSheet& fSheet;
    CCellSheet::CSelection fInitial;
    /// The selection that the band adds to
    CCellSheet::CSelection fBase;
    CCellSheet::CSelection fCurrent;
    /// In normal coordinates, since the sheet may scroll
    CRectL fBand;
};

} // namespace Teskar
