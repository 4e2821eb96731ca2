/*
 * Resolves texts of the form "$$$key=fallback" and converts escape sequences. The key is looked up
 * in the string table first, then the host's hook is asked, and at last the text's own fallback is
 * used. ConvertZString() stores a newly resolved text in the table, so that later lookups end
 * there, while ConvertForeignZString() leaves the table alone. Texts without the mark pass through
 * both unchanged.
 */
#include "foundation/text/CString.h"

#include "foundation/Hooks.h"
#include "foundation/text/CStringTable.h"

#include <algorithm>
#include <string>

namespace Teskar {

namespace {

constexpr std::string_view kMark = "$$$";

struct Escape {
    char32_t character;
    std::u32string_view text;
};

// Case matters: "^T" is the trademark sign and "^t" a tab.
constexpr Escape kHatEscapes[] = {
    { U'!', U"\u00AC" },
    { U'"', U"\"" },
    { U'#', U"\u2318" },
    { U'*', U"\u2605" },
    { U'A', U"'" },
    { U'B', U"\u2022" },
    { U'C', U"\u00A9" },
    { U'D', U"\u00B0" },
    { U'E', U"\u00EA" },
    { U'F', U"/" },
    { U'I', U"\u2206" },
    { U'L', U"\\" },
    { U'l', U"\\" },
    { U'N', U"\r" },
    { U'O', U"Command" },
    { U'P', U"Option" },
    { U'Q', U"?" },
    { U'R', U"\u00AE" },
    { U'S', U"\u2211" },
    { U'T', U"\u2122" },
    { U'U', U"\"" },
    { U'V', U"|" },
    { U'[', U"\u201C" },
    { U']', U"\u201D" },
    { U'^', U"^" },
    { U'`', U"`" },
    { U'b', U"\b" },
    { U'e', U"\u00E9" },
    { U'n', U"\n" },
    { U'o', U"command" },
    { U'p', U"option" },
    { U'r', U"\r" },
    { U't', U"\t" },
    { U'{', U"\u2018" },
    { U'}', U"\u2019" },
};

constexpr Escape kBackslashEscapes[] = {
    { U'"', U"\"" },
    { U'\\', U"\\" },
    { U'n', U"\n" },
    { U'r', U"\r" },
    { U't', U"\t" },
};

template <size_t N> const Escape* FindEscape(const Escape (&escapes)[N], char32_t character)
{
    const Escape* found = std::find_if(
        escapes, escapes + N, [character](const Escape& escape) { return escape.character == character; });
    return found == escapes + N ? nullptr : found;
}

uint32_t HexDigit(char32_t c)
{
    if (c >= U'0' && c <= U'9')
        return c - U'0';
    if (c >= U'a' && c <= U'f')
        return c - U'a' + 10;
    if (c >= U'A' && c <= U'F')
        return c - U'A' + 10;
    return 0;
}

/// Reads up to four hexadecimal digits. A number that ends early is padded with zeros on the right, except
/// for the last digit.
char32_t ReadHexCharacter(CStrPos& pos)
{
    char32_t value = 0;
    // "^+2022" gives U+2022. If the text ends after "^+41", the value goes from 0x40 to 0x41 and
    // is multiplied once more, giving 0x410.
    for (int digit = 1; digit <= 4 && pos.NotEnd(); ++digit) {
        value += HexDigit(pos.CharInc());
        if (digit < 4)
            value *= 16;
    }
    return value;
}

enum class EMemory { Remembered, NotRemembered };

void ResolveKey(CString& text, EMemory memory)
{
    if (!text.IsZString())
        return;
    CStringTable* const table = CStringTable::Get();
    const std::string_view view = text.View();
    // Without an equals sign, the whole rest is the key and the fallback is empty. In "$$$/A=b",
    // `equals` is 5, the key "/A" and the fallback "b".
    const size_t equals = std::min(view.find('=', kMark.size()), view.size());
    const std::string_view shownKey = view.substr(kMark.size(), equals - kMark.size());
    if (shownKey.empty()) {
        text.Clear();
        return;
    }
    if (const CString* known = table->Find(shownKey)) {
        text = *known;
        return;
    }
    // Key and fallback are copied because `view` points into `text`, which the hook may change.
    const std::string key(shownKey);
    const CString fallback = CString().AssignUTF8(view.substr(std::min(equals + 1, view.size())));
    const CHooks& hooks = Hooks();
    const bool mayAskHost = hooks.translateZString && !(hooks.isSelfLocalized && hooks.isSelfLocalized());
    // A host's translation is used as it comes. Escapes are converted only in the fallback, which
    // also overwrites whatever a failed hook left in `text`.
    if (!mayAskHost || !hooks.translateZString(text)) {
        text = fallback;
        text.ConvertEscapeSequences();
    }
    // Storing a foreign text would let its fallback answer later lookups of the same key.
    if (memory == EMemory::Remembered)
        table->Add(key, text, false);
}

} // namespace

bool CString::IsZString() const
{
    return View().starts_with(kMark);
}

CString& CString::ConvertZString()
{
    ResolveKey(*this, EMemory::Remembered);
    return *this;
}

CString& CString::ConvertForeignZString()
{
    ResolveKey(*this, EMemory::NotRemembered);
    return *this;
}

CString& CString::ConvertEscapeSequences()
{
    if (View().find_first_of("^\\") == std::string_view::npos)
        return *this;
    std::u32string result;
    bool converted = false;
    for (CStrPos pos = First(); pos.NotEnd();) {
        const char32_t character = pos.CharInc();
        // A hat or backslash at the very end has nothing to combine with and is kept.
        if ((character != U'^' && character != U'\\') || pos.IsEnd()) {
            result.push_back(character);
            continue;
        }
        const char32_t next = pos.CharInc();
        const Escape* escape
            = character == U'^' ? FindEscape(kHatEscapes, next) : FindEscape(kBackslashEscapes, next);
        if (escape) {
            result.append(escape->text);
        } else if (character == U'^' && next == U'+') {
            // A value of 0 adds no character, but the sequence is still removed.
            if (const char32_t given = ReadHexCharacter(pos))
                result.push_back(given);
        } else {
            // Placeholders such as "^0" are filled in later.
            result.push_back(character);
            // `next` is used up here, so in "\^n" the hat doesn't start a sequence of its own.
            result.push_back(next);
            continue;
        }
        converted = true;
    }
    if (converted)
        AssignUTF32(result.data(), uint32_t(result.size()));
    return *this;
}

std::string Localized(const CString& text)
{
    // The conversion works on a copy, so the caller's text keeps its key.
    return std::string(CString(text).ConvertZString().View());
}

} // namespace Teskar
