#include "foundation/files/CFileSaver.h"

#include "foundation/CException.h"

#include <random>

namespace Teskar {

namespace {

constexpr int kMostTries = 100;

/// A new file beside the one that is to be replaced, under a name that nobody can foresee.
CFile CreateSibling(const CDirectory& directory)
{
    std::random_device random;
    for (int tries = 1;; ++tries) {
        try {
            return CFile::CreateNew(
                directory, CLiteralName(".saving-" + std::to_string(random())), platform::kPublicFile);
        } catch (const CSystemError& error) {
            if (error.Code() != platform::dupFNErr || tries == kMostTries)
                throw;
        }
    }
}

} // namespace

CFileSaver::CFileSaver(const CDirectory& directory, CLiteralName name)
    : fName(name.bytes)
    , fFile(CreateSibling(directory))
    , fPort(fFile, EFileAccess::ReadWrite)
{
}

CFileSaver::~CFileSaver()
{
    fPort.Close();
    if (!fIsFinished)
        platform::FSDeleteObject(fFile.Ref());
}

CFile CFileSaver::Finish()
{
    fPort.Flush();
    fPort.Close();
    platform::FSRef replaced;
    RSThrow(platform::FSReplaceObject(fFile.Ref(), fName, &replaced));
    fIsFinished = true;
    return CFile(replaced);
}

} // namespace Teskar
