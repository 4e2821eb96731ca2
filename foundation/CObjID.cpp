#include "foundation/CObjID.h"

#include "foundation/CSymbolTable.h"

namespace Teskar {

namespace {

struct Range {
    uint32_t first;
    uint32_t last;

    bool Contains(uint32_t value) const { return first <= value && value <= last; }
};

constexpr Range kMenus{ 16000, 32766 };
constexpr Range kItems{ 32768, 65534 };
constexpr Range kObjects{ 65536, 16777215 };

constexpr uint32_t kIdBucketCount = 1021;

struct Registry {
    CSymbolTable<uint32_t> values{ kIdBucketCount };
    uint32_t nextMenu = kMenus.first;
    uint32_t nextItem = kItems.first;
    uint32_t nextObject = kObjects.first;
};

Registry& GetRegistry()
{
    static Registry registry;
    return registry;
}

} // namespace

uint32_t CObjID::Register(EKind kind, const char* name, uint32_t count, uint32_t index)
{
    if (SymbolLength(name) == 0)
        return 0;
    Registry& registry = GetRegistry();
    if (const uint32_t* base = registry.values.Find(name))
        return *base + index;
    uint32_t& next = kind == EKind::Menu ? registry.nextMenu
        : kind == EKind::Item            ? registry.nextItem
                                         : registry.nextObject;
    registry.values.Add(name, next, false);
    const uint32_t base = next;
    next += count;
    return base + index;
}

CObjID::CObjID(const char* name)
    : CObjID(name, 1, 0)
{
}

CObjID::CObjID(const char* name, uint32_t count, uint32_t index)
    : CObjID(Register(EKind::Object, name, count, index))
{
}

void CObjID::AssignObjID(const char* name, uint32_t count, uint32_t index)
{
    fValue = Register(EKind::Object, name, count, index);
}

bool CObjID::EqualsName(const char* name) const
{
    if (SymbolLength(name) == 0)
        return fValue == 0;
    const uint32_t* known = GetRegistry().values.Find(name);
    return known && *known == fValue;
}

const char* CObjID::GetName(uint32_t& length) const
{
    for (const auto& bucket : GetRegistry().values.Buckets()) {
        for (const auto& entry : bucket) {
            if (entry.value == fValue) {
                length = uint32_t(entry.name.size());
                return entry.name.c_str();
            }
        }
    }
    length = 0;
    return nullptr;
}

CString CObjID::GetNameString() const
{
    uint32_t length;
    const char* name = GetName(length);
    return CString().AssignUTF8(name, length);
}

CMenuID::CMenuID(const char* name)
    : CMenuID(name, 1, 0)
{
}

CMenuID::CMenuID(const char* name, uint32_t count, uint32_t index)
    : CMenuID(Register(EKind::Menu, name, count, index))
{
}

void CMenuID::AssignMenuID(const char* name, uint32_t count, uint32_t index)
{
    fValue = Register(EKind::Menu, name, count, index);
}

CItemID::CItemID(const char* name)
    : CItemID(name, 1, 0)
{
}

CItemID::CItemID(const char* name, uint32_t count, uint32_t index)
    : CItemID(Register(EKind::Item, name, count, index))
{
}

void CItemID::AssignItemID(const char* name, uint32_t count, uint32_t index)
{
    fValue = Register(EKind::Item, name, count, index);
}

bool IsObjID(uint32_t value)
{
    return kObjects.Contains(value);
}

bool IsMenuID(uint32_t value)
{
    return kMenus.Contains(value);
}

bool IsItemID(uint32_t value)
{
    return kItems.Contains(value);
}

uint32_t NameToIDValue(const char* name)
{
    uint32_t value = 0;
    GetRegistry().values.Find(name, value);
    return value;
}

bool NameExists(const char* name)
{
    return NameToIDValue(name) != 0;
}

bool ObjIDExists(const char* name)
{
    return IsObjID(NameToIDValue(name));
}

bool MenuIDExists(const char* name)
{
    return IsMenuID(NameToIDValue(name));
}

bool ItemIDExists(const char* name)
{
    return IsItemID(NameToIDValue(name));
}

} // namespace Teskar
