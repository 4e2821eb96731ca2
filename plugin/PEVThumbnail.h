#pragma once

#include "views/panes/CFramePane.h"

namespace Teskar {
class CMemoryPixmap;
}

namespace Project {

/// Shows a photograph, centred.
class PEVThumbnail : public Teskar::CFramePane {
public:
    using Teskar::CFramePane::CFramePane;

    /// The picture isn't owned, and must be removed before it is destroyed. Doesn't repaint.
    void SetPixmap(const Teskar::CMemoryPixmap* pixmap) { fPixmap = pixmap; }

    void Draw(const Teskar::CViewState& state) override;

private:
    const Teskar::CMemoryPixmap* fPixmap = nullptr;
};

} // namespace Project
