/*
 * Implements the two tables of functions through which a plug-in builds and reads descriptors,
 * whose values have keys, and lists, whose values have indexes. Give places each object that the
 * plug-in makes or is handed in Held, which owns it until Free or FreeLeftDescriptors; the plug-in
 * only has its address. Values go in through Put or Append, and With checks their type when they
 * are read. Nested lists and objects are copied both ways, so changing one never changes another.
 */
#include "editor/Descriptors.h"

#include "editor/HostMemory.h"

#include <algorithm>
#include <cstring>
#include <memory>
#include <new>
#include <unordered_map>

using host::List;
using host::Status;

using Descriptor = host::Descriptor;

const editor::Value* host::Descriptor::Find(uint32_t key) const
{
    const auto found = std::ranges::find(entries, key, &Entry::key);
    return found != entries.end() ? &found->value : nullptr;
}

// Replaces the value of an existing key where it stands, so that the key isn't added twice and the
// indexes that getKey uses don't shift. The const_cast is allowed because this method, and so its
// entries, aren't const.
void host::Descriptor::Put(uint32_t key, editor::Value value)
{
    if (auto* const old = const_cast<editor::Value*>(Find(key)))
        *old = std::move(value);
    else
        entries.push_back({ key, std::move(value) });
}

namespace editor {

namespace {

/// In the order of the alternatives in `Value::held`.
constexpr uint32_t kTypes[]
    = { 'intg', 'flot', 'unit', 'text', 'bool', 'list', 'objt', 'enum', 'clss', 'alis', 'ints', 'data' };

/// The objects that the plug-in currently holds.
template <class Kind> std::unordered_map<Kind*, std::unique_ptr<Kind>>& Held()
{
    // Each Kind has a map of its own. The keys are the addresses of the objects, so a pointer from
    // the plug-in can be looked up without being dereferenced.
    static std::unordered_map<Kind*, std::unique_ptr<Kind>> held;
    return held;
}

/// Runs a procedure for the plug-in, which must get a status instead of an exception.
template <class Procedure> Status AnswerHost(Procedure procedure)
{
    try {
        return procedure();
    } catch (const std::bad_alloc&) {
        return host::kMemoryFull;
    }
}

template <class Kind> Status Give(Kind value, Kind** out)
{
    return AnswerHost([&]() -> Status {
        auto made = std::make_unique<Kind>(std::move(value));
        *out = made.get();
        Held<Kind>().emplace(made.get(), std::move(made));
        return host::kSuccess;
    });
}

template <class Kind> Status Make(Kind** out)
{
    return Give(Kind(), out);
}

template <class Kind> Status Free(Kind* held)
{
    // erase returns how many entries it removed, so null or an address that isn't held gives
    // kBadParameter.
    return Held<Kind>().erase(held) ? host::kSuccess : host::kBadParameter;
}

Status Put(Descriptor* into, uint32_t key, Value value)
{
    if (!into)
        return host::kBadParameter;
    return AnswerHost([&]() -> Status {
        into->Put(key, std::move(value));
        return host::kSuccess;
    });
}

Status Append(List* into, Value value)
{
    if (!into)
        return host::kBadParameter;
    return AnswerHost([&]() -> Status {
        into->values.push_back(std::move(value));
        return host::kSuccess;
    });
}

// This overload and the next give the templates below one way to look into either container. A
// null container looks like one without the value.
const Value* At(const Descriptor* from, uint32_t key)
{
    return from ? from->Find(key) : nullptr;
}

const Value* At(const List* from, uint32_t index)
{
    return from && index < from->values.size() ? &from->values[index] : nullptr;
}

/// Finds the value for a key or index, and passes it to `take` if it has the right type.
template <class Type, class Container, class Take> Status With(Container* from, uint32_t place, Take take)
{
    // A missing value and one of another type get different statuses. Nothing is converted: an
    // integer can't be read with getFloat. `take` runs only if the type fits, so on these two
    // errors the plug-in's variables stay untouched.
    const Value* const value = At(from, place);
    if (!value)
        return host::kMissingKey;
    const Type* const held = std::get_if<Type>(&value->held);
    return held ? take(*held) : Status(host::kWrongType);
}

template <class Type, class Container, class Out> Status Get(Container* from, uint32_t place, Out* out)
{
    // Out can differ from Type: a bool arrives as a uint8_t of 0 or 1.
    return With<Type>(from, place, [=](const Type& held) -> Status {
        *out = held;
        return host::kSuccess;
    });
}

template <class Container> Status GetType(Container* from, uint32_t place, uint32_t* type)
{
    // The type follows from the alternative alone, so global objects and classes look like the
    // others here.
    const Value* const value = At(from, place);
    if (!value)
        return host::kMissingKey;
    *type = kTypes[value->held.index()];
    return host::kSuccess;
}

template <class Container>
Status GetUnitFloat(Container* from, uint32_t place, uint32_t* unit, double* number)
{
    return With<UnitFloat>(from, place, [=](const UnitFloat& held) -> Status {
        *unit = held.unit;
        *number = held.number;
        return host::kSuccess;
    });
}

template <class Type, class Container, class Length>
Status GetLength(Container* from, uint32_t place, Length* length)
{
    return With<Type>(from, place, [=](const Type& held) -> Status {
        *length = Length(held.size());
        return host::kSuccess;
    });
}

template <class Container> Status GetString(Container* from, uint32_t place, char* text, uint32_t maximum)
{
    // For "abc", getStringLength gives 3, without the terminator. A maximum of 4 copies the text
    // with its end; a maximum of 3 copies only the letters, and the status is still kSuccess.
    return With<std::string>(from, place, [=](const std::string& held) -> Status {
        // Includes the terminator if there is space for it.
        std::memcpy(text, held.c_str(), std::min<size_t>(held.size() + 1, maximum));
        return host::kSuccess;
    });
}

template <class Container> Status GetList(Container* from, uint32_t place, List** list)
{
    // The plug-in gets a copy, to be freed like a list that it made itself; changing it leaves the
    // one inside `from` as it was.
    return With<List>(from, place, [=](const List& held) { return Give(held, list); });
}

template <bool isGlobal, class Container>
Status GetObject(Container* from, uint32_t place, uint32_t* name, Descriptor** object)
{
    return With<Object>(from, place, [=](const Object& held) -> Status {
        // An object must be read with the function that matches how it was put, getObject or
        // getGlobalObject. The other one writes nothing.
        if (held.isGlobal != isGlobal)
            return host::kWrongType;
        *name = held.name;
        return Give(held.values, object);
    });
}

template <class Container>
Status GetEnumerated(Container* from, uint32_t place, uint32_t* type, uint32_t* value)
{
    return With<Enumerated>(from, place, [=](const Enumerated& held) -> Status {
        *type = held.type;
        *value = held.value;
        return host::kSuccess;
    });
}

template <bool isGlobal, class Container> Status GetClass(Container* from, uint32_t place, uint32_t* name)
{
    return With<ClassName>(from, place, [=](const ClassName& held) -> Status {
        *name = held.name;
        return held.isGlobal == isGlobal ? host::kSuccess : host::kWrongType;
    });
}

Value AliasValue(host::Handle alias)
{
    // The bytes are copied out of the handle, so the value doesn't depend on it afterwards.
    const std::span<const char> path = HandleBytes(alias);
    return { Alias{ { path.begin(), path.end() } } };
}

template <class Container> Status GetAlias(Container* from, uint32_t place, host::Handle* alias)
{
    return With<Alias>(from, place, [=](const Alias& held) -> Status {
        *alias = NewHandle(held.path);
        return *alias ? host::kSuccess : host::kMemoryFull;
    });
}

template <class Container> Status GetData(Container* from, uint32_t place, void* data)
{
    return With<Data>(from, place, [=](const Data& held) -> Status {
        // No size is passed in, so the buffer must hold as many bytes as getDataLength gives.
        std::ranges::copy(held, static_cast<char*>(data));
        return host::kSuccess;
    });
}

Value DataValue(int32_t length, const void* data)
{
    const auto* const bytes = static_cast<const char*>(data);
    // A negative length counts as 0 and gives empty data; without max, the end would lie before
    // the start.
    return { Data(bytes, bytes + std::max(length, 0)) };
}

Status GetIntegers(Descriptor* from, uint32_t key, uint32_t count, int32_t* values)
{
    return With<Integers>(from, key, [=](const Integers& held) -> Status {
        // The plug-in may ask for fewer integers than are held: with five held and a count of 3,
        // it gets the first three. With a count of 6, nothing is written.
        if (held.size() < count)
            return host::kBadParameter;
        std::copy_n(held.begin(), count, values);
        return host::kSuccess;
    });
}

Status GetListIntegers(List* from, uint32_t count, int32_t* values)
{
    // A list holds integers as separate values, so each is looked up and checked by itself. The
    // first that is missing or has another type ends the loop, when those before it are already
    // written.
    for (uint32_t i = 0; i < count; ++i) {
        if (const Status status = Get<int32_t>(from, i, &values[i]))
            return status;
    }
    return host::kSuccess;
}

Status HasKeys(Descriptor* from, const uint32_t* keys, uint8_t* hasKeys)
{
    // The keys end with a 0, which therefore can't be asked for itself. The loop stops there only
    // if all keys were found: for 5, 7, 0 without an entry for 7, it stops at 7, and the answer is
    // 0. An array with no keys counts as found.
    while (*keys != 0 && At(from, *keys))
        ++keys;
    *hasKeys = *keys == 0;
    return host::kSuccess;
}

Status ToHandle(Descriptor* descriptor, host::Handle* handle)
{
    if (!descriptor)
        return host::kBadParameter;
    return AnswerHost([&]() -> Status {
        *handle = NewHandle(Flatten(*descriptor));
        return *handle ? host::kSuccess : host::kMemoryFull;
    });
}

Status FromHandle(host::Handle handle, Descriptor** descriptor)
{
    return AnswerHost([&]() -> Status {
        const std::span<const char> bytes = HandleBytes(handle);
        // Reads into a local descriptor first, so that for unreadable bytes the plug-in gets no
        // half-filled object, and *descriptor isn't set.
        Descriptor read;
        if (!Unflatten({ bytes.data(), bytes.size() }, read))
            return host::kBadParameter;
        return Give(std::move(read), descriptor);
    });
}

/// The editor doesn't use references or the host's string objects in descriptors.
template <class... Parameters> Status Unsupported(Parameters...)
{
    return host::kBadParameter;
}

} // namespace

void FreeLeftDescriptors()
{
    // Destroys what the plug-in made or was given but didn't free. All its pointers to these
    // objects are invalid afterwards, so this must wait until it is done with them.
    Held<Descriptor>().clear();
    Held<List>().clear();
}

// Lambdas without captures and instances of the templates both convert to plain function pointers.
// C++ requires designated initializers to follow the order in which the suite declares its
// members.
const host::DescriptorSuite kDescriptorSuite{
    .make = Make<Descriptor>,
    .free = Free<Descriptor>,
    .getType = GetType<Descriptor>,
    .getKey = [](Descriptor* from, uint32_t index, uint32_t* key) -> Status {
        // Together with getCount, this lets the plug-in walk through the entries. Put adds new
        // keys at the end, and erasing an entry moves those behind it down by one.
        if (!from || index >= from->entries.size())
            return host::kMissingKey;
        *key = from->entries[index].key;
        return host::kSuccess;
    },
    .hasKey = [](Descriptor* from, uint32_t key, uint8_t* hasKey) -> Status {
        *hasKey = At(from, key) != nullptr;
        return host::kSuccess;
    },
    .getCount = [](Descriptor* from, uint32_t* count) -> Status {
        *count = uint32_t(from->entries.size());
        return host::kSuccess;
    },
    .isEqual =
        [](Descriptor* one, Descriptor* other, uint8_t* isEqual) {
            // Two descriptors count as equal if they flatten to the same bytes.
            return AnswerHost([&]() -> Status {
                *isEqual = Flatten(*one) == Flatten(*other);
                return host::kSuccess;
            });
        },
    .erase = [](Descriptor* from, uint32_t key) -> Status {
        const auto erased = std::erase_if(from->entries, [=](const auto& entry) { return entry.key == key; });
        return erased ? host::kSuccess : host::kMissingKey;
    },
    .clear = [](Descriptor* descriptor) -> Status {
        descriptor->entries.clear();
        return host::kSuccess;
    },

    .putInteger = [](Descriptor* d, uint32_t key, int32_t value) { return Put(d, key, { value }); },
    .putFloat = [](Descriptor* d, uint32_t key, double value) { return Put(d, key, { value }); },
    .putUnitFloat =
        [](Descriptor* d, uint32_t key, uint32_t unit, double value) {
            return Put(d, key, { UnitFloat{ unit, value } });
        },
    .putString
    = [](Descriptor* d, uint32_t key, const char* text) { return Put(d, key, { std::string(text) }); },
    .putBoolean = [](Descriptor* d, uint32_t key, uint8_t value) { return Put(d, key, { value != 0 }); },
    .putList = [](Descriptor* d, uint32_t key, List* list) { return Put(d, key, { *list }); },
    .putObject =
        [](Descriptor* d, uint32_t key, uint32_t name, Descriptor* object) {
            // The object is copied before Put runs, so the plug-in keeps its own, to change or
            // free, and can even put a descriptor into itself.
            return Put(d, key, { Object{ name, false, *object } });
        },
    .putGlobalObject =
        [](Descriptor* d, uint32_t key, uint32_t name, Descriptor* object) {
            return Put(d, key, { Object{ name, true, *object } });
        },
    .putEnumerated =
        [](Descriptor* d, uint32_t key, uint32_t type, uint32_t value) {
            return Put(d, key, { Enumerated{ type, value } });
        },
    .putReference = Unsupported,
    .putClass =
        [](Descriptor* d, uint32_t key, uint32_t name) {
            return Put(d, key, { ClassName{ name, false } });
        },
    .putGlobalClass =
        [](Descriptor* d, uint32_t key, uint32_t name) {
            return Put(d, key, { ClassName{ name, true } });
        },
    .putAlias
    = [](Descriptor* d, uint32_t key, host::Handle alias) { return Put(d, key, AliasValue(alias)); },

    .getInteger = Get<int32_t, Descriptor, int32_t>,
    .getFloat = Get<double, Descriptor, double>,
    .getUnitFloat = GetUnitFloat<Descriptor>,
    .getStringLength = GetLength<std::string, Descriptor, uint32_t>,
    .getString = GetString<Descriptor>,
    .getBoolean = Get<bool, Descriptor, uint8_t>,
    .getList = GetList<Descriptor>,
    .getObject = GetObject<false, Descriptor>,
    .getGlobalObject = GetObject<true, Descriptor>,
    .getEnumerated = GetEnumerated<Descriptor>,
    .getReference = Unsupported,
    .getClass = GetClass<false, Descriptor>,
    .getGlobalClass = GetClass<true, Descriptor>,
    .getAlias = GetAlias<Descriptor>,

    .hasKeys = HasKeys,
    .putIntegers = [](Descriptor* d, uint32_t key, uint32_t count,
                       const int32_t* values) { return Put(d, key, { Integers(values, values + count) }); },
    .getIntegers = GetIntegers,
    .asHandle = ToHandle,
    .fromHandle = FromHandle,
    .putZString = Unsupported,
    .getZString = Unsupported,
    .putData = [](Descriptor* d, uint32_t key, int32_t length,
                   const void* data) { return Put(d, key, DataValue(length, data)); },
    .getDataLength = GetLength<Data, Descriptor, int32_t>,
    .getData = GetData<Descriptor>,
};

// Works like the suite for descriptors, but values are only added at the end; no function here
// replaces or removes one. The getters use the same templates, with an index from 0 as the place.
const host::ListSuite kListSuite{
    .make = Make<List>,
    .free = Free<List>,
    .getType = GetType<List>,
    .getCount = [](List* from, uint32_t* count) -> Status {
        *count = uint32_t(from->values.size());
        return host::kSuccess;
    },

    .putInteger = [](List* list, int32_t value) { return Append(list, { value }); },
    .putFloat = [](List* list, double value) { return Append(list, { value }); },
    .putUnitFloat =
        [](List* list, uint32_t unit, double value) {
            return Append(list, { UnitFloat{ unit, value } });
        },
    .putString = [](List* list, const char* text) { return Append(list, { std::string(text) }); },
    .putBoolean = [](List* list, uint8_t value) { return Append(list, { value != 0 }); },
    .putList = [](List* list, List* value) { return Append(list, { *value }); },
    .putObject =
        [](List* list, uint32_t name, Descriptor* object) {
            return Append(list, { Object{ name, false, *object } });
        },
    .putGlobalObject =
        [](List* list, uint32_t name, Descriptor* object) {
            return Append(list, { Object{ name, true, *object } });
        },
    .putEnumerated =
        [](List* list, uint32_t type, uint32_t value) {
            return Append(list, { Enumerated{ type, value } });
        },
    .putReference = Unsupported,
    .putClass =
        [](List* list, uint32_t name) {
            return Append(list, { ClassName{ name, false } });
        },
    .putGlobalClass =
        [](List* list, uint32_t name) {
            return Append(list, { ClassName{ name, true } });
        },
    .putAlias = [](List* list, host::Handle alias) { return Append(list, AliasValue(alias)); },

    .getInteger = Get<int32_t, List, int32_t>,
    .getFloat = Get<double, List, double>,
    .getUnitFloat = GetUnitFloat<List>,
    .getStringLength = GetLength<std::string, List, uint32_t>,
    .getString = GetString<List>,
    .getBoolean = Get<bool, List, uint8_t>,
    .getList = GetList<List>,
    .getObject = GetObject<false, List>,
    .getGlobalObject = GetObject<true, List>,
    .getEnumerated = GetEnumerated<List>,
    .getReference = Unsupported,
    .getClass = GetClass<false, List>,
    .getGlobalClass = GetClass<true, List>,
    .getAlias = GetAlias<List>,

    .putIntegers = [](List* list, uint32_t count, const int32_t* values) -> Status {
        // Adds `count` separate values, which getCount counts one by one and getInteger can read
        // too. A descriptor keeps such an array as a single value instead.
        for (uint32_t i = 0; i < count; ++i) {
            // On failure, the values added so far stay in the list.
            if (const Status status = Append(list, { values[i] }))
                return status;
        }
        return host::kSuccess;
    },
    .getIntegers = GetListIntegers,
    .putData
    = [](List* list, int32_t length, const void* data) { return Append(list, DataValue(length, data)); },
    .getDataLength = GetLength<Data, List, int32_t>,
    .getData = GetData<List>,
    .putZString = Unsupported,
    .getZString = Unsupported,
};

} // namespace editor
