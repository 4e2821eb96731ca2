/*
 * A custom button that owns its face and leaves only the interior to subclasses. `Draw` calls
 * `DrawInterior` after the face has been painted, and skips it if no interior is left.
 */
#pragma once

#include "controls/buttons/CButtonFace.h"
#include "controls/buttons/CCustomButton.h"

namespace Teskar {

/// A custom-drawn button in one of the predefined styles. Subclasses draw its interior.
class CButton : public CCustomButton {
public:
    CButton(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding, CObjID id,
        EButtonStyle style, EButtonKind kind, EButtonValue value);
    CButton(CView& parent, CJorvane& layout);
    ~CButton() override { DestructPane(); }

    static void Measure(CContext& context, CJorvane& layout);

    // Assumes the style's default interior. A subclass whose content has its own size overrides
    // this, as `CIconButton` does.
    CPointL GetMinSize() const override { return fFace.SizeAround(fFace.DefaultInterior()); }
    void Draw(const CViewState& state) override;

protected:
    virtual void DrawInterior(CSystemPort&, const CRectL& /*interior*/) { }
    const CButtonFace& Face() const { return fFace; }

private:
    CButtonFace fFace;
};

} // namespace Teskar
