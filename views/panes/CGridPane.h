#pragma once

#include "views/CPane.h"

namespace Teskar {

/// Equal cells in columns and rows, numbered from 0 row by row, in which its children may lie.
class CGridPane : public CPane {
public:
    /// The first cell's top left corner comes to lie at the origin.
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
