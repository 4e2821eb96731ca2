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

    /// A new file that nobody else can have made. Throws when the name is taken.
    static CFile CreateNew(const CDirectory& directory, CLiteralName name, uint32_t permissions);
    /// Lets `create` try one name after another until one is free.
    static CFile CreateUnderFreeName(const std::function<CFile()>& create);

    bool IsValid() const override;
    bool IsFile() const override { return true; }
    bool IsDirectory() const override { return false; }

    // What kind of file it is, and of which program, in four characters each. File systems that can't keep
    // them forget them.
    void GetSignatures(uint32_t& type, uint32_t& creator) const;
    void SetSignatures(uint32_t type, uint32_t creator);
    uint32_t GetType() const;
    void SetType(uint32_t type);
    uint32_t GetCreator() const;
    void SetCreator(uint32_t creator);
};

} // namespace Teskar
