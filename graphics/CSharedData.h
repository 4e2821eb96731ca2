#pragma once

#include <cstdint>
#include <utility>

namespace Teskar {

/// Copy-on-write data. The reference count isn't atomic, so a value and its copies belong to one thread.
template <typename T> class CSharedData {
public:
    CSharedData()
        : fRecord(new Record)
    {
    }
    explicit CSharedData(const T& data)
        : fRecord(new Record{ data })
    {
    }
    CSharedData(const CSharedData& other)
        : fRecord(other.fRecord)
    {
        ++fRecord->count;
    }
    CSharedData& operator=(const CSharedData& other)
    {
        CSharedData copy(other);
        std::swap(fRecord, copy.fRecord);
        return *this;
    }
    ~CSharedData()
    {
        if (--fRecord->count == 0)
            delete fRecord;
    }

    const T& operator*() const { return fRecord->data; }
    const T* operator->() const { return &fRecord->data; }

    bool IsShared() const { return fRecord->count > 1; }
    bool SharesWith(const CSharedData& other) const { return fRecord == other.fRecord; }

    /// The data to modify, detached from other copies.
    T& Change()
    {
        if (IsShared())
            *this = CSharedData(fRecord->data);
        return fRecord->data;
    }

private:
    struct Record {
        T data{};
        uint32_t count = 1;
    };

    Record* fRecord;
};

/// The data of a brush or pen to modify. If it was shared, the dash is dropped.
template <typename Data> Data& ChangeWithoutDash(CSharedData<Data>& shared)
{
    const bool wasShared = shared.IsShared();
    Data& data = shared.Change();
    if (wasShared)
        data.texture.ClearDash();
    return data;
}

} // namespace Teskar
