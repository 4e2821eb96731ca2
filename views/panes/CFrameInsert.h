#pragma once

#include "views/CPane.h"

namespace Teskar {

enum class ESide : int32_t { Left, Top, Right, Bottom };

/// A pane inside the band of a frame pane. It widens the band if necessary, and interrupts the frame's line
/// behind its own children.
class CFrameInsert : public CPane {
public:
    CFrameInsert(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, ESide side);
    CFrameInsert(CView& parent, CJorvane& layout);
    ~CFrameInsert() override { DestructPane(); }

    CBrush GetEraser(CPointL* origin = nullptr) const override;
    void Draw(const CViewState& state) override;

protected:
    virtual void GetInsertRegions(CRegion& own, CRegion& children) const;

private:
    void SetParentFrameInset(ESide side);
};

} // namespace Teskar
