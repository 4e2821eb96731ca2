/*
 * Defines the status codes that the platform's functions return: 0 for success and negative
 * numbers for failures. The constants have the 32-bit type, but each of them also fits into the 16
 * bits of `OSErr`, the lowest being -5551. Functions that narrow a status, such as those in
 * `Memory.cpp`, therefore keep its value; a new constant should stay above -32769.
 */
#pragma once

#include <cstdint>

namespace platform {

using OSErr = int16_t;
using OSStatus = int32_t;

constexpr OSStatus noErr = 0;
constexpr OSStatus dskFulErr = -34;
constexpr OSStatus nsvErr = -35;
constexpr OSStatus ioErr = -36;
constexpr OSStatus bdNamErr = -37;
constexpr OSStatus fnOpnErr = -38;
constexpr OSStatus eofErr = -39;
constexpr OSStatus posErr = -40;
constexpr OSStatus tmfoErr = -42;
constexpr OSStatus fnfErr = -43;
constexpr OSStatus wPrErr = -44;
constexpr OSStatus fBsyErr = -47;
constexpr OSStatus dupFNErr = -48;
constexpr OSStatus paramErr = -50;
constexpr OSStatus rfNumErr = -51;
constexpr OSStatus wrPermErr = -61;
constexpr OSStatus memFullErr = -108;
constexpr OSStatus memWZErr = -111;
constexpr OSStatus dirNFErr = -120;
constexpr OSStatus resNotFound = -192;
constexpr OSStatus resFNotFound = -193;
constexpr OSStatus notAFileErr = -1302;
constexpr OSStatus errFSNotAFolder = -1407;
constexpr OSStatus errFSNameTooLong = -1410;
constexpr OSStatus errFSNoMoreItems = -1417;
constexpr OSStatus errFSRefsDifferent = -1420;
constexpr OSStatus afpAccessDenied = -5000;
constexpr OSStatus gestaltUndefSelectorErr = -5551;

/// Converts an `errno` value.
OSStatus StatusForErrno(int error);

} // namespace platform
