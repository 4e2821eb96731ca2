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

/// The menu bar as the process knows it.
class CMainMenuBar {
public:
    virtual ~CMainMenuBar() = default;

    virtual void Update(EMenuUpdate update) = 0;
    /// The desktop shows the bar from now on, or no longer.
    virtual void SetShown(bool shown) = 0;
};

enum class EWindowClass { Modal = 2, Floating = 3, Popup = 4, Layered = 5, Frame = 6, Child = 7 };
enum class EWindowSignature { View = 1, Control = 2, Popup = 3, Combo = 4, Window = 5 };

/// What is done with a platform event.
using THandlerStatus = int32_t;
constexpr THandlerStatus kEventHandled = 0;
constexpr THandlerStatus kEventNotHandled = -9874;

struct THandlerInfo {
    platform::NSEvent* event = nullptr;
};

/// An application command of the platform, by its four-character id.
struct HICommand {
    static constexpr uint32_t kFromMenu = 1;

    uint32_t commandID = 0;
    uint32_t attributes = 0;
};

/// How the application's loop is run: without timers and idle tasks, or for nothing but events.
constexpr uint32_t kExecute_NoIdle = 2;
constexpr uint32_t kExecute_EventsOnly = 7;

/// The module as it runs inside an application that may belong to another. It stands at the top of every
/// chain, and has the focus when nobody else has it. It doesn't own the event loop but observes it: each
/// time the loop is about to wait it does one piece of queued work. One process exists at a time.
class CProcess : public CExecutable {
public:
    explicit CProcess(bool createApplication);
    ~CProcess() override;

    static CProcess* Get() { return gThisProcess; }

    /// Runs the application's loop until it is stopped, which happens as soon as the running executable is
    /// no longer open.
    virtual bool Execute(CFlags<uint32_t> flags);
    CFlags<uint32_t> ExecuteFlags() const { return fExecuteFlags; }
    /// The platform calls it each time the loop is about to wait. It does one piece of queued work, or what
    /// there is to do while nothing else happens.
    void LoopWillWait();

    // Queued work. Posting takes the event over, from any thread.
    virtual void PostProcessEvent(std::unique_ptr<CProcessEvent> event);
    virtual CProcessEvent* NextProcessEvent();
    virtual void DispatchProcessEvent();
    virtual void VoidMessenger(const CMessenger* messenger);
    virtual bool Pending();
    /// How many seconds a loop of one's own may sleep between two looks at its work.
    virtual double MaxEventLoopSleep(bool busy) const;

    // Being in front
    virtual bool IsFrontProcess() const { return fIsFront; }
    virtual void MakeFrontProcess(bool force);
    /// Serves events until the process has come to the front, but not for long.
    void AwaitFront();
    void Suspend() override;
    void Resume(bool flag) override;
    virtual void ResumeActivate();
    void InstallEventHooks();
    void RemoveEventHooks();

    // Answers about the module
    virtual void GetProcessName(CString& name);
    virtual CString GetWindowClassName(EWindowClass windowClass) { return StandardClassName(windowClass); }
    virtual uint32_t GetWindowSignature(EWindowSignature signature) { return StandardSignature(signature); }
    /// Where no process says otherwise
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

    // Places
    virtual void GetExecutableFile(CFile& file);
    virtual void GetExecutableDirectory(CDirectory& directory);
    virtual void GetResourcesFile(CFile& file);
    virtual void GetResourcesDirectory(CDirectory& directory);
    virtual void GetPreferencesDirectory(CDirectory& directory);
    virtual platform::CFBundle* GetBundleRef();

    // Preference data as whole files. Failures answer false; the old file outlives a failed save.
    virtual bool LoadPrefsData(const CString& registryPath, const CString& registryName,
        const CString& fileName, CMemoryContainer& data, bool flag);
    virtual bool SavePrefsData(const CString& registryPath, const CString& registryName,
        const CString& fileName, CMemoryContainer& data, bool flag);

    // Made on first use
    virtual CMainMenuBar* GetMainMenuBar();
    virtual void UpdateMainMenuBar(EMenuUpdate update);
    virtual CTaskStack* GetTaskStack();
    virtual CPixBufPool* GetPixBufPool();

    // What reaches the top of the chain
    bool HandleMenu(const CMenuMessage& message) override;
    bool HandleCommand(const CCommandMessage& message) override;
    bool HandleKeyboard(const CKeyboardMessage& message) override;
    virtual bool GestureSwipe(const CSwipeGesture& gesture);
    virtual bool GestureRotate(const CRotateGesture& gesture);
    virtual bool GestureMagnify(const CMagnifyGesture& gesture);
    virtual void ChangeHelpText(const CString& text, CView* view);
    virtual void MouseEvent(const CMouseState& state);

    // Events of the platform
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

    /// The last event that mouse tracking took.
    platform::NSEvent* GetLastOSEvent() const { return fLastOSEvent; }
    void SetLastOSEvent(platform::NSEvent* event);
    void ClearLastOSEvent() { SetLastOSEvent(nullptr); }
    CSystemTime LastOSEventTime() const;
    CKeyboardMod LastOSEventMods() const;
    /// How hard a mouse button was pressed in that event, from 0 to 1.
    float GetCurrentEventPressure() const;

protected:
    void Bullseye_Changed() override;
    void DisposeMainMenuBar() { fMainMenuBar.reset(); }
    static CString MakeWindowClassName(const char* prefix, EWindowClass windowClass);
    /// Of five in the order of `EWindowSignature`.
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
    /// By priority, then in the order of posting
    std::multimap<int8_t, std::unique_ptr<CProcessEvent>, std::greater<>> fEvents;
    std::vector<CProcessEvent*> fRunningEvents;

    CFlags<uint32_t> fExecuteFlags;
    /// Where the view under the mouse last heard of it.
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

/// Sets how the loop is run, for as long as this object lives.
class CTemporaryExecuteFlags {
public:
    explicit CTemporaryExecuteFlags(CFlags<uint32_t> flags);
    CTemporaryExecuteFlags(const CTemporaryExecuteFlags&) = delete;
    ~CTemporaryExecuteFlags();

private:
    CFlags<uint32_t> fFormer;
};

} // namespace Teskar
