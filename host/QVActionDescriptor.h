/*
 * Wraps the host's descriptors and lists so that values are read and written with typed calls and
 * a failure status becomes an exception. The shared base holds the raw pointer and the common
 * getters; the derived classes add the setters and decide whether to free the object. Getters use
 * AskHost, which appends the address of the result as the last argument, or CallHost if the caller
 * supplies the buffer. An existing descriptor pointer is borrowed, whereas an existing list
 * pointer is taken over and freed.
 */
#pragma once

#include "host/Suites.h"

#include <cstdint>
#include <string>

namespace Project {

/// The common part of the host's descriptors and lists: values that are read by a key or an index.
template <auto& suite, typename Object> class QVActionValues {
public:
    // A copy would hold the same pointer, and two owning wrappers would free it twice.
    QVActionValues(const QVActionValues&) = delete;
    QVActionValues& operator=(const QVActionValues&) = delete;

    // Lets a wrapper be passed where a raw pointer is expected, as in PutObject or PutList.
    // Ownership doesn't move: an owning wrapper still frees the object when it is destroyed.
    operator Object*() const { return fObject; }

    // The suite parameter refers to the global pointer itself, so its current value is read at
    // each call. The suite has to be acquired by then: a missing procedure is reported as a
    // status, but the suite pointer isn't tested.
    uint32_t GetCount() const { return AskHost<uint32_t>(suite->getCount, fObject); }
    // In a descriptor, place is a key; in a list, it is an index. The type tells which getter fits
    // a value that isn't known in advance.
    uint32_t GetType(uint32_t place) const { return AskHost<uint32_t>(suite->getType, fObject, place); }
    int32_t GetInteger(uint32_t place) const { return AskHost<int32_t>(suite->getInteger, fObject, place); }
    double GetFloat(uint32_t place) const { return AskHost<double>(suite->getFloat, fObject, place); }
    // The value is returned, while the unit uses the caller's pointer, which precedes the result
    // in the host's argument order.
    double GetUnitFloat(uint32_t place, uint32_t* unit) const
    {
        return AskHost<double>(suite->getUnitFloat, fObject, place, unit);
    }
    uint32_t GetStringLength(uint32_t place) const
    {
        return AskHost<uint32_t>(suite->getStringLength, fObject, place);
    }
    uint8_t GetBoolean(uint32_t place) const { return AskHost<uint8_t>(suite->getBoolean, fObject, place); }
    // Giving the result to the pointer constructor of QVActionList makes that wrapper free it.
    host::List* GetList(uint32_t place) const { return AskHost<host::List*>(suite->getList, fObject, place); }
    host::Descriptor* GetObject(uint32_t place, uint32_t* objectClass) const
    {
        return AskHost<host::Descriptor*>(suite->getObject, fObject, place, objectClass);
    }
    host::Descriptor* GetGlobalObject(uint32_t place, uint32_t* objectClass) const
    {
        return AskHost<host::Descriptor*>(suite->getGlobalObject, fObject, place, objectClass);
    }
    uint32_t GetEnumerated(uint32_t place, uint32_t* type) const
    {
        return AskHost<uint32_t>(suite->getEnumerated, fObject, place, type);
    }
    host::Reference* GetReference(uint32_t place) const
    {
        return AskHost<host::Reference*>(suite->getReference, fObject, place);
    }
    uint32_t GetClass(uint32_t place) const { return AskHost<uint32_t>(suite->getClass, fObject, place); }
    uint32_t GetGlobalClass(uint32_t place) const
    {
        return AskHost<uint32_t>(suite->getGlobalClass, fObject, place);
    }
    host::Handle GetAlias(uint32_t place) const
    {
        return AskHost<host::Handle>(suite->getAlias, fObject, place);
    }
    host::ZString* GetZString(uint32_t place) const
    {
        return AskHost<host::ZString*>(suite->getZString, fObject, place);
    }
    int32_t GetDataLength(uint32_t place) const
    {
        return AskHost<int32_t>(suite->getDataLength, fObject, place);
    }
    // No capacity is passed, so the buffer must have room for GetDataLength bytes of the same
    // place.
    void GetData(uint32_t place, void* data) const { CallHost(suite->getData, fObject, place, data); }

protected:
    explicit QVActionValues(Object* object)
        : fObject(object)
    {
    }
    // Protected and not virtual, so an object can't be deleted through this base, which doesn't
    // know whether fObject is owned.
    ~QVActionValues() = default;

    Object* fObject;
};

/// The host's typed values by key, used for the parameters and results of a run. Values are copied. A missing
/// key is an error, so check `HasKey` first if it can be missing.
class QVActionDescriptor : public QVActionValues<sActionDesc, host::Descriptor> {
public:
    // kAlloc_Owned makes a host object and frees it, kAlloc_Persistent makes one and leaves it
    // alone, and kAlloc_Empty makes none, so that the wrapper converts to a null pointer.
    enum AllocMode { kAlloc_Owned, kAlloc_Empty, kAlloc_Persistent };

