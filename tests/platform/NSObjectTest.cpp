/*
 * Checks with a count of living objects that draining a pool releases only what was pooled in its
 * own scope.
 */
#include "platform/NSObject.h"

#include <gtest/gtest.h>

using namespace platform;

namespace {

class Counted : public NSObject {
public:
    explicit Counted(int& alive)
        : fAlive(alive)
    {
        ++fAlive;
    }

private:
    // Private, so an object can only go away through its reference count.
    ~Counted() override { --fAlive; }

    int& fAlive;
};

} // namespace

TEST(NSAutoreleasePool, ReleasesWhatItsOwnScopePooled)
{
    int alive = 0;
    NSAutoreleasePool outer;
    (new Counted(alive))->autorelease();
    {
        NSAutoreleasePool inner;
        (new Counted(alive))->autorelease();
        // The additional reference outlives the inner pool, so draining that takes the count from
        // 3 to 2.
        NSObject* kept = (new Counted(alive))->autorelease()->retain();
        EXPECT_EQ(alive, 3);
        inner.drain();
        EXPECT_EQ(alive, 2);
        kept->release();
    }
    EXPECT_EQ(alive, 1);
    outer.drain();
    EXPECT_EQ(alive, 0);
}
