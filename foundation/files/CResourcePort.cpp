/*
 * Looks up resources and copies their bytes into blocks. The platform's lookups work on the
 * process's current resource file, so each method switches to its own file with a CurrentFile
 * object, which switches back when the method ends, even by an exception. The search flag then
 * selects between the calls that look through the whole chain of open files and those with a 1 in
 * their name, which look in the current file only. The three getters share CopyResource for
 * copying, releasing and errors.
 */
#include "foundation/files/CResourcePort.h"

#include "foundation/CAtEnd.h"
#include "foundation/CException.h"
#include "foundation/Framework.h"
#include "foundation/MemoryFunctions.h"
#include "platform/files/Resources.h"

#include <cstring>

namespace Teskar {

namespace {

// Means that the current file is left as it is, both when switching and when switching back.
constexpr int16_t kCurrentFile = -1;
constexpr int16_t kSystemFile = 0;
constexpr size_t kMaximumNameLength = 254;

/// Makes a file the current one for the duration of a lookup.
class CurrentFile {
public:
    explicit CurrentFile(int16_t file)
        : fFormer(CResourcePort::PreparePort(file))
    {
    }
    // A copy would restore the former file a second time.
    CurrentFile(const CurrentFile&) = delete;
    ~CurrentFile() { CResourcePort::RestorePort(fFormer); }

private:
    int16_t fFormer;
};

bool CopyResource(platform::Handle resource, CBlock& block, bool release)
{
    if (!resource) {
        block.BaseFree();
        // A null handle can mean a missing resource or a failed load. Only lack of memory is
        // thrown; other errors count as not found.
        if (platform::ResError() == platform::memFullErr)
            throw CSystemError(platform::memFullErr);
        return false;
    }
    // Set up before the allocation, so that the resource is also released if that throws.
    const CAtEnd end([=] {
        if (release)
            platform::ReleaseResource(resource);
    });
    const uint64_t size = HandleSize(resource);
    block.BaseAlloc(size, false);
    MoveData(*resource, block.Pointer(), size);
    return true;
}

} // namespace

CResourcePort::CResourcePort(bool search)
    : CResourcePort(kCurrentFile, search)
{
}

CResourcePort::CResourcePort(int16_t file, bool search)
    : fFile(file)
    , fSearch(search)
{
}

bool CResourcePort::GetByIndex(CBlock& block, uint32_t type, uint32_t index, bool release) const
{
    const CurrentFile current(fFile);
    // The platform counts from 1, so index 0 becomes 1. An index too large for 16 bits becomes 0,
    // which is no valid number, instead of wrapping round to another resource.
    const int16_t number = index < INT16_MAX ? int16_t(index + 1) : 0;
    return CopyResource(
        fSearch ? platform::GetIndResource(type, number) : platform::Get1IndResource(type, number), block,
        release);
}

bool CResourcePort::GetByName(CBlock& block, uint32_t type, const char* name, bool release) const
{
    // A null name is looked up as an empty one. The length is checked before the current file is
    // switched.
    const std::string wanted = name ? name : "";
    if (wanted.size() > kMaximumNameLength)
        throw CSystemError(platform::bdNamErr);
    const CurrentFile current(fFile);
    return CopyResource(
        fSearch ? platform::GetNamedResource(type, wanted) : platform::Get1NamedResource(type, wanted), block,
        release);
}

bool CResourcePort::GetByID(CBlock& block, uint32_t type, int16_t id, bool release) const
{
    const CurrentFile current(fFile);
    return CopyResource(
        fSearch ? platform::GetResource(type, id) : platform::Get1Resource(type, id), block, release);
}

uint32_t CResourcePort::GetType(uint32_t index) const
{
    const CurrentFile current(fFile);
    // The number after this index wouldn't fit into 16 bits. 0 means that there is no such type.
    if (index >= INT16_MAX)
        return 0;
    const int16_t number = int16_t(index + 1);
    return fSearch ? platform::GetIndType(number) : platform::Get1IndType(number);
}

int16_t CResourcePort::ResourceCount(uint32_t type) const
{
    const CurrentFile current(fFile);
    return fSearch ? platform::CountResources(type) : platform::Count1Resources(type);
}

int16_t CResourcePort::TypeCount() const
{
    const CurrentFile current(fFile);
    return fSearch ? platform::CountTypes() : platform::Count1Types();
}

int16_t CResourcePort::PreparePort(int16_t file)
{
    // Returning the same marker makes RestorePort do nothing, so a file selected in the meantime
    // stays current.
    if (file == kCurrentFile)
        return kCurrentFile;
    const int16_t former = platform::CurResFile();
    platform::UseResFile(file);
    return former;
}

void CResourcePort::RestorePort(int16_t file)
{
    if (file != kCurrentFile)
        platform::UseResFile(file);
}

int16_t GetDefaultResourcePort()
{
    // This is resolved at each lookup, whereas GetCurrentResourcePort returns the number of the
    // file that is current now.
    return kCurrentFile;
}

int16_t GetSystemResourcePort()
{
    return kSystemFile;
}

int16_t GetModuleResourcePort()
{
    return GetResourceRefNum();
}

int16_t GetProcessResourcePort()
{
    return GetResourceRefNum();
}

int16_t GetCurrentResourcePort()
{
    return platform::CurResFile();
}

} // namespace Teskar
