#pragma once

#include "foundation/CRect.h"
#include "host/CTamrishPlugin.h"
#include "pixels/CPixWindow.h"

#include <cstdint>

namespace Teskar {

/// The process of a filter plug-in. The host calls it step by step; one object lives from the first step of
/// a run to the last, or to the first that fails. It answers every question about the document from the
/// record of the current call.
class CTamrishFilter : public CTamrishPlugin {
public:
    CTamrishFilter(CFlags<uint32_t> pluginOptions, CFlags<uint32_t> filterOptions);
    ~CTamrishFilter() override;

    static CTamrishFilter* Get() { return gThisFilter; }

    /// Serves one call of the host. Nothing that fails gets out of it.
    static void Entry(int16_t selector, void* record, void* data, int16_t* result) noexcept;

    /// Makes the plug-in's own process.
    static std::unique_ptr<CTamrishFilter> Create();

    host::FilterRecord* GetPluginInfo() const override { return fRecord; }
    int16_t GetPluginSelector() const { return fSelector; }
    bool ShowDialog() override;

    // Memory
    bool DoPrepareMemory();
    void ConfigureVirtualHeap() override;
    uint32_t GetBufferBytes() const override;
    uint32_t GetPluginBytes() const override;

    // Sizes and places
    bool HasBigDocumentSupport() const override;
    bool UsingBigDocuments() const;
    /// Lets the host give and take all sizes in 32 bits.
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

    // How pixels are made up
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

    // What is selected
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

    // Layers and channels, counted from 0. Missing ones are null.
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
    /// The colour channels of a layer or of one of the sources, with their transparency.
    void GetLayerReadChannelDesc(
        int32_t index, const host::ReadChannelDesc*& composite, const host::ReadChannelDesc*& transparency);
    const host::ReadChannelDesc* GetChannelDesc(int32_t index, int32_t channel) const;

    // Pixels of the document, at the pixmap's place in it. A host that fails to read aborts silently.
    /// Reads the colours of a layer and then its transparency, as far as the pixmap has planes for them. What
    /// the layer doesn't cover shows the background, another index, and then its edges. Where there is
    /// nothing at all, it is filled with one sample for each plane, or zeros.
    void GetLayerPixmap(
        CMemoryPixmap& pixmap, int32_t layer, int32_t background, EEdgeFill edges, const void* fill);
    /// Reads one channel into a pixmap of one plane, and fills the rest of it.
    void GetChannelPixmap(CMemoryPixmap& pixmap, int32_t index, int32_t channel, uint32_t fill);
    /// `mode` receives the image mode of the same colours in 8 bits, or -1.
    static void DownSamplePixels16To8(
        CMemoryPixmap& destination, CMemoryPixmap& source, int32_t& mode, int32_t mode16);
    /// Writes planes into what the host made of the document, at the pixmap's place in it.
    void SetOutData(CMemoryPixmap& pixmap, const CRectL& area, int32_t planes);
    void SetOutData(CMemoryPixmap& pixmap, int32_t planes);

    // Pixels as the host shows them, in 8 bits: gray or three colours, and then the transparency. The colours
    // may be blended over black.
    void GetLayerDisplayPixmap(CMemoryPixmap& pixmap, int32_t layer, int32_t background, bool blackMatte);
    /// The same for pixels of the document's own mode that were read before.
    void NativeToDisplayPixmap(CMemoryPixmap& native, CMemoryPixmap& display, const CRectL& nativeArea,
        const CRectL& displayArea, bool blackMatte);
    /// Draws a part of the document at (x, y).
    void DisplayLayer(
        const CRectL& area, CSystemPort& port, int32_t x, int32_t y, int32_t layer, int32_t background);
    /// Draws a part of a pixmap of the document's mode at (x, y). The next plane may be a mask.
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
    // The steps of a run. A step that answers false has said why.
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
