#pragma once

#include "app/CExecutable.h"
#include "app/CKeyboardMod.h"
#include "app/CMouse.h"
#include "app/CProcessEvent.h"
#include "foundation/CFlags.h"
#include "foundation/CMutex.h"
#include "foundation/text/CString.h"

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <vector>

namespace platform {
class CFBundle;
class CFRunLoopObserver;
class NSEvent;
} // namespace platform

namespace Teskar {

class CDirectory;
class CFile;
class CFont;
class CMagnifyGesture;
class CMemoryContainer;
class CPixBufPool;
class CProcessDelegate;
class CRotateGesture;
class CSwipeGesture;
class CTaskStack;
class CTimer;
class CView;
enum class EFont;
enum class EMenuUpdate;

/// The process's interface to the menu bar.
class CMainMenuBar {
public:
    virtual ~CMainMenuBar() = default;

    virtual void Update(EMenuUpdate update) = 0;
    /// Called when the desktop starts or stops showing the bar.
    virtual void SetShown(bool shown) = 0;
};

enum class EWindowClass { Modal = 2, Floating = 3, Popup = 4, Layered = 5, Frame = 6, Child = 7 };
enum class EWindowSignature { View = 1, Control = 2, Popup = 3, Combo = 4, Window = 5 };

/// The result of handling a platform event.
using THandlerStatus = int32_t;
constexpr THandlerStatus kEventHandled = 0;
constexpr THandlerStatus kEventNotHandled = -9874;

struct THandlerInfo {
    platform::NSEvent* event = nullptr;
};

/// A platform application command, with its four-character id.
struct HICommand {
    static constexpr uint32_t kFromMenu = 1;

    uint32_t commandID = 0;
    uint32_t attributes = 0;
};

/// Options for running the application's loop: without timers and idle tasks, or only for events.
constexpr uint32_t kExecute_NoIdle = 2;
constexpr uint32_t kExecute_EventsOnly = 7;

/// The module as a process, inside an application that may belong to someone else. It is at the top of every
/// messenger chain, and has the focus if no other messenger does. It doesn't own the event loop, but observes
/// it: each time the loop is about to wait, it does one piece of queued work. Only one process exists at a
/// time.
class CProcess : public CExecutable {
public:
    explicit CProcess(bool createApplication);
    ~CProcess() override;

    static CProcess* Get() { return gThisProcess; }

    /// Runs the application's loop until the running executable is no longer open.
    virtual bool Execute(CFlags<uint32_t> flags);
    CFlags<uint32_t> ExecuteFlags() const { return fExecuteFlags; }
    /// Called by the platform each time the loop is about to wait. Does one piece of queued work, or idle
    /// work if there is none.
    void LoopWillWait();

    // Queued work. Events can be posted from any thread; the process takes ownership.
    virtual void PostProcessEvent(std::unique_ptr<CProcessEvent> event);
    virtual CProcessEvent* NextProcessEvent();
    virtual void DispatchProcessEvent();
    virtual void VoidMessenger(const CMessenger* messenger);
    virtual bool Pending();
    /// The maximum time in seconds that a custom loop can sleep before checking for work.
    virtual double MaxEventLoopSleep(bool busy) const;

    // Whether the process is in front
    virtual bool IsFrontProcess() const { return fIsFront; }
    virtual void MakeFrontProcess(bool force);
    /// Handles events until the process is in front, with a short timeout.
    void AwaitFront();
    void Suspend() override;
    void Resume(bool flag) override;
    virtual void ResumeActivate();
    void InstallEventHooks();
    void RemoveEventHooks();

    // Information about the module
    virtual void GetProcessName(CString& name);
    virtual CString GetWindowClassName(EWindowClass windowClass) { return StandardClassName(windowClass); }
    virtual uint32_t GetWindowSignature(EWindowSignature signature) { return StandardSignature(signature); }
    /// The default, if there is no process
    static CString StandardClassName(EWindowClass windowClass);
    static uint32_t StandardSignature(EWindowSignature signature);
    virtual bool IsSelfLocalized();
    virtual bool TranslateZString(CString&) { return false; }
    virtual float GetBrightness() { return 1; }
    virtual CString GetLanguageCode() const;
    virtual int32_t GetFontTheme() const { return 0; }
    virtual void MakeFont(EFont, CFont&) { }
    virtual CExecutable* DefaultAppModalOwner() { return this; }
    virtual CExecutable* DefaultDocModalOwner() { return DefaultAppModalOwner(); }

    // Locations. The module counts as a file, although it is the folder that contains its code; its directory
    // is the one where that folder is.
    virtual void GetExecutableFile(CFile& file);
    virtual void GetExecutableDirectory(CDirectory& directory);
    virtual void GetResourcesFile(CFile& file);
    virtual void GetResourcesDirectory(CDirectory& directory);
    virtual void GetPreferencesDirectory(CDirectory& directory);
    virtual platform::CFBundle* GetBundleRef();

    // Preference data as complete files. Returns false on failure; if saving fails, the old file is kept.
    virtual bool LoadPrefsData(const CString& registryPath, const CString& registryName,
        const CString& fileName, CMemoryContainer& data, bool flag);
    virtual bool SavePrefsData(const CString& registryPath, const CString& registryName,
        const CString& fileName, CMemoryContainer& data, bool flag);

