#include "merge/PMerger.h"

#include "foundation/files/CFileSaver.h"
#include "host/QVActionDescriptor.h"
#include "merge/PLumifuseUIPlugin.h"
#include "merge/ResponseCurveFile.h"

#include <algorithm>

using Teskar::CFile;
using Teskar::CString;

namespace Project {

namespace {

constexpr uint64_t kMaximumFileBytes = 1023;

std::string ReadStart(const CFile& file)
{
    Teskar::CFilePort port(file, Teskar::EFileAccess::Read);
    std::string text(std::min(port.GetLength(), kMaximumFileBytes), '\0');
    port.Read(text.data(), text.size());
    return text;
}

CString CameraText(const std::string& camera)
{
    return CString().AssignUTF8(camera);
}

} // namespace

void PMerger::SetResponseGamma(float gamma)
{
    fCurves->SetPreviousResponseGamma(gamma);
    fCurveSource = ECurveSource::Gamma;
}

bool PMerger::SaveResponseCurve(const Teskar::CDirectory& folder, const CString& name, bool recompute)
{
    if (recompute) {
        fCurves->SetPreviousResponseCurves({});
        fCurves->ComputeResponseCurves();
        fCurveSource = ECurveSource::Estimated;
    }
    PCurveFile saved{ fPlugin.GetPiece(0)->fCameraID, {} };
    if (!fCurves->GetResponseCurves(saved.curve))
        return false;
    const std::string text = WriteCurveFile(saved);
    Teskar::CFileSaver saver(folder, Teskar::CLiteralName(name.View()));
    saver.Port().Write(text.data(), text.size());
    saver.Finish();
    return true;
}

bool PMerger::LoadResponseCurve(const CFile& file)
{
    PCurveFile loaded;
    switch (ReadCurveFile(ReadStart(file), loaded)) {
    case ECurveFileStatus::UnknownVersion:
        ReportError("$$$/VarnelPlugin/Shared/Lumifuse/UI/BadRespFileVersion=Lumifuse is unable to read this "
                    "version of the response curve");
        return false;
    case ECurveFileStatus::Damaged:
        ReportError("$$$/VarnelPlugin/Shared/Lumifuse/UI/BadRespFileFormat=This response curve file is "
                    "corrupt or invalid");
        return false;
    case ECurveFileStatus::Read:
        break;
    }
    const std::string& camera = fPlugin.GetPiece(0)->fCameraID;
    if (loaded.camera != camera) {
        ReportError(
            CString("$$$/VarnelPlugin/Shared/Lumifuse/UI/WrongCamera=The response file was created for "
                    "^0 may not work correctly when applied to photos taken with ^1")
                .ConvertZString()
                .ReplaceHatParam(0, CameraText(loaded.camera))
                .ReplaceHatParam(1, CameraText(camera)));
    }
    fCurves->SetPreviousResponseCurves(loaded.curve);
    fCurveSource = ECurveSource::File;
    return true;
}

void PMerger::SaveResponseCurveToPrefs(QVActionDescriptor& result) const
{
    PCurve curve;
    if (fCurveSource != ECurveSource::EstimatedFromRecorded || !fCurves->GetResponseCurves(curve))
        return;
    // The substitute for a failed fit isn't worth saving.
    if (curve.size() == 3 && curve[0] == 0 && curve[1] == 0)
        return;
    QVActionList list;
    for (const float coefficient : curve)
        list.PutFloat(coefficient);
    result.PutList(host::kResponseCurveKey, list);
}

bool PMerger::GetResponseCurveFromPrefs(bool recompute)
{
    PCurve curve;
    const QVActionDescriptor recorded(fPlugin.GetDescriptorParameters()->descriptor);
    if (recorded.HasKey(host::kResponseCurveKey)) {
        const QVActionList list(recorded.GetList(host::kResponseCurveKey));
        for (uint32_t i = 0; i < list.GetCount(); ++i)
            curve.push_back(float(list.GetFloat(i)));
    }
    fCurves->SetPreviousResponseCurves(curve);
    if (recompute)
        fCurves->ComputeResponseCurves();
    fCurveSource = recompute ? ECurveSource::EstimatedFromRecorded : ECurveSource::Recorded;
    return !curve.empty();
}

} // namespace Project
