#include "views/CPane.h"

#include "app/CCommandMessage.h"
#include "app/CCursor.h"
#include "app/CKeyboardMessage.h"
#include "app/DisposeLater.h"
#include "foundation/CFirstFailure.h"
#include "graphics/CFont.h"
#include "graphics/CSaveGraphicsPort.h"
#include "views/CContext.h"
#include "views/CFrameBorder.h"
#include "views/ControlInterfaces.h"
#include "views/tracking/CTracker.h"
#include "views/ViewIds.h"
#include "views/windows/CWindow.h"

#include <utility>

namespace Teskar {

CPane::CPane(CView& parent, uint32_t index, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, int32_t contentWidth, int32_t contentHeight, CObjID id)
    : CView(&parent, parent.GetContext(), frame, options, binding, contentWidth, contentHeight, id)
    , fParent(nullptr)
{
    parent.InsertChild(index, this);
}

CPane::CPane(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
    int32_t contentWidth, int32_t contentHeight, CObjID id)
    : CPane(parent, parent.ChildCount(), frame, options, binding, contentWidth, contentHeight, id)
{
}

CPane::CPane(
    CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding, CObjID id)
    : CPane(parent, frame, options, binding, frame.Width(), frame.Height(), id)
{
}

CPane::~CPane()
{
    DestructPane();
}

void CPane::DestructPane() noexcept
{
    if (std::exchange(fIsDestructed, true))
        return;
    // The supervisor may dispose of the window when it is notified.
    const CEventScope event;
    CFirstFailure failure;
    failure.Try([this] { ReportDisposal(); });
    // A field in which the user was typing reports its value, which may concern the other children.
    failure.Try([this] { SetCanTarget(false); });
    DeleteAllChildren();
    fBorder.reset();
    failure.Try([this] { SetHotKey(0); });
    if (fParent)
        failure.Try([this] { fParent->RemoveChild(this); });
    failure.Report();
}

void CPane::PrepareDisposal()
{
    CFirstFailure failure;
    failure.Try([this] { ReportDisposal(); });
    if (fParent)
        failure.Try([this] { fParent->RemoveChild(this); });
    failure.Try([this] { CView::PrepareDisposal(); });
    failure.PassOn();
}

void CPane::ReportDisposal()
{
    if (!std::exchange(fHasReportedDisposal, true) && Supervisor())
        SendCommand(CCommandMessage(this, kMsg_DisposePane));
}

void CPane::SetParent(CView* parent)
{
    CContext* const context = parent ? parent->GetContext() : nullptr;
    if (context != GetContext() || !parent)
        LeaveContext();
    if (CMessenger* const supervisor = Supervisor())
        supervisor->VoidTarget(this);
    SetSupervisor(parent);
    fParent = parent;
    SetContext(context);
    if (parent) {
        fState.Set(kSeen, parent->IsVisible());
        fState.Set(kCapable, parent->IsAble());
        fState.Set(kActive, parent->IsActive());
        fState.Set(kMinimized, parent->IsMinimized());
        fState.Set(kMaximized, parent->IsMaximized());
        JoinContext();
        AdjustEnclosure({});
        if (IsVisible())
            InvalidateAll();
        UpdateTargeting();
    } else {
        FixupSystemControls();
    }
}

/// Updates the state of everything below the pane while it is still in the old window.
void CPane::LeaveContext()
{
    if (!GetContext())
        return;
    CTracker::CancelIn(*this);
    ForEachChild([](CPane* child) {
        child->Deactivate();
        child->SetCapable(false);
        child->SetSeen(false);
    });
    if (CWindow* const window = GetWindow())
        LeaveWindow(*window);
    fState.Clear(kSeen | kCapable | kActive | kMinimized | kMaximized);
}

/// Passes the pane's new state on to its children.
void CPane::JoinContext()
{
    if (CWindow* const window = GetWindow())
        JoinWindow(*window);
    ForEachChild([this](CPane* child) {
        child->SetSeen(IsVisible());
        child->SetCapable(IsAble());
        child->SetActive(IsActive());
        if (IsMinimized())
            child->SetMinimized();
        else if (IsMaximized())
            child->SetMaximized();
        else
            child->SetNormalized();
    });
}

void CPane::LeaveWindow(CWindow& window)
{
    if (HasHotKey())
        window.RemoveHotKey(this);
    if (auto* const button = dynamic_cast<CWindowButton*>(this))
        window.RemovePushButton(button);
    for (CPane* child : Children())
        child->LeaveWindow(window);
}

void CPane::JoinWindow(CWindow& window)
{
    if (HasHotKey())
        window.AddHotKey(this);
    if (auto* const button = dynamic_cast<CWindowButton*>(this))
        window.AddPushButton(button);
    for (CPane* child : Children())
        child->JoinWindow(window);
}

void CPane::SetContext(CContext* context)
{
    fContext = context;
    fPort = context;
    for (CPane* child : Children())
        child->SetContext(context);
}

void CPane::VoidParent(CView* parent)
{
    if (parent && parent == fParent)
        SetParent(nullptr);
}

uint32_t CPane::GetPaneIndex() const
{
    return fParent ? fParent->GetChildIndex(this) : 0;
}

CPointL CPane::LocalToPortOffset() const
{
    return fParent ? fParent->LocalToPortOffset() + LocalToEnclosureOffset() : CPointL();
}

CRectL CPane::GetEnclosureBounds() const
{
    return fParent ? fParent->GetBounds() : CRectL();
}

bool CPane::PaneContains(const CPointL& point) const
{
    return fBorder ? fBorder->GetBorderRegion(fView).Contains(point) : fView.ContainsPixel(point);
}

void CPane::ShowTargetRing(bool shown)
{
    if (HasTargetRing())
        GiveBorder(
            shown ? std::make_unique<CFrameBorder>(EFrameStyle::TargetRing) : nullptr, ERepaint::Later);
}

void CPane::DoActivate()
{
    CView::DoActivate();
    if (IsTarget())
        ShowTargetRing(true);
}

void CPane::DoDeactivate()
{
    ShowTargetRing(false);
    CView::DoDeactivate();
}

void CPane::Target_Activate()
{
    CView::Target_Activate();
    if (IsActive())
        ShowTargetRing(true);
}

void CPane::Target_Deactivate()
{
    ShowTargetRing(false);
    CView::Target_Deactivate();
}

void CPane::SetHotKey(uint32_t key)
{
    CWindow* const window = GetWindow();
    if (window && (key != 0) != HasHotKey()) {
        if (key != 0)
            window->AddHotKey(this);
        else
            window->RemoveHotKey(this);
    }
    fHotKey = key;
}

bool CPane::HandleHotKey(const CKeyboardMessage&)
{
    if (!IsVisible() || !IsActive() || !IsAble())
        return false;
    return !CanBullseye() || IsBullseye() || BecomeBullseyeWithSelect(DoesSupressSurrenders());
}

void CPane::MouseInPane(const CMouseState& state)
{
    if (GetViewRegion().Contains(state.Where())) {
        MouseInView(state);
    } else {
        SetMouseView(this, state);
        MouseInFrame(state);
    }
}

void CPane::MouseInFrame(const CMouseState&)
{
    ArrowCursor()->Set();
}

/// Clips the port to the part of the pane that was clicked. Returns whether that is the view, not the frame.
bool CPane::ClipForClick(const CMouseClick& click)
{
    CRegion clip;
    GetContext()->GetClipRegion(clip);
    const CRegion view = GetViewRegion();
    const bool isInView = view.Contains(click.Where());
    if (isInView)
        clip &= view;
    else
        clip -= view;
    GetContext()->SetClipRegion(clip);
    return isInView;
}

void CPane::ClickPane(const CMouseClick& click)
{
    const CSaveGraphicsPort saved(*GetContext());
    if (ClipForClick(click)) {
        ClickView(click);
        return;
    }
    if (CanBullseye() && !IsBullseye() && !BecomeBullseye())
        return;
    if (!GetContext())
        return;
    VoidMultiClick();
    ClickFrame(click);
}

void CPane::MouseUpPane(const CMouseClick& click)
{
    const CSaveGraphicsPort saved(*GetContext());
    if (ClipForClick(click)) {
        MouseUpView(click);
        return;
    }
    VoidMultiClick();
    MouseUpFrame(click);
}

CFont CPane::LabelFont() const
{
    return fParent ? fParent->LabelFont() : CView::LabelFont();
}

CFont CPane::BoldLabelFont() const
{
    return fParent ? fParent->BoldLabelFont() : CView::BoldLabelFont();
}

CFont CPane::ControlFont() const
{
    return fParent ? fParent->ControlFont() : CView::ControlFont();
}

CFont CPane::PushButtonFont() const
{
    return fParent ? fParent->PushButtonFont() : CView::PushButtonFont();
}

CView* CPane::NextTabStop(const CPane* from, ETabDirection direction)
{
    const uint32_t index = GetChildIndex(from);
    CView* next = nullptr;
    if (direction == ETabDirection::Forward)
        next = FirstTabStopFrom(from ? index + 1 : 0);
    else if (from)
        next = LastTabStopBefore(index);
    if (!next && direction == ETabDirection::Backward && from && CanTabStop())
        next = this;
    if (next || !fParent)
        return next;
    return fParent->NextTabStop(this, direction);
}

CView* CPane::FindViewByLocation(const CPointL& point)
{
    // Points in the frame belong to the pane itself.
    return !HasBorder() || GetViewRegion().Contains(point) ? CView::FindViewByLocation(point) : this;
}

CView* CPane::DragTarget(CDrop& drop)
{
    return fParent ? fParent->DragTarget(drop) : nullptr;
}

bool CPane::ReceiveMouseWheel(const CMouseState& state, EScrollWheelAxis axis, int32_t delta)
{
    if (CView::ReceiveMouseWheel(state, axis, delta))
        return true;
    return fParent
        && fParent->ReceiveMouseWheel(state.At(state.Where() + LocalToEnclosureOffset()), axis, delta);
}

bool CPane::ReceiveMouseScroll(const CMouseState& state, const CPointL& delta)
{
    if (CView::ReceiveMouseScroll(state, delta))
        return true;
    return fParent && fParent->ReceiveMouseScroll(state.At(state.Where() + LocalToEnclosureOffset()), delta);
}

void SwapPaneLocations(CPane& one, CPane& other)
{
    const CRectL place = one.GetEnclosureView();
    one.SetEnclosureView(other.GetEnclosureView());
    other.SetEnclosureView(place);
}

} // namespace Teskar
