/*
 * Stands in for a view while its size and place are worked out, and then has the real view
 * created. Construction fills the proxy's own scope from the definition, lets the generator
 * calculate on it, and loads the result into fields. `MakeView` runs the calculation and layout
 * from the top proxy, then creates the views from parent to child. Just before each creation, the
 * fields go back into the scope, which is how the generator receives them.
 */
#include "layout/CViewProxy.h"

#include "layout/CGenerator.h"
#include "layout/ScopeValues.h"

namespace Teskar {

namespace {

constexpr const char* kTruthValues[] = { "alwaysL2R", "reverse" };
constexpr const char* kNumberNames[] = {
    "width",
    "height",
    "inset",
    "top_inset",
    "outset",
    "top_outset",
    "left_outset",
    "bottom_outset",
    "right_outset",
    "horizontal",
    "vertical",
    "spacing",
    "placement",
    "child_horizontal",
    "child_vertical",
    "margin",
    "margin_width",
    "margin_height",
    "margin_top",
    "margin_left",
    "margin_right",
    "margin_bottom",
    "left_offset",
    "top_offset",
};

/// Leaves the field unchanged if the name isn't defined or isn't a number.
template <typename Field> bool Load(const CExpressionScope& scope, const char* name, Field& field)
{
    long value = 0;
    const bool isGiven = scope.GetNumber(name, &value);
    if (isGiven)
        field = value;
    return isGiven;
}

} // namespace

CViewProxy::CViewProxy(CGenerator& generator, std::string className, const CExpressionScope& definition,
    CViewProxy* parent, int32_t line)
    : fClassName(std::move(className))
    , fLine(line)
    , fScope(nullptr, nullptr, &generator.Strings())
{
    // The order matters: the generator works on a scope that already holds the text's values, and
    // the fields are loaded last so that they include what it has set.
    CopyViewProxyVariables(definition, parent);
    generator.Calculate(fClassName.c_str(), &definition, &fScope);
    UpdateToScope(definition);
}

void CViewProxy::CopyViewProxyVariables(const CExpressionScope& definition, const CViewProxy* parent)
{
    for (const char* name : kTruthValues)
        ScopeCopyBool(&fScope, &definition, name);
    for (const char* name : kNumberNames) {
        // Names that aren't given stay undefined, so that later steps can tell them from a given
        // 0.
        if (long value = 0; definition.GetNumber(name, &value))
            fScope.SetVariable(name, value);
    }
    if (!parent)
        return;
    // The parent's alignment for its children is only a default. It applies if the child has no
    // value of its own, and 0 passes nothing on.
    if (parent->fChildHorizontal != 0 && !fScope.DefinedVariable("horizontal"))
        fScope.SetVariable("horizontal", parent->fChildHorizontal);
    if (parent->fChildVertical != 0 && !fScope.DefinedVariable("vertical"))
        fScope.SetVariable("vertical", parent->fChildVertical);
}

void CViewProxy::UpdateToScope(const CExpressionScope& definition)
{
    const auto load = [this](const char* name, auto& field) { return Load(fScope, name, field); };

    load("width", fWidth);
    load("height", fHeight);
    load("inset", fInset);
    load("top_inset", fTopInset);
    load("outset", fOutset);
    // The general outset goes to all four sides before the single sides are loaded. An outset of
    // 10 with a left_outset of 4 gives 4 on the left and 10 elsewhere.
    fLeftOutset = fTopOutset = fRightOutset = fBottomOutset = fOutset;
    load("top_outset", fTopOutset);
    load("left_outset", fLeftOutset);
    load("bottom_outset", fBottomOutset);
    load("right_outset", fRightOutset);
    load("left_offset", fLeftOffset);
    load("top_offset", fTopOffset);
    fHasLabelWidth = load("label_width", fLabelWidth);

    load("horizontal", fHorizontal);
    load("vertical", fVertical);
    load("placement", fPlacement);
    // This is a default too, which an explicit child_horizontal replaces in the next step.
    if (fPlacement == kKivPlace_Offscreen)
        fChildHorizontal = kKivAlign_Fill;
    load("child_horizontal", fChildHorizontal);
    load("child_vertical", fChildVertical);
    load("reverse", fReverse);
    // gSpace isn't among the names copied to the proxy's scope, so it is looked up in the
    // definition. If neither is given, the field keeps its initial value.
    if (!load("spacing", fSpacing))
        Load(definition, "gSpace", fSpacing);

    // Margins go from general to specific, and each copy must come before the more specific loads.
    // A margin of 10, a margin_width of 20 and a margin_top of 5 give 20 on the left and right, 5
    // at the top and 10 at the bottom.
    load("margin", fMarginLeft);
    fMarginTop = fMarginLeft;
    load("margin_width", fMarginLeft);
    load("margin_height", fMarginTop);
    fMarginRight = fMarginLeft;
    fMarginBottom = fMarginTop;
    load("margin_left", fMarginLeft);
    load("margin_top", fMarginTop);
    load("margin_right", fMarginRight);
    load("margin_bottom", fMarginBottom);
}

CView* CViewProxy::MakeView(CGenerator& generator, CViewProxy& top, int32_t& line)
{
    // Layout has to be finished before creation, because `Create` hands over the size and position
    // as they are at that moment.
    top.HandleCalculate();
    top.HandleLayout();
    return top.HandleCreate(generator, nullptr, line);
}

CView* CViewProxy::HandleCreate(CGenerator& generator, CView* parent, int32_t& line)
{
    // Set before the view is created, so that the caller still has the line of the view in
    // question if creation throws.
    line = fLine;
    CView* const view = Create(generator, parent);
    // The children come after their parent's view, which they need as their own parent.
    for (const auto& child : fChildren)
        child->HandleCreate(generator, view, line);
    return view;
}

CView* CViewProxy::Create(CGenerator& generator, CView* parent)
{
    // The generator gets the scope but not the fields, so without this step it would miss what
    // layout has changed since `UpdateToScope`.
    fScope.SetVariable("height", fHeight.Value());
    fScope.SetVariable("width", fWidth.Value());
    fScope.SetVariable("top", fTop.Value());
    fScope.SetVariable("left", fLeft.Value());
    fScope.SetVariable("outset", fOutset.Value());
    fScope.SetVariable("top_outset", fTopOutset.Value());
    fScope.SetVariable("left_outset", fLeftOutset.Value());
    fScope.SetVariable("bottom_outset", fBottomOutset.Value());
    fScope.SetVariable("right_outset", fRightOutset.Value());
    fScope.SetVariable("label_width", fLabelWidth.Value());
    return generator.Create(fClassName.c_str(), &fScope, parent);
}

} // namespace Teskar
