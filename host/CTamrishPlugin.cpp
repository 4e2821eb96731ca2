#include "host/CTamrishPlugin.h"

#include "app/AppHooks.h"
#include "foundation/CReporter.h"
#include "host/CTamrishError.h"
#include "host/CTamrishMenuBar.h"
#include "pixels/CVirtualPixmap.h"

#include <algorithm>
#include <cstring>
#include <iterator>

namespace Teskar {

namespace {

constexpr uint32_t kMaximumTranslatedUnits = 4096;
constexpr size_t kMaximumPStringLength = 255;

struct SuiteName {
    const char* name;
    int32_t version;
};

/// Indexed by `ESuite`
constexpr SuiteName kSuites[] = {
    { host::kChannelPortsSuite, host::kChannelPortsSuiteVersion },
    { host::kJorvaneSuite, host::kJorvaneTextVersion },
    { host::kPaletteSuite, host::kPaletteSuiteVersion },
    { host::kZStringSuite, host::kZStringSuiteVersion },
    { host::kZStringDictionarySuite, host::kZStringDictionarySuiteVersion },
    { host::kUIHooksSuite, 1 },
    { host::kUIHooksSuite, 2 },
    { host::kMouseTrackingSuite, 2 },
    { host::kHelpSuite, 1 },
    { host::kHelpSuite, 2 },
    { host::kBufferSuite, host::kBufferSuiteVersion },
};

/// Releases a text of the host when it goes out of scope.
class HostText {
public:
    HostText(const host::ZStringSuite& suite, host::ZString* text)
        : fSuite(suite)
        , fText(text)
    {
    }
    HostText(const HostText&) = delete;
    ~HostText() { fSuite.release(fText); }

private:
    const host::ZStringSuite& fSuite;
    host::ZString* fText;
};

/// The host's count includes the terminator, unless there is no text.
void AssignHostUnits(CString& text, const std::vector<char16_t>& units, uint32_t count)
{
    text.AssignUTF16(units.data(), count < 2 ? 0 : count - 1);
}

bool TranslateByDictionary(const host::ZStringSuite& strings, const host::ZStringDictionarySuite& dictionary,
    void* reference, CString& text)
{
    if (!dictionary.lookUp || !strings.release || !strings.getLength || !strings.copy)
        return false;
    host::ZString* found = nullptr;
    if (dictionary.lookUp(reference, text.AsUTF8(), &found) != 0 || !found)
        return false;
    const HostText owner(strings, found);
    uint32_t length = 0;
    if (strings.getLength(found, &length) != 0)
        return false;
    length = std::min(length, kMaximumTranslatedUnits);
    std::vector<char16_t> units(length + 1);
    if (length >= 2 && strings.copy(found, units.data(), length) != 0)
        return false;
    AssignHostUnits(text, units, length);
    return true;
}

bool TranslateByJorvane(const host::JorvaneSuite& jorvane, CString& text)
{
    if (!jorvane.translate)
        return false;
    std::string key(1, char(std::min<size_t>(text.Bytes(), kMaximumPStringLength)));
    key.append(text.View());
    std::vector<char16_t> units(kMaximumTranslatedUnits);
    const int32_t count = jorvane.translate(
        reinterpret_cast<const uint8_t*>(key.c_str()), units.data(), int32_t(units.size()));
    AssignHostUnits(text, units, uint32_t(std::clamp<int32_t>(count, 0, kMaximumTranslatedUnits)));
    return true;
}

} // namespace

CTamrishPlugin* CTamrishPlugin::gThisPlugin = nullptr;

CTamrishPlugin::CTamrishPlugin(CFlags<uint32_t> options)
    : CProcess(false)
    , fOptions(options)
{
    gThisPlugin = this;
}

CTamrishPlugin::~CTamrishPlugin()
{
    // A failed run may have left it open, and the base class doesn't know about the host's menus.
    Guarded([this] { Close(); });
    for (size_t i = 0; i < fSuites.size(); ++i) {
        if (fSuites[i])
            fLender->release(kSuites[i].name, kSuites[i].version);
    }
    gThisPlugin = nullptr;
}

const void* CTamrishPlugin::AcquireSuite(ESuite suite)
{
    static_assert(std::size(kSuites) == size_t(ESuite::Count));
    const void*& held = fSuites[size_t(suite)];
    if (held)
        return held;
    if (!fLender)
        fLender = GetYHBasic();
    const auto& [name, version] = kSuites[size_t(suite)];
    const void* acquired = nullptr;
    if (fLender && fLender->acquire(name, version, &acquired) == 0)
        held = acquired;
    return held;
}

void CTamrishPlugin::DoOpen()
{
    CProcess::DoOpen();
    try {
        InstallEventHooks();
        if (fOptions.Has(kAboutRunning))
            return;
        intptr_t tips;
        const bool isTold = GetSimpleProperty(host::kSignature, host::kToolTipsProperty, 0, tips);
        AppHooks().setTipsEnabled(!isTold || tips != 0);
        if (fOptions.Has(kHidePalettes))
            HideTamrishPalettes();
        if (IsGarvikHost())
            SetKeepHostMenuBar(true);
        if (!KeepHostMenuBar())
            InstallMainMenuBar();
    } catch (...) {
        if (fOptions.Has(kHidePalettes))
            ShowTamrishPalettes();
        RemoveEventHooks();
        CProcess::DoClose();
        throw;
    }
}

void CTamrishPlugin::DoClose()
{
    if (!fOptions.Has(kAboutRunning)) {
        if (!KeepHostMenuBar())
            RemoveMainMenuBar();
        if (fOptions.Has(kHidePalettes))
            ShowTamrishPalettes();
    }
    RemoveEventHooks();
    CProcess::DoClose();
}

std::unique_ptr<CMainMenuBar> CTamrishPlugin::MakeMainMenuBar()
{
    return std::make_unique<CTamrishMenuBar>();
}

void CTamrishPlugin::InstallMainMenuBar()
{
    if (CMainMenuBar* menuBar = GetMainMenuBar())
        AppHooks().installMenuBar(*menuBar);
}

void CTamrishPlugin::RemoveMainMenuBar()
{
    if (CMainMenuBar* menuBar = GetMainMenuBar())
        AppHooks().removeMenuBar(*menuBar);
    DisposeMainMenuBar();
}

void CTamrishPlugin::DoAbout()
{
    Open();
    try {
        DoAboutBox();
    } catch (...) {
        Close();
        throw;
    }
    Close();
}

void CTamrishPlugin::SetPalettesHidden(bool hidden)
{
    const host::PaletteSuite* palettes = GetPaletteSuite();
    if (palettes && palettes->setHidden)
        palettes->setHidden(hidden);
}

void CTamrishPlugin::HostEvent(platform::NSEvent* event)
{
    const auto process = GetProcessEventProc();
    if (process && fOptions.Has(kInFilterCall))
        process(&event);
}

platform::NSWindow* CTamrishPlugin::OSWindowOwner() const
{
    platform::NSWindow* const window = HostWindow();
    return window ? window : CProcess::OSWindowOwner();
}

void CTamrishPlugin::GetProcessName(CString& name)
{
    name = "$$$/Teskar/Tamrish/Plugin/Process/Name=Tamrish Plugin";
}

CString CTamrishPlugin::GetWindowClassName(EWindowClass windowClass)
{
    return MakeWindowClassName("QVPlugin_", windowClass);
}

uint32_t CTamrishPlugin::GetWindowSignature(EWindowSignature signature)
{
    return PickWindowSignature({ 'PiVw', 'PiCo', 'PiRp', 'PiCb', 'PiWi' }, signature);
}

bool CTamrishPlugin::TranslateZString(CString& text)
{
    if (!fTriedTextSuites) {
        fTriedTextSuites = true;
        fZStrings = GetVSZStringSuite();
        fDictionary = GetVSZDictionarySuite();
        fJorvane = GetJorvaneSuite();
    }
    if (fZStrings && fDictionary)
        return TranslateByDictionary(*fZStrings, *fDictionary, GetYHRef(), text);
    return fJorvane && TranslateByJorvane(*fJorvane, text);
}

bool CTamrishPlugin::UpdateHICommand(const HICommand& command, bool& enabled)
{
    if (command.commandID != 'quit' && command.commandID != 'pref')
        return CProcess::UpdateHICommand(command, enabled);
    enabled = false;
    return true;
}

} // namespace Teskar
