#pragma once

namespace platform {

/// The counted base of the platform's objects. A new object belongs to its maker, who gives it
/// back with `release`; whoever wants to keep an object retains it.
class NSObject {
public:
    NSObject() = default;
    NSObject(const NSObject&) = delete;
    NSObject& operator=(const NSObject&) = delete;

    NSObject* retain();
    void release();

    /// Releases the object when the innermost pool is drained.
    NSObject* autorelease();

protected:
    virtual ~NSObject();

private:
    int fCount = 1;
};

/// Retains an object in place of the one that was held before. Either may be null.
template <typename Object> void Hold(Object*& held, Object* object)
{
    if (object)
        object->retain();
    if (held)
        held->release();
    held = object;
}

/// Keeps the objects that were autoreleased while it was the innermost pool, and releases them
/// when it is drained or ends. Pools end in the reverse order of their making.
class NSAutoreleasePool {
public:
    NSAutoreleasePool();
    ~NSAutoreleasePool();
    NSAutoreleasePool(const NSAutoreleasePool&) = delete;
    NSAutoreleasePool& operator=(const NSAutoreleasePool&) = delete;

    void drain();

private:
    unsigned long fFirst;
};

} // namespace platform
