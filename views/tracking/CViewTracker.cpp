/*
 * Hands the tracker's hooks to the view being tracked, so that a view can follow a drag without a
 * tracker subclass. `TrackView` stores the caller's data before tracking starts, so the view's
 * hooks can read it through `GetData`. The hooks use `fView` unchecked, so this tracker needs a
 * view.
 */
#include "views/tracking/CViewTracker.h"

#include "views/CView.h"

namespace Teskar {

void CViewTracker::TrackView(const CMouseClick& click, void* data)
{
    fData = data;
    Track(click);
}

void CViewTracker::TrackInitialize()
{
    fView->TrackInitialize(*this);
}

bool CViewTracker::TrackBegin()
{
    return fView->TrackBegin(*this);
}

bool CViewTracker::TrackChange(bool moved, bool modifiersChanged)
{
    return fView->TrackChange(*this, moved, modifiersChanged);
}

bool CViewTracker::TrackKeyboard(const CKeyboardMessage& message)
{
    return fView->TrackKeyboard(*this, message);
}

bool CViewTracker::TrackClick(const CMouseClick& click)
{
    return fView->TrackClick(*this, click);
}

bool CViewTracker::TrackIdle(CSystemTime now)
{
    return fView->TrackIdle(*this, now);
}

void CViewTracker::TrackEnd(bool cancelled)
{
    fView->TrackEnd(*this, cancelled);
}

void CViewTracker::TrackDispose()
{
    fView->TrackDispose(*this);
}

} // namespace Teskar
