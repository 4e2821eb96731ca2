#pragma once

#include "foundation/SystemQueries.h"

namespace Teskar {

// Properties of the file system. Only the first one is true here: paths are in UTF-8.

template <uint32_t bit> bool FileSystemFlag()
{
    return GestaltFlag('fs  ', bit);
}

inline constexpr auto FSUsesPOSIXPathsForConversion = FileSystemFlag<14>;
inline constexpr auto MustUseFCBAccessors = FileSystemFlag<13>;
inline constexpr auto HasHFSPlusAPIs = FileSystemFlag<12>;
inline constexpr auto FSIncompatibleDFA82 = FileSystemFlag<10>;
inline constexpr auto FSSupportsHFSPlusVols = FileSystemFlag<9>;
inline constexpr auto FSNoMFSVols = FileSystemFlag<8>;
inline constexpr auto DTMgrSupportsFSM = FileSystemFlag<7>;
inline constexpr auto HasExtendedDiskInit = FileSystemFlag<6>;
inline constexpr auto FSSupports2TBVols = FileSystemFlag<5>;
inline constexpr auto FSSupports4GBVols = FileSystemFlag<4>;
inline constexpr auto FSMDoesDynamicLoad = FileSystemFlag<3>;
inline constexpr auto HasFileSystemManager = FileSystemFlag<2>;
inline constexpr auto HasFSSpecCalls = FileSystemFlag<1>;
inline constexpr auto FullExtFSDispatching = FileSystemFlag<0>;

} // namespace Teskar
