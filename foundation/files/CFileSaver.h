#pragma once

#include "foundation/files/CFile.h"
#include "foundation/files/CFilePort.h"

#include <string>

namespace Teskar {

/// Writes a file that takes the place of an old one only when all of it is on the disk. Until then, and
/// after any failure, the old one stays as it was.
class CFileSaver {
public:
    CFileSaver(const CDirectory& directory, CLiteralName name);
    CFileSaver(const CFileSaver&) = delete;
    CFileSaver& operator=(const CFileSaver&) = delete;
    /// Removes what was written unless it was finished.
    ~CFileSaver();

    CFilePort& Port() { return fPort; }
    CFile Finish();

private:
    std::string fName;
    CFile fFile;
    CFilePort fPort;
    bool fIsFinished = false;
};

} // namespace Teskar
