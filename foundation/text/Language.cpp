/*
 * Finds the language of the user interface, the characters for writing numbers, and the encodings
 * that suit a text. The language comes from the host's hook, else from a localized text, else from
 * the application's encoding. The default language and the locale's separators are determined on
 * first use and kept, so later changes of the settings have no effect on them. Encodings are
 * chosen per character from a table of Unicode blocks, where the application's encoding settles
 * the ambiguous ones.
 */
#include "foundation/text/Language.h"

#include "foundation/Hooks.h"
#include "platform/text/CFLocale.h"
#include "platform/text/TextEncoding.h"

#include <algorithm>

namespace Teskar {

namespace {

// These numbers are compared directly with the platform's encoding bases, so they can't be
// renumbered.
enum : uint32_t {
    kRoman = 0,
    kJapanese = 1,
    kTraditionalChinese = 2,
    kKorean = 3,
    kArabic = 4,
    kHebrew = 5,
    kSimplifiedChinese = 25,
};

struct LanguageCode {
    uint32_t encoding;
    const char* code;
};

constexpr LanguageCode kLanguageCodes[] = {
    { kJapanese, "ja_JP" },
    { kTraditionalChinese, "zh_TW" },
    { kKorean, "ko_KR" },
    { kArabic, "ar_AE" },
    { kHebrew, "he_IL" },
    { kSimplifiedChinese, "zh_CN" },
};

uint32_t ApplicationEncoding()
{
    return platform::GetTextEncodingBase(platform::GetApplicationTextEncoding());
}

CString FindLanguageCode()
{
    CString code("$$$/Teskar/Language=<default>");
    code.ConvertZString();
    // The fallback survives only if neither the string table nor the host has a text for this key.
    // The encoding then decides, with "en_US" for those not listed.
    if (code.EqualsASCII("<default>")) {
        const auto* known = std::find_if(std::begin(kLanguageCodes), std::end(kLanguageCodes),
            [](const LanguageCode& language) { return language.encoding == ApplicationEncoding(); });
        code = known == std::end(kLanguageCodes) ? "en_US" : known->code;
    }
    return code.IsEmpty() ? CString("en_US") : code;
}

struct Separators {
    char16_t decimal = u'.';
    char16_t thousands = u',';
};

const Separators& UserSeparators()
{
    static const Separators separators = [] {
        const platform::CFLocale locale = platform::CFLocaleCopyCurrent();
        Separators read;
        // An empty separator keeps the default, and of a longer one only the first unit is used.
        if (!locale.decimalSeparator.empty())
            read.decimal = locale.decimalSeparator[0];
        if (!locale.groupingSeparator.empty())
            read.thousands = locale.groupingSeparator[0];
        return read;
    }();
    return separators;
}

/// Values for Unicode blocks, in addition to the encodings' numbers.
enum : uint32_t {
    // Both lie above the encoding numbers in the table, so CharToEncoding() can tell them apart.
    kApplication = 0x10000,
    kChineseCharacters = 0x10001,
};

struct Block {
    char32_t last;
    uint32_t encoding;
};

// Each entry holds only the last character of its block, which begins right after the previous
// entry. The order must stay ascending for the binary search, and new blocks must be inserted in
// place.
constexpr Block kBlocks[] = {
    { 0x036F, kRoman },
    { 0x03FF, 6 },
    { 0x052F, 7 },
    { 0x058F, 24 },
    { 0x05FF, kHebrew },
    { 0x06FF, kArabic },
    { 0x08FF, kApplication },
    { 0x097F, 9 },
    { 0x09FF, 13 },
    { 0x0A7F, 10 },
    { 0x0AFF, 11 },
    { 0x0B7F, 12 },
    { 0x0BFF, 14 },
    { 0x0C7F, 15 },
    { 0x0CFF, 16 },
    { 0x0D7F, 17 },
    { 0x0DFF, 18 },
    { 0x0E7F, 21 },
    { 0x0EFF, 22 },
    { 0x0FFF, 26 },
    { 0x109F, kApplication },
    { 0x10FF, 23 },
    { 0x11FF, kKorean },
    { 0x137F, 28 },
    { 0x177F, kApplication },
    { 0x17FF, 20 },
    { 0x18AF, 27 },
    { 0x2E7F, kApplication },
    { 0x303F, kChineseCharacters },
    { 0x30FF, kJapanese },
    { 0x312F, kTraditionalChinese },
    { 0x318F, kKorean },
    { 0x319F, kChineseCharacters },
    { 0x31BF, kTraditionalChinese },
    { 0x9FFF, kChineseCharacters },
    { 0xA4CF, kSimplifiedChinese },
    { 0xABFF, kApplication },
    { 0xD7A3, kKorean },
    { 0xF8FF, kApplication },
    { 0xFAFF, kChineseCharacters },
    { 0xFB1C, kApplication },
    { 0xFB4F, kHebrew },
    { 0xFDFF, kArabic },
    { 0xFE2F, kApplication },
    { 0xFE4F, kChineseCharacters },
    { 0xFE6F, kApplication },
    { 0xFEFF, kArabic },
    { 0xFF60, kChineseCharacters },
    { 0xFF9F, kJapanese },
    { 0xFFDF, kKorean },
    { 0x10FFFF, kApplication },
};

uint32_t ChineseEncoding()
{
    // Chinese characters occur in all four of these encodings, so the character alone can't
    // decide. An application encoding outside them leads to Japanese.
    const uint32_t application = ApplicationEncoding();
    return application == kJapanese || application == kTraditionalChinese || application == kKorean
            || application == kSimplifiedChinese
        ? application
        : uint32_t(kJapanese);
}

} // namespace

CString GetDefaultLanguageCode()
{
    static const CString code = FindLanguageCode();
    return code;
}

CString GetProcessLanguageCode()
{
    return Hooks().languageCode ? Hooks().languageCode() : GetDefaultLanguageCode();
}

int32_t AdjustMinFontSize(int32_t size)
{
    const CString code = GetProcessLanguageCode();
    // "zh_CN" has to be tested before the general "zh", or its minimum would be 12 instead of 11.
    if (code.StartsWithASCII("ja", true) || code.StartsWithASCII("zh_CN", true))
        return std::max(size, 11);
    if (code.StartsWithASCII("zh", true))
        return std::max(size, 12);
    return size;
}

CString DefaultUIFontName()
{
    return "Lucida Grande";
}

void InitializeCharacters()
{
    // Reads the locale now, so that the getters below find the values ready.
    UserSeparators();
}

char16_t GetDecimalChar()
{
    return UserSeparators().decimal;
}

char16_t GetThousandsChar()
{
    return UserSeparators().thousands;
}

char16_t GetPercentChar()
{
    return u'%';
}

char16_t GetNegativeChar()
{
    return u'-';
}

char16_t GetPositiveChar()
{
    return u'+';
}

uint32_t GetSystemEncoding()
{
    // Zero moves on to the next source. It is also the number of kRoman, so a Roman result doesn't
    // end the search before the last step.
    if (const uint32_t encoding = ScriptCodeToEncoding(platform::kSystemScript))
        return encoding;
    if (const uint32_t encoding = platform::GetApplicationTextEncoding())
        return encoding;
    return platform::CFStringGetSystemEncoding();
}

uint32_t ScriptCodeToEncoding(int16_t script)
{
    return platform::UpgradeScriptInfoToTextEncoding(script);
}

uint32_t CharToEncoding(char32_t character)
{
    // Finds the first block that ends at or after the character. U+3042 lies behind 0x303F and
    // within 0x30FF, which gives Japanese. Values above 0x10FFFF match no block and get the
    // application's encoding.
    const Block* block = std::lower_bound(std::begin(kBlocks), std::end(kBlocks), character,
        [](const Block& candidate, char32_t wanted) { return candidate.last < wanted; });
    if (block == std::end(kBlocks) || block->encoding == kApplication)
        return ApplicationEncoding();
    return block->encoding == kChineseCharacters ? ChineseEncoding() : block->encoding;
}

uint32_t BestStringEncoding(const CString& text)
{
    static constexpr uint32_t kPreferred[]
        = { kKorean, kJapanese, kTraditionalChinese, kSimplifiedChinese, kArabic, kHebrew };
    std::vector<uint32_t> encodings;
    for (CStrPos pos = text.First(); pos.NotEnd();)
        encodings.push_back(CharToEncoding(pos.CharInc()));
    // The order of kPreferred decides, not the number of characters: a single Korean one outweighs
    // any amount of Japanese.
    for (const uint32_t encoding : kPreferred) {
        if (std::find(encodings.begin(), encodings.end(), encoding) != encodings.end())
            return encoding;
    }
    // std::all_of is true for an empty range, so the empty text is excluded and gets the
    // application's encoding. So does a text with Cyrillic letters, unless a preferred encoding
    // was found.
    const bool isRoman = !encodings.empty()
        && std::all_of(
            encodings.begin(), encodings.end(), [](uint32_t encoding) { return encoding == kRoman; });
    return isRoman ? uint32_t(kRoman) : ApplicationEncoding();
}

} // namespace Teskar
