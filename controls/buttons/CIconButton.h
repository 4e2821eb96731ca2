#pragma once

#include "controls/buttons/CButton.h"
#include "graphics/CIconSet.h"

namespace Teskar {

/// A custom-drawn button with an icon in its centre, and optionally another icon for dark interfaces.
class CIconButton : public CButton {
public:
    CIconButton(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, const CIconSet& icons, const CPointL& iconOffset, EButtonStyle style, EButtonKind kind,
        EButtonValue value);
    CIconButton(CView& parent, CJorvane& layout);

    virtual void SetIcon(const CIconSet& icons, ERepaint when);
    virtual void SetIconDBG(const CIconSet& icons, ERepaint when);
    /// Distance from the centre
    virtual void SetIconOffset(const CPointL& offset, ERepaint when);
    virtual const CIconSet& GetBestIconSet() const;

    CPointL GetMinSize() const override;

protected:
    void DrawInterior(CSystemPort& port, const CRectL& interior) override;
    void PlotIcon(CSystemPort& port, const CIconSet& icons, const CRectL& area, const CPointL& offset) const;
    const CPointL& IconOffset() const { return fIconOffset; }

private:
    CIconSet fIcons;
    CIconSet fIconsOnDark;
    CPointL fIconOffset;
};

} // namespace Teskar
