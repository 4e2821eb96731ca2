#pragma once

#include "controls/sheets/CCellSheetItem.h"

namespace Teskar {
class CMemoryPixmap;
}

namespace Project {

class PThumbCheckboxTracker;
class PThumbnails;

/// One photograph of the sheet
class PThumbCell : public Teskar::CCellSheetItem {
public:
    PThumbCell(PThumbnails& sheet, const Teskar::CMemoryPixmap& pixmap, float exposure);

    bool IsChecked() const { return fIsChecked; }
    void SetChecked() { fIsChecked = true; }
    bool IsCheckEnabled() const { return fIsCheckEnabled; }
    void SetCheckEnabled(bool enabled);
    /// Whether this is the reference photograph for removing ghosts.
    bool IsDeghostRef() const;

    /// The width needed by the photograph and its caption
    int32_t GetMinimumWidth() const;

    // In the sheet's coordinates
    Teskar::CRectL GetPixmapRect() const;
    Teskar::CRectL GetCaptionRect() const;
    Teskar::CRectL GetCheckboxRect() const;

    void DrawCell(int32_t index, const Teskar::CRectL& cell, const Teskar::CRectL& frame,
        Teskar::CSheetRegions& regions) override;
    void ClickCell(const Teskar::CMouseClick& click, int32_t index, const Teskar::CPointL& at) override;

private:
    friend class PThumbCheckboxTracker;

    PThumbnails& GetThumbSheet() const;
    Teskar::CString GetCaption() const;
    void DrawCaption(Teskar::CSystemPort& port) const;
    void Toggle();
    // Called while the box is pressed
    void TrackBox(const Teskar::CPointL& mouse);
    void EndTracking(bool cancelled);

    const Teskar::CMemoryPixmap& fPixmap;
    float fExposure;
    bool fIsChecked = true;
    bool fWasChecked = false;
    bool fIsInside = false;
    bool fIsCheckEnabled = true;
};

} // namespace Project
