/*
 * Creates the native window behind a CWindow, keeps its state bits in line with its features and
 * takes it down again. BuildWindow calls MakeWindow, which first derives fStateBits from kind and
 * features, because MakeOSWindow and AddSizeBox read them to choose the style, the window class
 * and the panes. If a step fails, the half-built window is disposed of and the failure is passed
 * on, so that building can be tried again. DisposeOSWindow clears the native pointers and bits but
 * leaves kind and features, from which the next build starts.
 */
#include "views/windows/CWindow.h"

#include "app/DisposeLater.h"
#include "platform/desktop/CGDisplay.h"
#include "platform/drawing/NSColor.h"
#include "views/panes/CSizeBox.h"
#include "views/ViewIds.h"
#include "views/windows/CContentView.h"
#include "views/windows/CNativeWindow.h"
#include "views/windows/CWindowDelegate.h"

namespace Teskar {

using platform::NSWindow;

namespace {

/// New windows are outside the screen until they are placed.
constexpr platform::NSRect kOutside{ { -32000, -32000 }, { 1, 1 } };

/// The native properties of a kind of window.
struct NativeKind {
    bool isTitled = false;
    bool isPanel = false;
    bool isFloating = false;
    bool hasShadow = false;
    bool isTransparent = false;
};

NativeKind NativeKindOf(int32_t kind, bool isMovable)
{
    switch (kind) {
    case kWin_Document:
    case kWin_DocumentSeamless:
        return { .isTitled = true, .hasShadow = true };
    case kWin_Alert:
    case kWin_Dialog:
        // An alert or dialog gets a title bar only if it can be moved; a fixed one has no border.
        return { .isTitled = isMovable, .isPanel = true, .hasShadow = true };
    case kWin_Palette:
    case kWin_Utility:
        return { .isTitled = true, .isPanel = true, .isFloating = true, .hasShadow = true };
    case kWin_Popup:
        return { .isPanel = true, .isFloating = true, .hasShadow = true };
    case 9:
    case 13:
        return { .isPanel = true, .isFloating = true, .isTransparent = true };
    case 10:
    case 14:
        return { .hasShadow = true };
    // Kinds without a case, kWin_Toolbar among them, get a plain borderless window without a
    // shadow.
    default:
        return {};
    }
}

} // namespace

/// What the window can do. Its features are used where its kind leaves a choice.
CFlags<uint32_t> CWindow::StateOf(int32_t kind, CFlags<uint32_t> features)
{
    constexpr uint32_t kControls = kHasCloseBox | kIsZoomable | kIsCollapsible;
    constexpr uint32_t kSizing = kIsSizeable | kHasSizeBoxPane | kResizesLive;

    // The features are applied first and the kind corrects them afterwards, so the kind wins. A
    // kind without a case below keeps exactly what its features ask for.
    CFlags<uint32_t> state;
    state.Set(kHasCloseBox, features.Has(kWin_CanClose));
    state.Set(kIsMovable, features.Has(kWin_CanMove));
    state.Set(kIsSizeable, features.Has(kWin_CanSize));
    // The size box and live resizing mean nothing without kWin_CanSize, so each needs both
    // features.
    state.Set(kHasSizeBoxPane, features.Has(kWin_CanSize) && features.Has(kWin_HasSizeBox));
    state.Set(kResizesLive, features.Has(kWin_CanSize) && features.Has(kWin_LiveResize));
    state.Set(kIsZoomable, features.Has(kWin_CanZoom));
    state.Set(kIsCollapsible, features.Has(kWin_CanCollapse));
    state.Set(kDisablesOwner, features.Has(kWin_DisableOwner));
    state.Set(kTakesFiles, features.Has(kWin_DropFiles));
    switch (kind) {
    case kWin_Document:
    case kWin_DocumentSeamless:
        state.Set(kIsMovable | kIsCollapsible);
        break;
    case kWin_Alert:
    case kWin_Dialog:
        state.Clear(kControls);
        // An alert never keeps its sizing bits. A dialog keeps them only if it can move: with
        // kWin_CanSize and kWin_CanMove it stays sizeable, with kWin_CanSize alone it doesn't.
        if (kind == kWin_Alert || !features.Has(kWin_CanMove))
            state.Clear(kSizing);
        state.Set(kIsModal | kDisablesOwner);
        break;
    case kWin_Palette:
        state.Set(kIsFloating | kIsMovable | kIsCollapsible);
        break;
    case kWin_Toolbar:
    case kWin_Popup:
        // Whatever the features ask for, a toolbar or popup has no controls, can't be sized or
        // moved and doesn't disable its owner.
        state.Clear(kControls | kSizing | kIsMovable | kDisablesOwner);
        state.Set(kind == kWin_Popup ? kIsPopup : kIsFloating);
        break;
    case kWin_Utility:
        state.Set(kIsUtility | kIsMovable | kIsCollapsible);
        break;
    case 9:
    case 13:
        state.Set(kIsOverlay);
        break;
    }
    return state;
}

void CWindow::BuildWindow()
{
    // Calling this again on a window that is already built does nothing.
    if (fOSWindow)
        return;
    const CWindowState placement = fPlacement;
    try {
        MakeWindow(fKind, fFeatures);
        ApplyWindowState();
        DoBuild();
    } catch (...) {
        CFirstFailure further;
        // Taking the window down may fail as well. Try keeps that apart from the failure that
        // stopped the build, which is the one rethrown below.
        further.Try([this] { DisposeWindow(); });
        // The next attempt must start from the original position.
        fPlacement = placement;
        throw;
    }
}

void CWindow::MakeWindow(int32_t kind, CFlags<uint32_t> features)
{
    // Must be read before the bits are replaced. StateOf makes only alerts and dialogs modal, so a
    // document window on which SetModal was called before building would otherwise lose that
    // setting.
    const bool isModal = IsModal();
    fStateBits = StateOf(kind, features);
    if (isModal)
        fStateBits.Set(kIsModal);
    fState.Set(kRepaintsOnActivate);
    SetSeen(true);
    SetCapable(true);
    Enable();
    // Needs the finished state bits, and the size box is added only after the native window
    // exists.
    MakeOSWindow();
    if (fStateBits.Has(kHasSizeBoxPane))
        AddSizeBox();
    SetTargeting(features.Has(kWin_CanTarget), features.Has(kWin_CanBullseye), features.Has(kWin_CanTabStop));
}

void CWindow::MakeOSWindow()
{
    const NativeKind native = NativeKindOf(fKind, fStateBits.Has(kIsMovable));
    // The owner is retained until DisposeOSWindow resets this, so it can't be deleted while this
    // window refers to it.
    fOSOwner = CRetained<NSWindow>(EnclosingOSWindowOwner());

    uint32_t style = platform::NSBorderlessWindowMask;
    // Close, collapse, resize and utility styles are added only to titled windows; a borderless
    // window ignores those state bits.
    if (native.isTitled) {
        style = platform::NSTitledWindowMask;
        if (fStateBits.Has(kHasCloseBox))
            style |= platform::NSClosableWindowMask;
        if (fStateBits.Has(kIsCollapsible))
            style |= platform::NSMiniaturizableWindowMask;
        if (fStateBits.Has(kHasSizeBoxPane | kIsZoomable))
            style |= platform::NSResizableWindowMask;
        if (native.isFloating)
            style |= platform::NSUtilityWindowMask;
    }
    // Being modal is enough to get a panel, so even a document window becomes one if it was made
    // modal before this point.
    if (native.isPanel || IsModal()) {
        auto* const panel = new CNativePanel(kOutside, style);
        panel->setFloatingPanel(native.isFloating);
        fOSWindow = panel;
    } else {
        fOSWindow = new CNativeWindow(kOutside, style);
    }

    fDelegate = std::make_unique<CWindowDelegate>(*this);
    // A native window doesn't own its delegate. fDelegate keeps it alive and must be detached from
    // the window before it is deleted.
    fOSWindow->setDelegate(fDelegate.get());
    fContentView
        = new CContentView({ {}, fOSWindow->contentRectForFrameRect(fOSWindow->frame()).size }, *this);
    fOSWindow->setContentView(fContentView);
    // The native window retains its content view, so this gives up the reference from `new`. From
    // here on fContentView is a plain pointer that is valid only as long as the window holds the
    // view.
    fContentView->release();

    fOSWindow->setHasShadow(native.hasShadow);
    if (native.isTransparent) {
        // A clear background shows what is behind the window only if the window isn't opaque as
        // well.
        fOSWindow->setOpaque(false);
        fOSWindow->setBackgroundColor(platform::NSColor::clearColor());
    }
    if (IsPopup()) {
        fOSWindow->setLevel(platform::CGWindowLevelForKey(platform::kCGStatusWindowLevelKey));
        // Lets a popup that was opened from a modal window receive events while that window is
        // still running modally.
        fOSWindow->setWorksWhenModal(true);
    }
    SetTitle(fTitle);
    CalcFrameDelta();
}

void CWindow::AddSizeBox()
{
    const CRectL& bounds = GetBounds();
    // No pointer is kept: SetFeatures finds the pane again by kID_SizeBox. The box fills the
    // bottom right corner; with bounds ending at 400, 300 and a default size of 16 by 16 it would
    // start at 384, 284.
    new CSizeBox(*this,
        { bounds.right - CSizeBox::DefaultWidth(), bounds.bottom - CSizeBox::DefaultHeight(), bounds.right,
            bounds.bottom },
        kView_NoOptions, kBind_FixedBottomRight, kID_SizeBox, fStateBits.Has(kResizesLive), false);
}

void CWindow::SetFeatures(CFlags<uint32_t> features)
{
    // Compare with fFeatures below, not with the argument, since WithImplied may change the flags
    // before they are stored.
    const CFlags<uint32_t> old = std::exchange(fFeatures, WithImplied(features));
    const bool hadSizeBox = old.Has(kWin_HasSizeBox);
    const bool hasSizeBox = fFeatures.Has(kWin_HasSizeBox);
    const bool couldZoom = old.Has(kWin_CanZoom);
    const bool canZoom = fFeatures.Has(kWin_CanZoom);
    // Without a native window there is nothing to add or remove yet; MakeWindow creates the size
    // box from the stored features later.
    if (fOSWindow && hasSizeBox != hadSizeBox) {
        if (hasSizeBox)
            AddSizeBox();
        else
            DisposeLater(FindChildPane(kID_SizeBox, ESearch::Children));
    }
    if (fOSWindow && (hasSizeBox != hadSizeBox || canZoom != couldZoom)) {
        const bool losesOne = (hadSizeBox && !hasSizeBox) || (couldZoom && !canZoom);
        const uint32_t style = fOSWindow->styleMask() | platform::NSTitledWindowMask;
        fOSWindow->setStyleMask(
            losesOne ? style & ~platform::NSResizableWindowMask : style | platform::NSResizableWindowMask);
    }
    // The bits are updated even if there is no native window. That does no harm, as MakeWindow
    // derives them again from fFeatures.
    fStateBits.Set(kIsSizeable, fFeatures.Has(kWin_CanSize));
    fStateBits.Set(kHasSizeBoxPane, hasSizeBox);
    fStateBits.Set(kIsZoomable, canZoom);
}

void CWindow::SetModal(bool modal)
{
    // Changes the bits only. MakeOSWindow has already chosen between panel and window, so a later
    // call doesn't replace the native window.
    fStateBits.Set(kIsModal | kDisablesOwner, modal);
}

void CWindow::SetDropFiles(bool drop)
{
    fStateBits.Set(kTakesFiles, drop);
    // The feature must change along with the bit: DisposeOSWindow clears the bits, and the next
    // build restores them from the features.
    fFeatures.Set(kWin_DropFiles, drop);
}

platform::NSView* CWindow::GetOSContentView() const
{
    return fContentView;
}

/// Functions of the native window, its view or its delegate may still be running, so these are only detached
/// here and deleted later.
void CWindow::DisposeOSWindow()
{
    ForgetUpdates();
    fHotKeys.clear();
    fPushButtons.clear();
    // Each pointer is tested because a build may have stopped before it was set. The member is
    // cleared before Detach runs, so code called from there finds no content view.
    if (fContentView)
        std::exchange(fContentView, nullptr)->Detach();
    if (fDelegate)
        fDelegate->Detach();
    if (NSWindow* const window = std::exchange(fOSWindow, nullptr)) {
        // Removed before closing, so that close() doesn't notify a delegate that is already
        // detached.
        window->setDelegate(nullptr);
        window->close();
        // The reference from `new` is given up only when the current event ends, through the
        // deleter of the shared pointer.
        KeepUntilEventEnds(std::shared_ptr<NSWindow>(window, [](NSWindow* closed) { closed->release(); }));
    }
    DisposeLater(std::move(fDelegate));
    fOSOwner = {};
    fOSPort = nullptr;
    fStateBits = 0;
    fFrameDelta = {};
}

} // namespace Teskar
