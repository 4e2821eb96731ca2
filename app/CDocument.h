#pragma once

#include "app/CExecutable.h"

namespace Teskar {

class CWindow;

/// An open document of a program of its own. It owns its windows, and closes with the command of that name.
class CDocument : public CExecutable {
public:
    CDocument(CExecutable* owner, CObjID id, bool autoOpen);
    /// Owned by whom the process names.
    CDocument(CObjID id, bool autoOpen);
    ~CDocument() override;

    virtual CWindow* GetDocumentWindow() const { return nullptr; }

    platform::NSWindow* OSWindowOwner() const override;
    bool HandleCommand(const CCommandMessage& message) override;
    bool HandleMenu(const CMenuMessage& message) override;

protected:
    void Target_Activate() override;
};

} // namespace Teskar
