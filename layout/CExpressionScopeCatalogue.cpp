/*
 * Describes the vocabulary of layout texts as property lists: parameters, enumerations and
 * built-in functions, along with the current variables of a scope. Small builders turn compact
 * tables into these lists. MakeVariableList makes a new snapshot at each call; the static
 * functions build their lists when first needed and then return references to the same ones. The
 * function signatures follow the argument order of the grammar's readers, so both have to be
 * changed together.
 */
#include "layout/CExpressionScope.h"
#include "layout/CKivFunctionProperty.h"
#include "layout/CViewProxy.h"

#include <initializer_list>
#include <stdexcept>

namespace Teskar {

namespace {

struct CParameter {
    const char* name;
    const char* enumName = "";
};

// Parameters with an enumeration are typed as numbers too, since MakeValues gives the
// enumeration's names numbers.
CKivVariablePropertyList MakeParameters(std::initializer_list<CParameter> parameters)
{
    CKivVariablePropertyList list;
    for (const CParameter& parameter : parameters)
        list.AddItem(parameter.name, Kiv::kDataTypeLong, parameter.enumName);
    return list;
}

struct CNamedValue {
    const char* name;
    long value;
};

CKivVariablePropertyList MakeValues(std::initializer_list<CNamedValue> values)
{
    CKivVariablePropertyList list;
    for (const CNamedValue& value : values)
        list.AddItem(value.name, Kiv::kDataTypeLong, "", value.value);
    return list;
}

/// A function parameter, which has no name. It is either required, or stands for any number of further ones.
struct CArgument {
    Kiv::DataType type;
    bool required;
};

// A repeatable argument can also be left out, so "one or more" takes two entries: the required
// one, then its repeatable counterpart. The reference types are for arguments written as "&name",
// which the function sets.
constexpr CArgument kNumber{ Kiv::kDataTypeLong, true };
constexpr CArgument kWholeNumbers{ Kiv::kDataTypeLong, false };
constexpr CArgument kVariable{ Kiv::kDataTypeLongReference, true };
constexpr CArgument kVariables{ Kiv::kDataTypeLongReference, false };

// Each argument passes its required flag and then the opposite, so it is either required or
// repeatable. The function's own flag is true when there is no result, as for step and
// align_centers, which are read as statements.
CKivFunctionProperty MakeFunction(
    const char* name, Kiv::DataType result, std::initializer_list<CArgument> arguments)
{
    CKivVariablePropertyList list;
    for (const CArgument& argument : arguments)
        list.AddItem("", argument.type, "", 0L, argument.required, !argument.required);
    return { name, result, "", result == Kiv::kDataTypeNone, list };
}

} // namespace

// Leaves out the parents' variables. The order follows the hash buckets, not the order of
// definition.
CKivVariablePropertyList CExpressionScope::MakeVariableList() const
{
    CKivVariablePropertyList list;
    for (const Variable* variable : fBuckets) {
        for (; variable; variable = variable->next) {
            CKivVariableProperty item(variable->name, GetVariableDataType(*variable), "");
            // A variable with both a number and a text has no type, so neither branch applies and
            // no value is set.
            if (*item.GetDataType() == Kiv::kDataTypeLong)
                item.SetValue(variable->value);
            else if (*item.GetDataType() == Kiv::kDataTypeString)
                item.SetValue(variable->string);
            list.AddItem(item);
        }
    }
    return list;
}

// Both lists are built at the first call, whichever is asked for. Containers take all the
// parameters of the others as well, so a new one for both has to be added twice.
const CKivVariablePropertyList& CExpressionScope::GetCommonParameterPropertyList(bool container)
{
    static const CKivVariablePropertyList containers = MakeParameters({
        { "placement", Kiv::kEnumNamePlacement },
        { "horizontal", Kiv::kEnumNameHorizontal },
        { "vertical", Kiv::kEnumNameVertical },
        { "child_horizontal", Kiv::kEnumNameHorizontal },
        { "child_vertical", Kiv::kEnumNameVertical },
        { "margin" },
        { "margin_height" },
        { "margin_width" },
        { "margin_top" },
        { "margin_left" },
        { "margin_bottom" },
        { "margin_right" },
        { "outset" },
        { "top_outset" },
        { "left_outset" },
        { "bottom_outset" },
        { "right_outset" },
        { "height" },
        { "width" },
        { "spacing" },
        { "inset" },
        { "top_inset" },
    });
    static const CKivVariablePropertyList others = MakeParameters({
        { "horizontal", Kiv::kEnumNameHorizontal },
        { "vertical", Kiv::kEnumNameVertical },
        { "outset" },
        { "top_outset" },
        { "left_outset" },
        { "bottom_outset" },
        { "right_outset" },
        { "height" },
        { "width" },
        { "inset" },
        { "top_inset" },
    });
    return container ? containers : others;
}

// These are the same numbers that comparisons yield in the grammar.
const CKivVariablePropertyList& CExpressionScope::GetEnumValueListForBool()
{
    static const CKivVariablePropertyList list = MakeValues({ { "true", 1 }, { "false", 0 } });
    return list;
}

const CKivVariablePropertyList& CExpressionScope::GetEnumValueListForFrame()
{
    static const CKivVariablePropertyList list
        = MakeValues({ { "frame_none", 0 }, { "frame_bevel", 1 }, { "frame_rectangle", 2 } });
    return list;
}

// Shares its values with the vertical list: align_left and align_top are both kKivAlign_Start. A
// number can be turned back into a name only if the direction is known.
const CKivVariablePropertyList& CExpressionScope::GetEnumValueListForHorizontal()
{
    static const CKivVariablePropertyList list = MakeValues({ { "align_fill", kKivAlign_Fill },
        { "align_center", kKivAlign_Center }, { "align_proportional", kKivAlign_Proportional },
        { "align_left", kKivAlign_Start }, { "align_right", kKivAlign_End } });
    return list;
}

const CKivVariablePropertyList& CExpressionScope::GetEnumValueListForPlacement()
{
    static const CKivVariablePropertyList list = MakeValues({ { "place_column", kKivPlace_Column },
        { "place_row", kKivPlace_Row }, { "place_offscreen", kKivPlace_Offscreen } });
    return list;
}

const CKivVariablePropertyList& CExpressionScope::GetEnumValueListForVertical()
{
    static const CKivVariablePropertyList list = MakeValues({ { "align_fill", kKivAlign_Fill },
        { "align_center", kKivAlign_Center }, { "align_proportional", kKivAlign_Proportional },
        { "align_top", kKivAlign_Start }, { "align_bottom", kKivAlign_End } });
    return list;
}

const CKivVariablePropertyList& CExpressionScope::GetEnumValueList(const char* name)
{
    // Holds functions instead of lists, so that a list is built only when its name is asked for.
    static constexpr struct {
        std::string_view name;
        const CKivVariablePropertyList& (*getList)();
    } kEnumerations[] = {
        { Kiv::kEnumNameBool, GetEnumValueListForBool },
        { Kiv::kEnumNameFrame, GetEnumValueListForFrame },
        { Kiv::kEnumNameHorizontal, GetEnumValueListForHorizontal },
        { Kiv::kEnumNamePlacement, GetEnumValueListForPlacement },
        { Kiv::kEnumNameVertical, GetEnumValueListForVertical },
    };
    for (const auto& enumeration : kEnumerations) {
        // Null has to be ruled out first, as a string_view can't be compared with a null pointer.
        // It ends in the exception, like an unknown name.
        if (name && enumeration.name == name)
            return enumeration.getList();
    }
    throw std::invalid_argument("Enum name not found.");
}

// An origin, one or more sizes, then the variables to set. The list doesn't express that there
// must be as many variables as sizes; IsAlignCenters enforces that.
const CKivFunctionProperty& CExpressionScope::GetFunctionPropertyForAlignCenters()
{
    static const CKivFunctionProperty function = MakeFunction(
        "align_centers", Kiv::kDataTypeNone, { kNumber, kNumber, kWholeNumbers, kVariable, kVariables });
    return function;
}

// The result is how far the second number lies above the first, or 0 if it doesn't: dim(3, 10) is
// 7, dim(10, 3) is 0.
const CKivFunctionProperty& CExpressionScope::GetFunctionPropertyForDim()
{
    static const CKivFunctionProperty function
        = MakeFunction("dim", Kiv::kDataTypeLong, { kNumber, kNumber });
    return function;
}

// The first number is the one sought; the others are those it may equal.
const CKivFunctionProperty& CExpressionScope::GetFunctionPropertyForIn()
{
    static const CKivFunctionProperty function
        = MakeFunction("in", Kiv::kDataTypeLong, { kNumber, kNumber, kWholeNumbers });
    return function;
}

const CKivFunctionProperty& CExpressionScope::GetFunctionPropertyForMax()
{
    static const CKivFunctionProperty function
        = MakeFunction("max", Kiv::kDataTypeLong, { kNumber, kNumber, kWholeNumbers });
    return function;
}

const CKivFunctionProperty& CExpressionScope::GetFunctionPropertyForMin()
{
    static const CKivFunctionProperty function
        = MakeFunction("min", Kiv::kDataTypeLong, { kNumber, kNumber, kWholeNumbers });
    return function;
}

// A start, an increment, then at least one variable. The first variable gets the start itself.
const CKivFunctionProperty& CExpressionScope::GetFunctionPropertyForStep()
{
    static const CKivFunctionProperty function
        = MakeFunction("step", Kiv::kDataTypeNone, { kNumber, kNumber, kVariable, kVariables });
    return function;
}

const CKivFunctionPropertyList& CExpressionScope::GetFunctionPropertyList()
{
    // Filled inside the initializer, so that the list is complete before any caller can get it,
    // even with several threads. Client functions aren't listed.
    static const CKivFunctionPropertyList list = [] {
        CKivFunctionPropertyList functions;
        for (const auto getFunction :
            { &GetFunctionPropertyForAlignCenters, &GetFunctionPropertyForDim, &GetFunctionPropertyForIn,
                &GetFunctionPropertyForMax, &GetFunctionPropertyForMin, &GetFunctionPropertyForStep })
            functions.AddItem(getFunction());
        return functions;
    }();
    return list;
}

} // namespace Teskar
