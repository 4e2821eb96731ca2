#include "merge/PTempFloatMap.h"

#include "foundation/CException.h"
#include "host/HostFiles.h"
#include "host/HostProtocol.h"
#include "pixels/CMemoryPixmap.h"
#include "platform/files/Files.h"
#include "platform/files/Forks.h"

#include <algorithm>
#include <utility>

using Teskar::CDirectory;
using Teskar::CFile;
using Teskar::CLiteralName;
using Teskar::CMemoryPixmap;
using Teskar::RSThrow;

namespace Project {

namespace {

constexpr const char* kNameTemplate = "TamrishHDRtmpXXXXXX";
constexpr uint32_t kFileType = 'PBM+';
/// The number of pixels to interleave and write at a time
constexpr int64_t kPixelsAtOnce = 64 * 1024;

CFile CreateFile()
{
    return CFile::CreateUnderFreeName([] {
        const std::string path = GetTempFilePath(kNameTemplate) + ".pfm";
        const size_t slash = path.rfind('/');
        platform::FSRef folder;
        RSThrow(platform::FSPathMakeRef(path.substr(0, slash + 1), &folder));
        return CFile::CreateNew(
            CDirectory(folder), CLiteralName(path.substr(slash + 1)), platform::kPrivateFile);
    });
}

void Interleave(const float* __restrict red, const float* __restrict green, const float* __restrict blue,
    int64_t count, float* __restrict rgb)
{
    for (int64_t i = 0; i < count; ++i) {
        rgb[3 * i] = red[i];
        rgb[3 * i + 1] = green[i];
        rgb[3 * i + 2] = blue[i];
    }
}

} // namespace

PTempFloatMap::PTempFloatMap()
    : fFile(CreateFile())
{
}

PTempFloatMap::PTempFloatMap(int32_t width, int32_t height)
    : PTempFloatMap()
{
    RSThrow(platform::FSOpenFork(fFile.Ref(), platform::FSGetDataForkName(), platform::fsRdWrPerm, &fFork));
    const std::string header = "PF\n" + std::to_string(width) + ' ' + std::to_string(height) + "\n-1.0\n";
    Write(header.data(), header.size());
}

PTempFloatMap::~PTempFloatMap()
{
    if (fFork >= 0)
        platform::FSCloseFork(fFork);
    if (!fIsHandedOver)
        platform::FSDeleteObject(fFile.Ref());
}

void PTempFloatMap::Write(const void* bytes, size_t count)
{
    RSThrow(platform::FSWriteFork(fFork, count, bytes));
}

void PTempFloatMap::Append(const CMemoryPixmap& rows, int32_t colorPlanes)
{
    const float* planes[3];
    for (int32_t c = 0; c < 3; ++c)
        planes[c] = rows.Plane<float>(std::min(c, colorPlanes - 1));
    const int64_t area = rows.Area();
    fPixels.resize(size_t(std::min(area, kPixelsAtOnce)) * 3);
    for (int64_t done = 0; done < area; done += kPixelsAtOnce) {
        const int64_t count = std::min(area - done, kPixelsAtOnce);
        Interleave(planes[0] + done, planes[1] + done, planes[2] + done, count, fPixels.data());
        Write(fPixels.data(), size_t(count) * 3 * sizeof(float));
    }
}

void PTempFloatMap::Finish()
{
    RSThrow(platform::FSCloseFork(std::exchange(fFork, int16_t(-1))));
    fFile.SetSignatures(kFileType, host::kSignature);
}

} // namespace Project
