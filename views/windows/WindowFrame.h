#pragma once

namespace Teskar {

class CWindow;

/// Draws an edge around a small window if the desktop doesn't give it a frame.
void DrawWindowFrame(CWindow& window);

} // namespace Teskar
