/*
 * Draws a palette's frame after its content, so the frame stays on top.
 */
#include "views/windows/CFloater.h"

#include "views/windows/WindowFrame.h"

namespace Teskar {

void CFloater::Draw(const CViewState& state)
{
    CWindow::Draw(state);
    DrawWindowFrame(*this);
}

} // namespace Teskar
