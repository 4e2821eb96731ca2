/*
 * Finds the plug-in's folders below the user's preferences folder, which CProcess supplies. Both
 * methods take each level's name from a translatable key through FolderIn, which asks for missing
 * folders to be created.
 */
#include "foundation/files/CDirectory.h"
#include "host/PPlugin.h"

namespace Project {

using Teskar::CDirectory;
using Teskar::CString;
using Teskar::EMissing;

namespace {

// The name must stay a single path component: a slash or ".." in a translation would lead out of
// the parent.
bool CanBeName(std::string_view name)
{
    constexpr size_t kMaximumLength = 255;
    return !name.empty() && name.size() <= kMaximumLength && name != "." && name != ".."
        && name.find('/') == name.npos;
}

/// A folder, by the key of its name. If the translation isn't a valid name, the one in the key is used.
CDirectory FolderIn(const CDirectory& parent, const char* key)
{
    const CString translated = CString(key).ConvertZString();
    const std::string_view whole(key);
    // This is a view into translated or key, so translated must live until the return. For a key
    // ending in "SubDir=Settings" the fallback is "Settings".
    const std::string_view name
        = CanBeName(translated.View()) ? translated.View() : whole.substr(whole.find('=') + 1);
    return CDirectory(parent, Teskar::CLiteralName(name), EMissing::IsCreated);
}

} // namespace

void PPlugin::GetPreferencesDirectory(CDirectory& directory)
{
    CDirectory preferences;
    CProcess::GetPreferencesDirectory(preferences);
    directory = FolderIn(preferences, "$$$/private/Prefs/Directory/Varnel=Varnel");
}

void PPlugin::GetSettingsDirectory(CDirectory& directory)
{
    CDirectory folder;
    CProcess::GetPreferencesDirectory(folder);
    // Each pass takes the previous folder as the parent, so the order of the keys is the nesting.
    for (const char* name :
        { "$$$/private/Settings/Directory/Varnel=Varnel", "$$$/private/Settings/Directory/Lumifuse=Lumifuse",
            "$$$/private/DataBase/VersionDir=1.0", "$$$/private/Settings/Directory/SubDir=Settings" })
        folder = FolderIn(folder, name);
    directory = folder;
}

} // namespace Project