    /// Creates a descriptor. A persistent one outlives the wrapper.
    explicit QVActionDescriptor(AllocMode mode = kAlloc_Owned);
    /// Wraps a descriptor without owning it.
    explicit QVActionDescriptor(host::Descriptor* descriptor);
    /// Creates a descriptor from the contents of a handle.
    explicit QVActionDescriptor(host::Handle handle);
    // Destructors are noexcept by default, and a failed free would then end the program instead of
    // throwing. The implicit destructor of a derived class takes this over.
    ~QVActionDescriptor() noexcept(false);

    // Returns a raw pointer that isn't freed for a direct caller. The handle constructor uses this
    // function too, but its wrapper owns the result.
    static host::Descriptor* HandleToDescriptor(host::Handle handle);
    /// A flattened copy, owned by the caller.
    host::Handle AsHandle() const { return AskHost<host::Handle>(sActionDesc->asHandle, fObject); }

    // The index is a position, not a key. To walk through a descriptor, call this for the
    // positions below GetCount and pass the returned key to GetType and the getters.
    uint32_t GetKey(uint32_t index) const { return AskHost<uint32_t>(sActionDesc->getKey, fObject, index); }
    // Only a result of exactly 1 counts as present, not any nonzero byte.
    bool HasKey(uint32_t key) const { return AskHost<uint8_t>(sActionDesc->hasKey, fObject, key) == 1; }
    /// The keys end with 0.
    bool HasKeys(const uint32_t* keys) const
    {
        return AskHost<uint8_t>(sActionDesc->hasKeys, fObject, keys) == 1;
    }
    uint8_t IsEqual(host::Descriptor* other) const
    {
        return AskHost<uint8_t>(sActionDesc->isEqual, fObject, other);
    }
    void Erase(uint32_t key) { CallHost(sActionDesc->erase, fObject, key); }
    void Clear() { CallHost(sActionDesc->clear, fObject); }

    void PutInteger(uint32_t key, int32_t value) { CallHost(sActionDesc->putInteger, fObject, key, value); }
    void PutFloat(uint32_t key, double value) { CallHost(sActionDesc->putFloat, fObject, key, value); }
    void PutUnitFloat(uint32_t key, uint32_t unit, double value)
    {
        CallHost(sActionDesc->putUnitFloat, fObject, key, unit, value);
    }
    // No length is passed, so the text has to end with a zero. Bytes that may contain zeros go
    // through PutData.
    void PutString(uint32_t key, const char* text) { CallHost(sActionDesc->putString, fObject, key, text); }
    void PutBoolean(uint32_t key, uint8_t value) { CallHost(sActionDesc->putBoolean, fObject, key, value); }
    void PutList(uint32_t key, host::List* list) { CallHost(sActionDesc->putList, fObject, key, list); }
    void PutObject(uint32_t key, uint32_t objectClass, host::Descriptor* object)
    {
        CallHost(sActionDesc->putObject, fObject, key, objectClass, object);
    }
    void PutGlobalObject(uint32_t key, uint32_t objectClass, host::Descriptor* object)
    {
        CallHost(sActionDesc->putGlobalObject, fObject, key, objectClass, object);
    }
    void PutEnumerated(uint32_t key, uint32_t type, uint32_t value)
    {
        CallHost(sActionDesc->putEnumerated, fObject, key, type, value);
    }
    void PutReference(uint32_t key, host::Reference* reference)
    {
        CallHost(sActionDesc->putReference, fObject, key, reference);
    }
    void PutClass(uint32_t key, uint32_t objectClass)
    {
        CallHost(sActionDesc->putClass, fObject, key, objectClass);
    }
    void PutGlobalClass(uint32_t key, uint32_t objectClass)
    {
        CallHost(sActionDesc->putGlobalClass, fObject, key, objectClass);
    }
    // Takes an alias handle, not a path; PutUnicodePathForAlias makes the handle from a path
    // first.
    void PutAlias(uint32_t key, host::Handle alias) { CallHost(sActionDesc->putAlias, fObject, key, alias); }
    void PutZString(uint32_t key, host::ZString* text)
    {
        CallHost(sActionDesc->putZString, fObject, key, text);
    }
    void PutData(uint32_t key, int32_t length, const void* data)
    {
        CallHost(sActionDesc->putData, fObject, key, length, data);
    }
    // Stores all the numbers under one key with a single call, so values must point to at least
    // count of them.
    void PutIntegers(uint32_t key, uint32_t count, const int32_t* values)
    {
        CallHost(sActionDesc->putIntegers, fObject, key, count, values);
    }

