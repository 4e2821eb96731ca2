#pragma once

#include <memory>

namespace Teskar {

/// A process-wide object that is made on first use. All of them are disposed, newest first, when the
/// framework is disposed, and the next use makes a fresh one.
class CService {
public:
    CService() = default;
    CService(const CService&) = delete;
    CService& operator=(const CService&) = delete;
    virtual ~CService() = default;

    virtual void Dispose() = 0;

    static void DisposeAll();

protected:
    /// Puts the service on top of the stack; one that is there already stays where it is.
    void Register();

private:
    CService* fNext = nullptr;
    bool fRegistered = false;

    static CService* gStack;
};

/// The service that manages the one T of the process. T offers it as a static `Get`, over a static
/// service object inside that function.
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
        // Whoever asks for the service while it is being deleted must not find it.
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
