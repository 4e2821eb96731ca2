#pragma once

#include "views/CPane.h"

namespace Teskar {

enum class ESide : int32_t { Left, Top, Right, Bottom };

/// Stands in the band of a frame pane, which it widens, and interrupts the line behind its own children.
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
