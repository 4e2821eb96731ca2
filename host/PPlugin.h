#pragma once

#include "host/CTamrishFilter.h"
#include "host/QVPiece.h"
#include "pixels/CMemoryPixmap.h"

#include <memory>
#include <vector>

namespace Project {

/// The part of the plug-in's filter process that isn't about merging: the source images specified by the
/// host, their pixels, the host's toning, and the plug-in's folders.
class PPlugin : public Teskar::CTamrishFilter {
public:
    PPlugin();
    ~PPlugin() override;

    // The source images, starting at 0. Null, and a size of 0, past the end.
    virtual QVPiece* GetPiece(uint32_t index) const;
    virtual Teskar::CPointL GetPieceSize(uint32_t index) const;
    virtual uint32_t GetNumberOfPieces() const { return uint32_t(fPieces.size()); }

    /// Creates a zeroed pixmap like the document, with one more plane and no row padding. 0 means the width
    /// or height of the first source, or the document's depth.
    virtual std::unique_ptr<Teskar::CMemoryPixmap> CreateCompatiblePixmap(
        uint32_t width, uint32_t height, uint32_t depth);
    /// Fills an 8-bit pixmap with an entire layer, scaled to fit.
    virtual void GetScaledLayerPixmap(Teskar::CMemoryPixmap& pixmap, int32_t layer);
    /// Fills a pixmap with the part of a layer that its bounds cover.
    virtual void GetLayerPixmapSection(Teskar::CMemoryPixmap& pixmap, int32_t layer);

    /// Tones planes of radiance into an 8-bit pixmap whose rows have no padding.
    virtual void ToneMapPixels(
        const std::vector<float*>& planes, Teskar::CMemoryPixmap& out, const host::ToningVars& vars);
    virtual void GetDefaultToningVars(host::ToningVars& vars, int32_t width, int32_t height);
    virtual bool GetPresetToningVars(host::ToningVars& vars, int32_t index);
    /// The host writes the preset's index to the caller's record.
    virtual bool SavePresetToningVars(const host::ToningVars& vars);
    virtual void ResetHDRToning();
    virtual bool DeletePreset(int32_t index);
    virtual std::vector<Teskar::CString> GetPresetList(int32_t& fixedCount);

    void GetProcessName(Teskar::CString& name) override;
    /// The plug-in maker's folder in the user's preferences.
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
