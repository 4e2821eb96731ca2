#pragma once

#include "foundation/CBlock.h"

#include <cstdint>

namespace Teskar {

/// Copies typed resources out of one open resource file. While it looks, that file is the current one
/// of the process; afterwards the former one is again.
class CResourcePort {
public:
    /// With `search` the files opened before this one are searched too. -1 is whatever file is current.
    explicit CResourcePort(bool search);
    CResourcePort(int16_t file, bool search);

    // Each answers whether the resource was found; without it the block is left empty. `release` gives
    // the resource's own memory back after copying. Indexes count from 0.
    bool GetByIndex(CBlock& block, uint32_t type, uint32_t index, bool release) const;
    bool GetByName(CBlock& block, uint32_t type, const char* name, bool release) const;
    bool GetByID(CBlock& block, uint32_t type, int16_t id, bool release) const;

    uint32_t GetType(uint32_t index) const;
    int16_t ResourceCount(uint32_t type) const;
    int16_t TypeCount() const;

    /// Makes a file current and answers the former one, to be given to `RestorePort`.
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
