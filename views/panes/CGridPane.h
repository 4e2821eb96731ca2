#pragma once

#include "views/CPane.h"

namespace Teskar {

/// A grid of equal cells for its children. The cells are numbered row by row, starting at 0.
class CGridPane : public CPane {
public:
    /// The origin is the top left corner of the first cell.
    CGridPane(CView& parent, const CPointL& origin, const CPointL& count, const CPointL& size,
        const CPointL& spacing, const CRectL& margins, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id);
    CGridPane(CView& parent, CJorvane& layout);
    CGridPane(CView& parent, CJorvane& layout, const CPointL& count, const CPointL& size,
        const CPointL& spacing, const CRectL& margins);
    ~CGridPane() override { DestructPane(); }

    static void Measure(CContext& context, CJorvane& layout);

    virtual CRectL GetCellBounds(const CPointL& cell) const;
    void GetInterior(CRectL& interior, uint32_t part) const override;

private:
    CRectL fMargins;
    CPointL fCount{ 1, 1 };
    CPointL fSize{ 1, 1 };
    CPointL fSpacing;
};

} // namespace Teskar
