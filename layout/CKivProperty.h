#pragma once

#include "layout/KivDataType.h"

#include <optional>
#include <string>
#include <variant>

namespace Teskar {

/// Describes a named item of the layout language. Properties that aren't set are null.
class CKivProperty {
public:
    virtual ~CKivProperty() = default;

    /// The item's index in its list, or -1
    int GetId() const { return fId; }
    void SetId(int id) { fId = id; }
    void DestroyId() { fId = -1; }

    const std::string* GetName() const { return fName ? &*fName : nullptr; }
    /// Null sets an empty name.
    void SetName(const char* name) { fName = std::string(name ? name : ""); }
    void DestroyName() { fName.reset(); }

    /// For a function, its return type
    const Kiv::DataType* GetDataType() const { return fDataType ? &*fDataType : nullptr; }
    void SetDataType(Kiv::DataType type) { fDataType = type; }
    void DestroyDataType() { fDataType.reset(); }

    /// The enumeration whose names the item accepts, if any
    const std::string& GetEnumName() const { return fEnumName; }
    void SetEnumName(const std::string& name) { fEnumName = name; }
    void DestroyEnumName() { fEnumName.clear(); }

protected:
    CKivProperty() = default;
    explicit CKivProperty(const char* name) { SetName(name); }
    CKivProperty(const char* name, Kiv::DataType type, const std::string& enumName)
        : CKivProperty(name)
    {
        SetDataType(type);
        SetEnumName(enumName);
    }
    CKivProperty(const CKivProperty&) = default;
    CKivProperty& operator=(const CKivProperty&) = default;

private:
    int fId = -1;
    std::optional<std::string> fName;
    std::optional<Kiv::DataType> fDataType;
    std::string fEnumName;
};

/// A variable, a parameter, or an enumeration value. Its value is a number or a text, depending on its type;
/// reading or setting the other kind throws `std::invalid_argument`.
class CKivVariableProperty : public CKivProperty {
public:
    CKivVariableProperty() = default;
    explicit CKivVariableProperty(const char* name)
        : CKivProperty(name)
    {
    }
    CKivVariableProperty(const char* name, Kiv::DataType type, const std::string& enumName)
        : CKivProperty(name, type, enumName)
    {
    }
    CKivVariableProperty(const char* name, Kiv::DataType type, const std::string& enumName, const char* value,
        std::optional<bool> required = {}, std::optional<bool> repeated = {});
    CKivVariableProperty(const char* name, Kiv::DataType type, const std::string& enumName, long value,
        std::optional<bool> required = {}, std::optional<bool> repeated = {});
    /// A value that doesn't match the type isn't copied.
    CKivVariableProperty(const CKivVariableProperty& other);
    CKivVariableProperty& operator=(const CKivVariableProperty& other);

    const std::string* GetValueAsString() const;
    const long* GetValueAsLong() const;
    /// A text is also accepted before the type is set.
    void SetValue(const char* value);
    void SetValue(long value);
    void DestroyValue() { fValue = {}; }

    /// Whether the parameter is required
    const bool* GetRequiredFlag() const { return fRequired ? &*fRequired : nullptr; }
    void SetRequiredFlag(bool required) { fRequired = required; }
    void DestroyRequiredFlag() { fRequired.reset(); }

    /// Whether the parameter can be repeated any number of times
    const bool* GetRepeatedFlag() const { return fRepeated ? &*fRepeated : nullptr; }
    void SetRepeatedFlag(bool repeated) { fRepeated = repeated; }
    void DestroyRepeatedFlag() { fRepeated.reset(); }

private:
    bool IsOfType(Kiv::DataType type) const { return GetDataType() && *GetDataType() == type; }
    bool IsNumber() const { return IsOfType(Kiv::kDataTypeLong) || IsOfType(Kiv::kDataTypeLongReference); }

    std::variant<std::monostate, long, std::string> fValue;
    std::optional<bool> fRequired;
    std::optional<bool> fRepeated;
};

} // namespace Teskar
