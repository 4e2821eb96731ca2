#include "foundation/CContainer.h"
#include "foundation/CException.h"
#include "foundation/files/CFilePort.h"
#include "foundation/files/CFileSaver.h"
#include "foundation/files/Paths.h"

#include <string>

namespace Teskar {

namespace {

constexpr int kMaximumDuplicateNames = 100;

/// Links to files are replaced with copies. Others remain links, since they can lead outside what is being
/// copied.
bool StaysLink(const CVolEntry& entry)
{
    return platform::FSIsLink(entry.Ref()) && !entry.IsFile();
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

/// The new link is renamed once it exists, so that the old one isn't lost.
CVolEntry CopyLink(const CVolEntry& link, const CDirectory& into, CLiteralName name)
{
    platform::FSRef made;
    platform::OSErr status = platform::dupFNErr;
    for (int number = 0; status == platform::dupFNErr && number < kMaximumDuplicateNames; ++number)
        status = platform::FSCopyLink(link.Ref(), into.Ref(), ".copying-" + std::to_string(number), &made);
    RSThrow(status);
    platform::FSRef copy;
    status = platform::FSReplaceObject(made, name.bytes, &copy);
    if (status != platform::noErr)
        platform::FSDeleteObject(made);
    RSThrow(status);
    return CVolEntry(copy);
}

CFile CopyFile(const CFile& file, const CDirectory& into, CLiteralName name)
{
    CFileSaver saver(into, name);
    CFileContainer from(file, EFileAccess::Read, EFilePort::Data);
    CFileContainer to(saver.Port());
    Copy(to, from);
    saver.TakePermissions(file);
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
    const bool isLink = StaysLink(source);
    if (source.IsDirectory() && !isLink) {
        CheckIsNotInside(into, source);
        const CDirectory copy(into, name, EMissing::IsCreated);
        CopyDirectoryContents(CDirectory(source.Ref()), copy);
        return copy;
    }

    platform::FSRef old;
    if (platform::FSMakeFSRef(into.Ref(), name.bytes, &old) == platform::noErr) {
        if (existing == EExisting::Stays)
            return {};
        const CVolEntry entry(old);
        const bool replacesLink = isLink && platform::FSIsLink(old);
        if (entry.IsDirectory() && !replacesLink)
            throw CSystemError(platform::notAFileErr);
        if (old.path == source.Ref().path || (!isLink && entry.Equals(source)))
            throw CSystemError(platform::paramErr);
    }
    return isLink ? CopyLink(source, into, name) : CopyFile(CFile(source.Ref()), into, name);
}

void CopyDirectoryContents(const CDirectory& from, const CDirectory& into)
{
    if (!from.IsValid() || !into.IsValid() || from.Equals(into))
        return;
    for (const CVolEntry& child : from.GetChildren())
        DuplicateEntry(child, into, EExisting::IsReplaced);
}

} // namespace Teskar
