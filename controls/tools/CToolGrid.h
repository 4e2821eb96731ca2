#pragma once

#include "views/panes/CGridPane.h"

namespace Teskar {

/// A grid of equal cells for tool buttons, with lines between them.
class CToolGrid : public CGridPane {
public:
    CToolGrid(CView& parent, const CPointL& origin, const CPointL& cellCount, CFlags<uint32_t> options,
        CFlags<uint32_t> binding, CObjID id);
    CToolGrid(CView& parent, CJorvane& layout);

    static void Measure(CContext& context, CJorvane& layout);

    void Draw(const CViewState& state) override;

private:
    CPointL fCellCount;
};

} // namespace Teskar
