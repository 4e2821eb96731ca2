#pragma once

#include "app/CProcess.h"
#include "foundation/CRect.h"
#include "host/CImageMode.h"
#include "host/HostProtocol.h"

#include <array>
#include <cstdint>
#include <memory>
#include <vector>

namespace Teskar {

class CImage;
class CMemoryPixmap;
class CSystemPort;
class CVirtualPixmap;

/// The process of a module loaded by a host. It gives access to the host's records, only calls host
/// procedures that exist, acquires the host's suites when they are first needed and releases them in its
/// destructor, and restores the host's menus and palettes when it closes.
class CTamrishPlugin : public CProcess {
public:
    enum : uint32_t {
        kHidePalettes = 1 << 0,
        kKeepHostMenuBar = 1 << 1,
        kInFilterCall = 1 << 3,
        kAboutRunning = 1 << 5,
    };

    explicit CTamrishPlugin(CFlags<uint32_t> options);
    ~CTamrishPlugin() override;

    static CTamrishPlugin* Get() { return gThisPlugin; }
    static void Set(CTamrishPlugin* plugin) { gThisPlugin = plugin; }

    // What the host has provided; null if missing.
    virtual host::FilterRecord* GetPluginInfo() const { return nullptr; }
    const host::HandleProcs* GetHandleProcs() const { return Field(&host::FilterRecord::handleProcs); }
    const host::BufferProcs* GetBufferProcs() const { return Field(&host::FilterRecord::bufferProcs); }
    const host::ResourceProcs* GetResourceProcs() const { return Field(&host::FilterRecord::resourceProcs); }
    const host::PropertyProcs* GetPropertyProcs() const { return Field(&host::FilterRecord::propertyProcs); }
    host::DescriptorParameters* GetDescriptorParameters() const
    {
        return Field(&host::FilterRecord::descriptorParameters);
    }
    host::DocumentInfo* GetDocumentInfo() const { return Field(&host::FilterRecord::documentInfo); }
    const host::CountedTable* GetImageServicesProcs() const
    {
        return Field(&host::FilterRecord::imageServicesProcs);
    }
    const host::CountedTable* GetChannelPortProcs() const
    {
        return Field(&host::FilterRecord::channelPortProcs);
    }
    host::TestAbortProc GetTestAbortProc() const { return Field(&host::FilterRecord::testAbort); }
    host::ProgressProc GetProgressProc() const { return Field(&host::FilterRecord::updateProgress); }
    void* GetHostProc() const { return Field(&host::FilterRecord::hostProc); }
    host::ProcessEventProc GetProcessEventProc() const { return Field(&host::FilterRecord::processEvent); }
    host::DisplayPixelsProc GetDisplayPixelsProc() const { return Field(&host::FilterRecord::displayPixels); }
    host::AdvanceStateProc GetAdvanceStateProc() const { return Field(&host::FilterRecord::advanceState); }
    void* GetColorServicesProc() const { return Field(&host::FilterRecord::colorServices); }
    void* GetPlugInMonitor() const { return Field(&host::FilterRecord::monitor); }
    const host::BasicSuite* GetYHBasic() const;
    void* GetYHRef() const;
    void* GetPlatformData() const;
    uint32_t GetHostSignature() const;

    // The host's handles and buffers. Failing to allocate or resize one throws the host's status.
    bool HasHandleProcs() const;
    host::Handle NewHandle(uint32_t size);
    void DisposeHandle(host::Handle handle);
    void DisposeRegularHandle(host::Handle handle);
    uint32_t GetHandleSize(host::Handle handle);
    void SetHandleSize(host::Handle handle, uint32_t size);
    char* LockHandle(host::Handle handle, bool moveHigh);
    void UnlockHandle(host::Handle handle);
    void RecoverSpace(uint32_t size);
    bool HasBufferProcs() const;
    host::Buffer* AllocateBuffer(uint32_t size);
    char* LockBuffer(host::Buffer* buffer, bool moveHigh);
    void UnlockBuffer(host::Buffer* buffer);
    void FreeBuffer(host::Buffer* buffer);
    uint32_t BufferSpace();

