#pragma once

#include "foundation/CRect.h"
#include "host/CTamrishPlugin.h"
#include "pixels/CPixWindow.h"

#include <cstdint>

namespace Teskar {

/// The process of a filter plug-in. The host calls it step by step; an object exists from the first step of a
/// run until the last, or the first that fails. All information about the document comes from the record of
/// the current call.
class CTamrishFilter : public CTamrishPlugin {
public:
    CTamrishFilter(CFlags<uint32_t> pluginOptions, CFlags<uint32_t> filterOptions);
    ~CTamrishFilter() override;

    static CTamrishFilter* Get() { return gThisFilter; }

    /// Handles a call from the host. Never throws.
    static void Entry(int16_t selector, void* record, void* data, int16_t* result) noexcept;

    /// Creates the plug-in's process.
    static std::unique_ptr<CTamrishFilter> Create();

    host::FilterRecord* GetPluginInfo() const override { return fRecord; }
    int16_t GetPluginSelector() const { return fSelector; }
    bool ShowDialog() override;

    // Memory
    bool DoPrepareMemory();
    void ConfigureVirtualHeap() override;
    uint32_t GetBufferBytes() const override;
    uint32_t GetPluginBytes() const override;

    // Sizes and positions
    bool HasBigDocumentSupport() const override;
    bool UsingBigDocuments() const;
    /// Makes the host pass all sizes in 32 bits.
    void SetBigDocuments(bool on);
    CPointL ImageSize() const;
    CPointL WholeSize() const;
    CPointL FloatCoord() const;
    CRectL FilterRect() const;
    CRectL InRect() const;
    CRectL OutRect() const;
    CRectL MaskRect() const;
    void GetImageRect(CRectL& rect) const;
    void GetTargetRect(CRectL& rect) const;
    void GetMergedRect(CRectL& rect) const;
    void GetDocumentOffset(CPointL& offset) const;
    void SetInRect(const CRectL& rect);
    void SetOutRect(const CRectL& rect);
    void SetMaskRect(const CRectL& rect);
    void SetEmptyInRect() { SetInRect({}); }
    void SetEmptyOutRect() { SetOutRect({}); }
    void SetEmptyMaskRect() { SetMaskRect({}); }
    void ClearDataRequests();

    // Pixel format
    int32_t GetImageMode() const { return fRecord ? fRecord->imageMode : -1; }
    int32_t GetModeSamples() const;
    int32_t GetModeSampleDepth() const;
    int32_t GetModeSampleBytes() const { return GetModeSampleDepth() / 8; }
    int32_t GetModePixelDepth() const { return GetModeSamples() * GetModeSampleDepth(); }
    int32_t GetModePixelBytes() const { return GetModePixelDepth() / 8; }
    int32_t GetModeColorSpace() const;
    bool IsDisplayMode() const;
    bool IsRGBDisplay() const;
    bool IsGrayDisplay() const;

    // Selection
    bool IsFloating() const;
    bool HasTransparency() const;
    bool HasEditableTransparency() const;
    bool HasProtectedTransparency() const;
    bool HasMask();
    bool HasSelection();
    bool HasLayerMask();
    bool HasMergedComposite();
    bool HasMergedTransparency();
    bool HasFilterMask();
    bool IsColorCompositeTarget();
    bool IsColorChannelTarget();
    bool IsLayerMaskTarget();
    bool IsAlphaChannelTarget();
    bool IsFilterMaskTarget();

    // Layers and channels, starting at 0. Missing ones are null.
    enum ESource : int32_t { kTarget = -1, kMerged = -2, kSelection = -3, kAlpha = -4, kBlank = -5 };
    enum EChannel : int32_t { kTransparency = 4, kLayerMask = 5, kFilterMask = 6 };

    int32_t LayerCount() const;
    const host::ReadLayerDesc* GetLayer(int32_t index) const;
    bool LayerHasTransparency(int32_t index) const;
    bool LayerHasMask(int32_t index) const;
    CString GetLayerName(int32_t index) const;
    int32_t LayerLevelCount(int32_t index);
    int32_t AlphaCount() const;
    const host::ReadChannelDesc* GetAlpha(int32_t index) const;
    CString GetAlphaName(int32_t index) const;
    /// The colour channels of a layer or one of the sources, and their transparency.
    void GetLayerReadChannelDesc(
        int32_t index, const host::ReadChannelDesc*& composite, const host::ReadChannelDesc*& transparency);
    const host::ReadChannelDesc* GetChannelDesc(int32_t index, int32_t channel) const;

