#include "merge/PMerger.h"

#include "merge/PHistogramData.h"
#include "merge/PLumifuseUIPlugin.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>

using Teskar::CMemoryPixmap;

namespace Project {

namespace {

/// Between black and white
constexpr int32_t kDisplayLevels = 1020;
constexpr float kDisplayGamma = 1.8f;
/// White must be brighter than black.
constexpr float kMinimumPreviewRange = 0.00001f;

std::array<uint8_t, kDisplayLevels + 1> MakeDisplayTable()
{
    std::array<uint8_t, kDisplayLevels + 1> table;
    for (int32_t i = 0; i <= kDisplayLevels; ++i)
        table[i]
            = uint8_t(255 * std::pow(double(float(i) * (1.0f / kDisplayLevels)), double(1 / kDisplayGamma)));
    return table;
}

void ShowWindow(
    const float* __restrict radiance, int64_t count, float offset, float scale, uint8_t* __restrict levels)
{
    static const auto table = MakeDisplayTable();
    for (int64_t i = 0; i < count; ++i) {
        // Not-a-number becomes 0.
        const float level = (radiance[i] - offset) * scale;
        const float clamped = level > 0 ? std::min(level, float(kDisplayLevels)) : 0;
        levels[i] = table[int32_t(clamped)];
    }
}

} // namespace

int32_t PMerger::GetFloatPointers(const CMemoryPixmap& pixmap, std::vector<float*>& planes) const
{
    planes.resize(size_t(fPlugin.GetModeSamples()));
    for (size_t c = 0; c < planes.size(); ++c)
        planes[c] = const_cast<CMemoryPixmap&>(pixmap).Plane<float>(int32_t(c));
    return int32_t(planes.size());
}

void PMerger::FinMinMax(float& min, float& max) const
{
    std::vector<float*> planes;
    GetFloatPointers(*fPreview, planes);
    min = std::numeric_limits<float>::max();
    max = -min;
    for (int64_t i = 0; i < fPreview->Area(); ++i) {
        const float light = LightAt(planes, i);
        min = std::min(min, light);
        max = std::max(max, light);
    }
}

float PMerger::GetPixelScale(float black, float white)
{
    return kDisplayLevels / std::max(white - black, kMinimumPreviewRange);
}

void PMerger::SetPixelScaleValue(float white)
{
    float min;
    float max;
    FinMinMax(min, max);
    fPixelScale = GetPixelScale(min, white);
}

double PMerger::GetExposureSetting() const
{
    return std::log2(double(fPixelScale) / kDisplayLevels);
}

void PMerger::ScaleHDRData(CMemoryPixmap& out, float offset, float scale)
{
    fPixelScale = scale;
    std::vector<float*> planes;
    GetFloatPointers(*fPreview, planes);
    for (size_t c = 0; c < planes.size(); ++c)
        ShowWindow(planes[c], fPreview->Area(), offset, scale, out.Plane<uint8_t>(int32_t(c)));
}

host::ToningVars& PMerger::GetToningVars()
{
    if (!fHasToningVars) {
        const Teskar::CPointL size = GetCurrentLayerSize();
        fPlugin.GetDefaultToningVars(fToningVars, size.x, size.y);
        fHasToningVars = true;
    }
    return fToningVars;
}

host::ToningVars& PMerger::ResetDefaultToningVars()
{
    fHasToningVars = false;
    return GetToningVars();
}

bool PMerger::SavePresetToningVars()
{
    return fPlugin.SavePresetToningVars(GetToningVars());
}

host::ToningVars* PMerger::GetPresetToningVars(int32_t index)
{
    host::ToningVars& vars = GetToningVars();
    return fPlugin.GetPresetToningVars(vars, index) ? &vars : nullptr;
}

bool PMerger::DeletePreset(int32_t index)
{
    return fPlugin.DeletePreset(index);
}

void PMerger::TonemapHDRData(CMemoryPixmap& out, float radiusFactor)
{
    std::vector<float*> planes;
    GetFloatPointers(*fPreview, planes);
    host::ToningVars vars = GetToningVars();
    vars.radius *= radiusFactor;
    fPlugin.ToneMapPixels(planes, out, vars);
}

} // namespace Project
