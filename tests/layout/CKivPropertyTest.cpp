/*
 * Checks the properties that describe variables, parameters and functions, and the lists that an
 * expression scope makes of them. Describe writes a list as one line, so that numbering, names,
 * types, values and flags can be compared at once. It asks for a value only after looking at the
 * type, because the wrong getter throws.
 */
#include "layout/CExpressionScope.h"
#include "layout/CKivFunctionProperty.h"
#include "layout/CKivViewTypeProperty.h"

#include <gtest/gtest.h>

#include <stdexcept>
#include <string>

using namespace Teskar;

namespace {

/// Lists the items as "id name=value". Flags of parameters are shown as "!" (required) and "*" (repeated).
template <typename List> std::string Describe(const List& list)
{
    std::string text;
    for (const auto* item = list.GetFirstItem(); item; item = list.GetNextItem(*item)) {
        text += std::to_string(item->GetId()) + " " + (item->GetName() ? *item->GetName() : "?");
        // Function properties have no value, so for them only the number and the name are written.
        // This lets one template serve both kinds of list.
        if constexpr (requires { item->GetValueAsLong(); }) {
            const Kiv::DataType type = item->GetDataType() ? *item->GetDataType() : Kiv::kDataTypeNone;
            // A property can have a type but no value yet. It is then listed without an equals
            // sign.
            if (type == Kiv::kDataTypeString && item->GetValueAsString())
                text += "='" + *item->GetValueAsString() + "'";
            else if (type != Kiv::kDataTypeNone && item->GetValueAsLong())
                text += (type == Kiv::kDataTypeLongReference ? "=&" : "=")
                    + std::to_string(*item->GetValueAsLong());
            if (item->GetRequiredFlag())
                text += *item->GetRequiredFlag() ? "!" : *item->GetRepeatedFlag() ? "*" : "";
        }
        text += ", ";
    }
    return text;
}

} // namespace

TEST(CKivProperty, AcceptsOnlyValuesOfItsType)
{
    CKivVariableProperty property("x");
    // Without a type, a number is refused, while a text is accepted but can't be read until the
    // type is set.
    EXPECT_THROW(property.SetValue(5L), std::invalid_argument);
    property.SetValue("text");
    EXPECT_THROW(property.GetValueAsString(), std::invalid_argument);
    // A value without a type isn't copied.
    CKivVariableProperty copy(property);
    copy.SetDataType(Kiv::kDataTypeString);
    EXPECT_EQ(copy.GetValueAsString(), nullptr);

    property.SetDataType(Kiv::kDataTypeString);
    // The text stored before the type was set becomes readable now.
    EXPECT_EQ(*property.GetValueAsString(), "text");
    EXPECT_THROW(property.SetValue(5L), std::invalid_argument);
    EXPECT_THROW(property.GetValueAsLong(), std::invalid_argument);
    property = *&property;
    // The new value points into the old one, so it has to be copied before the old one is
    // released. The same goes for the name below.
    property.SetValue(property.GetValueAsString()->c_str());
    property.SetName(property.GetName()->c_str());
    EXPECT_EQ(*property.GetValueAsString(), "text");
    EXPECT_EQ(*property.GetName(), "x");
}

TEST(CKivPropertyList, NumbersAndFindsItsItems)
{
    CKivVariablePropertyList list;
    EXPECT_EQ(list.GetFirstItem(), nullptr);
    list.AddItem("a");
    list.AddItem("b", Kiv::kDataTypeLong, "", 7L, true);
    list.AddItem(CKivVariableProperty());
    // Adds the list's own items, while the list grows.
    list.AddItems(list.GetFirstItem(), 3);
    EXPECT_EQ(Describe(list), "0 a, 1 b=7!, 2 ?, 3 a, 4 b=7!, 5 ?, ");
    // The sum has twelve items, numbered 0 to 11. Only 10 and 11 take a second digit, hence the 2.
    EXPECT_EQ(Describe(list + list).size(), 2 * Describe(list).size() + 2);

    EXPECT_EQ(list.FindByName("b")->GetId(), 1);
    // Null finds the first item without a name.
    EXPECT_EQ(list.FindByName(nullptr)->GetId(), 2);
    EXPECT_EQ(list.FindByName("c"), nullptr);
    EXPECT_EQ(list.GetNextItem(CKivVariableProperty("of no list")), list.GetFirstItem());
    EXPECT_THROW(list.GetItemAt(-1), std::invalid_argument);
    // The index just behind the last item gives a different exception than one further out or
    // below zero.
    EXPECT_THROW(list.GetItemAt(6), std::out_of_range);
    EXPECT_THROW(list.GetItemAt(7), std::invalid_argument);
    EXPECT_THROW(list.AddItems(nullptr, 0), std::invalid_argument);
}

TEST(CExpressionScope, ListsItsOwnVariables)
{
    CExpressionScope outer;
    outer.SetVariable("outside", 1);
    CExpressionScope scope(&outer);
    EXPECT_EQ(scope.MakeVariableList().GetSize(), 0);
    scope.EvaluateStatements("x = 5; s = 'abc'; four = 'abcd';");
    // The variable of the outer scope is missing, and the order isn't that of the assignments. A
    // text of exactly four letters is shown without a value, as it isn't of the string type.
    EXPECT_EQ(Describe(scope.MakeVariableList()), "0 s='abc', 1 x=5, 2 four, ");
}

TEST(CExpressionScope, ListsItsParametersAndFunctions)
{
    EXPECT_EQ(CExpressionScope::GetCommonParameterPropertyList(true).GetSize(), 22);
    EXPECT_EQ(CExpressionScope::GetCommonParameterPropertyList(false).GetSize(), 11);
    // The numbers of the items start at 0, but the values that layouts use start at 1.
    EXPECT_EQ(Describe(CExpressionScope::GetEnumValueList("vertical")),
        "0 align_fill=1, 1 align_center=2, 2 align_proportional=3, 3 align_top=4, 4 align_bottom=5, ");
    EXPECT_THROW(CExpressionScope::GetEnumValueList("Bool"), std::invalid_argument);

    const CKivFunctionPropertyList& functions = CExpressionScope::GetFunctionPropertyList();
    EXPECT_EQ(Describe(functions), "0 align_centers, 1 dim, 2 in, 3 max, 4 min, 5 step, ");
    // Two required numbers, a required reference for a result, and further references that may be
    // repeated.
    EXPECT_EQ(Describe(*functions.FindByName("step")->GetParameterList()), "0 =0!, 1 =0!, 2 =&0!, 3 =&0*, ");
    EXPECT_TRUE(*functions.FindByName("step")->GetProcedureFlag());
}
