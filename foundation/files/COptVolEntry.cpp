/*
 * Keeps a folder and a name separately, so that an entry can be described before it exists.
 * Questions about its kind are answered from the joined path.
 */
#include "foundation/files/COptVolEntry.h"

#include "foundation/files/Paths.h"

namespace Teskar {

COptVolEntry::COptVolEntry(const CVolEntry& entry)
{
    if (entry.IsValid()) {
        fDirectory = entry.Parent();
        fName = entry.Name();
    }
}

COptVolEntry::COptVolEntry(const CString& path)
{
    // A failed lookup may have set one of the two fields, so both are reset.
    if (!PathToDirectoryAndName(path, fDirectory, fName, EMissing::Fails))
        *this = {};
}

bool COptVolEntry::IsFile() const
{
    return !Exists() || PathIsFile(Path());
}

bool COptVolEntry::IsDirectory() const
{
    return !Exists() || PathIsDirectory(Path());
}

CString COptVolEntry::Path() const
{
    CString path = fDirectory.Path();
    // A root's path already ends with a slash: "/" and "a" give "/a".
    if (path.NotEmpty() && !path.View().ends_with('/'))
        path.Append(U'/');
    return path.Append(fName);
}

CString COptVolEntry::NameBase() const
{
    // "a.tar.gz" gives "a.tar". Without a dot the result is empty, unlike CVolEntry::NameBase,
    // which returns the whole name.
    const size_t dot = fName.View().rfind('.');
    return dot == std::string_view::npos ? CString() : CString().AssignUTF8(fName.View().substr(0, dot));
}

CString COptVolEntry::NameExtension() const
{
    const size_t dot = fName.View().rfind('.');
    return dot == std::string_view::npos || dot == 0 ? CString()
                                                     : CString().AssignUTF8(fName.View().substr(dot + 1));
}

} // namespace Teskar
