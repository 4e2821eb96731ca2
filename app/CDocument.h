#pragma once

#include "app/CExecutable.h"

namespace Teskar {

class CWindow;

/// An open document in a stand-alone program. It owns its windows, and is closed by the Close command.
class CDocument : public CExecutable {
public:
    CDocument(CExecutable* owner, CObjID id, bool autoOpen);
    /// The process determines the owner.
    CDocument(CObjID id, bool autoOpen);
    ~CDocument() override;

    virtual CWindow* GetDocumentWindow() const { return nullptr; }

    platform::NSWindow* OSWindowOwner() const override;
    bool EndTyping() override;
    bool HandleCommand(const CCommandMessage& message) override;
    bool HandleMenu(const CMenuMessage& message) override;

protected:
    void Target_Activate() override;
};

} // namespace Teskar
