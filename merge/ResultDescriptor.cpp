#include "merge/PLumifuseUIPlugin.h"

#include "host/CTamrishError.h"
#include "host/QVActionDescriptor.h"
#include "merge/PTempFloatMap.h"

#include <algorithm>
#include <optional>

namespace Project {

namespace {

constexpr uint32_t kStatusKey = 'LxRS';
constexpr uint32_t kPathKey = 'LxTp';
constexpr uint32_t kOutputDepthKey = 'LxOD';
constexpr uint32_t kExposureKey = 'LxEs';
constexpr uint32_t kGammaKey = 'LxGm';
constexpr uint32_t kWhiteLuminanceKey = 'LxWL';

constexpr uint32_t kCurveClass = 'ShpC';
constexpr uint32_t kNameKey = 'Nm  ';
constexpr uint32_t kPointsKey = 'Crv ';
constexpr uint32_t kPointClass = 'CrPt';
constexpr uint32_t kInputKey = 'Hrzn';
constexpr uint32_t kOutputKey = 'Vrtc';
constexpr uint32_t kContinuityKey = 'Cnty';

constexpr float kHostGamma = 2.2f;

struct Value {
    const char* id;
    float host::ToningVars::*field;
};

constexpr Value kExposureAndGammaValues[] = {
    { "exposure", &host::ToningVars::exposure },
    { "gamma", &host::ToningVars::gamma },
};

constexpr Value kLocalAdaptationValues[] = {
    { "exposure", &host::ToningVars::brightness },
    { "radius", &host::ToningVars::radius },
    { "threshold", &host::ToningVars::threshold },
    { "contrast", &host::ToningVars::contrast },
    { "highlights", &host::ToningVars::highlights },
    { "detail", &host::ToningVars::detail },
    { "saturation", &host::ToningVars::saturation },
    { "vibrance", &host::ToningVars::vibrance },
    { "brightness", &host::ToningVars::brightness },
    { "shallow", &host::ToningVars::shallow },
};

/// Hands over the host's number for a text. What the host has no number for is left out.
template <typename Put> void WithTypeID(const char* text, Put put)
{
    uint32_t id;
    if (sBasicActionControl->stringToType(text, &id) == host::kSuccess)
        put(id);
}

void PutValues(QVActionDescriptor& result, std::span<const Value> values, const host::ToningVars& vars)
{
    for (const Value& value : values)
        WithTypeID(value.id, [&](uint32_t id) { result.PutFloat(id, vars.*value.field); });
}

void PutCurve(QVActionDescriptor& result, uint32_t key, const host::SplineCurve& curve)
{
    QVActionList points;
    for (int32_t i = 0; i < std::min(curve.count, host::SplineCurve::kMostPoints); ++i) {
        QVActionDescriptor point;
        point.PutFloat(kInputKey, curve.points[i].input);
        point.PutFloat(kOutputKey, curve.points[i].output);
        point.PutBoolean(kContinuityKey, curve.continuity[i]);
        points.PutObject(kPointClass, point);
    }
    QVActionDescriptor object;
    object.PutString(kNameKey, "Default");
    object.PutList(kPointsKey, points);
    result.PutObject(key, kCurveClass, object);
}

void PutToning(QVActionDescriptor& result, const host::ToningVars& vars)
{
    WithTypeID("method", [&](uint32_t id) { result.PutInteger(id, vars.method); });
    if (vars.method == host::kExposureAndGamma)
        PutValues(result, kExposureAndGammaValues, vars);
    if (vars.method != host::kLocalAdaptation)
        return;
    PutValues(result, kLocalAdaptationValues, vars);
    WithTypeID("smooth", [&](uint32_t id) { result.PutBoolean(id, vars.smooth); });
    WithTypeID("classFXShapeCurve", [&](uint32_t id) { PutCurve(result, id, vars.curve); });
}

} // namespace

void PLumifuseUIPlugin::HandOverResult(bool isMerged)
{
    QVPersistentActionDescriptor result;
    result.PutInteger(kStatusKey, isMerged ? host::kSuccess : host::kUserCanceled);
    result.PutString(kPathKey, fTempPath.c_str());
    result.PutInteger(kOutputDepthKey, int32_t(fOutputBitDepth));
    if (fMerger) {
        result.PutFloat(kExposureKey, fMerger->GetExposureSetting());
        result.PutFloat(kGammaKey, kHostGamma / fMerger->GetResponseGamma());
        result.PutFloat(kWhiteLuminanceKey, fMerger->GetWhiteLuminance());
        if (fOutputBitDepth < 32)
            PutToning(result, fMerger->GetToningVars());
        if (isMerged)
            fMerger->SaveResponseCurveToPrefs(result);
    }
    host::DescriptorParameters* const parameters = GetDescriptorParameters();
    Teskar::ThrowIfMissing(parameters);
    parameters->descriptor = result.AsHandle();
    if (fTempFile)
        fTempFile->HandOver();
}

} // namespace Project
