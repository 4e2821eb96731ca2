#pragma once

#include "graphics/CIcon.h"
#include "views/CPane.h"

namespace Project {

/// A ramp from black to white beside the toning curve. It can have an arrow for reversing all the ramps, but
/// only reports the click.
class CGrayRamp : public Teskar::CPane {
public:
    CGrayRamp(Teskar::CView& parent, Teskar::CJorvane& layout);
    ~CGrayRamp() override { DestructPane(); }

    void Reverse();

    void Draw(const Teskar::CViewState& state) override;
    void Click(const Teskar::CMouseClick& click) override;

private:
    Teskar::CRectL GetIconRect() const;

    bool fHasSwitch;
    Teskar::CIcon fIcon;
    Teskar::CIcon fReversedIcon;
    bool fIsReversed = false;
};

} // namespace Project
