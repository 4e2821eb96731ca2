/*
 * Compares, searches and hashes text in two ways. Compare, with StartsWith, EndsWith and Contains
 * built on it, converts to UTF-16 and leaves the order to the platform's collation, so texts with
 * different bytes can rate as equal. The methods with ASCII in their names work on the UTF-8 bytes
 * through CompareBytes and fold at most the letters A to Z. Equals and HashCode32 go by the exact
 * bytes, so equal strings have equal hashes.
 */
#include "foundation/text/CString.h"

#include "platform/text/Collation.h"

#include <algorithm>
#include <cstring>

namespace Teskar {

namespace {

int Sign(int order)
{
    return (order > 0) - (order < 0);
}

// Returns an unsigned byte so that bytes from 0x80 sort after ASCII whether or not char is signed.
// Folding to lower case affects the order: "Z" (0x5A) is below "_" (0x5F) with case, but above it
// (0x7A) without.
uint8_t Folded(char c, bool caseSensitive)
{
    return uint8_t(!caseSensitive && c >= 'A' && c <= 'Z' ? c - 'A' + 'a' : c);
}

std::string_view ViewOf(const char* text)
{
    return text ? std::string_view(text) : std::string_view();
}

int CompareBytes(std::string_view a, std::string_view b, bool caseSensitive)
{
    const size_t common = std::min(a.size(), b.size());
    for (size_t i = 0; i < common; ++i) {
        const int order = Folded(a[i], caseSensitive) - Folded(b[i], caseSensitive);
        if (order != 0)
            return Sign(order);
        if (a[i] == 0)
            break;
    }
    return Sign(int(a.size() > b.size()) - int(a.size() < b.size()));
}

bool Begins(std::string_view text, std::string_view start, bool caseSensitive)
{
    // An empty start doesn't match, so a null or empty argument makes the ASCII searches return
    // false.
    return !start.empty() && start.size() <= text.size()
        && CompareBytes(text.substr(0, start.size()), start, caseSensitive) == 0;
}

// Moves on by one character after a match, whatever the length of the wanted text. The position is
// a copy, so the caller's stays put.
template <typename Wanted> uint32_t CountForward(CStrPos pos, const Wanted& wanted)
{
    uint32_t count = 0;
    for (; pos.SearchForward(wanted); pos.Increment())
        ++count;
    return count;
}

template <typename Wanted> uint32_t CountBackward(CStrPos pos, const Wanted& wanted)
{
    uint32_t count = 0;
    // There is no step here as in CountForward: the search itself has to move the position, or the
    // loop wouldn't end.
    while (pos.SearchBackward(wanted))
        ++count;
    return count;
}

} // namespace

int CString::Compare(const CString& other, bool caseSensitive, bool diacriticSensitive, bool useLocale) const
{
    if (IsEmpty() || other.IsEmpty())
        return int(NotEmpty()) - int(other.NotEmpty());
    CArray<char16_t> text, otherText;
    GetUTF16(text);
    other.GetUTF16(otherText);
    // Set in each case, so full-width and half-width forms of a character rate as equal even with
    // the strictest arguments.
    uint32_t options = platform::kUCCollateWidthInsensitive;
    if (!caseSensitive)
        options |= platform::kUCCollateCaseInsensitive;
    if (!diacriticSensitive)
        options |= platform::kUCCollateDiacritInsensitive;
    const auto compare = useLocale ? platform::UCCompareTextDefault : platform::UCCompareTextNoLocale;
    return compare(options, { text.Base(), text.Count() }, { otherText.Base(), otherText.Count() });
}

bool CString::StartsWith(const CString& other, bool caseSensitive) const
{
    return other.NotEmpty() && other.Count() <= Count()
        && GetString(First(), other.Count()).Compare(other, caseSensitive, true, false) == 0;
}

bool CString::EndsWith(const CString& other, bool caseSensitive) const
{
    return other.NotEmpty() && other.Count() <= Count()
        && GetStringAfter(At(Count() - other.Count())).Compare(other, caseSensitive, true, false) == 0;
}

bool CString::Contains(const CString& other, bool caseSensitive) const
{
    if (other.IsEmpty())
        return false;
    // With 5 characters and 2 wanted, the starts 0 to 3 are tried. Each one builds a part and
    // converts both texts again, which is costly for long texts.
    for (CStrPos pos = First(); pos.Index() + other.Count() <= Count(); pos.Increment()) {
        if (GetString(pos, other.Count()).Compare(other, caseSensitive, true, false) == 0)
            return true;
    }
    return false;
}

bool CString::Equals(const CString& other) const
{
    return fData == other.fData || (Count() == other.Count() && View() == other.View());
}

bool CString::EqualsASCII(const CString& other) const
{
    return Bytes() == other.Bytes() && CompareBytes(View(), other.View(), true) == 0;
}

bool CString::EqualsASCII(const char* other) const
{
    if (IsEmpty())
        return !other;
    return other && Bytes() == std::strlen(other) && CompareBytes(View(), other, true) == 0;
}

int CString::CompareASCII(const CString& other, bool caseSensitive) const
{
    return CompareBytes(View(), other.View(), caseSensitive);
}

int CString::CompareASCII(const char* other, bool caseSensitive) const
{
    return CompareBytes(View(), ViewOf(other), caseSensitive);
}

bool CString::StartsWithASCII(const CString& other, bool caseSensitive) const
{
    return Begins(View(), other.View(), caseSensitive);
}

bool CString::StartsWithASCII(const char* other, bool caseSensitive) const
{
    return Begins(View(), ViewOf(other), caseSensitive);
}

bool CString::EndsWithASCII(const char* other, bool caseSensitive) const
{
    const size_t length = ViewOf(other).size();
    return length <= Bytes() && Begins(View().substr(Bytes() - length), ViewOf(other), caseSensitive);
}

bool CString::ContainsASCII(const char* other, bool caseSensitive) const
{
    for (std::string_view rest = View(); !rest.empty(); rest.remove_prefix(1)) {
        if (Begins(rest, ViewOf(other), caseSensitive))
            return true;
    }
    return false;
}

uint32_t CString::HashCode32() const
{
    // From a hash of 0, "ab" gives 97 * 31 + 98 = 3105. The cast makes the result the same whether
    // or not char is signed.
    const auto fold = [](uint32_t hash, std::string_view bytes) {
        uint32_t mixed = hash;
        for (const char byte : bytes)
            mixed = mixed * 31 + uint8_t(byte);
        return (hash >> 16) ^ mixed;
    };
    std::string_view rest = View();
    uint32_t hash = 0;
    // About the first half, in multiples of 16 bytes, is XORed word by word and the rest is
    // folded: 100 bytes give 100 / 2 / 16 * 16 / 4 = 12 words, so 48 bytes are XORed and 52
    // folded. Below 32 bytes there are no such words.
    for (size_t words = rest.size() / 2 / 16 * 16 / 4; words > 0; --words) {
        uint32_t word;
        // Copied because the bytes may not be aligned for a uint32_t. The word has the machine's
        // byte order, so hashes can differ between platforms.
        std::memcpy(&word, rest.data(), sizeof word);
        hash ^= word;
        rest.remove_prefix(sizeof word);
    }
    for (; rest.size() >= 4; rest.remove_prefix(4))
        hash = fold(hash, rest.substr(0, 4));
    return rest.empty() ? hash : fold(hash, rest);
}

uint32_t CString::CountNext(CStrPos from, char32_t character) const
{
    return CountForward(from, character);
}

uint32_t CString::CountNext(CStrPos from, const CString& text) const
{
    return CountForward(from, text);
}

uint32_t CString::CountPrev(CStrPos before, char32_t character) const
{
    return CountBackward(before, character);
}

uint32_t CString::CountPrev(CStrPos before, const CString& text) const
{
    return CountBackward(before, text);
}

} // namespace Teskar
