/*
 * Keeps toning presets as text files in one folder, and lets the user load, save and delete them.
 * `ListPresets` fills `gListedPresets`, and loading or deleting by index looks up the name there,
 * so a list must have been fetched first. Saving and importing leave that list alone; they store
 * in `vars` the position that the preset has in a fresh reading of the folder. The public
 * functions run their work in `RunOrReport`, which turns exceptions into a status and, except for
 * listing, an alert.
 */
#include "editor/ToningPresets.h"

#include "editor/OutputFile.h"
#include "editor/Toning.h"
#include "editor/ToningText.h"
#include "platform/controls/NSAlert.h"
#include "platform/desktop/NSSavePanel.h"

#include <QCollator>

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

constexpr const char* kExtension = ".toning";
// Skips the dot, because the panels get the type as "toning".
constexpr const char* kFileType = kExtension + 1;
// Anything beyond this is ignored, so that a huge file chosen by mistake can't fill the memory.
constexpr size_t kMaximumBytes = 100'000;

/// The list that the plug-in got last. Its indexes refer to this list, even if the folder has changed since.
std::vector<std::string> gListedPresets;

// An empty `XDG_DATA_HOME` counts as unset; the presets are then under `.local/share` in the home
// folder. The folder is created on every call, so that listing also works before the first preset
// is saved. If that fails, it throws.
fs::path Folder()
{
    const char* const data = std::getenv("XDG_DATA_HOME");
    const char* const home = std::getenv("HOME");
    const fs::path base = data && *data ? fs::path(data) : fs::path(home ? home : "/") / ".local/share";
    const fs::path folder = base / "lumifuse/presets";
    fs::create_directories(folder);
    return folder;
}

/// The user can leave out the extension, and the name can contain other dots.
fs::path WithExtension(fs::path file)
{
    // "Sky.v2" becomes "Sky.v2.toning". A name that is just ".toning" has no extension for the
    // standard library, so it becomes ".toning.toning".
    return file.extension() == kExtension ? file : file += kExtension;
}

/// Reading a pipe could block forever, and a link can point to itself.
bool IsPlainFile(const fs::path& path)
{
    // With an error code, a path that is missing or can't be examined gives false instead of an
    // exception.
    std::error_code none;
    return fs::is_regular_file(path, none);
}

std::vector<std::string> Names()
{
    std::vector<std::string> names;
    for (const auto& entry : fs::directory_iterator(Folder())) {
        if (entry.path().extension() == kExtension && IsPlainFile(entry.path()))
            names.push_back(entry.path().stem());
    }
    // Sorts as the locale collates, not by bytes.
    std::ranges::sort(names, QCollator(), &QString::fromStdString);
    return names;
}

fs::path PathOf(const std::string& name)
{
    // Appending undoes the `stem` in `Names`. Replacing the extension instead would turn "Sky.v2"
    // into "Sky.toning".
    return Folder() / (name + kExtension);
}

bool IsListed(int32_t index)
{
    return index >= 0 && size_t(index) < gListedPresets.size();
}

// The index must have passed `IsListed`. The exception's text reaches the user through
// `RunOrReport`.
fs::path ListedPath(int32_t index)
{
    const std::string& name = gListedPresets[size_t(index)];
    const fs::path path = PathOf(name);
    if (!IsPlainFile(path))
        throw std::runtime_error("\"" + name + "\" no longer exists.");
    return path;
}

// Reads the folder again, because `gListedPresets` doesn't know a preset that was just written.
// For a name that isn't found, the result is the number of names.
int32_t IndexOf(const std::string& name)
{
    const std::vector<std::string> names = Names();
    return int32_t(std::ranges::find(names, name) - names.begin());
}

// Changes `vars` only if it returns true.
bool ReadPreset(const fs::path& path, host::ToningVars& vars)
{
    if (!IsPlainFile(path))
        return false;
    std::ifstream file(path, std::ios::binary);
    std::string text(kMaximumBytes, '\0');
    file.read(text.data(), std::streamsize(text.size()));
    // Reading a file shorter than the buffer sets the stream's error state, but `gcount` still
    // tells how much has arrived. A file that can't be opened gives an empty text, which isn't a
    // preset.
    text.resize(size_t(file.gcount()));
    // Settings that the file leaves out get their defaults, not what `vars` contained before.
    host::ToningVars preset = DefaultToning();
    if (!ReadToning(text, preset))
        return false;
    vars = preset;
    return true;
}

fs::path WritePreset(const fs::path& path, OutputFile::EExisting existing, const host::ToningVars& vars)
{
    const std::string text = ToningText(vars);
    OutputFile file(path, existing);
    file.Write(text.data(), text.size());
    const fs::path written = file.Finish();
    // If the preset is a link, `written` is the file that the link points to.
    return existing == OutputFile::EExisting::Kept ? written : path;
}

