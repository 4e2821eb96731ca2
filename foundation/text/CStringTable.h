#pragma once

#include "foundation/CSymbolTable.h"
#include "foundation/text/CString.h"

#include <string_view>

namespace Teskar {

class CBlock;
class CContainer;

/// The program's texts by key: those from the module's dictionaries, and all that have been resolved since.
class CStringTable : public CSymbolTable<CString> {
public:
    /// Loads the module's dictionaries. A later one overrides an earlier one.
    CStringTable();

    static CStringTable* Get(bool create = true);

    /// Reads lines of `key=value`, in UTF-16 of either byte order.
    void AddDictionary(CContainer& container, bool replace);
    void AddDictionary(CBlock& block, bool replace);
    void AddDictionaryLine(std::u16string_view line, bool replace);
};

} // namespace Teskar