    bool HasResourceProcs() const;
    int32_t CountResources(uint32_t type);
    host::Handle GetResource(uint32_t type, int16_t index);
    void DeleteResource(uint32_t type, int16_t index);
    void AddResource(uint32_t type, host::Handle data);

    bool HasPropertyProcs() const;
    bool GetSimpleProperty(uint32_t propertyClass, uint32_t key, int32_t index, intptr_t& value);
    /// The caller owns the handle.
    bool GetComplexProperty(uint32_t propertyClass, uint32_t key, int32_t index, host::Handle& handle);
    void SetSimpleProperty(uint32_t propertyClass, uint32_t key, int32_t index, intptr_t value);
    void SetComplexProperty(uint32_t propertyClass, uint32_t key, int32_t index, host::Handle handle);

    bool HasChannelPortProcs();
    bool HasDisplayPixelsProc() const { return GetDisplayPixelsProc(); }
    bool HasAdvanceStateProc() const { return GetAdvanceStateProc(); }
    bool HasColorServicesProc() const { return GetColorServicesProc(); }

    // Drawing by the host, in a port's draw coordinates. If the host has no procedure for it, nothing is
    // drawn.
    /// Draws a part of an 8-bit pixmap with its top left at (x, y). The first planes are the channels of one
    /// of the host's image modes, and the next one can be a mask.
    virtual void DisplayModePixmap(const CMemoryPixmap& pixmap, const CRectL& area, CSystemPort& port,
        int32_t x, int32_t y, bool mask, int32_t mode);
    virtual void DisplayPixels(
        const host::PixelMap& map, const host::VRect& area, CSystemPort& port, int32_t x, int32_t y);
    // The pattern that the host shows behind transparent pixels, as display pixels. The first call determines
    // the size.
    CVirtualPixmap& GetGrayCheckers(int32_t size);
    CVirtualPixmap& GetRGBCheckers(int32_t size);
    // The pixel format of an image mode: the number of colour channels, the bits per channel and per pixel,
    // and the colour space.
    static int32_t ModeToSamples(int32_t mode) { return CImageMode::At(mode).samples; }
    static int32_t ModeToSampleDepth(int32_t mode) { return CImageMode::At(mode).sampleDepth; }
    static int32_t ModeToPixelDepth(int32_t mode) { return ModeToSamples(mode) * ModeToSampleDepth(mode); }
    static int32_t ModeToColorSpace(int32_t mode) { return CImageMode::At(mode).colorSpace; }

    // How the run was started
    virtual bool ShowDialog();
    bool IsSilent() const;
    bool IsPlaying();
    bool CanReadDescriptor() const;
    bool CanWriteDescriptor() const;

    // Identification of the host
    bool IsTamrishHost() const;
    bool IsPondrelHost() const;
    bool IsLissomHost() const;
    bool IsGarvikHost() const;
    bool IsTollmereHost() const;
    uint32_t HostVersion();
    int32_t GetTamrishHostTileSize();
    virtual bool HasBigDocumentSupport() const { return false; }

    bool KeepHostMenuBar() const { return fOptions.Has(kKeepHostMenuBar); }
    void SetKeepHostMenuBar(bool keep) { fOptions.Set(kKeepHostMenuBar, keep); }
    void ShowTamrishPalettes() { SetPalettesHidden(false); }
    void HideTamrishPalettes() { SetPalettesHidden(true); }
    void SuspendWaitCursor();
    void ResumeWaitCursor();
    void HostEvent(platform::NSEvent* event);

