/*
 * Turns view proxies into real views in two passes. Calculate works out the metrics of a view and
 * stores them in its scope as variables; Create reads them back and builds the view. In between,
 * the metrics pass through the fields of the layout, which the builders also work on, so they are
 * valid for one view at a time. A window is built during the first pass already, because measuring
 * its panes needs a context. The generator remembers what it has made so that a failed run can be
 * undone.
 */
#include "layout/CKivGenerator.h"

#include "app/DisposeLater.h"
#include "foundation/CException.h"
#include "foundation/CFirstFailure.h"
#include "layout/CExpressionScope.h"
#include "layout/CJorvane.h"
#include "layout/CViewBuilder.h"
#include "views/CContext.h"
#include "views/windows/CWindow.h"

#include <string>
#include <utility>

namespace Teskar {

namespace {

/// A measure and the names it is looked up by. It is written back under the first name, or those in
/// `written`. Later entries overwrite earlier ones.
struct CMetric {
    // A pointer to a member, so that one loop can read or write the same measure in any layout.
    int32_t CKivMetrics::*field;
    const char* name;
    const char* otherName = nullptr;
    // Unused places are null. If the first one is, the measure is written under its main name.
    const char* written[5] = {};
};

// The general outsets must stay before the particular ones. With an outset of 4 and a left outset
// of 7, the first entry writes 4 to the four sides, and a later one changes "left_outset" to 7,
// while the others keep their 4.
constexpr CMetric kMetrics[] = {
    { &CKivMetrics::fWidth, "width" },
    { &CKivMetrics::fHeight, "height" },
    { &CKivMetrics::fLeft, "left" },
    { &CKivMetrics::fTop, "top" },
    { &CKivMetrics::fRight, "right" },
    { &CKivMetrics::fBottom, "bottom" },
    { &CKivMetrics::fLeftOffset, "left_offset" },
    { &CKivMetrics::fTopOffset, "top_offset" },
    { &CKivMetrics::fMargin, "margin" },
    { &CKivMetrics::fMarginWidth, "margin_width" },
    { &CKivMetrics::fMarginHeight, "margin_height" },
    { &CKivMetrics::fMarginLeft, "margin_left" },
    { &CKivMetrics::fMarginTop, "margin_top" },
    { &CKivMetrics::fMarginRight, "margin_right" },
    { &CKivMetrics::fMarginBottom, "margin_bottom" },
    { &CKivMetrics::fOutset, "outset", nullptr,
        { "outset", "left_outset", "top_outset", "right_outset", "bottom_outset" } },
    { &CKivMetrics::fOutsetWidth, "outset_width", "width_outset", { "left_outset", "right_outset" } },
    { &CKivMetrics::fOutsetHeight, "outset_height", "height_outset", { "top_outset", "bottom_outset" } },
    { &CKivMetrics::fOutsetLeft, "outset_left", "left_outset", { "left_outset" } },
    { &CKivMetrics::fOutsetTop, "outset_top", "top_outset", { "top_outset" } },
    { &CKivMetrics::fOutsetRight, "outset_right", "right_outset", { "right_outset" } },
    { &CKivMetrics::fOutsetBottom, "outset_bottom", "bottom_outset", { "bottom_outset" } },
    { &CKivMetrics::fCushion, "cushion" },
    { &CKivMetrics::fCushionX, "cushion_x" },
    { &CKivMetrics::fCushionY, "cushion_y" },
    { &CKivMetrics::fCushionLeft, "cushion_left" },
    { &CKivMetrics::fCushionTop, "cushion_top" },
    { &CKivMetrics::fCushionRight, "cushion_right" },
    { &CKivMetrics::fCushionBottom, "cushion_bottom" },
    { &CKivMetrics::fSpacing, "spacing" },
    { &CKivMetrics::fInset, "inset" },
    { &CKivMetrics::fTopInset, "top_inset" },
};

constexpr struct {
    EKivAlignment CKivMetrics::*field;
    const char* name;
    // Selects the axis by which a number is converted to an alignment and back.
    bool horizontal;
} kAlignments[] = {
    { &CKivMetrics::fHorizontal, "horizontal", true },
    { &CKivMetrics::fVertical, "vertical", false },
    { &CKivMetrics::fChildHorizontal, "child_horizontal", true },
    { &CKivMetrics::fChildVertical, "child_vertical", false },
};

} // namespace

CKivGenerator::CKivGenerator(CJorvane& layout, bool measureOnly)
    : fJorvane(layout)
    , fMeasureOnly(measureOnly)
{
}

CKivGenerator::~CKivGenerator() = default;

// First pass for a view. It takes the variables and metrics of the definition, lets the builder
// complete them and leaves the result in the view's scope for Create.
void CKivGenerator::Calculate(
    const char* className, const CExpressionScope* definition, CExpressionScope* view)
{
    CopyScopes(*definition, *view);
    fCurrentScope = definition;
    // Reads from the definition; the view's scope becomes current only afterwards, for the builder
    // and for writing.
    GetMetrics();
    fCurrentScope = fViewScope = view;
    DoCalculate(className);
    SetMetrics();
    fCurrentScope = fViewScope = nullptr;
}

// Gives the view the variables of the scopes around its definition. The global scope is left out,
// so the predefined names aren't copied into each view.
void CKivGenerator::CopyScopes(const CExpressionScope& from, CExpressionScope& to) const
{
    std::vector<const CExpressionScope*> scopes;
    for (const CExpressionScope* scope = &from; scope && scope != fGlobalScope; scope = scope->Parent())
        scopes.push_back(scope);
    // Goes from the outermost scope to the innermost, so that inner values win. If a block sets
    // width to 100 and the definition sets it to 40, the view gets 40.
    for (auto scope = scopes.rbegin(); scope != scopes.rend(); ++scope)
        (*scope)->CopyVariables(to);
}

CView* CKivGenerator::Create(const char* className, const CExpressionScope* view, CView* parent)
{
    // One size is enough: once it has been stored, further calls do nothing.
    if (fMeasured)
        return nullptr;
    fCurrentScope = view;
    GetMetrics();
    CView* result = nullptr;
    // Measuring creates no view. The size is what the first pass has left in the view's scope, and
    // measureResult can't be null here, as Make derives this mode from it.
    if (fMeasureOnly) {
        *fJorvane.fTargets.measureResult = { fJorvane.fWidth, fJorvane.fHeight };
        fMeasured = true;
    } else {
        result = DoCreate(className, parent);
    }
    fCurrentScope = nullptr;
    return result;
}

void CKivGenerator::GetMetrics()
{
    long value = 0;
    // Without a name there is nothing to find, which lets entries without a second name use the
    // same test. The value changes only through GetNumber and is used only after a success.
    const auto find = [&](const char* name) { return name && fCurrentScope->GetNumber(name, &value); };

    // Clears what the previous view left in the layout. Otherwise its metrics would show up
    // wherever this view sets none.
    fJorvane.SetDefaultMetrics();
    if (find("placement"))
        fJorvane.fPlacement = CJorvane::IntToPlacement(value);
    for (const auto& alignment : kAlignments) {
        if (find(alignment.name))
            fJorvane.*alignment.field = CJorvane::IntToAlignment(value, alignment.horizontal);
    }
    for (const CMetric& metric : kMetrics) {
        // The first name takes precedence: "left_outset" is looked up only if "outset_left" isn't
        // found.
        if (find(metric.name) || find(metric.otherName))
            fJorvane.*metric.field = int32_t(value);
    }
}

// Stores only what is defined, so a variable copied from the definition isn't replaced by an
// undefined value.
void CKivGenerator::SetMetrics()
{
    if (fJorvane.fPlacement != EKivPlacement::None)
        fViewScope->SetVariable("placement", CJorvane::PlacementToInt(fJorvane.fPlacement));
    for (const auto& alignment : kAlignments) {
        const EKivAlignment value = fJorvane.*alignment.field;
        if (value != EKivAlignment::None)
            fViewScope->SetVariable(alignment.name, CJorvane::AlignmentToInt(value, alignment.horizontal));
    }
    for (const CMetric& metric : kMetrics) {
        const long value = fJorvane.*metric.field;
        if (value == kUndefinedMetric)
            continue;
        if (!metric.written[0])
            fViewScope->SetVariable(metric.name, value);
        for (const char* name : metric.written) {
            if (name)
                fViewScope->SetVariable(name, value);
        }
    }
}

void CKivGenerator::DoCalculate(const char* className)
{
    const CViewBuilderBase* const builder = CViewBuilderBase::GetBuilder(className);
    // An unknown class is reported but doesn't stop the run. Create then finds no builder either
    // and returns null for that view.
    if (!builder) {
        const std::string message = "No views of class " + std::string(className);
        DebugMessage(message.c_str(), fJorvane.fDescription.c_str(), fGlobalScope->GetLine(), false);
    } else if (const auto* windows = dynamic_cast<const CWindowBuilderBase*>(builder)) {
        CalculateWindow(*windows);
    } else if (const auto* panes = dynamic_cast<const CPaneBuilderBase*>(builder)) {
        // Panes can't be measured without a context, which comes from the targets or from a window
        // handled earlier.
        if (fJorvane.fTargets.context)
            panes->Measure(*fJorvane.fTargets.context, fJorvane);
    }
}

void CKivGenerator::CalculateWindow(const CWindowBuilderBase& builder)
{
    CJorvane::CTargets& targets = fJorvane.fTargets;
    // A window is made only if there is none to work in. When panes are made for a parent, or a
    // window has been built already, the context is set and a further window is passed over.
    if (fMeasureOnly || (!targets.fillWindow && targets.context))
        return;
    builder.Calculate(fJorvane);
    CWindow* window = targets.fillWindow;
    // Only a window built here is remembered for disposal; one that was given to be filled belongs
    // to the caller.
    if (!window)
        window = fMadeWindow = builder.Build(targets.owner, fJorvane);
    if (!window)
        return;
    window->BuildWindow();
    // The targets belong to the layout, so these changes last for the rest of the run: the panes
    // inside are measured in this window, and DoCreate finds it there.
    targets.window = window;
    targets.context = window;
}

CView* CKivGenerator::DoCreate(const char* className, CView* parent)
{
    const CJorvane::CTargets& targets = fJorvane.fTargets;
    const CViewBuilderBase* const builder = CViewBuilderBase::GetBuilder(className);
    if (const auto* windows = dynamic_cast<const CWindowBuilderBase*>(builder)) {
        // The window dates from the first pass or was given as a target, so it is only finished
        // here, not built.
        if (targets.window)
            windows->Finish(*targets.window, fJorvane);
        return targets.window;
    }
    const auto* panes = dynamic_cast<const CPaneBuilderBase*>(builder);
    // A view at the top has no parent of its own and goes into the target view. Without one, as
    // when making a window, a pane at the top gives null.
    if (!parent)
        parent = targets.parentView;
    if (!panes || !parent)
        return nullptr;
    CView* const pane = panes->Build(*parent, fJorvane);
    // Only panes directly in the target view or window are noted. Deeper ones sit inside these, so
    // listing them too would dispose of them twice.
    if (pane && (parent == targets.parentView || parent == targets.window))
        fMadePanes.push_back(pane);
    return pane;
}

void CKivGenerator::DisposeOfMadePanes()
{
    CFirstFailure failure;
    // Emptying the list first means that a second call finds nothing to dispose of. A failure with
    // one pane doesn't keep the others from being tried.
    for (CView* const pane : std::exchange(fMadePanes, {}))
        failure.Try([&] { DisposeLater(pane); });
    failure.PassOn();
}

void CKivGenerator::DisposeOfMadeWindow()
{
    // The pointer is cleared before the disposal, so the window is handed over once at most.
    if (CWindow* const window = std::exchange(fMadeWindow, nullptr))
        DisposeLater(window);
}

} // namespace Teskar
