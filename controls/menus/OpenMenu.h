#pragma once

#include "foundation/CPoint.h"

#include <functional>

namespace Teskar {

class CMenu;
class CMessenger;
class CMouseClick;
class CView;

/// Opens a menu at a point of a view. `showOpen` is called with true before, and with false afterwards, even
/// if there is an error.
void OpenContextMenu(CMenu& menu, CMessenger& receiver, const CView& view, const CPointL& at,
    const CMouseClick& click, const std::function<void(bool)>& showOpen);

/// Like `OpenContextMenu`, but for a control with a menu of its own: does nothing if this click has just
/// closed the menu.
void OpenMenu(CMenu& menu, CMessenger& receiver, const CView& view, const CPointL& at,
    const CMouseClick& click, const std::function<void(bool)>& showOpen);

} // namespace Teskar
