#pragma once

#include "host/HostProtocol.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace editor {

struct Value;

struct UnitFloat {
    uint32_t unit;
    double number;
    bool operator==(const UnitFloat&) const = default;
};
struct Enumerated {
    uint32_t type;
    uint32_t value;
    bool operator==(const Enumerated&) const = default;
};
struct ClassName {
    uint32_t name;
    bool isGlobal;
    bool operator==(const ClassName&) const = default;
};
/// A file, identified by the raw bytes of its path.
struct Alias {
    std::string path;
};
using Integers = std::vector<int32_t>;
using Data = std::vector<char>;

} // namespace editor

/// Values by key, in the order in which the keys were added.
struct host::Descriptor {
    struct Entry;

    std::vector<Entry> entries;

    const editor::Value* Find(uint32_t key) const;
    void Put(uint32_t key, editor::Value value);
};

struct host::List {
    std::vector<editor::Value> values;
};

namespace editor {

struct Object {
    uint32_t name;
    bool isGlobal;
    host::Descriptor values;
};

struct Value {
    std::variant<int32_t, double, UnitFloat, std::string, bool, host::List, Object, Enumerated, ClassName,
        Alias, Integers, Data>
        held;
};

/// The plug-in's access to descriptors and lists. Those that it creates or receives exist until it frees
/// them, or until the run ends.
extern const host::DescriptorSuite kDescriptorSuite;
extern const host::ListSuite kListSuite;

void FreeLeftDescriptors();

/// Converts a descriptor to bytes, which can be stored in a handle.
std::string Flatten(const host::Descriptor& descriptor);
/// Returns false if the bytes aren't a descriptor.
bool Unflatten(std::string_view bytes, host::Descriptor& descriptor);

} // namespace editor

struct host::Descriptor::Entry {
    uint32_t key;
    editor::Value value;
};
