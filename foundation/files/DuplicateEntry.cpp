#include "foundation/CContainer.h"
#include "foundation/CException.h"
#include "foundation/files/CFilePort.h"
#include "foundation/files/CFileSaver.h"
#include "foundation/files/Paths.h"

namespace Teskar {

namespace {

bool IsLink(const CVolEntry& entry)
{
    return IsAlias(CFile(entry.Ref()));
}

void CheckIsNotInside(CDirectory directory, const CVolEntry& entry)
{
    if (CVolEntry target; ResolveAlias(CFile(directory.Ref()), target))
        directory = CDirectory(target.Ref());
    do {
        if (directory.Equals(entry))
            throw CSystemError(platform::paramErr);
    } while (directory.GetParent(directory));
}

CVolEntry CopyLink(const CVolEntry& link, const CDirectory& into, CLiteralName name, const CVolEntry& old)
{
    if (old.IsValid())
        CFile(old.Ref()).UnsafeDelete();
    platform::FSRef copy;
    RSThrow(platform::FSCopyLink(link.Ref(), into.Ref(), name.bytes, &copy));
    return CVolEntry(copy);
}

CFile CopyFile(const CFile& file, const CDirectory& into, CLiteralName name)
{
    CFileSaver saver(into, name);
    CFileContainer from(file, EFileAccess::Read, EFilePort::Data);
    CFileContainer to(saver.Port());
    Copy(to, from);
    CFile copy = saver.Finish();
    uint32_t type;
    uint32_t creator;
    file.GetSignatures(type, creator);
    copy.SetSignatures(type, creator);
    return copy;
}

} // namespace

CVolEntry DuplicateEntry(
    const CVolEntry& source, const CDirectory& into, EExisting existing, const CString& newName)
{
    const CLiteralName name(newName.IsEmpty() ? source.Ref().name() : newName.View());
    const bool isLink = IsLink(source);
    if (source.IsDirectory() && !isLink) {
        CheckIsNotInside(into, source);
        const CDirectory copy(into, name, EMissing::IsCreated);
        CopyDirectoryContents(CDirectory(source.Ref()), copy);
        return copy;
    }

    platform::FSRef ref;
    const CVolEntry old = platform::FSMakeFSRef(into.Ref(), name.bytes, &ref) == platform::noErr
        ? CVolEntry(ref)
        : CVolEntry();
    if (old.IsDirectory())
        throw CSystemError(kNotAFile);
    if (old.IsValid() && existing == EExisting::Stays)
        return {};
    if (old.IsValid() && old.Equals(source))
        throw CSystemError(platform::paramErr);
    return isLink ? CopyLink(source, into, name, old) : CopyFile(CFile(source.Ref()), into, name);
}

void CopyDirectoryContents(const CDirectory& from, const CDirectory& into)
{
    if (!from.IsValid() || !into.IsValid() || from.Equals(into))
        return;
    for (const CVolEntry& child : from.GetChildren())
        DuplicateEntry(child, into, EExisting::IsReplaced);
}

} // namespace Teskar
