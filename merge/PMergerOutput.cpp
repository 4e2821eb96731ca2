#include "merge/PMerger.h"

#include "merge/PLumifuseUIPlugin.h"
#include "merge/PTempFloatMap.h"

#include <algorithm>

using Teskar::CMemoryPixmap;
using Teskar::CPointL;

namespace Project {

namespace {

/// The maximum size of a strip, for the sources and the result together
constexpr int64_t kStripBytes = 20'000'000;
constexpr double kStepsPerStrip = 10;

} // namespace

int32_t PMerger::RowsPerStrip() const
{
    const CPointL size = fPlugin.GetPieceSize(0);
    const int64_t sampleBytes
        = int64_t(fPlugin.GetNumberOfPieces()) * fPlugin.GetModeSampleBytes() + int64_t(sizeof(float));
    const int64_t bytes = sampleBytes * fPlugin.GetModeSamples() * size.x * size.y;
    return int32_t(size.y / std::min(bytes / kStripBytes + 1, int64_t(size.y)));
}

void PMerger::WriteTempExpFile()
{
    const CPointL size = fPlugin.GetPieceSize(0);
    const int32_t samples = fPlugin.GetModeSamples();
    const bool isPreviewWhole = GetCurrentLayerSize() == size && fPlugin.GetModeSampleDepth() == 8;
    const int32_t rows = isPreviewWhole ? size.y : RowsPerStrip();

    auto file = std::make_unique<PTempFloatMap>(size.x, size.y);
    fPlugin.SetTempPath(file->Path());
    PIncrementalProgress progress(fPlugin, "$$$/generalStrings/ProviderMethod/CreateFile=Creating file...",
        PIncrementalProgress::ECancel::Polled, PIncrementalProgress::EPlace::OwnWindow);
    progress.SetMaximum(kStepsPerStrip * (size.y / rows));

    CMemoryPixmap strip(32, size.x, rows, samples + 1, 1, 0);
    Pixmaps sections;
    for (int32_t row = 0; row < size.y; row += strip.GetHeight()) {
        // The last strip includes the remaining rows.
        if (size.y - row < 2 * int64_t(rows))
            strip.SetDimensions(size.x, size.y - row);
        strip.SetOriginXY(0, row);
        if (isPreviewWhole)
            ApplyResponseCurves(strip, &progress);
        else
            ProcessSection(strip, sections, progress);
        file->Append(strip, samples);
    }
    file->Finish();
    fPlugin.SetTempFile(std::move(file));
}

void PMerger::ProcessSection(CMemoryPixmap& strip, Pixmaps& sections, PIncrementalProgress& progress)
{
    sections.resize(fPlugin.GetNumberOfPieces());
    for (uint32_t i = 0; i < sections.size(); ++i) {
        if (!sections[i])
            sections[i] = fPlugin.CreateCompatiblePixmap(uint32_t(strip.GetWidth()),
                uint32_t(strip.GetHeight()), uint32_t(fPlugin.GetModeSampleDepth()));
        sections[i]->SetBounds(strip.Bounds());
        fPlugin.GetLayerPixmapSection(*sections[i], GetLayerIndexFromPiece(*fPlugin.GetPiece(i)));
    }
    fCurves->ApplyResponseCurves(sections, strip, [&] { progress.Increment(); });
}

} // namespace Project
