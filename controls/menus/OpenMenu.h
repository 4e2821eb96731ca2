#pragma once

#include "foundation/CPoint.h"

#include <functional>

namespace Teskar {

class CMenu;
class CMessenger;
class CMouseClick;
class CView;

/// Opens a menu at a point of a view, unless this click has just closed it. `showPressed` is called before,
/// and with false afterwards, whatever happens.
void OpenMenu(CMenu& menu, CMessenger& receiver, const CView& view, const CPointL& at,
    const CMouseClick& click, const std::function<void(bool)>& showPressed);

} // namespace Teskar
