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

/// A command for the application, such as to open documents. It only exists in memory; other programs can't
/// send one.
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

/// Reads a parameter, which must have the given type.
OSErr AEGetParamDesc(AppleEvent& event, uint32_t keyword, uint32_t type, AEDesc* value);
/// Finds the first parameter that hasn't been read yet. Returns -1701 if there is none.
OSErr AEGetMissedKeyword(const AppleEvent& event, uint32_t* keyword);
/// Gets a file from a list. Indexes start at 1.
OSErr AEGetNthFile(const AEDesc& list, size_t index, FSRef* file);

} // namespace platform
