#pragma once

#include <utility>

namespace Teskar {

/// Calls a function at the end of the scope, even if an exception is thrown.
template <typename Function> class CAtEnd {
public:
    explicit CAtEnd(Function function)
        : fFunction(std::move(function))
    {
    }
    CAtEnd(const CAtEnd&) = delete;
    CAtEnd& operator=(const CAtEnd&) = delete;
    ~CAtEnd() { fFunction(); }

private:
    Function fFunction;
};

} // namespace Teskar
