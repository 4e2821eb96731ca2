/*
 * Links a document to its application, which treats it as current from its activation as a target
 * until another replaces it or it is destroyed. The Close command only marks the document; it is
 * closed when StillOpen is next asked and nothing refuses.
 */
#include "app/CDocument.h"

#include "app/AppHooks.h"
#include "app/CApplication.h"
#include "app/CCommandMessage.h"
#include "app/CMenuMessage.h"
#include "app/CommandIds.h"

namespace Teskar {

CDocument::CDocument(CExecutable* owner, CObjID id, bool autoOpen)
    : CExecutable(owner, id, true, false, autoOpen, false)
{
}

CDocument::CDocument(CObjID id, bool autoOpen)
    : CDocument(CProcess::Get() ? CProcess::Get()->DefaultDocumentOwner() : nullptr, id, autoOpen)
{
}

CDocument::~CDocument()
{
    // Closing must start here, because virtual calls reach the overrides of CDocument only until
    // this destructor ends.
    CloseForGood();
    if (CApplication* const application = CApplication::Get())
        application->VoidDocument(this);
}

platform::NSWindow* CDocument::OSWindowOwner() const
{
    const CWindow* const window = GetDocumentWindow();
    platform::NSWindow* const native = window ? AppHooks().osWindow(*window) : nullptr;
    return native ? native : CExecutable::OSWindowOwner();
}

/// What is typed in a palette may belong to this document, too, unless the palette is another document's.
bool CDocument::EndTyping()
{
    // Climbs from the focus to the nearest document. If there is none, the focus must enter its
    // text even though this document may not be the target.
    const CMessenger* document = Bullseye();
    while (document && !dynamic_cast<const CDocument*>(document))
        document = document->Supervisor();
    return document ? CExecutable::EndTyping() : Bullseye()->EnterText();
}

bool CDocument::HandleCommand(const CCommandMessage& message)
{
    if (message.ID() != kCmnd_Close)
        return CExecutable::HandleCommand(message);
    SetClosing(true);
    return true;
}

bool CDocument::HandleMenu(const CMenuMessage& message)
{
    if (message.ID() != kCmnd_Close)
        return CExecutable::HandleMenu(message);
    message.Enable();
    return true;
}

void CDocument::Target_Activate()
{
    CExecutable::Target_Activate();
    if (CApplication* const application = CApplication::Get())
        application->SetCurrentDocument(this);
}

} // namespace Teskar
