/*
 * Declares the window kind for documents, with its own handling of the close commands. Unlike a
 * dialog or an alert, it lets the creator choose `autoOpen`.
 */
#pragma once

#include "views/windows/CWindow.h"

namespace Teskar {

/// A document's window. Closing it closes the document.
class CDocumentWindow : public CWindow {
public:
    CDocumentWindow(
        CExecutable* owner, CFlags<uint32_t> features, const CWindowState& state, CObjID id, bool autoOpen)
        : CWindow(owner, kWin_Document, features, state, id, autoOpen)
    {
    }
    CDocumentWindow(CExecutable* owner, CJorvane& layout);
    // Called here because the base destructor can no longer reach this class's overrides.
    ~CDocumentWindow() override { DestructWindow(); }

    bool HandleCommand(const CCommandMessage& command) override;
    bool HandleMenu(const CMenuMessage& message) override;
};

} // namespace Teskar
