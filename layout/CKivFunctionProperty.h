/*
 * Describes functions and procedures of the layout language and keeps them in a list. Whether an
 * entry is a procedure and which parameters it has are both optional, so "not given" remains
 * distinct from "no" and from an empty list.
 */
#pragma once

#include "layout/CKivPropertyList.h"

namespace Teskar {

/// A built-in function, or a procedure, which is called as a statement.
class CKivFunctionProperty : public CKivProperty {
public:
    CKivFunctionProperty() = default;
    explicit CKivFunctionProperty(const char* name)
        : CKivProperty(name)
    {
    }
    CKivFunctionProperty(const char* name, Kiv::DataType type, const std::string& enumName)
        : CKivProperty(name, type, enumName)
    {
    }
    CKivFunctionProperty(const char* name, Kiv::DataType type, const std::string& enumName, bool isProcedure)
        : CKivProperty(name, type, enumName)
        , fIsProcedure(isProcedure)
    {
    }
    // Even an empty parameter list counts as given here.
    CKivFunctionProperty(const char* name, Kiv::DataType type, const std::string& enumName, bool isProcedure,
        const CKivVariablePropertyList& parameters)
        : CKivProperty(name, type, enumName)
        , fIsProcedure(isProcedure)
        , fParameters(parameters)
    {
    }

    // Null means that the flag was never set or has been destroyed, which is not the same as
    // false. The pointer leads into this object and must not be used after DestroyProcedureFlag.
    const bool* GetProcedureFlag() const { return fIsProcedure ? &*fIsProcedure : nullptr; }
    void SetProcedureFlag(bool isProcedure) { fIsProcedure = isProcedure; }
    void DestroyProcedureFlag() { fIsProcedure.reset(); }

    // Null if no list was given. Like the flag, the list belongs to this object, and the pointer
    // ends with it.
    const CKivVariablePropertyList* GetParameterList() const { return fParameters ? &*fParameters : nullptr; }
    void SetParameterList(const CKivVariablePropertyList& parameters) { fParameters = parameters; }
    void DestroyParameterList() { fParameters.reset(); }

private:
    std::optional<bool> fIsProcedure;
    std::optional<CKivVariablePropertyList> fParameters;
};

class CKivFunctionPropertyList : public CKivPropertyList<CKivFunctionProperty> {
public:
    using CKivPropertyList::AddItem;

    CKivFunctionPropertyList() = default;
    CKivFunctionPropertyList(const CKivFunctionProperty* items, int count) { AddItems(items, count); }

    /// The parameters are copied; if there are none, they stay unset.
    void AddItem(const char* name, Kiv::DataType type, const std::string& enumName, bool isProcedure,
        const CKivVariablePropertyList* parameters = nullptr)
    {
        CKivFunctionProperty item(name, type, enumName, isProcedure);
        if (parameters)
            item.SetParameterList(*parameters);
        // Calls the inherited overload for a finished item, which the using declaration above
        // keeps visible beside this one.
        AddItem(item);
    }
};

} // namespace Teskar
