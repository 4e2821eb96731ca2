/*
 * Checks how the default language is read from a dictionary, how the language raises small font
 * sizes, and which encoding number a text gets. The first two tests put their data into the shared
 * string table and the global hooks, where the tested functions find it.
 */
#include "foundation/text/Language.h"

#include "foundation/CBlock.h"
#include "foundation/Hooks.h"
#include "foundation/text/CStringTable.h"

#include <gtest/gtest.h>

using namespace Teskar;

TEST(Language, ComesFromTheDictionary)
{
    constexpr std::u16string_view dictionary = u"\xFEFF/Teskar/Language=fr_FR";
    // The size is in bytes and leaves out the terminating zero.
    CMemoryBlock block(dictionary.data(), 0, dictionary.size() * sizeof(char16_t), 1);
    CStringTable::Get()->AddDictionary(block, true);
    EXPECT_EQ(GetDefaultLanguageCode().View(), "fr_FR");
}

TEST(Language, RaisesTheMinimumFontSize)
{
    // Static, so that the lambda can read it without a capture while the loop switches languages.
    static const char* code;
    Hooks().languageCode = [] { return CString(code); };
    struct {
        const char* code;
        int32_t smallest;
    } cases[] = { { "ja_JP", 11 }, { "zh_CN", 11 }, { "zh_TW", 12 }, { "en_US", 9 } };
    for (const auto& c : cases) {
        code = c.code;
        EXPECT_EQ(AdjustMinFontSize(9), c.smallest) << code;
        EXPECT_EQ(AdjustMinFontSize(14), 14) << code;
    }
    Hooks() = {};
}

TEST(Language, FindsTheEncodingThatATextNeeds)
{
    struct {
        const char* text;
        uint32_t encoding;
    } cases[] = {
        { "", 0 },
        { "Café", 0 },
        { "a漢字", 1 },
        { "漢字カナ한", 3 },
        { "ㄅ", 2 },
        { "שלום", 5 },
        { "سلام שלום", 4 },
    };
    // Han characters alone give 1; with kana and a Hangul syllable behind them, the answer is 3.
    for (const auto& c : cases)
        EXPECT_EQ(BestStringEncoding(CString().AssignUTF8(c.text)), c.encoding) << c.text;
    EXPECT_EQ(CharToEncoding(U'Ω'), 6u);
    EXPECT_EQ(CharToEncoding(U'Ж'), 7u);
    EXPECT_EQ(CharToEncoding(0x7FFFFFFF), 0u);
}
