#pragma once

#include <utility>

namespace Teskar {

/// Gives a variable another value for as long as this object lives, also when something throws meanwhile.
template <typename T> class CTemporaryValue {
public:
    CTemporaryValue(T& variable, T value)
        : fVariable(variable)
        , fFormer(std::exchange(variable, std::move(value)))
    {
    }
    CTemporaryValue(const CTemporaryValue&) = delete;
    CTemporaryValue& operator=(const CTemporaryValue&) = delete;
    ~CTemporaryValue() { fVariable = std::move(fFormer); }

private:
    T& fVariable;
    T fFormer;
};

} // namespace Teskar
