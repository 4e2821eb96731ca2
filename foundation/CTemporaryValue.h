#pragma once

#include <utility>

namespace Teskar {

/// Sets a variable to another value, and restores it at the end of the scope, even if an exception is thrown.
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