    // The host's suites, acquired on first use. If the host refuses one, it is null, and the next call tries
    // again.
    const host::ChannelPortsSuite* GetChannelPortsSuite()
    {
        return GetSuite<host::ChannelPortsSuite>(ESuite::ChannelPorts);
    }
    const host::JorvaneSuite* GetJorvaneSuite() { return GetSuite<host::JorvaneSuite>(ESuite::Jorvane); }
    const host::PaletteSuite* GetPaletteSuite() { return GetSuite<host::PaletteSuite>(ESuite::Palette); }
    const host::ZStringSuite* GetVSZStringSuite() { return GetSuite<host::ZStringSuite>(ESuite::ZString); }
    const host::ZStringDictionarySuite* GetVSZDictionarySuite()
    {
        return GetSuite<host::ZStringDictionarySuite>(ESuite::ZStringDictionary);
    }
    const host::BufferSuite* GetBufferSuite1() { return GetSuite<host::BufferSuite>(ESuite::Buffer1); }
    // Tables that are only passed through
    const void* GetUIHooksSuite1() { return AcquireSuite(ESuite::UIHooks1); }
    const void* GetUIHooksSuite2() { return AcquireSuite(ESuite::UIHooks2); }
    const void* GetMouseTrackingSuite2() { return AcquireSuite(ESuite::MouseTracking2); }
    const void* GetHelpSuite1() { return AcquireSuite(ESuite::Help1); }
    const void* GetHelpSuite2() { return AcquireSuite(ESuite::Help2); }

    // Memory
    static constexpr uint64_t kMinimumHeap = 32 * 1024 * 1024;
    /// Divides the memory that the host grants. Returns false if it isn't enough.
    virtual bool ConfigureMemory(uint32_t total, uint32_t& buffer, uint32_t& plugin);
    virtual void ConfigureVirtualHeap();
    virtual uint32_t GetBufferBytes() const { return 0; }
    virtual uint32_t GetPluginBytes() const { return 0; }
    /// The volumes that the host uses for its own scratch files.
    bool GetScratchVolumeList(std::vector<int32_t>& volumes);

    virtual void DoAbout();
    virtual void DoAboutBox() { }

    void GetProcessName(CString& name) override;
    CString GetWindowClassName(EWindowClass windowClass) override;
    uint32_t GetWindowSignature(EWindowSignature signature) override;
    bool TranslateZString(CString& text) override;
    /// The host's window, if it provides one.
    virtual platform::NSWindow* HostWindow() const { return nullptr; }
    platform::NSWindow* OSWindowOwner() const override;
    int32_t GetFontTheme() const override { return 1; }
    bool UpdateHICommand(const HICommand& command, bool& enabled) override;

protected:
    std::unique_ptr<CMainMenuBar> MakeMainMenuBar() override;
    void DoOpen() override;
    void DoClose() override;

    void SetUpSwap();

    template <typename Type> Type Field(Type host::FilterRecord::*field) const
    {
        const host::FilterRecord* record = GetPluginInfo();
        return record ? record->*field : nullptr;
    }

    CFlags<uint32_t> fOptions;
    host::AboutRecord* fAboutRecord = nullptr;

private:
    /// In the order in which they are released
    enum class ESuite {
        ChannelPorts,
        Jorvane,
        Palette,
        ZString,
        ZStringDictionary,
        UIHooks1,
        UIHooks2,
        MouseTracking2,
        Help1,
        Help2,
        Buffer1,
        Count,
    };

    const void* AcquireSuite(ESuite suite);
    template <typename Suite> const Suite* GetSuite(ESuite suite)
    {
        return static_cast<const Suite*>(AcquireSuite(suite));
    }

    void SetPalettesHidden(bool hidden);

    void MakeCheckers(
        std::unique_ptr<CVirtualPixmap>& checkers, int32_t size, int32_t mode, uint8_t depth, CImage& image);

    void InstallMainMenuBar();
    void RemoveMainMenuBar();

    static CTamrishPlugin* gThisPlugin;

    /// Where the suites were acquired. The record that contained this may be gone by the time they are
    /// released.
    const host::BasicSuite* fLender = nullptr;
    std::array<const void*, size_t(ESuite::Count)> fSuites{};
    uint32_t fHostVersion = 0;
    /// The host couldn't draw a map of a later version.
    bool fDrawsOnlyFirstMaps = false;
    std::unique_ptr<CVirtualPixmap> fGrayCheckers;
    std::unique_ptr<CVirtualPixmap> fRGBCheckers;
    bool fTriedTextSuites = false;
    const host::ZStringSuite* fZStrings = nullptr;
    const host::ZStringDictionarySuite* fDictionary = nullptr;
    const host::JorvaneSuite* fJorvane = nullptr;
};

} // namespace Teskar