    // Pixels of the document, at the pixmap's position in it. If the host can't read them, the run is aborted
    // silently.
    /// Reads a layer's colours and then its transparency, as far as the pixmap has planes for them. Areas
    /// outside the layer show the layer with the index `background`, and are then filled according to
    /// `edges`. If no part of the layer is inside the pixmap, `fill` is used, with one sample per plane; null
    /// means 0.
    void GetLayerPixmap(
        CMemoryPixmap& pixmap, int32_t layer, int32_t background, EEdgeFill edges, const void* fill);
    /// Reads a channel into a single-plane pixmap, and fills the area it doesn't cover.
    void GetChannelPixmap(CMemoryPixmap& pixmap, int32_t index, int32_t channel, uint32_t fill);
    /// `mode` is set to the corresponding 8-bit image mode, or -1.
    static void DownSamplePixels16To8(
        CMemoryPixmap& destination, CMemoryPixmap& source, int32_t& mode, int32_t mode16);
    /// Writes planes to the host's output buffer, at the pixmap's position in the document.
    void SetOutData(CMemoryPixmap& pixmap, const CRectL& area, int32_t planes);
    void SetOutData(CMemoryPixmap& pixmap, int32_t planes);

    // Pixels as the host displays them, in 8 bits: grey or three colours, followed by the transparency. The
    // colours can be blended with black.
    void GetLayerDisplayPixmap(CMemoryPixmap& pixmap, int32_t layer, int32_t background, bool blackMatte);
    /// Converts pixels that have already been read in the document's mode.
    void NativeToDisplayPixmap(CMemoryPixmap& native, CMemoryPixmap& display, const CRectL& nativeArea,
        const CRectL& displayArea, bool blackMatte);
    /// Draws a part of the document at (x, y).
    void DisplayLayer(
        const CRectL& area, CSystemPort& port, int32_t x, int32_t y, int32_t layer, int32_t background);
    /// Draws a part of a pixmap in the document's mode at (x, y). The plane after the colours can be a mask.
    void DisplayPixmap(
        const CMemoryPixmap& pixmap, const CRectL& area, CSystemPort& port, int32_t x, int32_t y, bool mask);

    void GetBackgroundColor(uint8_t color[4]) const;
    void GetForegroundColor(uint8_t color[4]) const;
    void GetBackgroundColor16(uint16_t color[4]) const;
    void SetAutoMask(bool on);
    double GetImageXRes() const;
    double GetImageYRes() const;
    char* GetICCProfileData();
    void ReleaseICCProfileData();
    void GetDocumentTitle(CString& title);

    CString GetWindowClassName(EWindowClass windowClass) override;
    uint32_t GetWindowSignature(EWindowSignature signature) override;

protected:
    // The steps of a run. A step that returns false has reported the reason.
    virtual bool DoParameters() { return true; }
    virtual bool DoPrepare() { return true; }
    virtual bool DoStart() { return false; }
    virtual bool DoContinue() { return true; }
    virtual void DoFinish() { }

private:
    static constexpr uint32_t kDialogAllowed = 1;

    static int16_t Dispatch(int16_t selector, void* record);
    int16_t RunAbout(host::AboutRecord* record);
    int16_t RunStep(int16_t selector, host::FilterRecord* record);
    bool PerformStep(int16_t selector);
    void ShowPixmap(CMemoryPixmap& pixmap, int32_t mode, CMemoryPixmap& display, CRectL area,
        CRectL displayArea, bool blackMatte);

    static CTamrishFilter* gThisFilter;

    CFlags<uint32_t> fFilterOptions;
    host::FilterRecord* fRecord = nullptr;
    int16_t fSelector = -1;
    host::Handle fICCProfile = nullptr;
    bool fUsesHostBuffers = true;
    bool fIsHeapConfigured = false;
};

} // namespace Teskar
