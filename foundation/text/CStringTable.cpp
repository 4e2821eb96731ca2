/*
 * Fills the string table from the module's dictionary resources. Each dictionary is read as UTF-16
 * in the byte order given by its first unit and then cut into lines. Each line yields a key
 * without the "$$$" mark, as ResolveKey() looks it up, and a value whose escapes are converted
 * before it is added.
 */
#include "foundation/text/CStringTable.h"

#include "foundation/CContainer.h"
#include "foundation/CService.h"
#include "foundation/files/CResourcePort.h"

namespace Teskar {

namespace {

constexpr uint32_t kTextBucketCount = 1021;
constexpr uint32_t kDictionaryType = 'ZStr';
constexpr char16_t kByteOrderMark = 0xFEFF;
constexpr char16_t kReversedMark = 0xFFFE;

} // namespace

CStringTable* CStringTable::Get(bool create)
{
    static CServiceT<CStringTable> service;
    return service.Get(create);
}

CStringTable::CStringTable()
    : CSymbolTable(kTextBucketCount)
{
    const CResourcePort port(GetModuleResourcePort(), false);
    const int32_t count = port.ResourceCount(kDictionaryType);
    for (int32_t index = 0; index < count; ++index) {
        CMemoryBlock dictionary;
        if (port.GetByIndex(dictionary, kDictionaryType, uint32_t(index), true))
            AddDictionary(dictionary, true);
    }
}

void CStringTable::AddDictionary(CBlock& block, bool replace)
{
    CBlockContainer container(block);
    AddDictionary(container, replace);
}

void CStringTable::AddDictionary(CContainer& container, bool replace)
{
    // Without a byte order mark, the units are big-endian.
    container.SetReadPosition(0);
    container.SetSwapping(true);
    std::u16string text(container.GetLength() / sizeof(char16_t), u'\0');
    if (text.size() < 2)
        return;
    // Read as big-endian, a little-endian mark appears as 0xFFFE, and the remaining units then
    // need no swapping.
    text[0] = container.Get_char16();
    const bool isLittleEndian = text[0] == kReversedMark;
    container.SetSwapping(!isLittleEndian);
    container.GetArray(text.data() + 1, text.size() - 1);

    std::u16string_view rest(text);
    // A first unit that isn't a mark belongs to the text and stays.
    if (isLittleEndian || rest[0] == kByteOrderMark)
        rest.remove_prefix(1);
    while (!rest.empty()) {
        // "\r\n" produces an empty line in between, which is ignored for its empty key.
        const size_t end = rest.find_first_of(u"\n\r");
        AddDictionaryLine(rest.substr(0, end), replace);
        rest.remove_prefix(end == rest.npos ? rest.size() : end + 1);
    }
}

void CStringTable::AddDictionaryLine(std::u16string_view line, bool replace)
{
    line.remove_prefix(std::min(line.find_first_not_of(u"\"$"), line.size()));
    const size_t equals = std::min(line.find(u'='), line.size());
    // Keys are ASCII.
    const std::string key(line.begin(), line.begin() + equals);
    if (key.empty())
        return;

    std::u16string value;
    bool isEscaped = false;
    for (const char16_t unit : line.substr(std::min(equals + 1, line.size()))) {
        // Removes one level of backslashes: `\"` becomes a quote, and `\\n` becomes `\n`, which
        // ConvertEscapeSequences() then turns into a line feed.
        isEscaped = unit == u'\\' && !isEscaped;
        if (!isEscaped)
            value.push_back(unit);
    }
    if (value.ends_with(u'"'))
        value.pop_back();
    CString text;
    text.AssignUTF16(value.data(), uint32_t(value.size()));
    Add(key, text.ConvertEscapeSequences(), replace);
}

} // namespace Teskar
