#pragma once

#include "views/windows/CWindow.h"

namespace Teskar {

/// A modal dialog. While a file panel is open, it receives the clipboard commands.
class CDialog : public CWindow {
public:
    CDialog(CExecutable* owner, CFlags<uint32_t> features, const CWindowState& state, CObjID id)
        : CWindow(owner, kWin_Dialog, features, state, id, false)
    {
    }
    CDialog(CExecutable* owner, CJorvane& layout);
    ~CDialog() override { DestructWindow(); }

    bool HandleCommand(const CCommandMessage& command) override;
    bool HandleMenu(const CMenuMessage& message) override;
};

} // namespace Teskar
