#pragma once

#include "controls/popups/CRadioPopup.h"

namespace Teskar {

class CSwitchPane;

/// Lists the titles of a switch pane's pages, and switches to the chosen page. The switch pane can be
/// anywhere in the window.
class CSwitchPopup : public CRadioPopup {
public:
    CSwitchPopup(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, const CFont& font, CObjID switchID);
    CSwitchPopup(CView& parent, CJorvane& layout);

    /// Null if there is none.
    virtual CSwitchPane* GetSwitchPane() const;
    virtual CObjID GetCaseID() const;
    virtual void SetCaseID(CObjID id);
    virtual uint32_t GetCaseIndex() const;
    virtual void SetCaseIndex(uint32_t index);
    /// To be called when the pages of the switch pane have changed.
    virtual void BuildSwitchMenu();
    virtual void UpdateSwitchMenu() { SetStation(GetCaseIndex()); }

    void InitializeView() override;

protected:
    void StationChanged(uint32_t first, uint32_t old, uint32_t current, EChoice choice = EChoice::Made,
        EDelivery delivery = EDelivery::Now) override;

private:
    CObjID fSwitchID;
};

} // namespace Teskar
