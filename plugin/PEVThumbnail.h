#pragma once

#include "views/panes/CFramePane.h"

namespace Teskar {
class CMemoryPixmap;
}

namespace Project {

/// Shows a photograph in its middle.
class PEVThumbnail : public Teskar::CFramePane {
public:
    using Teskar::CFramePane::CFramePane;

    /// The picture isn't owned, and must be taken back before it ends. Repaints nothing.
    void SetPixmap(const Teskar::CMemoryPixmap* pixmap) { fPixmap = pixmap; }

    void Draw(const Teskar::CViewState& state) override;

private:
    const Teskar::CMemoryPixmap* fPixmap = nullptr;
};

} // namespace Project
