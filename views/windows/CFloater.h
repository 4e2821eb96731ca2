#pragma once

#include "views/windows/CWindow.h"

namespace Teskar {

/// A palette, which floats above the documents and is hidden while the process is suspended.
class CFloater : public CWindow {
public:
    CFloater(
        CExecutable* owner, CFlags<uint32_t> features, const CWindowState& state, CObjID id, bool autoOpen)
        : CWindow(owner, kWin_Palette, features, state, id, autoOpen)
    {
    }
    CFloater(CExecutable* owner, CJorvane& layout);
    ~CFloater() override { DestructWindow(); }

    void Draw(const CViewState& state) override;
};

} // namespace Teskar
