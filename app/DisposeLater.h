#pragma once

#include "foundation/CReporter.h"

#include <memory>
#include <utility>

namespace Teskar {

class CMessenger;

/// Exists while an event is being handled: a call from the platform to a view, a delegate, a native control
/// or a timer, or a turn of the loop's observer. Objects disposed of in the meantime are deleted when the
/// outermost event has returned, since their functions may still be running until then.
class CEventScope {
public:
    CEventScope();
    CEventScope(const CEventScope&) = delete;
    CEventScope& operator=(const CEventScope&) = delete;
    ~CEventScope();
};

/// Runs a callback from the platform as an event. Exceptions are reported and don't reach the platform.
template <typename Function> void HandleEvent(Function&& function) noexcept
{
    const CEventScope event;
    Guarded(std::forward<Function>(function));
}

/// Disposes of a view or an executable that was created with `new`. It is detached immediately
/// (`CMessenger::PrepareDisposal`), and deleted when the outermost event has returned, or immediately if
/// there is none. An executable is never deleted before its own run has ended. Exceptions thrown while
/// detaching are passed on, but the object is deleted anyway.
void DisposeLater(CMessenger* messenger);

/// For the destructor of messengers, so that one that is deleted directly isn't deleted again.
void ForgetDisposed(const CMessenger* messenger);

/// Immediately deletes disposed objects that can't outlive this messenger (`CMessenger::DisposalHolder`). For
/// the destructors of windows.
void DeleteDisposedOf(const CMessenger& holder);

/// Keeps an object that its owner has released until the outermost event has returned.
void KeepUntilEventEnds(std::shared_ptr<void> object);

template <typename T> void DisposeLater(std::unique_ptr<T> object)
{
    static_assert(!std::is_convertible_v<T*, CMessenger*>,
        "pass messengers as plain pointers, so that they are detached");
    if (object)
        KeepUntilEventEnds(std::move(object));
}

} // namespace Teskar
