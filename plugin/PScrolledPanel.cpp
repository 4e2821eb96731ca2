#include "graphics/CBrush.h"
#include "layout/CViewBuilder.h"
#include "views/panes/CScrollPane.h"

namespace Project {

namespace {

/// Holds controls that need more height than low screens have. Behind them is the dialog's background; other
/// scroll panes are white.
class PScrolledPanel : public Teskar::CScrollPane {
public:
    using Teskar::CScrollPane::CScrollPane;

    Teskar::CBrush GetEraser(Teskar::CPointL* origin) const override { return CPane::GetEraser(origin); }
};

const Teskar::CPaneBuilder<PScrolledPanel> gScrolledPanelBuilder("PScrolledPanel");

} // namespace

} // namespace Project
