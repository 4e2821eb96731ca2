#pragma once

#include "graphics/CRegion.h"

namespace Teskar {

class CPane;
class CViewState;

/// What surrounds a pane's view and belongs to the pane. All regions are worked out from the view
/// rectangle.
class CBorder {
public:
    CBorder() = default;
    CBorder(const CBorder&) = delete;
    CBorder& operator=(const CBorder&) = delete;
    virtual ~CBorder() = default;

    /// The whole pane.
    virtual CRegion GetBorderRegion(const CRectL& view) const = 0;
    /// What is inside the border.
    virtual CRegion GetViewRegion(const CRectL& view) const = 0;
    /// The border itself.
    virtual CRegion GetFrameRegion(const CRectL& view) const = 0;
    virtual void Draw(const CViewState& state, const CRectL& view) = 0;

    /// Null until a pane gets the border.
    CPane* Owner() const { return fOwner; }
    void SetOwner(CPane* owner) { fOwner = owner; }

private:
    CPane* fOwner = nullptr;
};

} // namespace Teskar
