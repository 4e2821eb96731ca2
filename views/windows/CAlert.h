/*
 * Declares a window of the alert kind, whose destructor calls `DestructWindow` itself while the
 * object is still a `CAlert`.
 */
#pragma once

#include "views/windows/CWindow.h"

namespace Teskar {

class CAlert : public CWindow {
public:
    CAlert(CExecutable* owner, CFlags<uint32_t> features, const CWindowState& state, CObjID id)
        : CWindow(owner, kWin_Alert, features, state, id, false)
    {
    }
    CAlert(CExecutable* owner, CJorvane& layout);
    ~CAlert() override { DestructWindow(); }
};

} // namespace Teskar
