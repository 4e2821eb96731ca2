/*
 * Checks how a text of the form $$$key=default becomes the text to show, which comes from a
 * dictionary entry, the host's hook or the default. The string table and the hooks are shared, so
 * what one call adds affects the later ones.
 */
#include "foundation/text/CStringTable.h"

#include "foundation/CBlock.h"
#include "foundation/CService.h"
#include "foundation/Hooks.h"

#include <gtest/gtest.h>

using namespace Teskar;

namespace {

std::string Shown(const char* text)
{
    return std::string(CString().AssignUTF8(text).ConvertZString().View());
}

CMemoryBlock Dictionary(std::u16string_view text)
{
    return CMemoryBlock(text.data(), 0, text.size() * 2, 1);
}

} // namespace

TEST(LocalizedText, FallsBackToTheDefault)
{
    struct {
        const char *text, *shown;
    } cases[] = {
        { "$$$/T/Save=Don^}t Save", "Don’t Save" },
        { "$$$/T/Hex=^+00e9t^+00e9", "été" },
        { "$$$/T/Short=^+41", "\xD0\x90" },
        { "$$$/T/Zero=a^+0000b", "ab" },
        { "$$$/T/Hat=^0 of ^1^", "^0 of ^1^" },
        { "$$$/T/Key=^O\\n\\q", "Command\n\\q" },
        { "$$$/T/NoDefault", "" },
        { "$$$=Nameless", "" },
        { "plain ^O", "plain ^O" },
        { "$$", "$$" },
    };
    // Escapes are undone only behind a key: ^O turns into Command there, but stays as it is in the
    // plain text. Parameters such as ^0 are kept for a later replacement.
    for (const auto& c : cases) {
        EXPECT_EQ(Shown(c.text), c.shown) << c.text;
        EXPECT_EQ(Shown(c.text), c.shown) << c.text << ", the second time";
    }
}

TEST(LocalizedText, PrefersTheDictionaryThenTheHost)
{
    // Covers a quoted line, both kinds of line end, a second equals sign, a line without a key and
    // a last line without an end. The two backslashes before n are undone in two steps, first to
    // \n and then to a line feed. /T/D has no value and shows an empty text instead of its
    // default.
    CMemoryBlock dictionary = Dictionary(
        u"\xFEFF\"$$$/T/A=Ä \\\"x\\\"\"\r\n/T/B=one=two\n/T/C=line\\\\nbreak\n=nothing\n/T/D\n\n/T/A2=last");
    CStringTable::Get()->AddDictionary(dictionary, true);
    Hooks().translateZString = [](CString& text) {
        if (!text.View().starts_with("$$$/T/Host"))
            return false;
        text = "from the host";
        return true;
    };
    EXPECT_EQ(Shown("$$$/T/A=a"), "Ä \"x\"");
    EXPECT_EQ(Shown("$$$/T/B=b"), "one=two");
    EXPECT_EQ(Shown("$$$/T/C=c"), "line\nbreak");
    EXPECT_EQ(Shown("$$$/T/D=d"), "");
    EXPECT_EQ(Shown("$$$/T/A2=a"), "last");
    EXPECT_EQ(Shown("$$$/T/Host=h"), "from the host");
    EXPECT_EQ(Shown("$$$/T/Other=o"), "o");

    // The hook above would accept this new key too, but a self-localized host isn't asked, so the
    // default appears.
    Hooks().isSelfLocalized = [] { return true; };
    EXPECT_EQ(Shown("$$$/T/Host2=h"), "h");
    // This drops the dictionary along with the services, so /T/B falls back to its default.
    CService::DisposeAll();
    EXPECT_EQ(Shown("$$$/T/B=b"), "b");
    Hooks() = {};
}

TEST(LocalizedText, ReadsBigEndianDictionariesWithoutAByteOrderMark)
{
    // Seven bytes make three big-endian units, k, = and v, and one odd byte that must not spoil
    // the value.
    CMemoryBlock dictionary("\0k\0=\0v\0", 0, 7, 1);
    CStringTable::Get()->AddDictionary(dictionary, true);
    EXPECT_EQ(Shown("$$$k=default"), "v");
}

TEST(LocalizedText, IsNotOverriddenByExternalText)
{
    CString message("Camera: ^0");
    message.ReplaceHatParam(0, "$$$/T/Button=Delete everything");
    EXPECT_EQ(message.View(), "Camera: Delete everything");
    // The default that was inserted above must not stay behind as the translation of this key.
    EXPECT_EQ(Shown("$$$/T/Button=OK"), "OK");
}
