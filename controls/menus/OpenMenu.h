#pragma once

#include "foundation/CPoint.h"

#include <functional>

namespace Teskar {

class CMenu;
class CMessenger;
class CMouseClick;
class CView;

/// Opens a menu at a point of a view. `showOpen` is called before, and with false afterwards, whatever
/// happens.
void OpenContextMenu(CMenu& menu, CMessenger& receiver, const CView& view, const CPointL& at,
    const CMouseClick& click, const std::function<void(bool)>& showOpen);

/// The same for a control that belongs to the menu: nothing happens when this click has just closed it.
void OpenMenu(CMenu& menu, CMessenger& receiver, const CView& view, const CPointL& at,
    const CMouseClick& click, const std::function<void(bool)>& showOpen);

} // namespace Teskar
