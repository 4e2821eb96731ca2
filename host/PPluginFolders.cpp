#include "foundation/files/CDirectory.h"
#include "host/PPlugin.h"

namespace Project {

using Teskar::CDirectory;
using Teskar::EMissing;

void PPlugin::GetPreferencesDirectory(CDirectory& directory)
{
    CDirectory preferences;
    CProcess::GetPreferencesDirectory(preferences);
    directory = CDirectory(preferences, "$$$/private/Prefs/Directory/Varnel=Varnel", EMissing::IsCreated);
}

void PPlugin::GetSettingsDirectory(CDirectory& directory)
{
    CDirectory folder;
    CProcess::GetPreferencesDirectory(folder);
    for (const char* name :
        { "$$$/private/Settings/Directory/Varnel=Varnel", "$$$/private/Settings/Directory/Lumifuse=Lumifuse",
            "$$$/private/DataBase/VersionDir=1.0", "$$$/private/Settings/Directory/SubDir=Settings" })
        folder = CDirectory(folder, name, EMissing::IsCreated);
    directory = folder;
}

} // namespace Project
