#include "foundation/files/CFileSaver.h"

#include "foundation/CException.h"

#include <algorithm>
#include <random>

namespace Teskar {

namespace {

CDirectory FolderOf(const platform::FSRef& file)
{
    return CDirectory(platform::FSRef{ file.path.substr(0, std::max<size_t>(file.path.rfind('/'), 1)) });
}

/// Creates a file next to the one to be replaced, with an unpredictable name.
CFile CreateSibling(const platform::FSRef& target)
{
    const CDirectory directory = FolderOf(target);
    // The old file's permissions are copied at the end; until then, nobody else can read the new one.
    const bool isOld = platform::FSGetCatalogInfo(target, nullptr) == platform::noErr;
    std::random_device random;
    return CFile::CreateUnderFreeName([&] {
        return CFile::CreateNew(directory, CLiteralName(".saving-" + std::to_string(random())),
            isOld ? platform::kPrivateFile : platform::kPublicFile);
    });
}

platform::FSRef TargetOf(const CDirectory& directory, CLiteralName name)
{
    platform::FSRef target;
    RSThrow(platform::FSMakeTargetRef(directory.Ref(), name.bytes, &target));
    return target;
}

} // namespace

CFileSaver::CFileSaver(const CDirectory& directory, CLiteralName name)
    : fTarget(TargetOf(directory, name))
    , fFile(CreateSibling(fTarget))
    , fPort(fFile, EFileAccess::ReadWrite)
{
}

CFileSaver::~CFileSaver()
{
    fPort.Close();
    if (!fIsFinished)
        platform::FSDeleteObject(fFile.Ref());
}

void CFileSaver::TakePermissions(const CFile& other)
{
    RSThrow(platform::FSCopyPermissions(other.Ref(), fFile.Ref()));
}

CFile CFileSaver::Finish()
{
    fPort.Flush();
    fPort.Close();
    platform::FSRef replaced;
    RSThrow(platform::FSReplaceObject(fFile.Ref(), fTarget.name(), &replaced));
    fIsFinished = true;
    return CFile(replaced);
}

} // namespace Teskar