    // Created on first use
    virtual CMainMenuBar* GetMainMenuBar();
    virtual void UpdateMainMenuBar(EMenuUpdate update);
    virtual CTaskStack* GetTaskStack();
    virtual CPixBufPool* GetPixBufPool();

    // Messages that reach the top of the chain
    bool HandleMenu(const CMenuMessage& message) override;
    bool HandleCommand(const CCommandMessage& message) override;
    bool HandleKeyboard(const CKeyboardMessage& message) override;
    virtual bool GestureSwipe(const CSwipeGesture& gesture);
    virtual bool GestureRotate(const CRotateGesture& gesture);
    virtual bool GestureMagnify(const CMagnifyGesture& gesture);
    virtual void ChangeHelpText(const CString& text, CView* view);
    virtual void MouseEvent(const CMouseState& state);

    // Platform events
    virtual bool UpdateHICommand(const HICommand& command, bool& enabled);
    virtual bool HandleHICommand(const HICommand& command);
    virtual THandlerStatus HandleAppActivated(THandlerInfo& info);
    virtual THandlerStatus HandleAppDeactivated(THandlerInfo& info);
    virtual THandlerStatus HandleAppQuit(THandlerInfo& info);
    virtual THandlerStatus HandleMouseDown(THandlerInfo&) { return kEventHandled; }
    virtual THandlerStatus HandleMouseMoved(THandlerInfo& info);
    virtual THandlerStatus HandleMouseDragged(THandlerInfo& info) { return HandleMouseMoved(info); }
    virtual THandlerStatus HandleRawKeyModifiersChanged(THandlerInfo& info) { return HandleMouseMoved(info); }
    virtual THandlerStatus HandleRawKeyDown(THandlerInfo& info);
    virtual THandlerStatus HandleRawKeyRepeat(THandlerInfo& info) { return HandleRawKeyDown(info); }
    virtual THandlerStatus HandleRawKeyUp(THandlerInfo& info) { return HandleRawKeyDown(info); }
    virtual THandlerStatus HandleTextInputUnicodeForKeyEvent(THandlerInfo& info)
    {
        return HandleRawKeyDown(info);
    }
    virtual THandlerStatus HandleDefaultEvent(THandlerInfo&) { return kEventNotHandled; }

    /// The last event handled by mouse tracking.
    platform::NSEvent* GetLastOSEvent() const { return fLastOSEvent; }
    void SetLastOSEvent(platform::NSEvent* event);
    void ClearLastOSEvent() { SetLastOSEvent(nullptr); }
    CSystemTime LastOSEventTime() const;
    CKeyboardMod LastOSEventMods() const;
    /// The pressure on the mouse button in that event, from 0 to 1.
    float GetCurrentEventPressure() const;

protected:
    void Bullseye_Changed() override;
    void DisposeMainMenuBar() { fMainMenuBar.reset(); }
    static CString MakeWindowClassName(const char* prefix, EWindowClass windowClass);
    /// Selects one of five, in the order of `EWindowSignature`.
    static uint32_t PickWindowSignature(const uint32_t (&signatures)[5], EWindowSignature signature);

    virtual std::unique_ptr<CMainMenuBar> MakeMainMenuBar();
    virtual std::unique_ptr<CTaskStack> MakeTaskStack();
    virtual std::unique_ptr<CPixBufPool> MakePixBufPool();
    virtual bool SelfLocalize() { return false; }

private:
    friend class CTemporaryExecuteFlags;

    void DoIdleWork();
    void UpdateHover();

    static CProcess* gThisProcess;

    CMutex fEventLock;
    /// By priority, then in the order they were posted
    std::multimap<int8_t, std::unique_ptr<CProcessEvent>, std::greater<>> fEvents;
    std::vector<CProcessEvent*> fRunningEvents;

    CFlags<uint32_t> fExecuteFlags;
    /// The mouse state last reported to the view under it
    std::optional<CMouseState> fHover;
    bool fIsFront = false;
    bool fIsHoverEnabled = true;
    std::optional<bool> fIsSelfLocalized;

    std::unique_ptr<CMainMenuBar> fMainMenuBar;
    std::unique_ptr<CTaskStack> fTaskStack;
    std::unique_ptr<CPixBufPool> fPixBufPool;
    std::unique_ptr<CProcessDelegate> fDelegate;
    std::unique_ptr<CTimer> fIdlerTimer;
    platform::CFRunLoopObserver* fObserver = nullptr;
    platform::CFBundle* fBundle = nullptr;
    platform::NSEvent* fLastOSEvent = nullptr;
};

/// Sets the options for running the loop during its lifetime.
class CTemporaryExecuteFlags {
public:
    explicit CTemporaryExecuteFlags(CFlags<uint32_t> flags);
    CTemporaryExecuteFlags(const CTemporaryExecuteFlags&) = delete;
    ~CTemporaryExecuteFlags();

private:
    CFlags<uint32_t> fFormer;
};

} // namespace Teskar
