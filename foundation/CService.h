#pragma once

#include <memory>

namespace Teskar {

/// A process-wide object that is created on first use. Disposing of the framework disposes of all of them,
/// newest first; the next use creates a new one.
class CService {
public:
    CService() = default;
    CService(const CService&) = delete;
    CService& operator=(const CService&) = delete;
    virtual ~CService() = default;

    virtual void Dispose() = 0;

    static void DisposeAll();

protected:
    /// Puts the service on top of the stack, unless it is already on it.
    void Register();

private:
    CService* fNext = nullptr;
    bool fRegistered = false;

    static CService* gStack;
};

/// The service that manages the process's single T. T makes it available through a static `Get` function,
/// which contains the static service object.
template <typename T> class CServiceT : public CService {
public:
    ~CServiceT() override = default;

    T* Get(bool create = true)
    {
        if (!fInstance && create) {
            fInstance = Create();
            if (fInstance)
                Register();
        }
        return fInstance.get();
    }

    void Dispose() override
    {
        // While it is being deleted, the service must not be found.
        std::unique_ptr<T> last = std::move(fInstance);
    }

    virtual std::unique_ptr<T> Create() { return std::make_unique<T>(); }

    virtual void Reset()
    {
        if (!fInstance)
            return;
        Dispose();
        fInstance = Create();
    }

private:
    std::unique_ptr<T> fInstance;
};

} // namespace Teskar
