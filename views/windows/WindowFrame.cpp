#include "views/windows/WindowFrame.h"

#include "graphics/CFrameGraphic.h"
#include "platform/desktop/NSWindow.h"
#include "views/windows/CWindow.h"

namespace Teskar {

void DrawWindowFrame(CWindow& window)
{
    if (window.GetOSWindow()->styleMask() == platform::NSBorderlessWindowMask)
        window.DrawGraphic(CFrameGraphic(window.GetBounds(), EFrameStyle::Out3D));
}

} // namespace Teskar
