#pragma once

#include "foundation/CBlock.h"

#include <cstdint>

namespace Teskar {

/// Copies typed resources from an open resource file. Each call temporarily makes that file the process's
/// current one.
class CResourcePort {
public:
    /// With `search`, files opened before this one are searched as well. -1 means the current file.
    explicit CResourcePort(bool search);
    CResourcePort(int16_t file, bool search);

    // Each returns whether the resource was found; if not, the block is empty. `release` frees the resource's
    // own memory after copying. Indexes start at 0.
    bool GetByIndex(CBlock& block, uint32_t type, uint32_t index, bool release) const;
    bool GetByName(CBlock& block, uint32_t type, const char* name, bool release) const;
    bool GetByID(CBlock& block, uint32_t type, int16_t id, bool release) const;

    uint32_t GetType(uint32_t index) const;
    int16_t ResourceCount(uint32_t type) const;
    int16_t TypeCount() const;

    /// Makes a file current and returns the previous one, to be passed to `RestorePort`.
    static int16_t PreparePort(int16_t file);
    static void RestorePort(int16_t file);

private:
    int16_t fFile;
    bool fSearch;
};

int16_t GetDefaultResourcePort();
int16_t GetSystemResourcePort();
int16_t GetModuleResourcePort();
int16_t GetProcessResourcePort();
int16_t GetCurrentResourcePort();

} // namespace Teskar
