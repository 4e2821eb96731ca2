/*
 * Describes view classes together with the parameters they take. A view type holds its own copy of
 * the parameter list, so the caller's list can change afterwards without affecting it.
 */
#pragma once

#include "layout/CKivPropertyList.h"

namespace Teskar {

/// A view class that layout texts can use.
class CKivViewTypeProperty : public CKivProperty {
public:
    CKivViewTypeProperty() = default;
    explicit CKivViewTypeProperty(const char* name)
        : CKivProperty(name)
    {
    }
    CKivViewTypeProperty(const char* name, Kiv::DataType type, const std::string& enumName)
        : CKivProperty(name, type, enumName)
    {
    }
    CKivViewTypeProperty(const char* name, const CKivVariablePropertyList& parameters)
        : CKivProperty(name)
        , fParameters(parameters)
    {
    }

    // Null means that no list was set, which is different from a list without entries. The pointer
    // leads into this object, so it ends with `DestroyParameterList` or with the entry itself.
    const CKivVariablePropertyList* GetParameterList() const { return fParameters ? &*fParameters : nullptr; }
    void SetParameterList(const CKivVariablePropertyList& parameters) { fParameters = parameters; }
    void DestroyParameterList() { fParameters.reset(); }

private:
    std::optional<CKivVariablePropertyList> fParameters;
};

class CKivViewTypePropertyList : public CKivPropertyList<CKivViewTypeProperty> {
public:
    using CKivPropertyList::AddItem;

    void AddItem(const char* name, const CKivVariablePropertyList& parameters)
    {
        AddItem(CKivViewTypeProperty(name, parameters));
    }
};

} // namespace Teskar
