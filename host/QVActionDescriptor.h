#pragma once

#include "foundation/CException.h"
#include "host/Suites.h"

#include <cstdint>
#include <string>

namespace Project {

/// Calls a procedure of the host. A status that isn't success is thrown.
template <typename... Parameters, typename... Arguments>
void CallHost(host::Status (*procedure)(Parameters...), Arguments... arguments)
{
    Teskar::RSThrow(procedure ? procedure(arguments...) : host::Status(host::kNoSuchSuite));
}

/// Calls a procedure that answers through its last argument.
template <typename Value, typename... Parameters, typename... Arguments>
Value AskHost(host::Status (*procedure)(Parameters...), Arguments... arguments)
{
    Value value{};
    CallHost(procedure, arguments..., &value);
    return value;
}

/// The host's typed values by key: what a run is asked to do, and what it gives back. What is put in is
/// copied. A missing key is a failure, so callers ask `HasKey` for what may be missing.
class QVActionDescriptor {
public:
    enum AllocMode { kAlloc_Owned, kAlloc_Empty, kAlloc_Persistent };

    /// A new descriptor. A persistent one outlives the wrapper.
    explicit QVActionDescriptor(AllocMode mode = kAlloc_Owned);
    /// Somebody else's.
    explicit QVActionDescriptor(host::Descriptor* descriptor);
    /// A copy of what a handle holds.
    explicit QVActionDescriptor(host::Handle handle);
    QVActionDescriptor(const QVActionDescriptor&) = delete;
    QVActionDescriptor& operator=(const QVActionDescriptor&) = delete;
    ~QVActionDescriptor() noexcept(false);

    operator host::Descriptor*() const { return fDescriptor; }
    static host::Descriptor* HandleToDescriptor(host::Handle handle);
    /// A flattened copy, which belongs to whoever gets it.
    host::Handle AsHandle() const { return AskHost<host::Handle>(sActionDesc->asHandle, fDescriptor); }

    uint32_t GetKey(uint32_t index) const
    {
        return AskHost<uint32_t>(sActionDesc->getKey, fDescriptor, index);
    }
    bool HasKey(uint32_t key) const { return AskHost<uint8_t>(sActionDesc->hasKey, fDescriptor, key) == 1; }
    /// The keys end with 0.
    bool HasKeys(const uint32_t* keys) const
    {
        return AskHost<uint8_t>(sActionDesc->hasKeys, fDescriptor, keys) == 1;
    }
    uint32_t GetCount() const { return AskHost<uint32_t>(sActionDesc->getCount, fDescriptor); }
    uint8_t IsEqual(host::Descriptor* other) const
    {
        return AskHost<uint8_t>(sActionDesc->isEqual, fDescriptor, other);
    }
    void Erase(uint32_t key) { CallHost(sActionDesc->erase, fDescriptor, key); }
    void Clear() { CallHost(sActionDesc->clear, fDescriptor); }

    void PutInteger(uint32_t key, int32_t value)
    {
        CallHost(sActionDesc->putInteger, fDescriptor, key, value);
    }
    void PutFloat(uint32_t key, double value) { CallHost(sActionDesc->putFloat, fDescriptor, key, value); }
    void PutUnitFloat(uint32_t key, uint32_t unit, double value)
    {
        CallHost(sActionDesc->putUnitFloat, fDescriptor, key, unit, value);
    }
    void PutString(uint32_t key, const char* text)
    {
        CallHost(sActionDesc->putString, fDescriptor, key, text);
    }
    void PutBoolean(uint32_t key, uint8_t value)
    {
        CallHost(sActionDesc->putBoolean, fDescriptor, key, value);
    }
    void PutList(uint32_t key, host::List* list) { CallHost(sActionDesc->putList, fDescriptor, key, list); }
    void PutObject(uint32_t key, uint32_t objectClass, host::Descriptor* object)
    {
        CallHost(sActionDesc->putObject, fDescriptor, key, objectClass, object);
    }
    void PutGlobalObject(uint32_t key, uint32_t objectClass, host::Descriptor* object)
    {
        CallHost(sActionDesc->putGlobalObject, fDescriptor, key, objectClass, object);
    }
    void PutEnumerated(uint32_t key, uint32_t type, uint32_t value)
    {
        CallHost(sActionDesc->putEnumerated, fDescriptor, key, type, value);
    }
    void PutReference(uint32_t key, host::Reference* reference)
    {
        CallHost(sActionDesc->putReference, fDescriptor, key, reference);
    }
    void PutClass(uint32_t key, uint32_t objectClass)
    {
        CallHost(sActionDesc->putClass, fDescriptor, key, objectClass);
    }
    void PutGlobalClass(uint32_t key, uint32_t objectClass)
    {
        CallHost(sActionDesc->putGlobalClass, fDescriptor, key, objectClass);
    }
    void PutAlias(uint32_t key, host::Handle alias)
    {
        CallHost(sActionDesc->putAlias, fDescriptor, key, alias);
    }
    void PutZString(uint32_t key, host::ZString* text)
    {
        CallHost(sActionDesc->putZString, fDescriptor, key, text);
    }
    void PutData(uint32_t key, int32_t length, const void* data)
    {
        CallHost(sActionDesc->putData, fDescriptor, key, length, data);
    }
    void PutIntegers(uint32_t key, uint32_t count, const int32_t* values)
    {
        CallHost(sActionDesc->putIntegers, fDescriptor, key, count, values);
    }

