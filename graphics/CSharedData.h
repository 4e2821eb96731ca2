#pragma once

#include <cstdint>
#include <utility>

namespace Teskar {

/// Data that copies of a value share until one of them changes it. Counted without locks: the value and
/// its copies belong to one thread.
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

    /// The data for a change that the other copies don't see.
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

/// The data of a brush or pen for a change. When a shared one is changed, the changed one loses its dash.
template <typename Data> Data& ChangeWithoutDash(CSharedData<Data>& shared)
{
    const bool wasShared = shared.IsShared();
    Data& data = shared.Change();
    if (wasShared)
        data.texture.ClearDash();
    return data;
}

} // namespace Teskar
