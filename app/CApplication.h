#pragma once

#include "app/CProcess.h"

#include <memory>

namespace Teskar {

class CDocument;

/// The process of a stand-alone program, as opposed to a module in a host.
class CApplication : public CProcess {
public:
    CApplication();
    ~CApplication() override;

    /// Null inside a host.
    static CApplication* Get() { return gApplication; }

    /// Provided by the program; null if there is nothing to run.
    using Factory = std::unique_ptr<CApplication> (*)();
    static std::unique_ptr<CApplication> Create();
    /// Runs the entire program, from its arguments to its exit status. If it couldn't start, that is 1,
    /// unless the program has set another.
    static int RunProgram(int argc, char** argv, Factory create);

    static int GetArgc() { return gArgc; }
    static char** GetArgv() { return gArgv; }
    static int GetMainResult() { return gMainResult; }
    static void SetMainResult(int result) { gMainResult = result; }

    virtual void Main();
    /// Returns whether the program should continue.
    virtual bool InitInstance() { return true; }
    virtual void Initialize() { }
    virtual void Start() { Run(); }
    virtual void Exit() { }

    /// The document that was last a target, until it is deleted.
    virtual CDocument* GetCurrentDocument() const { return fCurrentDocument; }
    virtual void SetCurrentDocument(CDocument* document);
    virtual void SelectDocument(CDocument* document);
    virtual void VoidDocument(CDocument* document);

    // Orders sent as events. Desktops don't send any, but pass the files to open as arguments.
    virtual void HandleOpenApplication() { }
    virtual void HandleReopenApplication();
    virtual void HandleQuitApplication();
    virtual void HandleOpenFile(const CFile&) { }
    virtual void HandlePrintFile(const CFile&) { }

    platform::NSWindow* OSWindowOwner() const override;
    CExecutable* DefaultWindowOwner() override;
    CExecutable* DefaultFloaterOwner() override { return this; }
    CExecutable* DefaultDocumentOwner() override { return this; }
    CExecutable* DefaultDocModalOwner() override;
    CString GetWindowClassName(EWindowClass windowClass) override;
    uint32_t GetWindowSignature(EWindowSignature signature) override;
    int32_t GetFontTheme() const override { return 1; }
    bool HandleMenu(const CMenuMessage& message) override;
    bool UpdateHICommand(const HICommand& command, bool& enabled) override;
    THandlerStatus HandleAppQuit(THandlerInfo& info) override;
    bool HandleApple(const CAppleEventMessage& message) override;

protected:
    void DoOpen() override;
    void DoClose() override;
    virtual void CurrentDocumentChanged(CDocument* /*now*/, CDocument* /*before*/) { }

private:
    CDocument* fCurrentDocument = nullptr;

    static CApplication* gApplication;
    static int gArgc;
    static char** gArgv;
    static int gMainResult;
};

} // namespace Teskar
