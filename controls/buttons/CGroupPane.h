#pragma once

#include "views/CButtonControl.h"
#include "views/panes/CFramePane.h"

namespace Teskar {

/// A frame whose radio buttons exclude each other. Every button among its children is a member; the station
/// is the id of the radio button that is on. A press that moves the station is reported.
class CGroupPane : public CFramePane {
public:
    using CFramePane::CFramePane;

    /// The null id when none is on.
    virtual CObjID GetStation() const;
    /// Tells nobody.
    virtual void SetStation(CObjID id);
    /// A member was pressed.
    virtual void HandleButton(CButtonControl& button);

    // The members that can have the focus, in a circle. Null when there is none.
    virtual CPane* FirstButtonStop() const;
    virtual CPane* LastButtonStop() const;
    virtual CPane* NextButtonStop(const CPane* from, ETabDirection direction) const;

    /// Only looks at commands: they all go on to the dialog.
    bool HandleCommand(const CCommandMessage& message) override;

private:
    template <typename Visit> void ForEachRadioButton(Visit visit) const;
    CPane* FindButtonStop(uint32_t from, ETabDirection direction) const;
};

} // namespace Teskar
