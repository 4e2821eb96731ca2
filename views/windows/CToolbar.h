#pragma once

#include "views/windows/CWindow.h"

namespace Teskar {

/// A toolbar. It gives the focus back when Return is pressed.
class CToolbar : public CWindow {
public:
    CToolbar(
        CExecutable* owner, CFlags<uint32_t> features, const CWindowState& state, CObjID id, bool autoOpen)
        : CWindow(owner, kWin_Toolbar, features, state, id, autoOpen)
    {
    }
    CToolbar(CExecutable* owner, CJorvane& layout);
    ~CToolbar() override { DestructWindow(); }

    bool HandleKeyboard(const CKeyboardMessage& message) override;
    void Draw(const CViewState& state) override;
};

} // namespace Teskar
