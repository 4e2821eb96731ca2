/*
 * Lets the generic container work on a file by passing each access to a CFilePort, which is either
 * created here or supplied by the caller.
 */
#include "foundation/CContainer.h"
#include "foundation/files/CFilePort.h"

namespace Teskar {

CFileContainer::CFileContainer(const CFile& file, EFileAccess access, EFilePort fork)
    : fOwnPort(std::make_unique<CFilePort>(file, access, fork))
    , fPort(*fOwnPort)
{
    Restart(fPort.GetLength());
}

CFileContainer::CFileContainer(CFilePort& port)
    : fPort(port)
{
    // A port passed in may stand anywhere. It isn't owned, so it must outlive the container.
    fPort.SetReadPosition(0);
    Restart(fPort.GetLength());
}

CFileContainer::~CFileContainer() = default;

CContainer& CFileContainer::Flush()
{
    fPort.Flush();
    return *this;
}

void CFileContainer::AdjustLength(uint64_t length)
{
    fPort.SetLength(length);
}

void CFileContainer::AdjustPosition(uint64_t position)
{
    fPort.SetReadPosition(position);
}

void CFileContainer::Read(void* destination, uint64_t count)
{
    // Uses the container's own position, so moving a shared port doesn't matter.
    fPort.ReadAt(destination, count, GetPosition());
}

void CFileContainer::Write(const void* source, uint64_t count)
{
    fPort.WriteAt(source, count, GetPosition());
}

} // namespace Teskar
