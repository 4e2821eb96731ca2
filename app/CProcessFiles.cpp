/*
 * Finds the module's files and folders and stores preferences as whole files. The lookups start
 * from the bundle that contains this code or from the main bundle, which differ when the module
 * runs inside a host. They report no errors: a path that can't be resolved leaves the caller's
 * object unchanged. Loading and saving turn exceptions into a false result.
 */
#include "app/CProcess.h"

#include "app/CApplication.h"
#include "foundation/CContainer.h"
#include "foundation/CException.h"
#include "foundation/files/CFilePort.h"
#include "foundation/files/CFileSaver.h"
#include "platform/files/Bundle.h"

#include <memory>

namespace Teskar {

namespace {

// A longer file is refused before any memory is allocated for it, and loading then returns false.
constexpr uint64_t kMaximumPreferencesBytes = UINT32_MAX;
constexpr uint32_t kLevelsToBundle = 2;

struct Releaser {
    void operator()(platform::CFBundle* bundle) const { bundle->release(); }
};
using OwnedBundle = std::unique_ptr<platform::CFBundle, Releaser>;

/// The bundle that contains this code.
OwnedBundle ModuleBundle()
{
    // Its address is what counts, not its value: it lies in this module's image and so identifies
    // the module.
    static const char here = 0;
    return OwnedBundle(platform::CFBundleCreateForCode(&here));
}

template <typename Entry> void FindEntry(const std::string& path, Entry& entry)
{
    platform::FSRef ref;
    if (platform::FSPathMakeRef(path, &ref) == 0)
        entry = Entry(ref);
}

} // namespace

void CProcess::GetExecutableFile(CFile& file)
{
    if (const OwnedBundle bundle = ModuleBundle())
        FindEntry(bundle->bundlePath(), file);
}

void CProcess::GetExecutableDirectory(CDirectory& directory)
{
    CFile file;
    GetExecutableFile(file);
    directory = CDirectory(file);
}

void CProcess::GetResourcesFile(CFile& file)
{
    const OwnedBundle bundle = ModuleBundle();
    if (bundle && !bundle->resourcesPath().empty())
        FindEntry(bundle->resourcesPath(), file);
}

void CProcess::GetResourcesDirectory(CDirectory& directory)
{
    FindEntry(platform::CFBundleGetMainBundle()->resourcesPath(), directory);
}

void CProcess::GetPreferencesDirectory(CDirectory& directory)
{
    directory = CDirectory(EDirectory::Preferences);
}

platform::CFBundle* CProcess::GetBundleRef()
{
    // In an application the main bundle is returned without being stored, so the destructor won't
    // release it.
    if (CApplication::Get())
        return platform::CFBundleGetMainBundle();
    // Created once and kept until the process is destroyed. If creation gives null, the next call
    // tries again.
    if (!fBundle) {
        CDirectory directory;
        GetExecutableDirectory(directory);
        fBundle = platform::CFBundleCreate(CDirectory(directory, kLevelsToBundle).Ref().path);
    }
    return fBundle;
}

bool CProcess::SavePrefsData(
    const CString&, const CString&, const CString& fileName, CMemoryContainer& data, bool)
{
    try {
        CDirectory directory;
        GetPreferencesDirectory(directory);
        // LoadPrefsData builds the name in the same way; change both together, or saved data won't
        // be found.
        CFileSaver saver(directory, CLiteralName(Localized(fileName)));
        saver.Port().Write(data.Pointer(), data.GetLength());
        saver.Finish();
        return true;
    } catch (...) {
        return false;
    }
}

bool CProcess::LoadPrefsData(
    const CString&, const CString&, const CString& fileName, CMemoryContainer& data, bool)
{
    try {
        CDirectory directory;
        GetPreferencesDirectory(directory);
        CFilePort port(
            CFile(directory, CLiteralName(Localized(fileName)), EMissing::Fails), EFileAccess::Read);
        const uint64_t length = port.GetLength();
        if (length > kMaximumPreferencesBytes)
            throw CSystemError(platform::memFullErr);
        CMemoryBlock bytes(length);
        port.ReadAt(bytes.Pointer(), length, 0);
        // Replaced only after the whole file has been read. A failure at any point ends with empty
        // data, not with part of a file.
        data.SetLength(0);
        data.Put(bytes.Pointer(), length);
    } catch (...) {
        data.SetLength(0);
    }
    data.SetReadPosition(0);
    // An empty file therefore counts as a failure to load.
    return data.GetLength() != 0;
}

} // namespace Teskar