/// Copies a preset to the presets folder, unless the file is already there. Returns the index that the preset
/// will have in the next list.
int32_t AddPreset(const fs::path& file, const host::ToningVars& vars)
{
    const fs::path named = WithExtension(file);
    std::error_code none;
    // `equivalent` compares the folders themselves, so the presets folder is also recognised
    // through a link or another spelling. A file without the extension is written again even if
    // it's in that folder, because `Names` would skip it.
    const bool isThere = named == file && fs::equivalent(file.parent_path(), Folder(), none);
    const fs::path preset
        = isThere ? file : WritePreset(Folder() / named.filename(), OutputFile::EExisting::Kept, vars);
    return IndexOf(preset.stem());
}

/// Returns the button that was pressed.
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

/// The plug-in only learns that something failed; the user gets the reason, too, unless `failure` is null.
template <class Work> host::Status RunOrReport(const char* failure, Work work)
{
    try {
        // A status that the work returns itself, such as a cancellation, passes through without an
        // alert from here.
        return work();
    } catch (const std::exception& error) {
        if (failure)
            return Refuse(failure, error.what());
        return host::kFailed;
    }
}

host::Status RefusePreset(const fs::path& path)
{
    return Refuse("\"" + path.filename().string() + "\" can't be loaded.", "It isn't a preset.");
}

host::Status ImportPreset(host::ToningVars* vars)
{
    platform::NSOpenPanel panel;
    panel.title = "Load Preset";
    panel.allowedFileTypes = { kFileType };
    platform::FSRef file;
    if (!panel.runModal(&file))
        return host::kUserCanceled;
    if (!ReadPreset(file.path, *vars))
        return RefusePreset(file.path);
    // This must come after `ReadPreset`, which replaces all of `vars`, including the index.
    vars->presetIndex = AddPreset(file.path, *vars);
    return host::kSuccess;
}

} // namespace

host::Status ListPresets(const char* const** names, int32_t* fixedCount)
{
    static std::vector<const char*> pointers;
    *fixedCount = 0;
    return RunOrReport(nullptr, [&]() -> host::Status {
        // If `Names` throws, the previous list and its pointers stay as they were.
        gListedPresets = Names();
        pointers.clear();
        // The pointers refer to the strings in `gListedPresets`, so the two must only change
        // together.
        for (const std::string& name : gListedPresets)
            pointers.push_back(name.c_str());
        pointers.push_back(nullptr);
        *names = pointers.data();
        return host::kSuccess;
    });
}

host::Status LoadPreset(host::ToningVars* vars, int32_t index)
{
    return RunOrReport("The preset can't be loaded.", [&]() -> host::Status {
        if (index < 0)
            return ImportPreset(vars);
        if (!IsListed(index))
            return host::kBadParameter;
        // Throws if the preset has been deleted since it was listed.
        const fs::path path = ListedPath(index);
        if (!ReadPreset(path, *vars))
            return RefusePreset(path);
        vars->presetIndex = index;
        return host::kSuccess;
    });
}

host::Status SavePreset(host::ToningVars* vars)
{
    return RunOrReport("The preset can't be saved.", [&]() -> host::Status {
        platform::NSSavePanel panel;
        panel.title = "Save Preset";
        panel.allowedFileTypes = { kFileType };
        panel.directory.path = Folder();
        panel.name = std::string("Untitled") + kExtension;
        platform::FSRef folder;
        std::string name;
        if (!panel.runModal(&folder, &name))
            return host::kUserCanceled;
        const fs::path chosen = fs::path(folder.path) / name;
        const fs::path file = WithExtension(chosen);
        // The panel only asked about replacing a file with exactly the name that the user typed.
        const auto existing = file == chosen ? OutputFile::EExisting::Replaced : OutputFile::EExisting::Kept;
        // The inner call writes the file that the user chose. `AddPreset` uses it as it is if it's
        // in the presets folder with the right extension, and otherwise writes a second copy
        // there.
        vars->presetIndex = AddPreset(WritePreset(file, existing, *vars), *vars);
        return host::kSuccess;
    });
}

host::Status DeletePreset(int32_t index)
{
    return RunOrReport("The preset can't be deleted.", [&]() -> host::Status {
        if (!IsListed(index))
            return host::kBadParameter;
        const fs::path path = ListedPath(index);
        if (Ask("Delete the preset \"" + path.stem().string() + "\"?", "This can't be undone.", "Delete",
                "Cancel")
            != platform::NSAlertDefaultReturn)
            return host::kUserCanceled;
        // For a link, this removes the link and not its target. `gListedPresets` isn't changed, so
        // the other indexes keep their meaning until the next list.
        fs::remove(path);
        return host::kSuccess;
    });
}

} // namespace editor
