/*
 * Keeps the open popups in a chain, oldest first, and opens, closes, hides and shows them in
 * order. `DoOpen` appends a popup to the chain and `DoClose` removes it, so the last entry is the
 * topmost. Functions that act on several popups work on a copy of the list, because closing one
 * changes the chain and may close others. A second list holds the popups created for a view, so
 * that `VoidOwner` can clear their pointers to it.
 */
#include "views/windows/CPopup.h"

#include "app/CCommandMessage.h"
#include "app/CKeyboardMessage.h"
#include "foundation/Numbers.h"
#include "graphics/CSaveGraphicsPort.h"
#include "views/tracking/CViewTracker.h"
#include "views/ViewIds.h"
#include "views/windows/WindowFrame.h"

#include <algorithm>
#include <iterator>

namespace Teskar {

namespace {

using Popups = std::vector<CPopup*>;

/// Oldest first
Popups gOpenPopups;
/// The popups that belong to views, including closed ones
Popups gOwnedPopups;

// Compares only addresses, so it may be asked about a popup that has already been deleted.
bool IsInChain(const CPopup* popup)
{
    return std::find(gOpenPopups.begin(), gOpenPopups.end(), popup) != gOpenPopups.end();
}

/// Visits the popups from the topmost down, except those that have been closed in the meantime.
template <typename Visit> bool ForEachFromTop(const Popups& popups, Visit visit)
{
    // `popups` must not be `gOpenPopups` itself: closing a popup erases it there, which would
    // invalidate the iterators.
    for (auto popup = popups.rbegin(); popup != popups.rend(); ++popup) {
        if (IsInChain(*popup))
            visit(**popup);
    }
    // Tells whether the list had entries, even if all of them were skipped.
    return !popups.empty();
}

bool CloseFromTop(const Popups& popups, bool updateWindows)
{
    const bool closes = ForEachFromTop(popups, [](CPopup& popup) { popup.Close(); });
    if (closes && updateWindows)
        CWindow::UpdateAllWindows();
    return closes;
}

template <typename Fits> Popups Those(Fits fits)
{
    Popups popups;
    std::copy_if(gOpenPopups.begin(), gOpenPopups.end(), std::back_inserter(popups), fits);
    return popups;
}

} // namespace

CPopup::CPopup(CView& owner, CFlags<uint32_t> features, const CWindowState& state, CObjID id)
    : CWindow(owner.GetExecutable(), kWin_Popup, features, state, id, false)
    , fOwnerView(&owner)
{
    SetSupervisor(&owner);
    gOwnedPopups.push_back(this);
}

CPopup::CPopup(CExecutable* owner, CFlags<uint32_t> features, const CWindowState& state, CObjID id)
    : CWindow(owner, kWin_Popup, features, state, id, false)
{
}

CPopup::~CPopup()
{
    DestructWindow();
    std::erase(gOwnedPopups, this);
}

void CPopup::DoOpen()
{
    CWindow::DoOpen();
    // The base class may have left the window closed, and a closed popup must not enter the chain.
    if (IsOpen())
        gOpenPopups.push_back(this);
}

void CPopup::DoClose()
{
    // Leaves the chain first, so that code run by the closing no longer finds this popup among the
    // open ones.
    std::erase(gOpenPopups, this);
    CFirstFailure failure;
    failure.Try([this] { CWindow::DoClose(); });
    failure.Try([this] { SendCommand(CCommandMessage(this, kMsg_PopupClosed)); });
    failure.PassOn();
}

void CPopup::OpenDisplay()
{
    ConfirmOnScreen(false);
    CWindow::OpenDisplay();
}

// `fx` and `fy` tell which point of the popup lies on `at`, as fractions of its size. With a size
// of 200 by 100, `at` (300, 400), `fx` 0.5 and `fy` 1, the top left is (200, 300), so the middle
// of the bottom edge is on `at`. A popup that isn't closed is left as it is.
void CPopup::Popup(const CPointL& at, double fx, double fy, double (*round)(double))
{
    if (!IsClosed())
        return;
    const CPointL size = PopupSize();
    const CPointL topLeft
        = at - CPointL(Saturate<int32_t>(round(size.x * fx)), Saturate<int32_t>(round(size.y * fy)));
    CProcess* const process = CProcess::Get();
    if (process && !process->IsFrontProcess()) {
        process->MakeFrontProcess(false);
        process->AwaitFront();
    }
    SetWindowState(
        CWindowState(kWinState_Normal, { topLeft.x, topLeft.y, topLeft.x + size.x, topLeft.y + size.y }));
    ApplyWindowState();
    Open();
    UpdateAll(ERepaint::Now);
}

// Returns whether more than the double-click time has passed since the press, once the view has
// dealt with the click. If that time is 0.5 s, a press held for 0.8 s gives true and one of 0.2 s
// gives false. It is also false if there is no view to click, or if the view can't get the focus
// it needs.
bool CPopup::PopupClick(const CMouseClick& click)
{
    CView* const view = PopupView();
    if (!view || (view->CanBullseye() && !view->IsBullseye() && !view->BecomeBullseye()))
        return false;
    CPointL where = click.Where();
    view->GlobalToLocal(where);
    {
        // `Orient` and `ClipContent` change the port, which is restored at the end of this block.
        const CSaveGraphicsPort saved(*this);
        view->Orient();
        view->ClipContent();
        view->Click(click.At(where));
    }
    return CSystemTime::Now() - click.When() > CSystemTime::DoubleClick();
}

bool CPopup::PopupWithClick(
    const CMouseClick& click, const CPointL& at, double fx, double fy, double (*round)(double))
{
    Popup(at, fx, fy, round);
    return PopupClick(click);
}

void CPopup::Click(const CMouseClick& click)
{
    CViewTracker(this, 0).TrackView(click);
}

bool CPopup::HandleKeyboard(const CKeyboardMessage& message)
{
    // Only an OK or Cancel key closes the popup, and only while it is visible, active and able.
    if (!IsVisible() || !IsActive() || !IsAble() || !(message.IsOK() || message.IsCancel()))
        return CWindow::HandleKeyboard(message);
    Close();
    return true;
}

void CPopup::Draw(const CViewState& state)
{
    CWindow::Draw(state);
    DrawWindowFrame(*this);
}

uint32_t CPopup::OpenPopupCount()
{
    return uint32_t(gOpenPopups.size());
}

CPopup* CPopup::TopmostPopup()
{
    return gOpenPopups.empty() ? nullptr : gOpenPopups.back();
}

CPopup* CPopup::PopupFromPoint(const CPointL& global)
{
    return PopupsAreOpen() ? dynamic_cast<CPopup*>(WindowFromPoint(global)) : nullptr;
}

bool CPopup::IsPopupOwner(const CView* view)
{
    return view && std::any_of(gOpenPopups.begin(), gOpenPopups.end(), [=](const CPopup* popup) {
        return popup->fOwnerView == view;
    });
}

void CPopup::VoidOwner(const CView& view)
{
    // Goes through the closed popups as well, since they too would keep a dangling pointer to the
    // view. Their supervisor becomes the executable that owns them.
    for (CPopup* popup : gOwnedPopups) {
        if (popup->fOwnerView != &view)
            continue;
        popup->fOwnerView = nullptr;
        popup->SetSupervisor(popup->Owner());
    }
}

bool CPopup::SetAllPopupsClosing()
{
    return ForEachFromTop(Popups(gOpenPopups), [](CPopup& popup) { popup.SetClosing(true); });
}

bool CPopup::HideAllPopups()
{
    return ForEachFromTop(
        Those([](const CPopup* popup) { return popup->IsVisible(); }), [](CPopup& popup) { popup.Hide(); });
}

bool CPopup::ShowAllPopups()
{
    Popups hidden = Those([](const CPopup* popup) { return !popup->IsVisible(); });
    // `ForEachFromTop` goes backwards, so the reversed list is shown oldest first. For hidden
    // popups A, B, C the order is A, B, C again, and the topmost, C, is activated last.
    std::reverse(hidden.begin(), hidden.end());
    return ForEachFromTop(hidden, [](CPopup& popup) {
        popup.Show();
        popup.Activate();
    });
}

bool CPopup::ClosePopupsTo(CPopup* popup, bool updateWindows)
{
    auto first = std::find(gOpenPopups.begin(), gOpenPopups.end(), popup);
    // A null or unopened popup closes the whole chain. Otherwise `popup` is closed along with
    // those above it: in a chain A, B, C, passing B closes C and then B.
    if (first == gOpenPopups.end())
        first = gOpenPopups.begin();
    return CloseFromTop(Popups(first, gOpenPopups.end()), updateWindows);
}

bool CPopup::ClosePopupsAbove(CPopup* popup, bool updateWindows)
{
    const auto last = std::find(gOpenPopups.begin(), gOpenPopups.end(), popup);
    // Here `popup` itself stays open: in a chain A, B, C, passing B closes only C. Again, one that
    // isn't in the chain closes them all.
    const auto first = last == gOpenPopups.end() ? gOpenPopups.begin() : last + 1;
    return CloseFromTop(Popups(first, gOpenPopups.end()), updateWindows);
}

bool CPopup::CloseAllHiddenPopups(bool updateWindows)
{
    return CloseFromTop(Those([](const CPopup* popup) { return !popup->IsVisible(); }), updateWindows);
}

bool CPopup::CloseAllPopups(bool updateWindows)
{
    return CloseFromTop(Popups(gOpenPopups), updateWindows);
}

// Returns whether the click may go on to its window. A topmost popup that doesn't allow clicks
// behind it is closed, and that uses up the click.
bool CPopup::PassWindowClick(CWindow* window, const CPointL& global)
{
    CPopup* const topmost = TopmostPopup();
    if (!topmost || window == topmost)
        return true;
    if (!topmost->AllowClicksBehind()) {
        topmost->Close();
        return false;
    }
    if (!window)
        CloseAllPopups(true);
    else if (!IsPopupOwner(ViewFromPoint(global)))
        ClosePopupsAbove(dynamic_cast<CPopup*>(window), true);
    return true;
}

} // namespace Teskar
