/*
 * Keeps a reference-counted object alive by pairing each retain with one release. Copies retain,
 * moves hand over the pointer, and null is allowed throughout.
 */
#pragma once

#include <utility>

namespace Teskar {

/// Holds a reference to a platform object.
template <typename T> class CRetained {
public:
    CRetained() = default;
    explicit CRetained(T* object)
        : fObject(object)
    {
        if (fObject)
            fObject->retain();
    }
    CRetained(const CRetained& other)
        : CRetained(other.fObject)
    {
    }
    CRetained(CRetained&& other) noexcept
        : fObject(std::exchange(other.fObject, nullptr))
    {
    }
    // The parameter is already a copy or a moved value. After the swap it releases the old object,
    // which also makes self-assignment work.
    CRetained& operator=(CRetained other) noexcept
    {
        std::swap(fObject, other.fObject);
        return *this;
    }
    ~CRetained()
    {
        if (fObject)
            fObject->release();
    }

    /// Takes over the caller's reference to an object.
    static CRetained Adopt(T* object)
    {
        // Skips the constructor that retains, as the caller's reference is the one released later.
        CRetained adopted;
        adopted.fObject = object;
        return adopted;
    }

    T* Get() const { return fObject; }
    T* operator->() const { return fObject; }
    explicit operator bool() const { return fObject != nullptr; }
    friend bool operator==(const CRetained&, const CRetained&) = default;

private:
    T* fObject = nullptr;
};

} // namespace Teskar
