/*
 * Wraps the host's procedure tables so that callers needn't check each procedure before they use
 * it. Every wrapper looks its procedure up at the time of the call; if it is missing, allocations
 * throw, while other wrappers do nothing or return null, 0 or false. The Has methods tell
 * beforehand whether a table is complete enough. Building on these wrappers, the rest answers how
 * the run is scripted, which host is running and which version it has; only that version is
 * cached.
 */
#include "host/CTamrishError.h"
#include "host/CTamrishPlugin.h"

#include <algorithm>
#include <initializer_list>

namespace Teskar {

namespace {

/// The procedure at an index in a table, starting at 1, or null if the table doesn't have it.
template <typename Table, typename Procedure>
Procedure FindProcedure(const Table* table, int number, Procedure Table::*procedure)
{
    // The count is tested before the field is read, because a host with a shorter table may not
    // have allocated memory for the later fields.
    return table && table->count >= number ? table->*procedure : nullptr;
}

// Comparing the count with the number of arguments works only if the arguments are the first
// procedures of the table, without gaps. The count comes first so that fields beyond the end of a
// short table aren't read.
template <typename Table, typename... Procedures> bool HasAll(const Table* table, Procedures... procedures)
{
    return table && table->count >= int(sizeof...(procedures)) && ((table->*procedures != nullptr) && ...);
}

constexpr int32_t kDefaultTileSize = 16384;
// The host's descriptor tables must have at least these counts before CanReadDescriptor and
// CanWriteDescriptor accept them.
constexpr int16_t kReadProcsNeeded = 18;
constexpr int16_t kWriteProcsNeeded = 14;

// How to find the version of one host: the property to read, and the value to assume if it can't
// be read. The second fallback applies to hosts with support for big documents.
struct HostVersionProperty {
    uint32_t signature;
    uint32_t propertyClass;
    uint32_t key;
    uint32_t fallback;
    uint32_t fallbackWithBigDocuments;
    // The property needs to go through PackVersion to be comparable with the fallbacks. Otherwise
    // its value is used as it is.
    bool isPacked;
};

// Signatures must be unique, since HostVersion doesn't stop at a match and a later row would
// replace the result.
constexpr HostVersionProperty kHostVersions[] = {
    { 'Yefm', 'Yefm', 'vers', 65536, 65536, false },
    { 'RoWx', 'RoWx', 'RoWq', 256, 256, false },
    { '5TRV', host::kSignature, host::kVersionProperty, 512, 768, true },
    { host::kSignature, host::kSignature, host::kVersionProperty, 1792, 2048, true },
};
constexpr uint32_t kUnknownVersion = 256;

// Squeezes a version with the major number in the upper 16 bits into one hexadecimal digit for
// each of the lower parts. 0x00070102 becomes 0x700 + 0x10 + 0x2 = 0x712, which compares correctly
// with a fallback such as 1792, or 0x700.
uint32_t PackVersion(uint32_t version)
{
    return ((version >> 8) & 0xFFFF00) + ((version >> 4) & 0xF0) + (version & 0xF);
}

} // namespace

// During the about step the host passes an AboutRecord instead of a filter record. This method and
// the next two take their value from whichever exists, and return null if neither does.
const host::BasicSuite* CTamrishPlugin::GetYHBasic() const
{
    const host::FilterRecord* record = GetPluginInfo();
    return record ? record->basicSuite : fAboutRecord ? fAboutRecord->basicSuite : nullptr;
}

void* CTamrishPlugin::GetYHRef() const
{
    const host::FilterRecord* record = GetPluginInfo();
    return record ? record->pluginReference : fAboutRecord ? fAboutRecord->pluginReference : nullptr;
}

void* CTamrishPlugin::GetPlatformData() const
{
    const host::FilterRecord* record = GetPluginInfo();
    return record ? record->platformData : fAboutRecord ? fAboutRecord->platformData : nullptr;
}

uint32_t CTamrishPlugin::GetHostSignature() const
{
    const host::FilterRecord* record = GetPluginInfo();
    // An AboutRecord has no signature, so there is no second source here. The question marks are
    // escaped because two of them before a quote form a trigraph in older language standards.
    return record ? record->hostSignature : '\?\?\?\?';
}

// Requires the first seven procedures. The eighth, disposeRegular, is optional, and
// DisposeRegularHandle deals with its absence.
bool CTamrishPlugin::HasHandleProcs() const
{
    using Procs = host::HandleProcs;
    return HasAll(GetHandleProcs(), &Procs::newHandle, &Procs::dispose, &Procs::getSize, &Procs::setSize,
        &Procs::lock, &Procs::unlock, &Procs::recoverSpace);
}

// Never returns null: a missing procedure and a failed allocation both end in the memory error.
host::Handle CTamrishPlugin::NewHandle(uint32_t size)
{
    const auto make = FindProcedure(GetHandleProcs(), 1, &host::HandleProcs::newHandle);
    const host::Handle handle = make ? make(size) : nullptr;
    if (!handle)
        throw CTamrishError(host::kMemoryFull);
    return handle;
}

// Null is allowed, so callers can pass on a handle that the host may not have filled in.
void CTamrishPlugin::DisposeHandle(host::Handle handle)
{
    const auto dispose = FindProcedure(GetHandleProcs(), 2, &host::HandleProcs::dispose);
    if (handle && dispose)
        dispose(handle);
}

void CTamrishPlugin::DisposeRegularHandle(host::Handle handle)
{
    const host::HandleProcs* procs = GetHandleProcs();
    // Tables with fewer than eight procedures end before disposeRegular, so that field must not be
    // read, and the ordinary procedure takes over.
    if (!procs || procs->count < 8)
        DisposeHandle(handle);
    else if (handle && procs->disposeRegular)
        procs->disposeRegular(handle);
}

uint32_t CTamrishPlugin::GetHandleSize(host::Handle handle)
{
    const auto getSize = FindProcedure(GetHandleProcs(), 3, &host::HandleProcs::getSize);
    return getSize ? getSize(handle) : 0;
}

// Without the procedure the size silently stays as it was; only a status reported by the host can
// throw.
void CTamrishPlugin::SetHandleSize(host::Handle handle, uint32_t size)
{
    if (const auto setSize = FindProcedure(GetHandleProcs(), 4, &host::HandleProcs::setSize))
        ThrowHostStatus(setSize(handle, size));
}

// Null means that the handle couldn't be locked, so callers must test the result before reading
// any bytes.
char* CTamrishPlugin::LockHandle(host::Handle handle, bool moveHigh)
{
    const auto lock = FindProcedure(GetHandleProcs(), 5, &host::HandleProcs::lock);
    return lock ? lock(handle, moveHigh) : nullptr;
}

void CTamrishPlugin::UnlockHandle(host::Handle handle)
{
    if (const auto unlock = FindProcedure(GetHandleProcs(), 6, &host::HandleProcs::unlock))
        unlock(handle);
}

void CTamrishPlugin::RecoverSpace(uint32_t size)
{
    if (const auto recover = FindProcedure(GetHandleProcs(), 7, &host::HandleProcs::recoverSpace))
        recover(size);
}

bool CTamrishPlugin::HasBufferProcs() const
{
    using Procs = host::BufferProcs;
    return HasAll(
        GetBufferProcs(), &Procs::allocate, &Procs::lock, &Procs::unlock, &Procs::free, &Procs::space);
}

host::Buffer* CTamrishPlugin::AllocateBuffer(uint32_t size)
{
    host::Buffer* buffer = nullptr;
    if (const auto allocate = FindProcedure(GetBufferProcs(), 1, &host::BufferProcs::allocate))
        ThrowHostStatus(allocate(size, &buffer));
    // Catches both a missing procedure and a host that reports success without supplying a buffer.
    if (!buffer)
        throw CTamrishError(host::kMemoryFull);
    return buffer;
}

char* CTamrishPlugin::LockBuffer(host::Buffer* buffer, bool moveHigh)
{
    const auto lock = FindProcedure(GetBufferProcs(), 2, &host::BufferProcs::lock);
    return lock ? lock(buffer, moveHigh) : nullptr;
}

void CTamrishPlugin::UnlockBuffer(host::Buffer* buffer)
{
    if (const auto unlock = FindProcedure(GetBufferProcs(), 3, &host::BufferProcs::unlock))
        unlock(buffer);
}

void CTamrishPlugin::FreeBuffer(host::Buffer* buffer)
{
    const auto free = FindProcedure(GetBufferProcs(), 4, &host::BufferProcs::free);
    if (buffer && free)
        free(buffer);
}

// A result of 0 can also mean that the host doesn't have the procedure.
uint32_t CTamrishPlugin::BufferSpace()
{
    const auto space = FindProcedure(GetBufferProcs(), 5, &host::BufferProcs::space);
    return space ? space() : 0;
}

// Resources are passed as handles, so this table is of use only together with the handle
// procedures.
bool CTamrishPlugin::HasResourceProcs() const
{
    using Procs = host::ResourceProcs;
    return HasHandleProcs()
        && HasAll(GetResourceProcs(), &Procs::countResources, &Procs::get, &Procs::remove, &Procs::add);
}

int32_t CTamrishPlugin::CountResources(uint32_t type)
{
    const auto count = FindProcedure(GetResourceProcs(), 1, &host::ResourceProcs::countResources);
    return count ? count(type) : 0;
}

host::Handle CTamrishPlugin::GetResource(uint32_t type, int16_t index)
{
    const auto get = FindProcedure(GetResourceProcs(), 2, &host::ResourceProcs::get);
    return get ? get(type, index) : nullptr;
}

void CTamrishPlugin::DeleteResource(uint32_t type, int16_t index)
{
    if (const auto remove = FindProcedure(GetResourceProcs(), 3, &host::ResourceProcs::remove))
        remove(type, index);
}

void CTamrishPlugin::AddResource(uint32_t type, host::Handle data)
{
    if (const auto add = FindProcedure(GetResourceProcs(), 4, &host::ResourceProcs::add))
        ThrowHostStatus(add(type, data));
}

bool CTamrishPlugin::HasPropertyProcs() const
{
    return HasHandleProcs()
        && HasAll(GetPropertyProcs(), &host::PropertyProcs::get, &host::PropertyProcs::set);
}

// Sets the value to 0 on failure, so callers may pass an uninitialized variable.
bool CTamrishPlugin::GetSimpleProperty(uint32_t propertyClass, uint32_t key, int32_t index, intptr_t& value)
{
    const auto get = FindProcedure(GetPropertyProcs(), 1, &host::PropertyProcs::get);
    intptr_t read = 0;
    host::Handle handle = nullptr;
    value = 0;
    if (!get || get(propertyClass, key, index, &read, &handle) != 0)
        return false;
    // The host may supply a handle along with the number. Nobody else gets to see it, so it is
    // released here.
    DisposeHandle(handle);
    value = read;
    return true;
}

// On success the caller owns the handle and must dispose of it. It can still be null, if the host
// reports success without setting it, so test both.
bool CTamrishPlugin::GetComplexProperty(
    uint32_t propertyClass, uint32_t key, int32_t index, host::Handle& handle)
{
    const auto get = FindProcedure(GetPropertyProcs(), 1, &host::PropertyProcs::get);
    intptr_t value = 0;
    host::Handle read = nullptr;
    handle = nullptr;
    if (!get || get(propertyClass, key, index, &value, &read) != 0)
        return false;
    handle = read;
    return true;
}

// The host's status is ignored, so callers don't learn whether the property was changed.
void CTamrishPlugin::SetSimpleProperty(uint32_t propertyClass, uint32_t key, int32_t index, intptr_t value)
{
    if (const auto set = FindProcedure(GetPropertyProcs(), 2, &host::PropertyProcs::set))
        set(propertyClass, key, index, value, nullptr);
}

void CTamrishPlugin::SetComplexProperty(
    uint32_t propertyClass, uint32_t key, int32_t index, host::Handle handle)
{
    if (const auto set = FindProcedure(GetPropertyProcs(), 2, &host::PropertyProcs::set))
        set(propertyClass, key, index, 0, handle);
}

// Either the older procedure table or the newer suite will do, but both need the document's
// description to supply the ports.
bool CTamrishPlugin::HasChannelPortProcs()
{
    return GetDocumentInfo() && (GetChannelPortProcs() || GetChannelPortsSuite());
}

// Without scripting parameters the run counts as interactive, so the dialog is shown. IsSilent is
// not the opposite: a play mode that is neither of the two values makes both false.
bool CTamrishPlugin::ShowDialog()
{
    const host::DescriptorParameters* parameters = GetDescriptorParameters();
    return !parameters || parameters->playMode == host::kPlayWithDialog;
}

bool CTamrishPlugin::IsSilent() const
{
    const host::DescriptorParameters* parameters = GetDescriptorParameters();
    return parameters && parameters->playMode == host::kPlaySilent;
}

bool CTamrishPlugin::IsPlaying()
{
    intptr_t value;
    return GetSimpleProperty(host::kSignature, host::kPlayInProgressProperty, 0, value) && value != 0;
}

// Reading needs an existing descriptor. CanWriteDescriptor doesn't ask for one, because the
// plug-in supplies the result itself.
bool CTamrishPlugin::CanReadDescriptor() const
{
    const host::DescriptorParameters* parameters = GetDescriptorParameters();
    return parameters && HasHandleProcs() && parameters->descriptor && parameters->readProcs
        && parameters->readProcs->count >= kReadProcsNeeded;
}

bool CTamrishPlugin::CanWriteDescriptor() const
{
    const host::DescriptorParameters* parameters = GetDescriptorParameters();
    return parameters && HasHandleProcs() && parameters->writeProcs
        && parameters->writeProcs->count >= kWriteProcsNeeded;
}

bool CTamrishPlugin::IsTamrishHost() const
{
    return GetHostSignature() == host::kSignature;
}

bool CTamrishPlugin::IsPondrelHost() const
{
    return GetHostSignature() == 'Wz4k';
}

bool CTamrishPlugin::IsLissomHost() const
{
    // Several signatures count as the same family of hosts.
    const std::initializer_list<uint32_t> signatures{ '5TRV', 'KJW ', 'XoVu', 'GaHy', 'NiQd' };
    return std::find(signatures.begin(), signatures.end(), GetHostSignature()) != signatures.end();
}

bool CTamrishPlugin::IsGarvikHost() const
{
    return GetHostSignature() == 'ZBQ9';
}

bool CTamrishPlugin::IsTollmereHost() const
{
    return GetHostSignature() == 'HUKM';
}

// Works the version out once and keeps it in fHostVersion, where 0 means not yet known. Hosts
// without a row in kHostVersions get kUnknownVersion.
uint32_t CTamrishPlugin::HostVersion()
{
    if (fHostVersion != 0)
        return fHostVersion;
    fHostVersion = kUnknownVersion;
    for (const HostVersionProperty& known : kHostVersions) {
        if (known.signature != GetHostSignature())
            continue;
        intptr_t value;
        // The property failed, so support for big documents serves as a hint to the version. For
        // the host's own signature that gives 2048 with support and 1792 without.
        if (!GetSimpleProperty(known.propertyClass, known.key, 0, value))
            fHostVersion = HasBigDocumentSupport() ? known.fallbackWithBigDocuments : known.fallback;
        else
            fHostVersion = known.isPacked ? PackVersion(uint32_t(value)) : uint32_t(value);
    }
    return fHostVersion;
}

int32_t CTamrishPlugin::GetTamrishHostTileSize()
{
    intptr_t size;
    return GetSimpleProperty(host::kSignature, host::kTileSizeProperty, 0, size) ? int32_t(size)
                                                                                 : kDefaultTileSize;
}

// Must be paired with ResumeWaitCursor, which sets the same property back to 0. No nesting is
// counted on this side.
void CTamrishPlugin::SuspendWaitCursor()
{
    SetSimpleProperty(host::kSignature, host::kWaitCursorProperty, 0, 1);
}

void CTamrishPlugin::ResumeWaitCursor()
{
    SetSimpleProperty(host::kSignature, host::kWaitCursorProperty, 0, 0);
}

} // namespace Teskar
