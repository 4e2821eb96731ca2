/*
 * Runs a stand-alone program from opening its resources to its exit status, and turns system
 * events into calls of virtual handlers. RunProgram prepares the framework, creates the
 * application and calls Main, which goes through InitInstance, Initialize, Start and Exit. The
 * current document is set when a document becomes the target and cleared when it is destroyed; it
 * decides which window and executable serve as owners. Windows and the menu bar are reached
 * through AppHooks.
 */
#include "app/CApplication.h"

#include "app/AppHooks.h"
#include "app/CAppleEvent.h"
#include "app/CDocument.h"
#include "app/CMenuMessage.h"
#include "app/CommandIds.h"
#include "foundation/CReporter.h"
#include "foundation/files/CFile.h"
#include "foundation/Framework.h"
#include "platform/desktop/AppleEvents.h"
#include "platform/files/Bundle.h"
#include "platform/files/Resources.h"
#include "platform/NSObject.h"

#include <utility>

namespace Teskar {

namespace {

/// The exit status of a program that has failed, unless it has set another.
void ReturnFailure()
{
    // A status that the program has set, such as 3, is kept; 0 becomes 1.
    if (CApplication::GetMainResult() == 0)
        CApplication::SetMainResult(1);
}

/// Passes the files of an event to a handler. Items that aren't files are skipped.
template <typename Handle> void ForEachFile(const CAppleEvent& event, Handle handle)
{
    platform::AEDesc list;
    // The check for missed parameters must come after the list is read, because reading it is what
    // marks it as received. If another required parameter is still unread, no file is handled.
    if (!event.Event() || platform::AEGetParamDesc(*event.Event(), '----', 'list', &list) != platform::noErr
        || !event.GotRequiredParams())
        return;
    // Items of an event list are numbered from 1, so the last index equals the size.
    for (size_t index = 1; index <= list.items.size(); ++index) {
        platform::FSRef file;
        if (platform::AEGetNthFile(list, index, &file) == platform::noErr)
            handle(CFile(file));
    }
}

} // namespace

CApplication* CApplication::gApplication = nullptr;
int CApplication::gArgc = 0;
char** CApplication::gArgv = nullptr;
int CApplication::gMainResult = 0;

CApplication::CApplication()
    : CProcess(true)
{
    gApplication = this;
    InstallEventHooks();
}

CApplication::~CApplication()
{
    // A document destroyed after this finds no application and skips VoidDocument.
    gApplication = nullptr;
}

int CApplication::RunProgram(int argc, char** argv, Factory create)
{
    const platform::NSAutoreleasePool pool;
    gArgc = argc;
    gArgv = argv;
    const int16_t resources = platform::OpenResFile(platform::CFBundleGetMainBundle()->resourcesPath());
    try {
        TeskarInitialize();
        // The pointer lives only as long as this statement, so the application is destroyed before
        // TeskarDispose. A null result skips Main and leaves the status unchanged.
        if (const std::unique_ptr<CApplication> application = create())
            application->Main();
    } catch (...) {
        // It may not be possible to show an alert yet.
        LogCurrentException();
        ReturnFailure();
    }
    TeskarDispose();
    // Closed last, so that the application's destructor and TeskarDispose still find the
    // resources.
    platform::CloseResFile(resources);
    return gMainResult;
}

// If InitInstance returns false, the program ends without an error and without Exit. An exception
// also skips the remaining steps, but is reported here and counts as a failure.
void CApplication::Main()
{
    try {
        if (!InitInstance())
            return;
        Initialize();
        Start();
        Exit();
    } catch (...) {
        ReportCurrentException();
        ReturnFailure();
    }
}

void CApplication::DoOpen()
{
    CProcess::DoOpen();
    CMainMenuBar* const menuBar = GetMainMenuBar();
    if (!menuBar)
        return;
    try {
        AppHooks().installMenuBar(*menuBar);
        menuBar->Update(EMenuUpdate::Menus);
    } catch (...) {
        // When DoOpen throws, Open only resets its flags, and a later Close skips DoClose because
        // the executable isn't open. What the base class opened must therefore be undone here.
        CProcess::DoClose();
        throw;
    }
}

void CApplication::DoClose()
{
    if (CMainMenuBar* menuBar = GetMainMenuBar())
        AppHooks().removeMenuBar(*menuBar);
    CProcess::DoClose();
}

void CApplication::SetCurrentDocument(CDocument* document)
{
    if (document == fCurrentDocument)
        return;
    // The field changes before the notification, so an override that asks for the current document
    // gets the new one.
    CDocument* const before = std::exchange(fCurrentDocument, document);
    CurrentDocumentChanged(document, before);
}

void CApplication::SelectDocument(CDocument* document)
{
    CWindow* const window = document ? document->GetDocumentWindow() : nullptr;
    if (window)
        AppHooks().selectWindow(*window);
}

void CApplication::VoidDocument(CDocument* document)
{
    // Without this, fCurrentDocument would dangle. When the document's destructor calls this, its
    // derived part is already gone, so CurrentDocumentChanged can compare the former pointer but
    // not rely on overrides behind it.
    if (document == fCurrentDocument)
        SetCurrentDocument(nullptr);
}

platform::NSWindow* CApplication::OSWindowOwner() const
{
    const CWindow* const window = fCurrentDocument ? fCurrentDocument->GetDocumentWindow() : nullptr;
    // The process supplies the owner if there is no document, no window or no native window.
    platform::NSWindow* const native = window ? AppHooks().osWindow(*window) : nullptr;
    return native ? native : CProcess::OSWindowOwner();
}

CExecutable* CApplication::DefaultWindowOwner()
{
    return fCurrentDocument ? fCurrentDocument : CProcess::DefaultWindowOwner();
}

CExecutable* CApplication::DefaultDocModalOwner()
{
    return fCurrentDocument ? fCurrentDocument : CProcess::DefaultDocModalOwner();
}

void CApplication::HandleReopenApplication()
{
    CWindow* const window = fCurrentDocument ? fCurrentDocument->GetDocumentWindow() : nullptr;
    if (window)
        AppHooks().expandWindow(*window);
}

void CApplication::HandleQuitApplication()
{
    // The quit event and HandleAppQuit both become the 'quit' command, which UpdateHICommand keeps
    // enabled.
    HandleHICommand({ .commandID = 'quit' });
}

THandlerStatus CApplication::HandleAppQuit(THandlerInfo&)
{
    HandleQuitApplication();
    return kEventHandled;
}

bool CApplication::HandleApple(const CAppleEventMessage& message)
{
    if (message.EventClass() != 'aevt')
        return false;
    // A message without an event becomes an empty one, for which GotRequiredParams is false. A
    // recognised id then still returns true, but no handler is called.
    const CAppleEvent event = message.Event() ? *message.Event() : CAppleEvent();
    switch (message.EventID()) {
    case 'oapp':
        if (event.GotRequiredParams())
            HandleOpenApplication();
        return true;
    case 'rapp':
        if (event.GotRequiredParams())
            HandleReopenApplication();
        return true;
    case 'quit':
        if (event.GotRequiredParams())
            HandleQuitApplication();
        return true;
    case 'odoc':
        ForEachFile(event, [this](const CFile& file) { HandleOpenFile(file); });
        return true;
    case 'pdoc':
        ForEachFile(event, [this](const CFile& file) { HandlePrintFile(file); });
        return true;
    default:
        return false;
    }
}

bool CApplication::HandleMenu(const CMenuMessage& message)
{
    if (message.ID() != kMenu_Apple)
        return CProcess::HandleMenu(message);
    message.Enable();
    return true;
}

CString CApplication::GetWindowClassName(EWindowClass windowClass)
{
    return MakeWindowClassName("TeskarApp_", windowClass);
}

uint32_t CApplication::GetWindowSignature(EWindowSignature signature)
{
    return PickWindowSignature({ 'TaVw', 'TaCo', 'TaRp', 'TaCb', 'TaWi' }, signature);
}

bool CApplication::UpdateHICommand(const HICommand& command, bool& enabled)
{
    if (command.commandID != 'quit' && command.commandID != 'pref')
        return CProcess::UpdateHICommand(command, enabled);
    enabled = true;
    return true;
}

} // namespace Teskar
