/*
 * Reads the event clock, the double-click setting and the tick count, and converts seconds to
 * whole units. The conversions round and then limit the result to the range of the integer type
 * instead of wrapping around.
 */
#include "foundation/CSystemTime.h"

#include "foundation/Numbers.h"
#include "platform/Clock.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/NSUserDefaults.h"

namespace Teskar {

namespace {

constexpr double kDefaultDoubleClick = 0.5;

int32_t Parts(double seconds, int32_t perSecond)
{
    // In thousandths, the limit of 2147483647 is reached after almost 25 days; longer times all
    // give that value.
    return Saturate<int32_t>(RoundF(seconds * perSecond));
}

} // namespace

CSystemTime::CSystemTime(const platform::NSEvent* event)
    : fSeconds(event ? event->timestamp() : 0)
{
}

CSystemTime CSystemTime::Now()
{
    return CSystemTime(platform::GetCurrentEventTime());
}

CSystemTime CSystemTime::DoubleClick()
{
    const double threshold = platform::NSUserDefaults::standardUserDefaults().floatForKey(
        "com.apple.mouse.doubleClickThreshold");
    // The lookup gives 0 if the setting doesn't exist.
    return CSystemTime(threshold > 0 ? threshold : kDefaultDoubleClick);
}

int64_t CSystemTime::GetOSTime() const
{
    return Saturate<int64_t>(RoundF(fSeconds * 60));
}

int32_t CSystemTime::Get10ths() const
{
    return Parts(fSeconds, 10);
}

int32_t CSystemTime::Get60ths() const
{
    return Parts(fSeconds, 60);
}

int32_t CSystemTime::Get100ths() const
{
    return Parts(fSeconds, 100);
}

int32_t CSystemTime::Get1000ths() const
{
    return Parts(fSeconds, 1000);
}

void Wait(CSystemTime time)
{
    // Thousandths fit here because a positive platform duration counts milliseconds.
    platform::MPDelayUntil(platform::AddDurationToAbsolute(time.Get1000ths(), platform::UpTime()));
}

uint32_t SystemTicks()
{
    return platform::TickCount();
}

} // namespace Teskar
