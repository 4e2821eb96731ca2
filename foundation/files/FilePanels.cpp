#include "foundation/files/FilePanels.h"

#include "foundation/CReporter.h"
#include "foundation/files/CFile.h"
#include "foundation/Hooks.h"
#include "platform/desktop/NSSavePanel.h"

#include <algorithm>

namespace Teskar {

namespace {

int gOpenPanels = 0;

constexpr const char* kEveryFile = "*";
constexpr const char* kProgram = "app";

std::string ExtensionText(uint32_t extension)
{
    return std::string(CFileType::ExtToString(extension).View());
}

/// The suggested name for a document of that type.
std::string WithExtension(const CString& name, const CFileType& type)
{
    if (type.Extensions().empty())
        return std::string(name.View());
    CString base;
    CString extension;
    name.FileNameExtension(base, extension, true);
    return std::string(base.View()) + '.' + ExtensionText(type.GetPrimaryExtension());
}

} // namespace

bool CNavigator::IsOpen()
{
    return gOpenPanels > 0;
}

void CNavigator::FillIn(platform::NSFilePanel& panel) const
{
    panel.title = Localized(fTitle);
    panel.prompt = Localized(fActionLabel);
    panel.message = Localized(fMessage);
    panel.directory = fDirectory.Ref();
}

bool COpenFile::SelectFile(CFile& file) const
{
    platform::NSOpenPanel panel;
    FillIn(panel);
    for (const CFileType& type : fTypes) {
        for (const uint32_t extension : type.Extensions())
            panel.allowedFileTypes.push_back(ExtensionText(extension));
    }
    if (fSupportsPackages && !fTypes.empty())
        panel.allowedFileTypes.push_back(kProgram);
    if (std::ranges::find(panel.allowedFileTypes, kEveryFile) != panel.allowedFileTypes.end())
        panel.allowedFileTypes.clear();

    const CExternalNavigator open;
    platform::FSRef chosen;
    if (!panel.runModal(&chosen))
        return false;
    file = CFile(chosen);
    return true;
}

bool CSaveFile::SaveFile(
    const CFileType& type, CDirectory& directory, CString& name, bool& exists, const Customize& customize)
{
    platform::NSSavePanel panel;
    FillIn(panel);
    panel.name = WithExtension(name, type);

    const CExternalNavigator open;
    if (customize) {
        struct Running {
            ~Running() { panel = nullptr; }
            platform::NSSavePanel*& panel;
        } const running{ fPanel };
        fPanel = &panel;
        customize(panel);
    } else {
        for (const CFileType& offered : fTypes)
            panel.allowedFileTypes.push_back(ExtensionText(offered.GetPrimaryExtension()));
    }
    platform::FSRef folder;
    std::string chosen;
    if (!panel.runModal(&folder, &chosen))
        return false;
    directory = CDirectory(folder);
    name.AssignUTF8(chosen);
    platform::FSRef existing;
    exists = platform::FSMakeFSRef(folder, chosen, &existing) == platform::noErr;
    return true;
}

void CSaveFile::SetFilename(const CString& name)
{
    if (fPanel)
        fPanel->name = Localized(name);
}

CExternalNavigator::CExternalNavigator()
{
    if (Hooks().enterModalState)
        Hooks().enterModalState();
    ++gOpenPanels;
}

CExternalNavigator::~CExternalNavigator()
{
    --gOpenPanels;
    Guarded([] {
        if (Hooks().leaveModalState)
            Hooks().leaveModalState();
    });
}

} // namespace Teskar
