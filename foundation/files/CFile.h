#pragma once

#include "foundation/files/CDirectory.h"
#include "foundation/files/CVolEntry.h"

#include <functional>

namespace Teskar {

class CFile : public CVolEntry {
public:
    CFile() = default;
    explicit CFile(const platform::FSRef& ref)
        : CVolEntry(ref)
    {
    }
    explicit CFile(const CString& path);
    CFile(const CDirectory& directory, const CEntryName& name, EMissing missing);

    /// Creates a new file, and throws if the name already exists.
    static CFile CreateNew(const CDirectory& directory, CLiteralName name, uint32_t permissions);
    /// Calls `create` until it finds a name that isn't taken.
    static CFile CreateUnderFreeName(const std::function<CFile()>& create);

    bool IsValid() const override;
    bool IsFile() const override { return true; }
    bool IsDirectory() const override { return false; }

    // Four-character codes for the type of file and the program it belongs to. They are lost on file systems
    // that don't support them.
    void GetSignatures(uint32_t& type, uint32_t& creator) const;
    void SetSignatures(uint32_t type, uint32_t creator);
    uint32_t GetType() const;
    void SetType(uint32_t type);
    uint32_t GetCreator() const;
    void SetCreator(uint32_t creator);
};

} // namespace Teskar
