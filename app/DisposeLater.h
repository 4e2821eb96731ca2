#pragma once

#include "foundation/CReporter.h"

#include <memory>
#include <utility>

namespace Teskar {

class CMessenger;

/// Stands for as long as one event is handled: a call from the platform into a view, a delegate, a native
/// control or a timer, or a turn of the loop's observer. What was disposed of meanwhile is deleted when the
/// outermost event has returned, since functions of it may still be running until then.
class CEventScope {
public:
    CEventScope();
    CEventScope(const CEventScope&) = delete;
    CEventScope& operator=(const CEventScope&) = delete;
    ~CEventScope();
};

/// Runs what the platform called, as an event. No exception gets back to the platform.
template <typename Function> void HandleEvent(Function&& function) noexcept
{
    const CEventScope event;
    Guarded(std::forward<Function>(function));
}

/// Ends a view or an executable that was made with `new`. It leaves whatever holds it at once
/// (`CMessenger::PrepareDisposal`), and is deleted when the outermost event has returned, at once when there
/// is none. An executable is never deleted before its own run has ended. What fails while it leaves is passed
/// on; it ends all the same.
void DisposeLater(CMessenger* messenger);

/// For the destructor of messengers: one that is deleted otherwise isn't deleted again.
void ForgetDisposed(const CMessenger* messenger);

/// Deletes now what was disposed of and can't outlive this messenger (`CMessenger::DisposalHolder`): for the
/// destructors of windows.
void DeleteDisposedOf(const CMessenger& holder);

/// Keeps something that its owner has let go until then.
void KeepUntilEventEnds(std::shared_ptr<void> object);

template <typename T> void DisposeLater(std::unique_ptr<T> object)
{
    static_assert(!std::is_convertible_v<T*, CMessenger*>, "a messenger has to leave what holds it, too");
    if (object)
        KeepUntilEventEnds(std::move(object));
}

} // namespace Teskar
