/*
 * Opens and creates files and reads or changes their type and creator codes. Constructors that
 * take a path or a name check that the entry is a file, while CreateNew insists on making a new
 * one. The setters for a single code read the other one first and write both through
 * SetSignatures.
 */
#include "foundation/files/CFile.h"

#include "foundation/CException.h"

namespace Teskar {

namespace {

constexpr int kMaximumNewNames = 100;

platform::FSCatalogInfo CatalogInfoOf(const platform::FSRef& ref)
{
    platform::FSCatalogInfo info;
    RSThrow(platform::FSGetCatalogInfo(ref, &info));
    return info;
}

void CheckIsFile(const CFile& file)
{
    if (!file.IsValid())
        throw CSystemError(platform::notAFileErr);
}

} // namespace

CFile::CFile(const CString& path)
    : CVolEntry(path)
{
    CheckIsFile(*this);
}

CFile::CFile(const CDirectory& directory, const CEntryName& name, EMissing missing)
{
    if (platform::OSErr status = platform::FSMakeFSRef(directory.Ref(), name.bytes, &fRef)) {
        if (missing == EMissing::IsCreated)
            status = platform::FSCreateFile(directory.Ref(), name.bytes, &fRef);
        RSThrow(status);
    }
    CheckIsFile(*this);
}

CFile CFile::CreateNew(const CDirectory& directory, CLiteralName name, uint32_t permissions)
{
    CFile file;
    // There is no lookup first, so an existing file causes an error instead of being opened.
    RSThrow(platform::FSCreateFile(directory.Ref(), name.bytes, &file.fRef, permissions));
    return file;
}

CFile CFile::CreateUnderFreeName(const std::function<CFile()>& create)
{
    for (int tries = 1;; ++tries) {
        try {
            return create();
        } catch (const CSystemError& error) {
            // Only a name that is taken leads to another try, so `create` should choose a
            // different name each time. Other errors, and the hundredth clash, are passed on.
            if (error.Code() != platform::dupFNErr || tries == kMaximumNewNames)
                throw;
        }
    }
}

bool CFile::IsValid() const
{
    // The base class makes the actual check; this class's own IsFile is constantly true.
    return CVolEntry::IsFile();
}

void CFile::GetSignatures(uint32_t& type, uint32_t& creator) const
{
    const platform::FSCatalogInfo info = CatalogInfoOf(fRef);
    type = info.fileType;
    creator = info.fileCreator;
}

void CFile::SetSignatures(uint32_t type, uint32_t creator)
{
    // Starts from the current information so that the other fields are written back as they were
    // read.
    platform::FSCatalogInfo info = CatalogInfoOf(fRef);
    info.fileType = type;
    info.fileCreator = creator;
    RSThrow(platform::FSSetCatalogInfo(fRef, info));
}

uint32_t CFile::GetType() const
{
    return CatalogInfoOf(fRef).fileType;
}

void CFile::SetType(uint32_t type)
{
    SetSignatures(type, GetCreator());
}

uint32_t CFile::GetCreator() const
{
    return CatalogInfoOf(fRef).fileCreator;
}

void CFile::SetCreator(uint32_t creator)
{
    SetSignatures(GetType(), creator);
}

} // namespace Teskar
