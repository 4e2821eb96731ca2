#include "platform/NSObject.h"

#include <vector>

namespace platform {

namespace {

constexpr int kEnding = 1 << 30;

// All pools share one stack; each pool starts where the stack ended when the pool was created.
std::vector<NSObject*>& PooledObjects()
{
    static std::vector<NSObject*> objects;
    return objects;
}

} // namespace

NSObject::~NSObject() = default;

NSObject* NSObject::retain()
{
    ++fCount;
    return this;
}

void NSObject::release()
{
    if (--fCount > 0)
        return;
    // Code called by the destructor can still retain and release the object.
    fCount = kEnding;
    delete this;
}

NSObject* NSObject::autorelease()
{
    PooledObjects().push_back(this);
    return this;
}

NSAutoreleasePool::NSAutoreleasePool()
    : fFirst(PooledObjects().size())
{
}

NSAutoreleasePool::~NSAutoreleasePool()
{
    drain();
}

void NSAutoreleasePool::drain()
{
    auto& objects = PooledObjects();
    while (objects.size() > fFirst) {
        NSObject* last = objects.back();
        objects.pop_back();
        last->release();
    }
}

} // namespace platform
