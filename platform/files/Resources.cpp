/*
 * Keeps a process-wide list of opened folders and looks up typed resources in it by id, name or
 * index. Opening a folder only lists its files; the bytes are read when a search first finds a
 * resource, and its entry owns the handle until the resource is released or its file is closed.
 * Searches run from the current file back to older ones, through one shared visitor that counting
 * and type listing use too. Lookups, counts and changes leave their status in the shared map, so
 * ask for it before the next such call.
 */
#include "platform/files/Resources.h"

#include <algorithm>
#include <charconv>
#include <filesystem>
#include <fstream>
#include <memory>
#include <span>
#include <vector>

namespace platform {

namespace {

constexpr int16_t kFirstNamedID = 128;
constexpr uint32_t kCursorType = 'CURS';
// Byte offset of the two 16-bit numbers that ToMachineOrder swaps.
constexpr size_t kCursorHotSpot = 64;

struct Resource {
    uint32_t type = 0;
    int16_t id = 0;
    std::string name;
    std::filesystem::path file;
    // Null until the first request, and again after a release.
    Handle loaded = nullptr;
};

struct ResourceFile {
    int16_t number = 0;
    std::vector<Resource> resources;
};

struct ResourceMap {
    /// In the order in which they were opened.
    std::vector<std::unique_ptr<ResourceFile>> files;
    // The number of the file where searches start; 0 if none is open.
    int16_t current = 0;
    // Incremented before use, so the first file gets 2. Numbers rise in opening order, which
    // ForEachResource relies on to tell older files from newer ones.
    int16_t lastNumber = 1;
    OSErr error = noErr;
};

ResourceMap& Map()
{
    static ResourceMap map;
    return map;
}

// Packs a folder name into a type, first character in the highest byte. Shorter names are padded
// with spaces, so "snd" becomes 'snd ', or 0x736E6420.
bool ParseType(const std::string& name, uint32_t& type)
{
    if (name.size() > 4 || name.empty())
        return false;
    type = 0;
    for (size_t i = 0; i < 4; ++i)
        type = type << 8 | uint8_t(i < name.size() ? name[i] : ' ');
    return true;
}

bool ParseID(const std::string& name, int16_t& id)
{
    // Without this check, from_chars would accept a minus sign, and "-5" would be an id instead of
    // a name.
    if (name.find_first_not_of("0123456789") != std::string::npos)
        return false;
    const char* const end = name.data() + name.size();
    const auto [stop, error] = std::from_chars(name.data(), end, id);
    // A number that doesn't fit is refused, so "40000" is treated as a name.
    return error == std::errc() && stop == end;
}

/// Lists the files in a type's folder, in sorted order.
void ListType(const std::filesystem::path& folder, uint32_t type, std::vector<Resource>& out)
{
    std::vector<std::filesystem::path> files;
    std::error_code ignored;
    for (const auto& entry : std::filesystem::directory_iterator(folder, ignored)) {
        if (entry.is_regular_file(ignored))
            files.push_back(entry.path());
    }
    // Directories are read in no particular order, so without sorting, the ids given below could
    // differ between runs.
    std::sort(files.begin(), files.end());
    int16_t nextID = kFirstNamedID;
    for (const auto& file : files) {
        Resource resource{ type, 0, {}, file, nullptr };
        const std::string name = file.filename().string();
        if (!ParseID(name, resource.id)) {
            resource.name = name;
            // Only named files use up these ids: "130", "alpha" and "beta" get 130, 128 and 129.
            // If two resources in a file share an id, a search finds the one listed first.
            resource.id = nextID++;
        }
        out.push_back(std::move(resource));
    }
}

/// Converts the numbers in a resource to the machine's byte order.
void ToMachineOrder(uint32_t type, std::span<char> bytes)
{
    if (type != kCursorType)
        return;
    // The limit keeps short resources in bounds: with 66 bytes, only bytes 64 and 65 are swapped.
    for (size_t at = kCursorHotSpot; at + 2 <= std::min(bytes.size(), kCursorHotSpot + 4); at += 2)
        std::swap(bytes[at], bytes[at + 1]);
}

/// Returns null if it can't be read or there isn't enough memory.
Handle Read(const Resource& resource, OSErr& error)
{
    // Opened at the end, so that the position is the file's size; it is -1 if opening failed.
    std::ifstream file(resource.file, std::ios::binary | std::ios::ate);
    const std::streamoff size = file.tellg();
    // Set in advance to the reason that a null handle would have.
    error = size < 0 ? resNotFound : memFullErr;
    const Handle handle = size < 0 ? nullptr : NewHandle(uint64_t(size));
    if (!handle)
        return nullptr;
    if (!file.seekg(0).read(*handle, size)) {
        DisposeHandle(handle);
        error = resNotFound;
        return nullptr;
    }
    ToMachineOrder(resource.type, { *handle, size_t(size) });
    error = noErr;
    return handle;
}

// Repeated requests return the same handle, so releasing it affects everyone who holds it. After a
// failed read the handle stays null, and the next request tries again.
Handle Load(Resource& resource)
{
    Map().error = noErr;
    if (!resource.loaded)
        resource.loaded = Read(resource, Map().error);
    return resource.loaded;
}

enum class EDepth { Chain, One };

/// Calls `visit` for every resource, starting with the current file, until it returns true.
template <typename Visit> void ForEachResource(EDepth depth, Visit visit)
{
    const ResourceMap& map = Map();
    for (auto file = map.files.rbegin(); file != map.files.rend(); ++file) {
        const int16_t number = (*file)->number;
        // With files 2, 3 and 4 open and 3 current, Chain visits 3 and then 2, while One visits
        // only 3.
        if (depth == EDepth::One ? number != map.current : number > map.current)
            continue;
        for (Resource& resource : (*file)->resources) {
            if (visit(resource))
                return;
        }
    }
}

template <typename Matches> Handle FindResource(EDepth depth, uint32_t type, Matches matches)
{
    Resource* found = nullptr;
    ForEachResource(depth, [&](Resource& resource) {
        // The type is compared first, so `matches` is called only for resources of that type.
        // FindByIndex needs this for its countdown.
        if (resource.type == type && matches(resource))
            found = &resource;
        return found != nullptr;
    });
    // Load replaces this error if something was found, so it has to come first.
    Map().error = resNotFound;
    return found ? Load(*found) : nullptr;
}

Handle FindByID(EDepth depth, uint32_t type, int16_t id)
{
    return FindResource(depth, type, [=](const Resource& resource) { return resource.id == id; });
}

Handle FindByName(EDepth depth, uint32_t type, const std::string& name)
{
    return FindResource(depth, type, [&](const Resource& resource) { return resource.name == name; });
}

Handle FindByIndex(EDepth depth, uint32_t type, int16_t index)
{
    // Counts down once per resource of the type: index 3 reaches 0 at the third. An index of 0
    // becomes -1 at the first, and so doesn't match.
    return FindResource(depth, type, [&](const Resource&) { return --index == 0; });
}

int16_t Count(EDepth depth, uint32_t type)
{
    int16_t count = 0;
    ForEachResource(depth, [&](const Resource& resource) {
        // A resource with the same id in two files counts twice.
        count += resource.type == type;
        return false;
    });
    Map().error = noErr;
    return count;
}

// Collects each type once, in the order of the search, so the current file's types come first.
std::vector<uint32_t> Types(EDepth depth)
{
    std::vector<uint32_t> types;
    ForEachResource(depth, [&](const Resource& resource) {
        if (std::find(types.begin(), types.end(), resource.type) == types.end())
            types.push_back(resource.type);
        return false;
    });
    Map().error = noErr;
    return types;
}

uint32_t TypeAt(EDepth depth, int16_t index)
{
    const std::vector<uint32_t> types = Types(depth);
    return index >= 1 && size_t(index) <= types.size() ? types[index - 1] : 0;
}

} // namespace

int16_t OpenResFile(const std::string& folder)
{
    ResourceMap& map = Map();
    std::error_code ignored;
    // A failed opening leaves the current file and the list as they were.
    if (!std::filesystem::is_directory(folder, ignored)) {
        map.error = fnfErr;
        return -1;
    }
    auto file = std::make_unique<ResourceFile>();
    file->number = ++map.lastNumber;
    std::vector<std::filesystem::path> types;
    for (const auto& entry : std::filesystem::directory_iterator(folder, ignored))
        types.push_back(entry.path());
    // Makes the order of types, and so the indexes for GetIndType, repeatable.
    std::sort(types.begin(), types.end());
    for (const auto& path : types) {
        uint32_t type;
        // Entries with names longer than four bytes are skipped.
        if (ParseType(path.filename().string(), type))
            ListType(path, type, file->resources);
    }
    // Has to precede the move, which leaves `file` null.
    map.current = file->number;
    map.files.push_back(std::move(file));
    map.error = noErr;
    return map.current;
}

void CloseResFile(int16_t number)
{
    ResourceMap& map = Map();
    const auto file = std::find_if(
        map.files.begin(), map.files.end(), [=](const auto& opened) { return opened->number == number; });
    if (file == map.files.end()) {
        map.error = resNotFound;
        return;
    }
    // Handles obtained from this file are invalid from here on.
    for (const Resource& resource : (*file)->resources) {
        if (resource.loaded)
            DisposeHandle(resource.loaded);
    }
    map.files.erase(file);
    // The newest remaining file takes over, even if it was opened after the closed one: closing 3
    // of 2, 3 and 4 makes 4 current.
    if (map.current == number)
        map.current = map.files.empty() ? 0 : map.files.back()->number;
    map.error = noErr;
}

int16_t CurResFile()
{
    return Map().current;
}

// The number isn't checked against the open files. If it belongs to none, chain searches still
// cover files with lower numbers, but "1" functions find nothing.
void UseResFile(int16_t file)
{
    Map().current = file;
    Map().error = noErr;
}

int16_t HomeResFile(Handle handle)
{
    for (const auto& file : Map().files) {
        for (const Resource& resource : file->resources) {
            // Resources that aren't loaded have a null handle, so a null argument would otherwise
            // match the first of them.
            if (handle && resource.loaded == handle) {
                Map().error = noErr;
                return file->number;
            }
        }
    }
    Map().error = resNotFound;
    return -1;
}

Handle GetResource(uint32_t type, int16_t id)
{
    return FindByID(EDepth::Chain, type, id);
}

Handle Get1Resource(uint32_t type, int16_t id)
{
    return FindByID(EDepth::One, type, id);
}

Handle GetNamedResource(uint32_t type, const std::string& name)
{
    return FindByName(EDepth::Chain, type, name);
}

Handle Get1NamedResource(uint32_t type, const std::string& name)
{
    return FindByName(EDepth::One, type, name);
}

Handle GetIndResource(uint32_t type, int16_t index)
{
    return FindByIndex(EDepth::Chain, type, index);
}

Handle Get1IndResource(uint32_t type, int16_t index)
{
    return FindByIndex(EDepth::One, type, index);
}

void ReleaseResource(Handle handle)
{
    for (const auto& file : Map().files) {
        for (Resource& resource : file->resources) {
            if (handle && resource.loaded == handle) {
                DisposeHandle(handle);
                // Keeps Load from returning the disposed handle and CloseResFile from disposing it
                // again. The entry stays listed, so a later request reads the file anew.
                resource.loaded = nullptr;
                Map().error = noErr;
                return;
            }
        }
    }
    Map().error = resNotFound;
}

int16_t CountResources(uint32_t type)
{
    return Count(EDepth::Chain, type);
}

int16_t Count1Resources(uint32_t type)
{
    return Count(EDepth::One, type);
}

// Unlike in CountResources, a type that occurs in several files counts once.
int16_t CountTypes()
{
    return int16_t(Types(EDepth::Chain).size());
}

int16_t Count1Types()
{
    return int16_t(Types(EDepth::One).size());
}

uint32_t GetIndType(int16_t index)
{
    return TypeAt(EDepth::Chain, index);
}

uint32_t Get1IndType(int16_t index)
{
    return TypeAt(EDepth::One, index);
}

// Reading the status doesn't clear it.
OSErr ResError()
{
    return Map().error;
}

} // namespace platform
