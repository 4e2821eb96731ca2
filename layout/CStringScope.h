#pragma once

#include <cstddef>
#include <memory>
#include <vector>

namespace Teskar {

/// Stores the names and texts of scopes as NUL-terminated strings, which are valid for its lifetime.
class CStringScope {
public:
    CStringScope() = default;
    CStringScope(const CStringScope&) = delete;
    CStringScope& operator=(const CStringScope&) = delete;

    const char* AddString(const char* text, size_t length);

private:
    std::vector<std::unique_ptr<char[]>> fBlocks;
    char* fNext = nullptr;
    size_t fFree = 0;
};

} // namespace Teskar