    uint32_t GetType(uint32_t key) const { return AskHost<uint32_t>(sActionDesc->getType, fDescriptor, key); }
    int32_t GetInteger(uint32_t key) const
    {
        return AskHost<int32_t>(sActionDesc->getInteger, fDescriptor, key);
    }
    double GetFloat(uint32_t key) const { return AskHost<double>(sActionDesc->getFloat, fDescriptor, key); }
    double GetUnitFloat(uint32_t key, uint32_t* unit) const
    {
        return AskHost<double>(sActionDesc->getUnitFloat, fDescriptor, key, unit);
    }
    uint32_t GetStringLength(uint32_t key) const
    {
        return AskHost<uint32_t>(sActionDesc->getStringLength, fDescriptor, key);
    }
    /// At most so many bytes, without a terminator.
    void GetString(uint32_t key, char* text, uint32_t maximum) const
    {
        CallHost(sActionDesc->getString, fDescriptor, key, text, maximum);
    }
    uint8_t GetBoolean(uint32_t key) const
    {
        return AskHost<uint8_t>(sActionDesc->getBoolean, fDescriptor, key);
    }
    host::List* GetList(uint32_t key) const
    {
        return AskHost<host::List*>(sActionDesc->getList, fDescriptor, key);
    }
    host::Descriptor* GetObject(uint32_t key, uint32_t* objectClass) const
    {
        return AskHost<host::Descriptor*>(sActionDesc->getObject, fDescriptor, key, objectClass);
    }
    host::Descriptor* GetGlobalObject(uint32_t key, uint32_t* objectClass) const
    {
        return AskHost<host::Descriptor*>(sActionDesc->getGlobalObject, fDescriptor, key, objectClass);
    }
    uint32_t GetEnumerated(uint32_t key, uint32_t* type) const
    {
        return AskHost<uint32_t>(sActionDesc->getEnumerated, fDescriptor, key, type);
    }
    host::Reference* GetReference(uint32_t key) const
    {
        return AskHost<host::Reference*>(sActionDesc->getReference, fDescriptor, key);
    }
    uint32_t GetClass(uint32_t key) const
    {
        return AskHost<uint32_t>(sActionDesc->getClass, fDescriptor, key);
    }
    uint32_t GetGlobalClass(uint32_t key) const
    {
        return AskHost<uint32_t>(sActionDesc->getGlobalClass, fDescriptor, key);
    }
    host::Handle GetAlias(uint32_t key) const
    {
        return AskHost<host::Handle>(sActionDesc->getAlias, fDescriptor, key);
    }
    host::ZString* GetZString(uint32_t key) const
    {
        return AskHost<host::ZString*>(sActionDesc->getZString, fDescriptor, key);
    }
    int32_t GetDataLength(uint32_t key) const
    {
        return AskHost<int32_t>(sActionDesc->getDataLength, fDescriptor, key);
    }
    void GetData(uint32_t key, void* data) const { CallHost(sActionDesc->getData, fDescriptor, key, data); }
    void GetIntegers(uint32_t key, uint32_t count, int32_t* values) const
    {
        CallHost(sActionDesc->getIntegers, fDescriptor, key, count, values);
    }

    /// The whole text.
    std::string GetText(uint32_t key) const;

    // Files by their paths
    void PutUnicodePathForAlias(uint32_t key, const std::u16string& path);
    std::u16string GetUnicodePathFromAlias(uint32_t key) const;

private:
    host::Descriptor* fDescriptor = nullptr;
    bool fOwns = true;
};

/// For descriptors that are handed to the host.
class QVPersistentActionDescriptor : public QVActionDescriptor {
public:
    QVPersistentActionDescriptor()
        : QVActionDescriptor(kAlloc_Persistent)
    {
    }
};

/// The host's typed values in a row. Putting appends; indexes count from 0.
class QVActionList {
public:
    /// A kept list outlives the wrapper.
    explicit QVActionList(bool keep = false);
    QVActionList(const QVActionList&) = delete;
    QVActionList& operator=(const QVActionList&) = delete;
    ~QVActionList() noexcept(false);

    operator host::List*() const { return fList; }

    uint32_t GetCount() const { return AskHost<uint32_t>(sActionList->getCount, fList); }

