/*
 * Reads settings from a result descriptor and writes its contents as text. Single values are
 * looked up with ValueOr, so a missing key or a value of another type gives a default instead of
 * an error. ToningOf starts from the default toning and replaces what it finds. ResultText instead
 * visits each value with Describe, which goes back to Text for the elements of lists and objects.
 */
#include "editor/ResultRecord.h"

#include "editor/HostSuites.h"
#include "editor/NumberText.h"
#include "editor/Toning.h"

#include <algorithm>
#include <stdexcept>

namespace editor {

namespace {

// The type must match exactly: if the descriptor holds the int32_t 5, asking for a double gives
// `otherwise`.
template <class Type> Type ValueOr(const host::Descriptor& descriptor, uint32_t key, Type otherwise)
{
    const Value* const value = descriptor.Find(key);
    const Type* const held = value ? std::get_if<Type>(&value->held) : nullptr;
    return held ? *held : otherwise;
}

host::SplineCurve CurveFrom(const host::Descriptor& object)
{
    host::SplineCurve curve{};
    // ValueOr returns a copy. It lasts for the whole loop because the loop refers directly to a
    // member of it.
    for (const Value& point : ValueOr(object, host::kCurvePointsKey, host::List()).values) {
        const Object* const held = std::get_if<Object>(&point.held);
        // Keeps the points read so far if an element isn't an object or the curve is full.
        if (!held || curve.count == host::SplineCurve::kMaximumPoints)
            break;
        // The output comes before the input. Fractions are cut off, so 127.9 becomes 127.
        curve.points[curve.count] = { int32_t(ValueOr(held->values, host::kPointOutputKey, 0.0)),
            int32_t(ValueOr(held->values, host::kPointInputKey, 0.0)) };
        curve.continuity[curve.count++] = ValueOr(held->values, host::kPointContinuityKey, true);
    }
    return curve;
}

// Declared early because Describe and Text call each other.
std::string Text(const Value& value);

// std::visit needs a match here for each type that a value can hold.
struct Describe {
    std::string operator()(int32_t number) const { return std::to_string(number); }
    std::string operator()(double number) const { return NumberText(number); }
    std::string operator()(const UnitFloat& value) const { return NumberText(value.number); }
    std::string operator()(const std::string& text) const { return text; }
    std::string operator()(bool flag) const { return flag ? "1" : "0"; }
    std::string operator()(const Enumerated& value) const { return TextOfType(value.value); }
    std::string operator()(const ClassName& value) const { return TextOfType(value.name); }
    std::string operator()(const Alias& alias) const { return alias.path; }
    std::string operator()(const Data& data) const { return std::to_string(data.size()) + " bytes"; }
    std::string operator()(const Integers& numbers) const
    {
        return Joined(numbers, [](int32_t number) { return std::to_string(number); });
    }
    // Nested lists are flattened: 1 and a list of 2 and 3 give "1 2 3".
    std::string operator()(const host::List& list) const { return Joined(list.values, Text); }
    std::string operator()(const Object& object) const
    {
        // The keys within an object are left out.
        return Joined(object.values.entries, [](const auto& entry) { return Text(entry.value); });
    }

private:
    template <class Elements, class ToText> static std::string Joined(const Elements& elements, ToText toText)
    {
        std::string text;
        for (const auto& element : elements)
            text += (text.empty() ? "" : " ") + toText(element);
        return text;
    }
};

std::string Text(const Value& value)
{
    return std::visit(Describe(), value.held);
}

} // namespace

std::string FloatMapPath(const host::Descriptor& result)
{
    return ValueOr(result, host::kFloatMapKey, std::string());
}

int DepthOf(const host::Descriptor& result)
{
    return ValueOr(result, host::kOutputDepthKey, int32_t(16));
}

host::ToningVars ToningOf(const host::Descriptor& result)
{
    host::ToningVars vars = DefaultToning();
    vars.method = ValueOr(result, TypeOfText("method"), vars.method);
    // The descriptor holds these as double, so they are looked up as such and then narrowed to the
    // field's type.
    for (const auto& [name, field, methods] : host::kToningValues)
        vars.*field = float(ValueOr(result, TypeOfText(name), double(vars.*field)));
    for (const auto& [name, field, methods] : host::kToningFlags)
        vars.*field = ValueOr(result, TypeOfText(name), vars.*field != 0);
    // Without a curve object, the default curve stays. An object without points replaces it with
    // an empty curve.
    const Value* const curve = result.Find(TypeOfText("classFXShapeCurve"));
    if (const Object* const object = curve ? std::get_if<Object>(&curve->held) : nullptr)
        vars.curve = CurveFrom(object->values);
    return vars;
}

std::string ResultText(const host::Descriptor& result)
{
    std::string text;
    for (const auto& [key, value] : result.entries) {
        if (key != host::kFloatMapKey)
            text += TextOfType(key) + ' ' + Text(value) + '\n';
    }
    return text;
}

} // namespace editor
