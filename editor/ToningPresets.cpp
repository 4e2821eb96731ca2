#include "editor/ToningPresets.h"

#include "editor/OutputFile.h"
#include "editor/Toning.h"
#include "editor/ToningText.h"
#include "platform/controls/NSAlert.h"
#include "platform/desktop/NSSavePanel.h"

#include <algorithm>
#include <cstdlib>
#include <exception>
#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

namespace editor {

namespace fs = std::filesystem;

namespace {

constexpr const char* kExtension = "toning";
constexpr size_t kMostBytes = 100'000;

fs::path Folder()
{
    const char* const data = std::getenv("XDG_DATA_HOME");
    const char* const home = std::getenv("HOME");
    const fs::path base = data && *data ? fs::path(data) : fs::path(home ? home : "/") / ".local/share";
    const fs::path folder = base / "lumifuse/presets";
    fs::create_directories(folder);
    return folder;
}

std::vector<std::string> Names()
{
    std::vector<std::string> names;
    for (const auto& entry : fs::directory_iterator(Folder())) {
        if (entry.path().extension() == std::string(".") + kExtension)
            names.push_back(entry.path().stem());
    }
    std::ranges::sort(names);
    return names;
}

fs::path PathOf(const std::string& name)
{
    return Folder() / (name + '.' + kExtension);
}

int32_t IndexOf(const std::string& name)
{
    const std::vector<std::string> names = Names();
    return int32_t(std::ranges::find(names, name) - names.begin());
}

bool ReadPreset(const fs::path& path, host::ToningVars& vars)
{
    std::ifstream file(path, std::ios::binary);
    std::string text(kMostBytes, '\0');
    file.read(text.data(), std::streamsize(text.size()));
    text.resize(size_t(file.gcount()));
    host::ToningVars preset = DefaultToning();
    if (!ReadToning(text, preset))
        return false;
    vars = preset;
    return true;
}

/// Makes a preset that is called like the file the user chose. Answers the index under which it stands now.
int32_t WritePreset(const fs::path& chosen, const host::ToningVars& vars)
{
    // The user may write the extension or not, and have other dots in the name.
    const fs::path extension = std::string(".") + kExtension;
    std::string name = chosen.extension() == extension ? chosen.stem() : chosen.filename();
    const std::string text = ToningText(vars);
    // Only in the presets' own folder has the user seen what gets lost.
    std::error_code none;
    const bool isInFolder = fs::equivalent(chosen.parent_path(), Folder(), none);
    OutputFile file(PathOf(name), isInFolder ? OutputFile::EExisting::Replaced : OutputFile::EExisting::Kept);
    file.Write(text.data(), text.size());
    return IndexOf(fs::path(file.Finish()).stem());
}

/// Answers the pressed button.
int Ask(
    const std::string& message, const std::string& information, const char* button, const char* other = "")
{
    const platform::NSAutoreleasePool pool;
    platform::NSAlert* const alert
        = platform::NSAlert::alertWithMessageText(message, button, other, "", information);
    alert->setTitle("Lumifuse");
    return alert->runModal();
}

host::Status Refuse(const std::string& message, const std::string& reason)
{
    Ask(message, reason, "OK");
    return host::kFailed;
}

/// Files fail in many ways, of which the plug-in learns only that they did. The user learns more.
template <class Work> host::Status AnswerOrTell(const char* failure, Work work)
{
    try {
        return work();
    } catch (const std::exception& error) {
        if (failure)
            return Refuse(failure, error.what());
        return host::kFailed;
    }
}

host::Status RefusePreset(const fs::path& path)
{
    return Refuse("\"" + path.filename().string() + "\" can't be loaded.", "It holds no toning settings.");
}

host::Status ImportPreset(host::ToningVars* vars)
{
    platform::NSOpenPanel panel;
    panel.title = "Load toning settings";
    panel.allowedFileTypes = { kExtension };
    platform::FSRef file;
    if (!panel.runModal(&file))
        return host::kUserCanceled;
    if (!ReadPreset(file.path, *vars))
        return RefusePreset(file.path);
    vars->presetIndex = WritePreset(file.path, *vars);
    return host::kSuccess;
}

} // namespace

host::Status ListPresets(const char* const** names, int32_t* fixedCount)
{
    static std::vector<std::string> texts;
    static std::vector<const char*> pointers;
    *fixedCount = 0;
    return AnswerOrTell(nullptr, [&]() -> host::Status {
        texts = Names();
        pointers.clear();
        for (const std::string& text : texts)
            pointers.push_back(text.c_str());
        pointers.push_back(nullptr);
        *names = pointers.data();
        return host::kSuccess;
    });
}

host::Status LoadPreset(host::ToningVars* vars, int32_t index)
{
    return AnswerOrTell("The preset can't be loaded.", [&]() -> host::Status {
        if (index < 0)
            return ImportPreset(vars);
        const std::vector<std::string> names = Names();
        if (size_t(index) >= names.size())
            return host::kBadParameter;
        const fs::path path = PathOf(names[size_t(index)]);
        if (!ReadPreset(path, *vars))
            return RefusePreset(path);
        vars->presetIndex = index;
        return host::kSuccess;
    });
}

host::Status SavePreset(host::ToningVars* vars)
{
    return AnswerOrTell("The preset can't be saved.", [&]() -> host::Status {
        platform::NSSavePanel panel;
        panel.title = "Save toning settings";
        panel.allowedFileTypes = { kExtension };
        panel.directory.path = Folder();
        panel.name = std::string("Untitled.") + kExtension;
        platform::FSRef folder;
        std::string name;
        if (!panel.runModal(&folder, &name))
            return host::kUserCanceled;
        vars->presetIndex = WritePreset(fs::path(folder.path) / name, *vars);
        return host::kSuccess;
    });
}

host::Status DeletePreset(int32_t index)
{
    return AnswerOrTell("The preset can't be deleted.", [&]() -> host::Status {
        const std::vector<std::string> names = Names();
        if (index < 0 || size_t(index) >= names.size())
            return host::kBadParameter;
        const std::string& name = names[size_t(index)];
        if (Ask("Delete the preset \"" + name + "\"?", "This can't be undone.", "Delete", "Cancel")
            != platform::NSAlertDefaultReturn)
            return host::kUserCanceled;
        fs::remove(PathOf(name));
        return host::kSuccess;
    });
}

} // namespace editor
