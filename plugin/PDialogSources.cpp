/*
 * Connects the merge's photographs, ghost removal and response curve with their controls. After a
 * click in the thumbnails, UpdateEnable checks again whether enough photographs are used to remove
 * ghosts. SetDeghosting changes the merge's reference and brings the box and the thumbnails in
 * line with it. DoCurveFile switches between the automatic curve and a file, leaves the panels and
 * error texts to LoadCurveFile and SaveCurveFile, and tells the preview that its source has
 * changed.
 */
#include "controls/buttons/CCheckButton.h"
#include "foundation/CException.h"
#include "foundation/CFirstFailure.h"
#include "foundation/files/CFile.h"
#include "foundation/files/FilePanels.h"
#include "merge/PLumifuseUIPlugin.h"
#include "plugin/DialogIds.h"
#include "plugin/LayoutControls.h"
#include "plugin/PDialog.h"
#include "plugin/PThumbnails.h"

namespace Project {

using Teskar::CCheckButton;
using Teskar::CDirectory;
using Teskar::CString;

namespace {

// Both file panels take their type from here, so curves are loaded and saved with the same
// description and codes.
Teskar::CFileType CurveFileType()
{
    return { "$$$/VarnelPlugin/Shared/Lumifuse/UI/CurveFileDesc=Camera Response Curve (.rcv)", 'hRCV', '7QXR',
        'rcv ' };
}

/// Does something with a file. If it fails, the user is told what couldn't be done with which file.
template <typename Work> bool TryWithFile(const char* failureText, const CString& name, Work work)
{
    // A false result is passed on without a message. Only a Teskar::CException gets the text, in
    // which the file name replaces ^0, and the original failure is handed to the new one.
    try {
        return work();
    } catch (const Teskar::CException& failure) {
        throw Teskar::CError(CString(failureText).ConvertZString().ReplaceHatParam(0, name), failure);
    }
}

} // namespace

void PDialog::InitializeThumbnails()
{
    PThumbnails& thumbnails = GetThumbnails();
    const int32_t height = thumbnails.ActualCellSize().y - PThumbnails::kCaptionHeight;
    PMerger::Pixmaps pixmaps;
    Merger().LoadLayers(pixmaps, height, PMerger::kHeight);
    std::vector<float> exposures;
    for (uint32_t i = 0; i < fPlugin.GetNumberOfPieces(); ++i)
        exposures.push_back(fPlugin.GetPieceLogEV(i));
    // Pixmaps and exposures are set before the cells are rebuilt, so that the new cells can show
    // both.
    thumbnails.SetPixmaps(std::move(pixmaps));
    thumbnails.SetEVs(std::move(exposures));
    thumbnails.RebuildCells(Teskar::ERepaint::Later);
    thumbnails.UpdateCheckStates(false);
}

bool PDialog::CanDeghost() const
{
    // With only two photographs, there is no telling which one shows the ghost.
    return GetNumberUsedPieces() > 2;
}

uint32_t PDialog::GetNumberUsedPieces() const
{
    uint32_t count = 0;
    for (uint32_t i = 0; i < fPlugin.GetNumberOfPieces(); ++i)
        count += fPlugin.GetPiece(i)->fUsed;
    return count;
}

bool PDialog::HandleThumbnails(const Teskar::CValueMessage&)
{
    // The number of used photographs may have changed. From three to two, for example, the ghost
    // removal box is switched off and disabled.
    UpdateEnable();
    return true;
}

bool PDialog::HandleDeghosting(const Teskar::CValueMessage&)
{
    SetDeghosting(RequireControl<CCheckButton>(*this, kProject_Deghost).IsOn());
    SelectCustomPreset();
    return true;
}

void PDialog::SetDeghosting(bool on, int32_t reference)
{
    const bool isOn = Merger().GetDeghostingReference() >= 0;
    // Removal can be switched off at any time, but on only with at least three used photographs.
    // If it is already on, this returns early, so a different reference isn't applied either.
    if (on == isOn || (on && !CanDeghost()))
        return;
    Merger().SetDeghostingReference(on ? reference : PResponseCurves::kNoReference);
    RequireControl<CCheckButton>(*this, kProject_Deghost).Set(on);
    GetThumbnails().UpdateCheckStates(true);
    GetThumbnails().ShowDeghostRef();
}

void PDialog::DoCurveFile(ECurveSource operation)
{
    if (operation == ECurveSource::Automatic) {
        if (fCurveSource == ECurveSource::Automatic)
            return;
        Merger().GetResponseCurveFromPrefs(true);
        fCurveSource = ECurveSource::Automatic;
        Preview().SourceImageChanged();
        return;
    }
    // Saving estimates the curve again first, so the preview is updated even if it fails.
    Teskar::CFirstFailure failure;
    failure.Try([&] {
        // A cancelled panel returns false and leaves the source as it was.
        if (operation == ECurveSource::Loaded ? LoadCurveFile() : SaveCurveFile())
            fCurveSource = operation;
    });
    failure.Try([&] { Preview().SourceImageChanged(); });
    failure.PassOn();
}

bool PDialog::LoadCurveFile()
{
    CDirectory directory;
    fPlugin.GetSettingsDirectory(directory);
    Teskar::COpenFile panel;
    panel.SetTitle("$$$/VarnelPlugin/Shared/Lumifuse/UI/LoadResponCurveDlg=Load Response Curve");
    panel.AddType(CurveFileType());
    panel.SetDefaultDirectory(directory);
    Teskar::CFile file;
    // With &&, the name is only read after the panel has selected the file, and cancelling skips
    // the loading without an error.
    return panel.SelectFile(file)
        && TryWithFile("$$$/Project/Lumifuse/Error/CurveNotLoaded=\"^0\" can't be loaded.", file.Name(),
            [&] { return Merger().LoadResponseCurve(file); });
}

bool PDialog::SaveCurveFile()
{
    CDirectory directory;
    fPlugin.GetSettingsDirectory(directory);
    CString name("$$$/VarnelPlugin/Shared/Lumifuse/UI/SaveCurveDeflt=Untitled.rcv");
    name.ConvertZString();
    Teskar::CSaveFile panel;
    panel.SetTitle("$$$/VarnelPlugin/Shared/Lumifuse/UI/SaveResponCurveDlg=Save Response Curve");
    panel.AddType(CurveFileType());
    panel.SetDefaultDirectory(directory);
    bool exists = false;
    // The lambda refers to directory and name instead of copying them, so it saves with what they
    // hold after the panel has closed.
    return panel.SaveFile(CurveFileType(), directory, name, exists)
        && TryWithFile("$$$/Project/Lumifuse/Error/CurveNotSaved=The response curve \"^0\" can't be saved.",
            name, [&] { return Merger().SaveResponseCurve(directory, name, true); });
}

} // namespace Project
