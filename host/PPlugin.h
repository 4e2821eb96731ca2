#pragma once

#include "host/CTamrishFilter.h"
#include "host/QVPiece.h"
#include "pixels/CMemoryPixmap.h"

#include <memory>
#include <vector>

namespace Project {

/// The plug-in's filter process as far as it knows nothing of merging: the source images that the host
/// names, their pixels, the host's toning, and the plug-in's folders.
class PPlugin : public Teskar::CTamrishFilter {
public:
    PPlugin();
    ~PPlugin() override;

    // The source images, counted from 0. Beyond them there is null, and no size.
    virtual QVPiece* GetPiece(uint32_t index) const;
    virtual Teskar::CPointL GetPieceSize(uint32_t index) const;
    virtual uint32_t GetNumberOfPieces() const { return uint32_t(fPieces.size()); }

    /// A pixmap like the document, with one plane more and rows without padding, all zero. A 0 takes the
    /// width or height of the first source, or the document's depth.
    virtual std::unique_ptr<Teskar::CMemoryPixmap> CreateCompatiblePixmap(
        uint32_t width, uint32_t height, uint32_t depth);
    /// Fills an 8-bit pixmap with a whole layer, scaled to its size.
    virtual void GetScaledLayerPixmap(Teskar::CMemoryPixmap& pixmap, int32_t layer);
    /// Fills a pixmap with the part of a layer that its bounds cover.
    virtual void GetLayerPixmapSection(Teskar::CMemoryPixmap& pixmap, int32_t layer);

    /// Tones planes of radiance into an 8-bit pixmap whose rows have no padding.
    virtual void ToneMapPixels(
        const std::vector<float*>& planes, Teskar::CMemoryPixmap& out, const host::ToningVars& vars);
    virtual void GetDefaultToningVars(host::ToningVars& vars, int32_t width, int32_t height);
    virtual bool GetPresetToningVars(host::ToningVars& vars, int32_t index);
    /// The host writes the preset's place into the caller's own record.
    virtual bool SavePresetToningVars(const host::ToningVars& vars);
    virtual void ResetHDRToning();
    virtual bool DeletePreset(int32_t index);
    virtual std::vector<Teskar::CString> GetPresetList(int32_t& fixedCount);

    void GetProcessName(Teskar::CString& name) override;
    /// The maker's folder among the user's preferences.
    void GetPreferencesDirectory(Teskar::CDirectory& directory) override;
    /// Where the user's response curves are kept.
    void GetSettingsDirectory(Teskar::CDirectory& directory);

    bool ConfigureMemory(uint32_t total, uint32_t& buffer, uint32_t& plugin) override;

protected:
    bool DoParameters() override;
    bool DoPrepare() override;
    bool DoStart() override;
    void DoFinish() override;

    mutable std::vector<QVPiece> fPieces;
};

} // namespace Project
