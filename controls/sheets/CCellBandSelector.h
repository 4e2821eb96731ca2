#pragma once

#include "controls/sheets/CCellSheet.h"
#include "views/tracking/CTracker.h"

namespace Teskar {

/// Selects the cells of a sheet that a rectangle meets, which the mouse draws. With shift or command they
/// join those that are selected already. A cancelled selection stays.
class CCellBandSelector : public CTracker {
public:
    CCellBandSelector(CCellSheet& sheet, CFlags<uint32_t> options, const CPointL& leastScroll = {})
        : CTracker(&sheet, options, leastScroll)
        , fSheet(sheet)
    {
    }

    void DrawView(const CViewState& state) override;

protected:
    virtual void DrawBand(const CViewState& state, const CRectL& band);
    virtual void RenderBand(const CRectL& band, const CRegion& region);
    /// Adds the cells that the band meets. It is given in normal coordinates.
    virtual void SelectArea(const CRectL& band, CCellSheet::CSelection& selection) const;

    bool TrackBegin() override;
    bool TrackChange(bool moved, bool modifiersChanged) override;
    void TrackEnd(bool cancelled) override;

private:
    CRectL LocalBand() const;
    void SelectBand();

    CCellSheet& fSheet;
    CCellSheet::CSelection fInitial;
    /// What the band adds to
    CCellSheet::CSelection fBase;
    CCellSheet::CSelection fCurrent;
    /// In normal coordinates, since the sheet may scroll
    CRectL fBand;
};

} // namespace Teskar
