#pragma once

#include "graphics/CRegion.h"

namespace Teskar {

class CPane;
class CViewState;

/// The border around a pane's view, which is part of the pane. All regions are calculated from the view
/// rectangle.
class CBorder {
public:
    CBorder() = default;
    CBorder(const CBorder&) = delete;
    CBorder& operator=(const CBorder&) = delete;
    virtual ~CBorder() = default;

    /// The whole pane, including the border.
    virtual CRegion GetBorderRegion(const CRectL& view) const = 0;
    /// The area inside the border.
    virtual CRegion GetViewRegion(const CRectL& view) const = 0;
    /// The border itself.
    virtual CRegion GetFrameRegion(const CRectL& view) const = 0;
    virtual void Draw(const CViewState& state, const CRectL& view) = 0;

    /// Null until the border is given to a pane.
    CPane* Owner() const { return fOwner; }
    void SetOwner(CPane* owner) { fOwner = owner; }

private:
    CPane* fOwner = nullptr;
};

} // namespace Teskar
