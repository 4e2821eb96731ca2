#pragma once

#include "foundation/CSymbolTable.h"

#include <cstdint>

namespace Teskar {

/// Key codes by name, in lower case.
class CKeyStrTable : public CSymbolTable<uint32_t> {
public:
    CKeyStrTable();

    static CKeyStrTable* Get(bool create = true);
};

/// Modifier bits by name, in lower case.
class CModStrTable : public CSymbolTable<uint32_t> {
public:
    CModStrTable();

    static CModStrTable* Get(bool create = true);
};

} // namespace Teskar
