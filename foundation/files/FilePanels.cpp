#include "foundation/files/FilePanels.h"

#include "foundation/CReporter.h"
#include "foundation/files/CFile.h"
#include "foundation/Hooks.h"
#include "platform/desktop/NSSavePanel.h"

#include <algorithm>

namespace Teskar {

namespace {

int gOpenPanels = 0;

constexpr const char* kProgram = "app";

std::string ExtensionText(uint32_t extension)
{
    return std::string(CFileType::ExtToString(extension).View());
}

/// Whether documents with this extension can have any name.
bool AllowsAnyName(const std::string& extension)
{
    return extension.empty() || extension == "*";
}

/// One such type lifts the limits of the others.
void RemoveNeedlessLimits(platform::NSFilePanel& panel)
{
    if (std::ranges::any_of(panel.allowedFileTypes, AllowsAnyName))
        panel.allowedFileTypes.clear();
}

/// The suggested name for a document of that type.
std::string WithExtension(const CString& name, const CFileType& type)
{
    const std::string wanted = ExtensionText(type.GetPrimaryExtension());
    if (AllowsAnyName(wanted))
        return std::string(name.View());
    CString base;
    CString extension;
    name.FileNameExtension(base, extension, true);
    return std::string(base.View()) + '.' + wanted;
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
    RemoveNeedlessLimits(panel);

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
        RemoveNeedlessLimits(panel);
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
