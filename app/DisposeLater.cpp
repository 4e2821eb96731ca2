#include "app/DisposeLater.h"

#include "app/CMessenger.h"

#include <algorithm>
#include <exception>
#include <vector>

namespace Teskar {

namespace {

/// Either a messenger or some other object.
struct Disposed {
    CMessenger* messenger = nullptr;
    std::shared_ptr<void> object;
    const CMessenger* holder = nullptr;
};

int gEventDepth = 0;

/// In the order they were disposed of. This is never destroyed, since messengers in static objects still
/// access it in their destructors. When empty, it uses no memory.
union Waiting {
    constexpr Waiting()
        : list()
    {
    }
    ~Waiting() { }

    std::vector<Disposed> list;
};
constinit Waiting gWaiting;

/// Deletes all matching objects that can be deleted. Destructors can dispose of more, and delete some that
/// are waiting here.
template <typename Fits> void DeleteWaiting(Fits fits)
{
    auto& waiting = gWaiting.list;
    for (;;) {
        const auto next = std::find_if(waiting.begin(), waiting.end(), [&](const Disposed& disposed) {
            return fits(disposed) && (!disposed.messenger || disposed.messenger->CanBeDeleted());
        });
        if (next == waiting.end())
            break;
        const Disposed disposed = std::move(*next);
        waiting.erase(next);
        delete disposed.messenger;
    }
    if (waiting.empty())
        waiting.shrink_to_fit();
}

} // namespace

CEventScope::CEventScope()
{
    ++gEventDepth;
}

CEventScope::~CEventScope()
{
    // The outermost event still counts while it cleans up; otherwise, destructors that dispose of objects
    // would nest.
    if (gEventDepth == 1)
        DeleteWaiting([](const Disposed&) { return true; });
    --gEventDepth;
}

void DisposeLater(CMessenger* messenger)
{
    auto& waiting = gWaiting.list;
    const auto isSame = [=](const Disposed& disposed) { return disposed.messenger == messenger; };
    if (!messenger || std::any_of(waiting.begin(), waiting.end(), isSame))
        return;
    const CEventScope event;
    waiting.push_back({ .messenger = messenger, .object = {}, .holder = messenger->DisposalHolder() });
    messenger->PrepareDisposal();
}

void DeleteDisposedOf(const CMessenger& holder)
{
    DeleteWaiting([&](const Disposed& disposed) { return disposed.holder == &holder; });
}

void KeepUntilEventEnds(std::shared_ptr<void> object)
{
    const CEventScope event;
    gWaiting.list.push_back({ .messenger = nullptr, .object = std::move(object), .holder = nullptr });
}

void ForgetDisposed(const CMessenger* messenger)
{
    std::erase_if(gWaiting.list, [=](const Disposed& disposed) { return disposed.messenger == messenger; });
}

} // namespace Teskar
