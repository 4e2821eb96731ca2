#pragma once

#include "foundation/files/CDirectory.h"

namespace Teskar {

/// A place in a folder where there may or may not be an object.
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
    // What doesn't exist can still become either.
    bool IsFile() const;
    bool IsDirectory() const;

    const CDirectory& Directory() const { return fDirectory; }
    const CString& Name() const { return fName; }
    CString Path() const;
    /// Both are empty for a name without an extension.
    CString NameBase() const;
    CString NameExtension() const;

private:
    CDirectory fDirectory;
    CString fName;
};

} // namespace Teskar
