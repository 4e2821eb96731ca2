/*
 * Packs the outcome of a merge into a descriptor for the host: the status, where the float map is
 * and, if there is a merger, the settings that go with it. Most keys are fixed numbers, but toning
 * entries have names that the host must first turn into numbers. The descriptor is completed
 * before it is attached to the parameters, and the temporary file follows last.
 */
#include "merge/PLumifuseUIPlugin.h"

#include "host/CTamrishError.h"
#include "host/QVActionDescriptor.h"
#include "merge/PTempFloatMap.h"

#include <algorithm>
#include <optional>

namespace Project {

namespace {

constexpr float kHostGamma = 2.2f;

/// Passes the host's number for a text to `put`. Skipped if the host has none.
template <typename Put> void WithTypeID(const char* text, Put put)
{
    // Has no value until the host reports success, so it is read only then.
    uint32_t id;
    if (TryHost(sBasicActionControl->stringToType, text, &id) == host::kSuccess)
        put(id);
}

void PutCurve(QVActionDescriptor& result, uint32_t key, const host::SplineCurve& curve)
{
    QVActionList points;
    // Points beyond the maximum are dropped, and a count of 0 gives an empty list.
    for (int32_t i = 0; i < std::min(curve.count, host::SplineCurve::kMaximumPoints); ++i) {
        QVActionDescriptor point;
        point.PutFloat(host::kPointInputKey, curve.points[i].input);
        point.PutFloat(host::kPointOutputKey, curve.points[i].output);
        point.PutBoolean(host::kPointContinuityKey, curve.continuity[i]);
        points.PutObject(host::kCurvePointClass, point);
    }
    QVActionDescriptor object;
    object.PutString(host::kCurveNameKey, "Default");
    object.PutList(host::kCurvePointsKey, points);
    result.PutObject(key, host::kCurveClass, object);
}

void PutToning(QVActionDescriptor& result, const host::ToningVars& vars)
{
    WithTypeID("method", [&](uint32_t id) { result.PutInteger(id, vars.method); });
    const bool isLocalAdaptation = vars.method == host::kLocalAdaptation;
    // For Local Adaptation, the brightness is also stored as the exposure.
    if (isLocalAdaptation)
        WithTypeID("exposure", [&](uint32_t id) { result.PutFloat(id, vars.brightness); });
    // The tables decide which fields belong to a method, so both loops stay the same when an entry
    // is added there.
    for (const auto& value : host::kToningValues) {
        if (value.IsUsedBy(vars.method))
            WithTypeID(value.name, [&](uint32_t id) { result.PutFloat(id, vars.*value.field); });
    }
    for (const auto& flag : host::kToningFlags) {
        if (flag.IsUsedBy(vars.method))
            WithTypeID(flag.name, [&](uint32_t id) { result.PutBoolean(id, vars.*flag.field); });
    }
    if (isLocalAdaptation)
        WithTypeID("classFXShapeCurve", [&](uint32_t id) { PutCurve(result, id, vars.curve); });
}

} // namespace

void PLumifuseUIPlugin::HandOverResult(bool isMerged)
{
    QVPersistentActionDescriptor result;
    result.PutInteger(host::kStatusKey, isMerged ? host::kSuccess : host::kUserCanceled);
    result.PutString(host::kFloatMapKey, fTempPath.c_str());
    result.PutInteger(host::kOutputDepthKey, int32_t(fOutputBitDepth));
    if (fMerger) {
        result.PutFloat(host::kExposureKey, fMerger->GetExposureSetting());
        // A response gamma of 1 gives 2.2, and one of 2.2 gives 1.
        result.PutFloat(host::kGammaKey, kHostGamma / fMerger->GetResponseGamma());
        result.PutFloat(host::kWhiteLuminanceKey, fMerger->GetWhiteLuminance());
        if (fOutputBitDepth < 32)
            PutToning(result, fMerger->GetToningVars());
        // After a cancelled merge, the settings above are still passed on, but the curve isn't
        // saved.
        if (isMerged)
            fMerger->SaveResponseCurveToPrefs(result);
    }
    host::DescriptorParameters* const parameters = GetDescriptorParameters();
    Teskar::ThrowIfMissing(parameters);
    parameters->descriptor = result.AsHandle();
    // This has to stay behind the check above, which throws if there are no parameters: the file
    // is handed over only once the descriptor with its path is in place.
    if (fTempFile)
        fTempFile->HandOver();
}

} // namespace Project
