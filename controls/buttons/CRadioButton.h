#pragma once

#include "controls/buttons/CStateButton.h"

namespace Teskar {

/// Sends its id as a command. The group pane that contains it turns the others off.
class CRadioButton : public CStateButton {
public:
    CRadioButton(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, const CFont& font, const CString& title, EButtonValue value, bool isTriState = false);
    CRadioButton(CView& parent, CJorvane& layout);

    static void Measure(CContext& context, CJorvane& layout)
    {
        MeasureKind(context, layout, EButtonKind::Radio);
    }
    static int32_t DefaultHeight() { return HeightOf(EButtonKind::Radio); }
    static int32_t DefaultWidth() { return WidthOf(EButtonKind::Radio); }

    /// True while a click is being reported. The button is already on by then.
    bool IsPerformingAction() override { return fIsPerformingAction; }
    void ButtonClicked(const CKeyboardMod& modifiers, CSystemTime time) override;

protected:
    void PerformAction() override;

private:
    bool fIsPerformingAction = false;
};

} // namespace Teskar