    /// Copies at most `maximum` bytes, without a terminator.
    void GetString(uint32_t key, char* text, uint32_t maximum) const
    {
        CallHost(sActionDesc->getString, fObject, key, text, maximum);
    }
    void GetIntegers(uint32_t key, uint32_t count, int32_t* values) const
    {
        CallHost(sActionDesc->getIntegers, fObject, key, count, values);
    }

    /// The whole text.
    std::string GetText(uint32_t key) const;

    // Files by their paths
    void PutUnicodePathForAlias(uint32_t key, const std::u16string& path);
    std::u16string GetUnicodePathFromAlias(uint32_t key) const;

private:
    // The default applies to the handle constructor, which doesn't set it.
    bool fOwns = true;
};

/// For descriptors that are passed to the host.
class QVPersistentActionDescriptor : public QVActionDescriptor {
public:
    // The host object is created as usual, but fOwns is false. The pointer therefore stays valid
    // after this wrapper is gone, and freeing it is up to whoever receives it.
    QVPersistentActionDescriptor()
        : QVActionDescriptor(kAlloc_Persistent)
    {
    }
};

/// A list of the host's typed values. Values are appended; indexes start at 0.
class QVActionList : public QVActionValues<sActionList, host::List> {
public:
    /// A kept list outlives the wrapper.
    explicit QVActionList(bool keep = false);
    /// Takes over a list, such as the copy returned by a descriptor.
    explicit QVActionList(host::List* list);
    ~QVActionList() noexcept(false);

    // The setters take no index: a value's position follows from the order of the calls.
    void PutInteger(int32_t value) { CallHost(sActionList->putInteger, fObject, value); }
    void PutFloat(double value) { CallHost(sActionList->putFloat, fObject, value); }
    void PutUnitFloat(uint32_t unit, double value)
    {
        CallHost(sActionList->putUnitFloat, fObject, unit, value);
    }
    void PutString(const char* text) { CallHost(sActionList->putString, fObject, text); }
    void PutBoolean(uint8_t value) { CallHost(sActionList->putBoolean, fObject, value); }
    void PutList(host::List* list) { CallHost(sActionList->putList, fObject, list); }
    void PutObject(uint32_t objectClass, host::Descriptor* object)
    {
        CallHost(sActionList->putObject, fObject, objectClass, object);
    }
    void PutGlobalObject(uint32_t objectClass, host::Descriptor* object)
    {
        CallHost(sActionList->putGlobalObject, fObject, objectClass, object);
    }
    void PutEnumerated(uint32_t type, uint32_t value)
    {
        CallHost(sActionList->putEnumerated, fObject, type, value);
    }
    void PutReference(host::Reference* reference) { CallHost(sActionList->putReference, fObject, reference); }
    void PutClass(uint32_t objectClass) { CallHost(sActionList->putClass, fObject, objectClass); }
    void PutGlobalClass(uint32_t objectClass) { CallHost(sActionList->putGlobalClass, fObject, objectClass); }
    void PutAlias(host::Handle alias) { CallHost(sActionList->putAlias, fObject, alias); }
    void PutZString(host::ZString* text) { CallHost(sActionList->putZString, fObject, text); }
    void PutData(int32_t length, const void* data) { CallHost(sActionList->putData, fObject, length, data); }
    void PutIntegers(uint32_t count, const int32_t* values)
    {
        CallHost(sActionList->putIntegers, fObject, count, values);
    }

    // The maximum comes before the buffer, the reverse of the descriptor's GetString, and the body
    // restores the host's order. A buffer of 100 bytes is passed as GetString(0, 100, text).
    void GetString(uint32_t index, uint32_t maximum, char* text) const
    {
        CallHost(sActionList->getString, fObject, index, text, maximum);
    }
    // Takes no index, unlike the other getters. The caller provides room for count numbers.
    void GetIntegers(uint32_t count, int32_t* values) const
    {
        CallHost(sActionList->getIntegers, fObject, count, values);
    }

    void PutUnitPoint(uint32_t unit, double x, double y);
    // Appends four entries that share the unit. On an empty list, the values 1, 2, 3, 4 get the
    // indexes 0 to 3.
    void PutUnitRect(uint32_t unit, double a, double b, double c, double d);

private:
    // Stays false for a list that was taken over, which is therefore freed.
    bool fKeep = false;
};

} // namespace Project
