#pragma once

namespace platform {

/// Base class of the platform's reference-counted objects. Call `release` for objects that you have created,
/// and `retain` to keep others.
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

/// Retains an object and releases the one that it replaces. Either can be null.
template <typename Object> void Hold(Object*& held, Object* object)
{
    if (object)
        object->retain();
    if (held)
        held->release();
    held = object;
}

/// Collects the objects that are autoreleased while it is the innermost pool, and releases them when it is
/// drained or destroyed. Pools must be destroyed in reverse order of creation.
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