    void PutInteger(int32_t value) { CallHost(sActionList->putInteger, fList, value); }
    void PutFloat(double value) { CallHost(sActionList->putFloat, fList, value); }
    void PutUnitFloat(uint32_t unit, double value)
    {
        CallHost(sActionList->putUnitFloat, fList, unit, value);
    }
    void PutString(const char* text) { CallHost(sActionList->putString, fList, text); }
    void PutBoolean(uint8_t value) { CallHost(sActionList->putBoolean, fList, value); }
    void PutList(host::List* list) { CallHost(sActionList->putList, fList, list); }
    void PutObject(uint32_t objectClass, host::Descriptor* object)
    {
        CallHost(sActionList->putObject, fList, objectClass, object);
    }
    void PutGlobalObject(uint32_t objectClass, host::Descriptor* object)
    {
        CallHost(sActionList->putGlobalObject, fList, objectClass, object);
    }
    void PutEnumerated(uint32_t type, uint32_t value)
    {
        CallHost(sActionList->putEnumerated, fList, type, value);
    }
    void PutReference(host::Reference* reference) { CallHost(sActionList->putReference, fList, reference); }
    void PutClass(uint32_t objectClass) { CallHost(sActionList->putClass, fList, objectClass); }
    void PutGlobalClass(uint32_t objectClass) { CallHost(sActionList->putGlobalClass, fList, objectClass); }
    void PutAlias(host::Handle alias) { CallHost(sActionList->putAlias, fList, alias); }
    void PutZString(host::ZString* text) { CallHost(sActionList->putZString, fList, text); }
    void PutData(int32_t length, const void* data) { CallHost(sActionList->putData, fList, length, data); }
    void PutIntegers(uint32_t count, const int32_t* values)
    {
        CallHost(sActionList->putIntegers, fList, count, values);
    }

    uint32_t GetType(uint32_t index) const { return AskHost<uint32_t>(sActionList->getType, fList, index); }
    int32_t GetInteger(uint32_t index) const
    {
        return AskHost<int32_t>(sActionList->getInteger, fList, index);
    }
    double GetFloat(uint32_t index) const { return AskHost<double>(sActionList->getFloat, fList, index); }
    double GetUnitFloat(uint32_t index, uint32_t* unit) const
    {
        return AskHost<double>(sActionList->getUnitFloat, fList, index, unit);
    }
    uint32_t GetStringLength(uint32_t index) const
    {
        return AskHost<uint32_t>(sActionList->getStringLength, fList, index);
    }
    void GetString(uint32_t index, uint32_t maximum, char* text) const
    {
        CallHost(sActionList->getString, fList, index, text, maximum);
    }
    uint8_t GetBoolean(uint32_t index) const
    {
        return AskHost<uint8_t>(sActionList->getBoolean, fList, index);
    }
    host::List* GetList(uint32_t index) const
    {
        return AskHost<host::List*>(sActionList->getList, fList, index);
    }
    host::Descriptor* GetObject(uint32_t index, uint32_t* objectClass) const
    {
        return AskHost<host::Descriptor*>(sActionList->getObject, fList, index, objectClass);
    }
    host::Descriptor* GetGlobalObject(uint32_t index, uint32_t* objectClass) const
    {
        return AskHost<host::Descriptor*>(sActionList->getGlobalObject, fList, index, objectClass);
    }
    uint32_t GetEnumerated(uint32_t index, uint32_t* type) const
    {
        return AskHost<uint32_t>(sActionList->getEnumerated, fList, index, type);
    }
    host::Reference* GetReference(uint32_t index) const
    {
        return AskHost<host::Reference*>(sActionList->getReference, fList, index);
    }
    uint32_t GetClass(uint32_t index) const { return AskHost<uint32_t>(sActionList->getClass, fList, index); }
    uint32_t GetGlobalClass(uint32_t index) const
    {
        return AskHost<uint32_t>(sActionList->getGlobalClass, fList, index);
    }
    host::Handle GetAlias(uint32_t index) const
    {
        return AskHost<host::Handle>(sActionList->getAlias, fList, index);
    }
    host::ZString* GetZString(uint32_t index) const
    {
        return AskHost<host::ZString*>(sActionList->getZString, fList, index);
    }
    int32_t GetDataLength(uint32_t index) const
    {
        return AskHost<int32_t>(sActionList->getDataLength, fList, index);
    }
    void GetData(uint32_t index, void* data) const { CallHost(sActionList->getData, fList, index, data); }
    void GetIntegers(uint32_t count, int32_t* values) const
    {
        CallHost(sActionList->getIntegers, fList, count, values);
    }

    void PutUnitPoint(uint32_t unit, double x, double y);
    void PutUnitRect(uint32_t unit, double a, double b, double c, double d);

private:
    host::List* fList = nullptr;
    bool fKeep;
};

} // namespace Project
