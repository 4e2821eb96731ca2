/*
 * Erases the pane, then paints a borrowed picture at its own size in the middle; without a
 * picture, only the background is left.
 */
#include "plugin/PEVThumbnail.h"

#include "graphics/CSystemPort.h"
#include "layout/CViewBuilder.h"
#include "merge/PLumifuseUIPlugin.h"
#include "pixels/CMemoryPixmap.h"
#include "views/CViewState.h"

namespace Project {

namespace {

const Teskar::CPaneBuilder<PEVThumbnail> gEVThumbnailBuilder("PEVThumbnail");

} // namespace

void PEVThumbnail::Draw(const Teskar::CViewState& state)
{
    Teskar::CSystemPort* const port = state.GetDrawPort();
    if (!port)
        return;
    ApplyEraser();
    port->EraseRect(GetBounds());
    if (!fPixmap)
        return;
    // In a pane 100 wide, a picture 60 wide leaves 40 spare, so it starts 20 from the left edge.
    const Teskar::CPointL spare = GetBounds().Size() - fPixmap->Bounds().Size();
    PLumifuseUIPlugin::Get()->DisplayModePixmap(*fPixmap, fPixmap->Bounds(), *port,
        GetBounds().left + spare.x / 2, GetBounds().top + spare.y / 2, false,
        fPixmap->GetPlanes() < 3 ? host::kGrayMode : host::kRGBMode);
}

} // namespace Project
