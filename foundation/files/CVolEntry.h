#pragma once

#include "foundation/text/CString.h"
#include "platform/files/Files.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace Teskar {

class CDirectory;

/// A name exactly as it comes from the file system or the user.
struct CLiteralName {
    explicit CLiteralName(std::string_view name)
        : bytes(name)
    {
    }

    std::string_view bytes;
};

/// The name of an object in a folder. Character literals are names from the code, which can be keys of
/// localised texts.
struct CEntryName {
    CEntryName(CLiteralName name)
        : bytes(name.bytes)
    {
    }
    CEntryName(const char* name)
        : bytes(Localized(CString().AssignUTF8(name)))
    {
    }

    std::string bytes;
};

/// A file or folder on a volume. Nothing is cached: every call queries the file system, and returns false, 0
/// or an empty text if the object no longer exists. Constructing one from a path or name throws if there is
/// no such object.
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
    /// The parts of the name before and after the last dot, unless the name starts with it.
    CString NameBase() const;
    CString NameExtension() const;
    /// Up to four characters, with the first in the highest byte.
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

    /// Deletes the entry, and everything in it if it is a folder. Links aren't followed.
    virtual void Delete();
    /// Deletes a single object; folders must be empty.
    void UnsafeDelete();

protected:
    platform::FSRef fRef;
};

/// The file system's information about an entry. If it no longer exists, it counts as invisible and
/// everything else is 0.
struct CVolEntryInfo {
    CVolEntryInfo() = default;
    explicit CVolEntryInfo(const CVolEntry& entry);

    // In the same format as the entry's times
    uint64_t created = 0;
    uint64_t modified = 0;
    uint64_t accessed = 0;
    bool isDirectory = false;
    bool isLocked = false;
    bool isInvisible = true;
    // Only for files
    uint64_t size = 0;
    uint32_t type = 0;
    uint32_t creator = 0;
};

} // namespace Teskar
