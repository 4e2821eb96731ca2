#pragma once

#include "foundation/text/CString.h"

#include <cstdint>

namespace Teskar {

/// A named id: a path with slashes in the code, and a small number in the running process. The numbers depend
/// on the order in which names are first used, so only names may be stored. All kinds of ids share one
/// registry, and the first kind to use a name determines its number.
class CObjID {
public:
    constexpr CObjID() = default;
    explicit constexpr CObjID(uint32_t value)
        : fValue(value)
    {
    }
    CObjID(const char* name);
    /// One of `count` consecutive ids with the same name.
    CObjID(const char* name, uint32_t count, uint32_t index);

    void AssignObjID(const char* name, uint32_t count, uint32_t index);

    constexpr uint32_t Value() const { return fValue; }
    constexpr explicit operator bool() const { return fValue != 0; }
    constexpr bool InRange(CObjID low, CObjID high) const
    {
        return low.fValue <= fValue && fValue <= high.fValue;
    }
    constexpr uint32_t GetOffset(CObjID base) const { return fValue - base.fValue; }

    bool EqualsName(const char* name) const;
    const char* GetName(uint32_t& length) const;
    CString GetNameString() const;

    friend constexpr bool operator==(const CObjID& a, const CObjID& b) { return a.fValue == b.fValue; }

protected:
    enum class EKind { Menu, Item, Object };

    static uint32_t Register(EKind kind, const char* name, uint32_t count, uint32_t index);

    uint32_t fValue = 0;
};

class CMenuID : public CObjID {
public:
    constexpr CMenuID() = default;
    explicit constexpr CMenuID(uint32_t value)
        : CObjID(value)
    {
    }
    CMenuID(const char* name);
    CMenuID(const char* name, uint32_t count, uint32_t index);

    void AssignMenuID(const char* name, uint32_t count, uint32_t index);
};

class CItemID : public CObjID {
public:
    constexpr CItemID() = default;
    explicit constexpr CItemID(uint32_t value)
        : CObjID(value)
    {
    }
    CItemID(const char* name);
    CItemID(const char* name, uint32_t count, uint32_t index);
    /// The id at an offset from another.
    constexpr CItemID(CItemID base, uint32_t offset)
        : CObjID(base.Value() + offset)
    {
    }

    void AssignItemID(const char* name, uint32_t count, uint32_t index);
};

inline constexpr CObjID kID_NULL;
inline constexpr CMenuID kMenu_NULL;
inline constexpr CItemID kItem_NULL;

bool IsObjID(uint32_t value);
bool IsMenuID(uint32_t value);
bool IsItemID(uint32_t value);

/// The registered number, or 0 if the name is unknown.
uint32_t NameToIDValue(const char* name);
bool NameExists(const char* name);
bool ObjIDExists(const char* name);
bool MenuIDExists(const char* name);
bool ItemIDExists(const char* name);

} // namespace Teskar
