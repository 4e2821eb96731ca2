/*
 * A check box that remembers the value last set or reported, so that its message can carry the old
 * value too. Changes by code have to go through `SetValue` to keep that memory current.
 */
#pragma once

#include "controls/buttons/CStateButton.h"

namespace Teskar {

/// Reports its new value on every click.
class CCheckButton : public CStateButton {
public:
    CCheckButton(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, const CFont& font, const CString& title, EButtonValue value, bool isTriState = false);
    CCheckButton(CView& parent, CJorvane& layout);

    // Fixes the kind to Check, as the constructors do, so that the measured size fits the button
    // built.
    static void Measure(CContext& context, CJorvane& layout)
    {
        MeasureKind(context, layout, EButtonKind::Check);
    }
    static int32_t DefaultHeight() { return HeightOf(EButtonKind::Check); }
    static int32_t DefaultWidth() { return WidthOf(EButtonKind::Check); }

    void SetValue(EButtonValue value) override;
    // Expects the value to have changed already and doesn't toggle it, unlike `CCustomButton`.
    void ButtonClicked(const CKeyboardMod& modifiers, CSystemTime time) override;
    void HandleAction(ETrackAction action, TTrackData& data, int16_t part) override;

private:
    /// The value that was last set or reported
    EButtonValue fKnownValue;
};

} // namespace Teskar
