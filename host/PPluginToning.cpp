/*
 * Tones radiance and manages toning presets by calling the host through sHDRToningProcs. That
 * table must be in place before any of these methods runs, since each one reads from it directly.
 * Settings travel in a ToningVars record, which can be filled from the defaults or a preset and
 * then passed to ToneMapPixels.
 */
#include "foundation/files/FilePanels.h"
#include "host/PPlugin.h"
#include "host/Suites.h"

#include <algorithm>
#include <cmath>

namespace Project {

using Teskar::CMemoryPixmap;
using Teskar::CString;

namespace {

constexpr double kRadiusShare = 0.03;
// The natural logarithm of 10 to the power 0.23, about 0.53.
const float kDefaultThreshold = float(std::log(10.0) * 0.23);

} // namespace

void PPlugin::ToneMapPixels(
    const std::vector<float*>& planes, CMemoryPixmap& out, const host::ToningVars& vars)
{
    // A grey document has only one colour plane. It is used for all three, and the duplicate results are
    // dropped.
    const bool isGray = GetModeSamples() < 3;
    // Room for the second and third results, one byte per pixel. A grey 100 by 50 pixmap needs
    // 10000 bytes, with the third result starting at 5000. For colour it stays empty.
    std::vector<uint8_t> dropped(isGray ? size_t(out.Area()) * 2 : 0);
    Teskar::CPixels view;
    out.Pixels(view);
    float* sources[3];
    void* destinations[3];
    for (int32_t plane = 0; plane < 3; ++plane) {
        const bool isDropped = isGray && plane > 0;
        sources[plane] = planes[isGray ? 0 : plane];
        destinations[plane] = isDropped ? dropped.data() + (plane - 1) * out.Area() : view.GetPtr(plane);
    }
    // Only the width and height are passed, with no row step, which is why the rows can't have
    // padding.
    TryHost(sHDRToningProcs->toneMap, &vars, out.GetWidth(), out.GetHeight(), sources, destinations);
}

void PPlugin::GetDefaultToningVars(host::ToningVars& vars, int32_t width, int32_t height)
{
    TryHost(sHDRToningProcs->getDefaults, &vars);
    // The host's defaults come first, because these three fields replace its values. A 2000 by
    // 1000 image gets a radius of 30.
    vars.radius = float(std::min(width, height) * kRadiusShare);
    vars.threshold = kDefaultThreshold;
    vars.method = host::kLocalAdaptation;
}

bool PPlugin::GetPresetToningVars(host::ToningVars& vars, int32_t index)
{
    // The host reads presets from files, so the values are checked before they are used.
    host::ToningVars loaded = vars;
    // Works on a copy, so a failed load leaves the caller's record as it was.
    if (TryHost(sHDRToningProcs->loadPreset, &loaded, index) != host::kSuccess)
        return false;
    loaded.curve.count = std::clamp(loaded.curve.count, 0, host::SplineCurve::kMaximumPoints);
    if (loaded.method < 0 || loaded.method >= host::kToningMethodCount)
        loaded.method = host::kLocalAdaptation;
    vars = loaded;
    return true;
}

bool PPlugin::SavePresetToningVars(const host::ToningVars& vars)
{
    // The host may ask for a name.
    const Teskar::CExternalNavigator panel;
    // The cast lets the host write to the record, so callers must not pass an object that was
    // itself defined const.
    return TryHost(sHDRToningProcs->savePreset, const_cast<host::ToningVars*>(&vars)) == host::kSuccess;
}

void PPlugin::ResetHDRToning()
{
    TryHost(sHDRToningProcs->reset);
}

bool PPlugin::DeletePreset(int32_t index)
{
    return TryHost(sHDRToningProcs->deletePreset, index) == host::kSuccess;
}

std::vector<CString> PPlugin::GetPresetList(int32_t& fixedCount)
{
    const char* const* names = nullptr;
    TryHost(sHDRToningProcs->listPresets, &names, &fixedCount);
    std::vector<CString> list;
    // The array ends with a null entry. If the host supplies no array, names stays null and the
    // list is empty.
    for (; names && *names; ++names)
        list.push_back(CString().AssignUTF8(*names));
    return list;
}

} // namespace Project
