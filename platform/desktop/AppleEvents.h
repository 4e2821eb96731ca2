#pragma once

#include "platform/files/Files.h"

#include <cstdint>
#include <map>
#include <vector>

namespace platform {

/// A value in an event: a file ('fsrf') or a list of values ('list').
struct AEDesc {
    uint32_t type = 'null';
    FSRef file;
    std::vector<AEDesc> items;
};

/// An order to the application, such as to open documents. It lives in memory only: no other program
/// sends one.
struct AppleEvent {
    uint32_t eventClass = 0;
    uint32_t eventID = 0;
    struct Parameter {
        AEDesc value;
        bool wasRead = false;
    };
    std::map<uint32_t, Parameter> parameters;
};

constexpr OSErr errAECoercionFail = -1700;
constexpr OSErr errAEDescNotFound = -1701;

/// Reads a parameter of a type.
OSErr AEGetParamDesc(AppleEvent& event, uint32_t keyword, uint32_t type, AEDesc* value);
/// The first parameter that nobody read yet; -1701 when there is none.
OSErr AEGetMissedKeyword(const AppleEvent& event, uint32_t* keyword);
/// The file at an index of a list, counted from 1.
OSErr AEGetNthFile(const AEDesc& list, size_t index, FSRef* file);

} // namespace platform
