#pragma once

#include "foundation/files/CFile.h"
#include "foundation/files/CFilePort.h"

#include <string>

namespace Teskar {

/// Writes a file that only replaces the old one once it is completely on the disk. Until then, and after any
/// error, the old file is unchanged.
class CFileSaver {
public:
    /// Follows links to their target, and throws if the user isn't allowed to write to it.
    CFileSaver(const CDirectory& directory, CLiteralName name);
    CFileSaver(const CFileSaver&) = delete;
    CFileSaver& operator=(const CFileSaver&) = delete;
    /// Removes the new file unless it was finished.
    ~CFileSaver();

    CFilePort& Port() { return fPort; }
    /// Copies another file's permissions. If an old file is replaced, its permissions take precedence.
    void TakePermissions(const CFile& other);
    CFile Finish();

private:
    platform::FSRef fTarget;
    CFile fFile;
    CFilePort fPort;
    bool fIsFinished = false;
};

} // namespace Teskar
