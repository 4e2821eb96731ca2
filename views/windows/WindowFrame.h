#pragma once

namespace Teskar {

class CWindow;

/// Small windows have an edge of their own where the desktop gives them none.
void DrawWindowFrame(CWindow& window);

} // namespace Teskar
