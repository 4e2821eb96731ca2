#pragma once

#include "graphics/CIconSet.h"
#include "views/panes/CFramePane.h"

namespace Teskar {

/// Shows an icon in the middle of a frame. The icon looks enabled and active if the pane is.
class CStaticImage : public CFramePane {
public:
    CStaticImage(CView& parent, const CRectL& frame, const CRectL& insets, CFlags<uint32_t> options,
        CFlags<uint32_t> binding, CObjID id, const CIconSet& icons, EFrameStyle style);
    CStaticImage(CView& parent, CJorvane& layout);

    static void Measure(CContext& context, CJorvane& layout);

    virtual void SetIcon(const CIconSet& icons, ERepaint when);

    CPointL GetMinSize() const override;

protected:
    void DrawInterior(const CViewState& state) override;

private:
    CIconSet fIcons;
};

} // namespace Teskar
