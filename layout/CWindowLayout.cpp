/*
 * Creates windows from layout descriptions and opens them. The OpenFrom functions differ only in
 * where the description comes from: each passes a build step to BuildOnce, which runs it if there
 * is no system window yet and undoes a failed attempt, and then calls Open. The constructors that
 * take a layout read the window's properties from its variables, and SetKiv does the same for
 * size, position and state.
 */
#include "foundation/CException.h"
#include "foundation/CFirstFailure.h"
#include "layout/CJorvane.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutVariables.h"
#include "views/windows/CAlert.h"
#include "views/windows/CDialog.h"
#include "views/windows/CDocumentWindow.h"
#include "views/windows/CFloater.h"
#include "views/windows/CPopup.h"
#include "views/windows/CToolbar.h"

namespace Teskar {

namespace {

// Each object ties a window class to the name passed to it. Nothing below refers to them, so their
// work lies in their construction, during static initialization.
const CWindowBuilder<CWindow> gWindowBuilder("CWindow");
const CWindowBuilder<CDocumentWindow> gDocumentWindowBuilder("CDocumentWindow");
const CWindowBuilder<CAlert> gAlertBuilder("CAlert");
const CWindowBuilder<CDialog> gDialogBuilder("CDialog");
const CWindowBuilder<CFloater> gFloaterBuilder("CFloater");
const CWindowBuilder<CToolbar> gToolbarBuilder("CToolbar");
const CWindowBuilder<CPopup> gPopupBuilder("CPopup");

/// Builds the window's content from a layout, unless that has been done already. If it fails, nothing is left
/// behind, so it can be tried again.
template <typename Build> void BuildOnce(CWindow& window, Build build)
{
    // The system window marks a finished build. On later calls the description isn't read at all,
    // even if it is a different one.
    if (window.GetOSWindow())
        return;
    // Taken before building, since the build and its cleanup can both change it.
    const CWindowState placement = window.GetWindowState();
    CFirstFailure failure;
    failure.Try([&] {
        // The layout lives only inside this step, so it is gone before a failed window is disposed
        // of.
        CJorvane layout;
        build(layout);
        // A build that returns normally without having made a window counts as a failure too.
        if (!window.GetOSWindow())
            throw CError("$$$/Teskar/Layout/OpenTask=The window could not be opened.",
                "$$$/Teskar/Layout/OpenError=Its description is missing or describes no window.", false,
                true);
    });
    if (failure) {
        // Disposal has its own Try, so that the state is restored even if disposal fails.
        failure.Try([&] { window.DisposeWindow(); });
        // Hiding a window records its position.
        window.SetWindowState(placement);
    }
    // Throws only after the cleanup, and keeps the callers from reaching Open.
    failure.PassOn();
}

} // namespace

// Here the layout can choose the kind of window, with a document window as the default. The
// derived classes pass a fixed kind instead.
CWindow::CWindow(CExecutable* owner, CJorvane& layout)
    : CWindow(owner, KivWindowStyle(layout, kWin_Document), layout)
{
}

// Features start out empty, so a layout has to turn on each one it wants.
CWindow::CWindow(CExecutable* owner, int32_t kind, CJorvane& layout)
    : CWindow(owner, kind, KivWindowFeatures(layout, {}), CWindowState(layout), KivViewID(layout, kID_NULL),
        KivWindowAutoOpen(layout, false))
{
    // The delegated constructor has finished, so the CWindow part is complete, but a derived
    // class's part isn't constructed yet.
    KivViewTips(layout, *this);
}

CDocumentWindow::CDocumentWindow(CExecutable* owner, CJorvane& layout)
    : CWindow(owner, kWin_Document, layout)
{
}

CAlert::CAlert(CExecutable* owner, CJorvane& layout)
    : CWindow(owner, kWin_Alert, layout)
{
}

CDialog::CDialog(CExecutable* owner, CJorvane& layout)
    : CWindow(owner, kWin_Dialog, layout)
{
}

CFloater::CFloater(CExecutable* owner, CJorvane& layout)
    : CWindow(owner, kWin_Palette, layout)
{
}

CToolbar::CToolbar(CExecutable* owner, CJorvane& layout)
    : CWindow(owner, kWin_Toolbar, layout)
{
}

CPopup::CPopup(CExecutable* owner, CJorvane& layout)
    : CWindow(owner, kWin_Popup, layout)
{
}

void CWindow::OpenFromResourceName(const char* name)
{
    BuildOnce(*this, [&](CJorvane& layout) { layout.BuildWindowFromResourceName(name, *this); });
    Open();
}

void CWindow::OpenFromResourceID(int16_t id)
{
    BuildOnce(*this, [&](CJorvane& layout) { layout.BuildWindowFromResourceID(id, *this); });
    Open();
}

void CWindow::OpenFromBlock(const CBlock& block)
{
    BuildOnce(*this, [&](CJorvane& layout) { layout.BuildWindowFromBlock(block, *this); });
    Open();
}

void CWindow::OpenFromDefinition(const char* text)
{
    BuildOnce(*this, [&](CJorvane& layout) { layout.BuildWindow(text, *this); });
    Open();
}

// Overwrites all of these fields: a variable that the layout lacks resets its field to the default
// instead of keeping the old value.
void CWindowState::SetKiv(const CJorvane& layout)
{
    const auto get = [&](const char* name, int32_t value) { return layout.Get_num32(name, value); };
    // Keeps the marker for an unspecified measure from being used as a size. An explicit
    // window_size_x or window_size_y takes precedence over the layout's width and height.
    const auto measure = [](int32_t size) { return size != kUndefinedMetric ? size : 0; };
    fState = get("window_state", kWinState_Default);
    fMonitor = get("window_monitor", 0);
    fSize = { get("window_size_x", measure(layout.fWidth)), get("window_size_y", measure(layout.fHeight)) };
    fPos = { get("window_position_x", 0), get("window_position_y", 0) };
    fSlop = { int16_t(get("window_slop_x", 2)), int16_t(get("window_slop_y", 2)) };
    fLast = { get("window_last_left", 0), get("window_last_top", 0), get("window_last_right", 0),
        get("window_last_bottom", 0) };
    fUser = { get("window_user_left", 0), get("window_user_top", 0), get("window_user_right", 0),
        get("window_user_bottom", 0) };
}

} // namespace Teskar
