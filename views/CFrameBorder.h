#pragma once

#include "graphics/DrawModes.h"
#include "views/CBorder.h"

namespace Teskar {

/// A frame around the view, in one of the framework's styles.
class CFrameBorder : public CBorder {
public:
    explicit CFrameBorder(EFrameStyle style)
        : fStyle(style)
    {
    }

    CRegion GetBorderRegion(const CRectL& view) const override;
    CRegion GetViewRegion(const CRectL& view) const override;
    CRegion GetFrameRegion(const CRectL& view) const override;
    void Draw(const CViewState& state, const CRectL& view) override;

private:
    EFrameStyle fStyle;
};

} // namespace Teskar
