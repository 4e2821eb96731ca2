#pragma once

#include "foundation/files/CFile.h"
#include "foundation/files/CFilePort.h"

#include <string>

namespace Teskar {

/// Writes a file that takes the place of an old one only when all of it is on the disk. Until then, and
/// after any failure, the old one stays as it was.
class CFileSaver {
public:
    /// Follows links to the file that they name, and refuses one that the user may not write.
    CFileSaver(const CDirectory& directory, CLiteralName name);
    CFileSaver(const CFileSaver&) = delete;
    CFileSaver& operator=(const CFileSaver&) = delete;
    /// Removes what was written unless it was finished.
    ~CFileSaver();

    CFilePort& Port() { return fPort; }
    /// Makes the new file as accessible as another one. An old file that it replaces still goes before that.
    void TakePermissions(const CFile& other);
    CFile Finish();

private:
    platform::FSRef fTarget;
    CFile fFile;
    CFilePort fPort;
    bool fIsFinished = false;
};

} // namespace Teskar
