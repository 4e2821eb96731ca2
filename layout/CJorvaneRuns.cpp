/*
 * Turns a layout text into panes, a window or just a size. The methods named after a source differ
 * in that source alone: each wraps it in a lambda and hands it to the "By" method for its purpose.
 * That one sets the targets through MakeFor, which calls the lambda and so ends up in Make, where
 * a scope reads the text and a generator creates the views. Targets, description and generator are
 * kept in the layout for one run, so the next run can begin only after the last has ended. The
 * free functions at the end use a temporary layout for each call.
 */
#include "app/CProcess.h"
#include "app/DisposeLater.h"
#include "foundation/CAtEnd.h"
#include "foundation/CBlock.h"
#include "foundation/CException.h"
#include "foundation/CFirstFailure.h"
#include "foundation/files/CResourcePort.h"
#include "layout/CJorvane.h"
#include "layout/CJorvaneScope.h"
#include "layout/CKivGenerator.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutConstants.h"
#include "views/CPane.h"
#include "views/windows/CWindow.h"

#include <stdexcept>
#include <string>

namespace Teskar {

namespace {

// Both resource lookups, by name and by number, ask for this type.
constexpr uint32_t kDescriptionType = 'KIVf';

/// Says so, since a wrong name would be hard to find otherwise.
CView* NoLayout(const std::string& name)
{
    DebugMessage("There is no such layout", name.c_str(), 0, false);
    // Null rather than an exception, so a missing layout looks to the "By" methods like a run that
    // made no view.
    return nullptr;
}

// For steps on a view that is already made. If the function throws, the view goes to DisposeLater
// and the caller gets the exception instead of a half-initialized view.
template <typename Function> void OrDispose(CView& view, Function function)
{
    CFirstFailure failure;
    failure.Try(function);
    if (failure)
        failure.Try([&] { DisposeLater(&view); });
    // Comes last, so that a failure leaves only after the disposal has had its turn.
    failure.PassOn();
}

} // namespace

CJorvane::CJorvane() = default;

// Defined here because deleting the generator needs the complete type CKivGenerator.
CJorvane::~CJorvane() = default;

// The generator doubles as the busy mark, as it exists only while Make runs. Using the same layout
// again during that time, for instance from a builder, throws std::logic_error.
void CJorvane::CheckIsIdle() const
{
    if (fGenerator)
        throw std::logic_error("A layout runs one text at a time.");
}

// Runs one text and returns its top view. The result is null if the text is null, was only
// measured or gave no view. After a failure, the panes and the window made so far are disposed of
// before the exception goes on to the caller.
CView* CJorvane::Make(const char* text)
{
    CheckIsIdle();
    if (!text)
        return nullptr;
    // The targets must be set by now, as MakeFor does: a place for the measured size turns this
    // into a run that creates no views.
    fGenerator = std::make_unique<CKivGenerator>(*this, fTargets.measureResult != nullptr);
    // Declared before the scope so that it runs after the scope is gone, since the scope points to
    // the generator that is reset here. It also runs when an exception leaves Make, which makes
    // the layout idle again.
    const CAtEnd end([this] { fGenerator.reset(); });
    const auto scope = CJorvaneScope::Make(nullptr, fGenerator.get(), nullptr, nullptr, true);
    // The generator needs the outermost scope to know where to stop copying variables, and for the
    // line number in its messages.
    fGenerator->SetGlobalScope(scope.get());
    KivSetGlobals(*this);
    CViewBuilderBase::SetBuilderGlobals(*this);

    CView* view = nullptr;
    CFirstFailure failure;
    failure.Try([&] { view = scope->EvaluateViewDefinition(text, fDescription.c_str()); });
    // Only after a failure. Otherwise the panes stay with the views they were built in.
    if (failure)
        failure.Try([&] { fGenerator->DisposeOfMadePanes(); });
    // The view is still null after an exception, so a failed run gets here too, and the window
    // goes after its panes. If no window was made, nothing happens.
    if (!view)
        failure.Try([&] { fGenerator->DisposeOfMadeWindow(); });
    failure.PassOn();
    return view;
}

CView* CJorvane::MakeFromBlock(const CBlock& block)
{
    // The string adds the terminating zero that Make relies on, and it lives until Make has
    // returned. A zero byte inside the block ends the text early: of the bytes "ab", zero, "cd"
    // only "ab" is read.
    return Make(std::string(reinterpret_cast<const char*>(block.Pointer()), block.Size()).c_str());
}

CView* CJorvane::MakeFromResourceName(const char* name)
{
    CMemoryBlock block;
    const bool found
        = CResourcePort(GetModuleResourcePort(), true).GetByName(block, kDescriptionType, name, true);
    return found ? MakeDescribed(name, block) : NoLayout(name ? name : "");
}

CView* CJorvane::MakeFromResourceID(int16_t id)
{
    CMemoryBlock block;
    const bool found
        = CResourcePort(GetModuleResourcePort(), true).GetByID(block, kDescriptionType, id, true);
    // Resource 128 is called "layout 128" in messages, both when it is missing and when its text
    // can't be read.
    const std::string name = "layout " + std::to_string(id);
    return found ? MakeDescribed(name, block) : NoLayout(name);
}

// Makes the description known for the length of one run, so that messages can tell which layout
// failed.
CView* CJorvane::MakeDescribed(std::string description, const CBlock& block)
{
    fDescription.swap(description);
    // After the first swap the parameter holds the former description, so swapping again restores
    // it, also after an exception.
    const CAtEnd end{ [&] { fDescription.swap(description); } };
    return MakeFromBlock(block);
}

// Sets the targets for a single run. They are cleared afterwards, so a later direct call of Make
// has no targets left from this one.
CView* CJorvane::MakeFor(const CTargets& targets, const MakeText& make)
{
    // Must come before the assignment. Otherwise a nested call would replace the targets of the
    // run in progress, and clear them on its way out.
    CheckIsIdle();
    fTargets = targets;
    const CAtEnd end([this] { fTargets = {}; });
    return make();
}

// The size arrives through the pointer in the targets. If the run fails before anything is
// measured, the result is a default CPointL.
CPointL CJorvane::MeasurePaneBy(const MakeText& make, CWindow& window, void* clientData)
{
    // Outside the try block, so that using a busy layout throws instead of passing for a failed
    // measurement.
    CheckIsIdle();
    CPointL size;
    try {
        MakeFor({ .window = &window, .context = &window, .measureResult = &size, .clientData = clientData },
            make);
    } catch (...) {
        // The reason has been reported on standard error.
    }
    return size;
}

// Makes a pane in the parent. The result is null if the text gave no pane or if the pane has no
// parent at the end.
CPane* CJorvane::MakePaneBy(const MakeText& make, CView& parent, void* clientData)
{
    const CEventScope event;
    CWindow* const window = parent.GetWindow();
    CView* const view = MakeFor(
        { .parentView = &parent, .window = window, .context = parent.GetContext(), .clientData = clientData },
        make);
    CPane* const pane = dynamic_cast<CPane*>(view);
    // A pane is initialized here only if its parent already is; otherwise it is returned
    // uninitialized. A text that describes a window yields the parent's own window, which must not
    // be disposed of, hence the comparison.
    if (pane && parent.IsInitialized())
        OrDispose(*pane, [pane] { pane->InitializeHierarchy(); });
    else if (view && !pane && view != window)
        DisposeLater(view);
    return pane && pane->GetParent() ? pane : nullptr;
}

// Fills a window that belongs to the caller. It is therefore not disposed of when a step fails,
// unlike the window in MakeWindowBy.
void CJorvane::BuildWindowBy(const MakeText& make, CWindow& window)
{
    const CEventScope event;
    CView* const view = MakeFor({ .owner = window.Owner(), .fillWindow = &window }, make);
    // Equality means that the text described a window. The state is applied before the views are
    // initialized, as in MakeWindowBy.
    if (view == &window) {
        window.ApplyWindowState();
        window.InitializeHierarchy();
    } else if (view) {
        DisposeLater(view);
    }
}

// A null owner stands for the process. The result is null if the text gave no window or if the
// window has another owner by the end, which is checked after its initialization.
CWindow* CJorvane::MakeWindowBy(const MakeText& make, CExecutable* owner)
{
    const CEventScope event;
    if (!owner)
        owner = CProcess::Get();
    CView* const view = MakeFor({ .owner = owner }, make);
    CWindow* const window = dynamic_cast<CWindow*>(view);
    if (window) {
        OrDispose(*window, [window] {
            window->ApplyWindowState();
            window->InitializeHierarchy();
        });
    } else if (view) {
        DisposeLater(view);
    }
    return window && window->Owner() == owner ? window : nullptr;
}

void CJorvane::RunWindowBy(const MakeText& make, CExecutable* owner)
{
    const CEventScope event;
    CWindow* const window = MakeWindowBy(make, owner);
    if (!window)
        return;
    // This method disposes of the window itself once Run has returned, so the window must not
    // delete itself before that.
    window->SetAutoDelete(false);
    CFirstFailure failure;
    // The layout is idle again at this point, so it can make other views while the window runs.
    failure.Try([&] { window->Run(); });
    // Tried even if Run has thrown. PassOn then reports the first failure.
    failure.Try([&] { DisposeLater(window); });
    failure.PassOn();
}

// The different sources of a text

CPointL CJorvane::MeasurePane(const char* text, CWindow& window, void* clientData)
{
    // Capturing by reference is enough, here and in the methods below, because the lambda is
    // called before the method returns.
    return MeasurePaneBy([&] { return Make(text); }, window, clientData);
}

CPointL CJorvane::MeasurePaneFromBlock(const CBlock& block, CWindow& window, void* clientData)
{
    return MeasurePaneBy([&] { return MakeFromBlock(block); }, window, clientData);
}

CPointL CJorvane::MeasurePaneFromResourceName(const char* name, CWindow& window, void* clientData)
{
    return MeasurePaneBy([&] { return MakeFromResourceName(name); }, window, clientData);
}

CPointL CJorvane::MeasurePaneFromResourceID(int16_t id, CWindow& window, void* clientData)
{
    return MeasurePaneBy([&] { return MakeFromResourceID(id); }, window, clientData);
}

CPane* CJorvane::MakePane(const char* text, CView& parent, void* clientData)
{
    // A null text makes no pane, and the result is null.
    return MakePaneBy([&] { return Make(text); }, parent, clientData);
}

CPane* CJorvane::MakePaneFromBlock(const CBlock& block, CView& parent, void* clientData)
{
    return MakePaneBy([&] { return MakeFromBlock(block); }, parent, clientData);
}

CPane* CJorvane::MakePaneFromResourceName(const char* name, CView& parent, void* clientData)
{
    return MakePaneBy([&] { return MakeFromResourceName(name); }, parent, clientData);
}

CPane* CJorvane::MakePaneFromResourceID(int16_t id, CView& parent, void* clientData)
{
    return MakePaneBy([&] { return MakeFromResourceID(id); }, parent, clientData);
}

void CJorvane::BuildWindow(const char* text, CWindow& window)
{
    // With a null text the window stays as it is and isn't initialized either.
    BuildWindowBy([&] { return Make(text); }, window);
}

void CJorvane::BuildWindowFromBlock(const CBlock& block, CWindow& window)
{
    BuildWindowBy([&] { return MakeFromBlock(block); }, window);
}

void CJorvane::BuildWindowFromResourceName(const char* name, CWindow& window)
{
    BuildWindowBy([&] { return MakeFromResourceName(name); }, window);
}

void CJorvane::BuildWindowFromResourceID(int16_t id, CWindow& window)
{
    BuildWindowBy([&] { return MakeFromResourceID(id); }, window);
}

CWindow* CJorvane::MakeWindow(const char* text, CExecutable* owner)
{
    return MakeWindowBy([&] { return Make(text); }, owner);
}

CWindow* CJorvane::MakeWindowFromBlock(const CBlock& block, CExecutable* owner)
{
    return MakeWindowBy([&] { return MakeFromBlock(block); }, owner);
}

CWindow* CJorvane::MakeWindowFromResourceName(const char* name, CExecutable* owner)
{
    return MakeWindowBy([&] { return MakeFromResourceName(name); }, owner);
}

CWindow* CJorvane::MakeWindowFromResourceID(int16_t id, CExecutable* owner)
{
    return MakeWindowBy([&] { return MakeFromResourceID(id); }, owner);
}

void CJorvane::RunWindow(const char* text, CExecutable* owner)
{
    RunWindowBy([&] { return Make(text); }, owner);
}

void CJorvane::RunWindowFromBlock(const CBlock& block, CExecutable* owner)
{
    RunWindowBy([&] { return MakeFromBlock(block); }, owner);
}

void CJorvane::RunWindowFromResourceName(const char* name, CExecutable* owner)
{
    RunWindowBy([&] { return MakeFromResourceName(name); }, owner);
}

void CJorvane::RunWindowFromResourceID(int16_t id, CExecutable* owner)
{
    RunWindowBy([&] { return MakeFromResourceID(id); }, owner);
}

// With their own layout

CPointL MeasureKivPane(const char* text, CWindow& window, void* clientData)
{
    // The temporary layout lives until the end of the statement, which covers the whole run. The
    // same goes for the functions below.
    return CJorvane().MeasurePane(text, window, clientData);
}

CPointL MeasureKivPaneFromBlock(const CBlock& block, CWindow& window, void* clientData)
{
    return CJorvane().MeasurePaneFromBlock(block, window, clientData);
}

CPointL MeasureKivPaneFromResourceName(const char* name, CWindow& window, void* clientData)
{
    return CJorvane().MeasurePaneFromResourceName(name, window, clientData);
}

CPointL MeasureKivPaneFromResourceID(int16_t id, CWindow& window, void* clientData)
{
    return CJorvane().MeasurePaneFromResourceID(id, window, clientData);
}

CPane* MakeKivPane(const char* text, CView& parent, void* clientData)
{
    return CJorvane().MakePane(text, parent, clientData);
}

CPane* MakeKivPaneFromBlock(const CBlock& block, CView& parent, void* clientData)
{
    return CJorvane().MakePaneFromBlock(block, parent, clientData);
}

CPane* MakeKivPaneFromResourceName(const char* name, CView& parent, void* clientData)
{
    return CJorvane().MakePaneFromResourceName(name, parent, clientData);
}

CPane* MakeKivPaneFromResourceID(int16_t id, CView& parent, void* clientData)
{
    return CJorvane().MakePaneFromResourceID(id, parent, clientData);
}

CWindow* MakeWindow(const char* text, CExecutable* owner)
{
    return CJorvane().MakeWindow(text, owner);
}

CWindow* MakeWindowFromBlock(const CBlock& block, CExecutable* owner)
{
    return CJorvane().MakeWindowFromBlock(block, owner);
}

CWindow* MakeWindowFromResourceName(const char* name, CExecutable* owner)
{
    return CJorvane().MakeWindowFromResourceName(name, owner);
}

CWindow* MakeWindowFromResourceID(int16_t id, CExecutable* owner)
{
    return CJorvane().MakeWindowFromResourceID(id, owner);
}

void RunWindow(const char* text, CExecutable* owner)
{
    // Here the temporary layout exists until the window has stopped running.
    CJorvane().RunWindow(text, owner);
}

void RunWindowFromBlock(const CBlock& block, CExecutable* owner)
{
    CJorvane().RunWindowFromBlock(block, owner);
}

void RunWindowFromResourceName(const char* name, CExecutable* owner)
{
    CJorvane().RunWindowFromResourceName(name, owner);
}

void RunWindowFromResourceID(int16_t id, CExecutable* owner)
{
    CJorvane().RunWindowFromResourceID(id, owner);
}

} // namespace Teskar
