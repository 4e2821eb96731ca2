#pragma once

#include "views/CButtonControl.h"
#include "views/panes/CFramePane.h"

namespace Teskar {

/// A frame whose radio buttons are mutually exclusive. Every button among its children is a member; the
/// station is the id of the radio button that is on. If a click changes the station, this is reported.
class CGroupPane : public CFramePane {
public:
    using CFramePane::CFramePane;

    /// The null id if none is on.
    virtual CObjID GetStation() const;
    /// Doesn't notify anyone.
    virtual void SetStation(CObjID id);
    /// Called when a radio button is clicked.
    virtual void HandleButton(CButtonControl& button);

    // The members that can have the focus, in cyclic order. Null if there are none.
    virtual CPane* FirstButtonStop() const;
    virtual CPane* LastButtonStop() const;
    virtual CPane* NextButtonStop(const CPane* from, ETabDirection direction) const;

    /// Only watches commands; they are all passed on to the dialog.
    bool HandleCommand(const CCommandMessage& message) override;

private:
    template <typename Visit> void ForEachRadioButton(Visit visit) const;
    CPane* FindButtonStop(uint32_t from, ETabDirection direction) const;
};

} // namespace Teskar
