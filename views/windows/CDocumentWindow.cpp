/*
 * Makes the close box and the Close command mark the owning document as closing, and not just its
 * window. If the owner isn't a document, only the window is marked. The Close item is always
 * enabled.
 */
#include "views/windows/CDocumentWindow.h"

#include "app/CCommandMessage.h"
#include "app/CDocument.h"
#include "app/CMenuMessage.h"
#include "app/CommandIds.h"
#include "views/ViewIds.h"

namespace Teskar {

bool CDocumentWindow::HandleCommand(const CCommandMessage& command)
{
    if (command.ID() != kID_CloseBox && command.ID() != kCmnd_Close)
        return CWindow::HandleCommand(command);
    if (auto* const document = dynamic_cast<CDocument*>(Owner()))
        document->SetClosing(true);
    else
        SetClosing(true);
    return true;
}

bool CDocumentWindow::HandleMenu(const CMenuMessage& message)
{
    if (message.ID() != kCmnd_Close)
        return CWindow::HandleMenu(message);
    message.Enable();
    return true;
}

} // namespace Teskar
