#pragma once

#include "foundation/files/CDirectory.h"

namespace Teskar {

/// A name in a folder that may or may not exist.
class COptVolEntry {
public:
    COptVolEntry() = default;
    explicit COptVolEntry(const CVolEntry& entry);
    explicit COptVolEntry(const CString& path);
    COptVolEntry(const CDirectory& directory, const CString& name)
        : fDirectory(directory)
        , fName(name)
    {
    }

    bool Exists() const { return EntryExists(fDirectory, CLiteralName(fName.View())); }
    // If it doesn't exist, it could become either.
    bool IsFile() const;
    bool IsDirectory() const;

    const CDirectory& Directory() const { return fDirectory; }
    const CString& Name() const { return fName; }
    CString Path() const;
    /// Both are empty if the name has no extension.
    CString NameBase() const;
    CString NameExtension() const;

private:
    CDirectory fDirectory;
    CString fName;
};

} // namespace Teskar
