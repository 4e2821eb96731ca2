#include "views/windows/WindowFrame.h"

#include "foundation/SystemQueries.h"
#include "graphics/CFrameGraphic.h"
#include "views/windows/CWindow.h"

namespace Teskar {

void DrawWindowFrame(CWindow& window)
{
    if (!GAquaAppearance())
        window.DrawGraphic(CFrameGraphic(window.GetBounds(), EFrameStyle::Out3D));
}

} // namespace Teskar
