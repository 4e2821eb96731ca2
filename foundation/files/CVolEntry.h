#pragma once

#include "foundation/text/CString.h"
#include "platform/files/Files.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace Teskar {

class CDirectory;

/// A name as the file system or the user gives it.
struct CLiteralName {
    explicit CLiteralName(std::string_view name)
        : bytes(name)
    {
    }

    std::string_view bytes;
};

/// The name of an object in a folder. Plain characters stand for names in the code, which may be keys of
/// localised texts.
struct CEntryName {
    CEntryName(CLiteralName name)
        : bytes(name.bytes)
    {
    }
    CEntryName(const char* name)
        : bytes(Localised(CString().AssignUTF8(name)))
    {
    }

    std::string bytes;
};

/// An object on a volume, file or folder. It caches nothing: every question goes to the file system, and is
/// answered with false, 0 or an empty text when the object is gone. Making one from a path or name throws
/// when there is no such object.
class CVolEntry {
public:
    CVolEntry() = default;
    explicit CVolEntry(const platform::FSRef& ref)
        : fRef(ref)
    {
    }
    explicit CVolEntry(const CString& path);
    CVolEntry(const CDirectory& directory, const CEntryName& name);
    virtual ~CVolEntry() = default;
    CVolEntry(const CVolEntry&) = default;
    CVolEntry& operator=(const CVolEntry&) = default;

    const platform::FSRef& Ref() const { return fRef; }
    bool Equals(const CVolEntry& other) const;

    virtual bool IsValid() const;
    virtual bool IsFile() const;
    virtual bool IsDirectory() const;

    CString Path() const;
    CString Name() const;
    /// The name up to its last full stop, unless it begins with that, and what follows.
    CString NameBase() const;
    CString NameExtension() const;
    /// Up to four characters, the first in the highest byte.
    uint32_t GetExtension() const;
    CString DisplayName() const { return Name(); }
    CString DisplayPath() const;

    /// A volume's root is its own parent.
    CDirectory Parent() const;
    bool GetParent(CDirectory& parent) const;
    uint32_t ParentCount() const;

    // Seconds since 1904 in the upper 48 bits
    uint64_t GetCreateTime() const;
    uint64_t GetModifyTime() const;
    uint64_t GetAccessTime() const;

    /// Shows the entry in the desktop's file manager.
    void Reveal() const;

    /// Removes the entry, a folder with all that is in it. A link is removed itself.
    virtual void Delete();
    /// Removes one thing; a folder must be empty.
    void UnsafeDelete();

protected:
    platform::FSRef fRef;
};

/// What the file system says about an entry. One that is gone counts as invisible, and all else is 0.
struct CVolEntryInfo {
    CVolEntryInfo() = default;
    explicit CVolEntryInfo(const CVolEntry& entry);

    // In the form of the entry's own times
    uint64_t created = 0;
    uint64_t modified = 0;
    uint64_t accessed = 0;
    bool isDirectory = false;
    bool isLocked = false;
    bool isInvisible = true;
    // Of files only
    uint64_t size = 0;
    uint32_t type = 0;
    uint32_t creator = 0;
};

} // namespace Teskar
