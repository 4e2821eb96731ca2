#pragma once

#include "controls/buttons/CSystemButton.h"

namespace Teskar {

/// A check box or radio button. The native button stores the value.
class CStateButton : public CSystemButton {
public:
    CStateButton(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, const CFont& font, const CString& title, EButtonKind kind, EButtonValue value,
        bool isTriState);
    CStateButton(CView& parent, CJorvane& layout, EButtonKind kind);

    bool HasNeutralValue() const override { return fIsTriState; }
    EButtonValue GetValue() const override;
    void SetValue(EButtonValue value) override;

    CPointL GetMinSize() const override;

protected:
    static void MeasureKind(CContext& context, CJorvane& layout, EButtonKind kind);
    static int32_t HeightOf(EButtonKind kind);
    /// The width that the button needs in addition to its title.
    static int32_t WidthOf(EButtonKind kind);

private:
    void Construct(const CString& title, EButtonValue value);

    bool fIsTriState;
};

} // namespace Teskar
