/*
 * Checks a text class that stores UTF-8 but counts and addresses characters. Text() decodes test
 * literals as UTF-8, while the plain constructor accepts ASCII only, so literals with accents go
 * through Text(). Many tests are tables whose entries hold a function that edits a fresh string.
 * Positions made with At(), First() and End() feed the edits and searches, and later tests cover
 * stored strings, comparison, paths and menu text.
 */
#include "foundation/text/CString.h"

#include "foundation/CContainer.h"
#include "foundation/CException.h"

#include <gtest/gtest.h>

using namespace Teskar;

namespace Teskar {
// Must be in the namespace of CString, where the test library finds it by argument lookup when it
// prints a failure.
void PrintTo(const CString& string, std::ostream* out)
{
    *out << '"' << string.View() << "\" (" << string.Count() << ")";
}
} // namespace Teskar

namespace {

CString Text(std::string_view utf8)
{
    return CString().AssignUTF8(utf8);
}

} // namespace

TEST(CString, RepairsMalformedText)
{
    // A sequence that is cut off becomes a single question mark, however many of its bytes are
    // present. The count is in characters, so "café" has 4 although it takes 5 bytes.
    struct {
        const char* what;
        std::string bytes;
        std::string kept;
        uint32_t count;
    } cases[] = {
        { "accents", "caf\xC3\xA9", "caf\xC3\xA9", 4 },
        { "a stray continuation byte", "a\x80z", "a?z", 3 },
        { "an old copyright sign", "a\xA9z", "acz", 3 },
        { "a character that is cut off", "ab\xE2\x82", "ab?", 3 },
        { "nothing but the start of one", "\xFD", "?", 1 },
        { "a zero inside", std::string("a\0b", 3), std::string("a\0b", 3), 3 },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        const CString text = Text(c.bytes);
        EXPECT_EQ(text.View(), c.kept);
        EXPECT_EQ(text.Count(), c.count);
    }
    // Without UTF-8 decoding, each of the two bytes of the accent is replaced on its own.
    EXPECT_EQ(CString("caf\xC3\xA9").View(), "caf??");
}

TEST(CString, CopiesAreIndependent)
{
    const CString first = Text("one");
    CString second = first;
    // Both edits change the copy in place, which would show in the first string if the two shared
    // their bytes.
    second.Append(" two").SetUppercaseASCII();
    EXPECT_EQ(first.View(), "one");
    EXPECT_EQ(second.View(), "ONE TWO");
}

TEST(CString, InsertsRemovesAndReplaces)
{
    // Indexes and lengths are in characters: removing one at index 1 of "aéb" takes out two bytes.
    // A length beyond the end is cut to what is there.
    struct {
        const char* what;
        const char* from;
        void (*edit)(CString&);
        const char* to;
    } cases[] = {
        { "itself at its end", "aé", [](CString& s) { s.Insert(s.End(), s); }, "aéaé" },
        { "characters, not bytes", "aéb", [](CString& s) { s.Remove(s.At(1), 1); }, "ab" },
        { "a longer text for a shorter", "aéb", [](CString& s) { s.Replace(s.At(1), 1, "xyz"); }, "axyzb" },
        { "a shorter text for a longer", "aéüb", [](CString& s) { s.Replace(s.At(1), 2, "x"); }, "axb" },
        { "a character again and again", "ab", [](CString& s) { s.Insert(s.At(1), U'é', 3); }, "aéééb" },
        { "more than there is", "aéb", [](CString& s) { s.Remove(s.At(1), 99); }, "a" },
        { "all", "aéb", [](CString& s) { s.Extract(s.First(), 3); }, "" },
        { "the end", "aéb", [](CString& s) { s.TruncateToLength(2); }, "aé" },
        { "a part of itself", "aéb", [](CString& s) { s.Assign(s, s.At(1), s.End()); }, "éb" },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        CString text = Text(c.from);
        c.edit(text);
        EXPECT_EQ(text, Text(c.to));
    }
}

TEST(CString, ConvertsBetweenEncodings)
{
    // Three characters, but seven bytes in UTF-8 and four units in UTF-16, where the last one
    // needs a surrogate pair.
    const CString text = Text("aé\xF0\x9F\x98\x80");
    EXPECT_EQ(std::u16string(text.AsUTF16()), u"aé\U0001F600");
    EXPECT_EQ(std::u32string(text.AsUTF32()), U"aé\U0001F600");
    EXPECT_EQ(CString().AssignUTF16(u"aé\U0001F600"), text);
    EXPECT_EQ(CString().AssignUTF32(U"aé\U0001F600"), text);
    EXPECT_EQ(CString(text.GetWString()), text);
    EXPECT_EQ(text.GetCString(2), text.View());
    EXPECT_EQ(Text("ÄÖ").SetLowercase(), Text("äö"));
    EXPECT_EQ(Text("ÄB").SetLowercaseASCII(), Text("Äb"));

    char16_t units[4];
    // The text fills all four units by itself, which already counts as too little room. The result
    // is then 0xFFFFFFFF instead of a length.
    EXPECT_EQ(text.GetUTF16(units, 4), 0xFFFFFFFFu);
    uint8_t short8[4];
    // Only three of the four characters fit behind the length byte. They are still written, and
    // the result tells that the text was cut.
    EXPECT_FALSE(CString("abcd").GetPString(short8, 3, 2));
    EXPECT_EQ(std::string(short8, short8 + 4), "\3abc");
    EXPECT_EQ(CString().SetPString(short8, 0), CString("abc"));
}

TEST(CString, ReadsWhatItWrote)
{
    CMemoryContainer stream(4096);
    Text("héllo").PutStream(stream);
    CString().PutStream(stream);
    // A string is stored as two 32-bit counts and its bytes, six for "héllo". An empty one takes a
    // single count.
    EXPECT_EQ(stream.GetLength(), 4u + 4 + 6 + 4);
    stream.SetReadPosition(0);
    CString text("old");
    text.GetStream(stream);
    EXPECT_EQ(text, Text("héllo"));
    text.GetStream(stream);
    EXPECT_TRUE(text.IsEmpty());
}

TEST(CString, DoesNotTrustStoredCounts)
{
    CMemoryContainer stream(4096);
    // Both counts claim more than the three bytes that follow. The read must throw, and must leave
    // the string empty rather than with its old text.
    stream.Put_unum32(0xFFFFFFF0);
    stream.Put_unum32(7);
    stream.Put("abc", 3);
    stream.SetReadPosition(0);
    CString text("old");
    EXPECT_THROW(text.GetStream(stream), CError);
    EXPECT_TRUE(text.IsEmpty());
}

TEST(CStrPos, SearchesBothWays)
{
    const CString text("abcabc");
    CStrPos pos = text.At(1);
    EXPECT_TRUE(pos.SearchForward(CString("abc")));
    EXPECT_EQ(pos.Index(), 3u);
    EXPECT_TRUE(pos.SearchBackward(U'b'));
    EXPECT_EQ(pos.Index(), 1u);
    // The position is already on a "bc" at 1, but a backward search looks only at earlier starts.
    // A failed search leaves the position at the end of the text that it ran towards.
    EXPECT_FALSE(pos.SearchBackward(CString("bc")));
    EXPECT_TRUE(pos.IsBegin());
    EXPECT_FALSE(pos.SearchForward(U'x'));
    EXPECT_TRUE(pos.IsEnd());
    // A match can extend beyond the position where the search started.
    pos = text.At(4);
    EXPECT_TRUE(pos.SearchBackward(CString("abc")));
    EXPECT_EQ(pos.Index(), 3u);
}

TEST(CStrPos, StepsBackQuicklyInMalformedText)
{
    // No byte shows on its own whether a character starts there.
    const CString text = Text(std::string(600'000, '\xFC'));
    // Offsets from the forward pass, by character index, against which the way back is checked.
    std::vector<uint32_t> places;
    CStrPos pos = text.First();
    for (; pos.NotEnd(); pos.Increment())
        places.push_back(pos.Offset());
    ASSERT_EQ(places.size(), text.Count());
    while (pos.NotBegin()) {
        pos.Decrement();
        ASSERT_EQ(pos.Offset(), places[pos.Index()]);
    }
}

TEST(CStrPos, StaysInsideTheText)
{
    // Lead bytes that swallow the characters after them
    const CString text = Text("a\xE2\xC3xy\xF0z");
    for (uint32_t start = 0; start <= text.Count(); ++start) {
        CStrPos pos = text.At(start);
        // More steps than the text has characters, so the surplus ones must do nothing at the
        // ends.
        for (int i = 0; i < 10; ++i)
            pos.DecChar();
        EXPECT_EQ(pos.Offset(), 0u);
        for (int i = 0; i < 10; ++i)
            pos.IncChar();
        EXPECT_LE(pos.Offset(), text.Bytes());
    }
    EXPECT_EQ(CStrPos(text.At(2), -5).Index(), 0u);
    EXPECT_EQ(text.End().Character(), 0u);
    EXPECT_EQ(CString().Last().Index(), 0u);
}

TEST(CString, ComparesInDictionaryOrder)
{
    // By byte value "apple" would follow "Banana", since 'a' is 97 and 'B' is 66; dictionary order
    // puts it first. Accents can be ignored even when case counts.
    struct {
        const char *a, *b;
        bool caseSensitive, diacriticSensitive;
        int order;
    } cases[] = {
        { "á", "a", true, false, 0 },
        { "á", "a", true, true, 1 },
        { "Apple", "apple", false, true, 0 },
        { "apple", "Banana", false, true, -1 },
        { "", "a", true, true, -1 },
        { "", "", true, true, 0 },
    };
    for (const auto& c : cases)
        EXPECT_EQ(Text(c.a).Compare(Text(c.b), c.caseSensitive, c.diacriticSensitive, false), c.order)
            << c.a << " " << c.b;
    EXPECT_TRUE(CString("Photograph").Contains("GRAPH", false));
    EXPECT_FALSE(CString("Photograph").Contains("GRAPH", true));
    EXPECT_TRUE(CString("Photograph").EndsWith("graph", true));
    // An empty prefix does not count as a match, so callers can't rely on it being found.
    EXPECT_FALSE(CString("Photograph").StartsWith("", true));
}

TEST(CString, ComparesBytes)
{
    EXPECT_EQ(CString("AB").CompareASCII("ab", false), 0);
    EXPECT_EQ(CString("ab").CompareASCII("abc", true), -1);
    // A null pointer equals the empty string here, but an empty literal does not, so the two can't
    // be exchanged.
    EXPECT_TRUE(CString().EqualsASCII(static_cast<const char*>(nullptr)));
    EXPECT_FALSE(CString().EqualsASCII(""));
    // Matches may overlap: "aa" is found at 0, 1 and 2.
    EXPECT_EQ(CString("aaaa").CountAll(CString("aa")), 3u);
    EXPECT_TRUE(CString("shot.JPG").EndsWithASCII(".jpg", false));
    EXPECT_NE(CString("one").HashCode32(), CString("two").HashCode32());
}

TEST(CString, SplitsPaths)
{
    // A separator at the end is ignored when the last segment is looked up. A path without any
    // separator is its own parent, and the root stays the root.
    struct {
        const char *path, *last, *name, *extension, *parent;
    } cases[] = {
        { "/a/b/shot.tar.gz", "shot.tar.gz", "shot.tar", "gz", "/a/b/" },
        { "/a/b/", "b", "b", "", "/a/" },
        { "/a", "a", "a", "", "/" },
        { "/", "/", "/", "", "/" },
        { "a/b", "b", "b", "", "a/" },
        { "disk:folder:file", "file", "file", "", "disk:folder:" },
        { ".profile", ".profile", "", "profile", ".profile" },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.path);
        const CString path(c.path);
        CString last, name, extension;
        path.PathGetLastSegment(last);
        path.FileNameExtension(name, extension, true);
        EXPECT_EQ(last, CString(c.last));
        EXPECT_EQ(name, CString(c.name));
        EXPECT_EQ(extension, CString(c.extension));
        // Works on a copy, because the path is edited in place.
        EXPECT_EQ(CString(path).RemoveFileOrPathSegment(), CString(c.parent));
    }
    std::vector<CString> parts;
    // The doubled separator yields an empty part, the one at the end does not.
    CString("a//b/").GetSegments(parts, U'/');
    EXPECT_EQ(parts, (std::vector<CString>{ "a", "", "b" }));
    CString windows;
    CString::SegmentsToPath("S", "V", "", { "A" }, "F", windows);
    EXPECT_EQ(windows, CString("\\\\S\\V\\A\\F"));
    // Without a server the drive is used instead, and only the first letter of its name goes into
    // the path.
    CString::SegmentsToPath("", "", "Cee", { "A" }, "F", windows);
    EXPECT_EQ(windows, CString("C:\\A\\F"));
}

TEST(CString, TrimsAndCleansText)
{
    // A doubled ampersand stands for a plain one, an accelerator in parentheses goes away with
    // them, and an ampersand at the very end is kept. ReplaceHatParam changes only the first "^0".
    struct {
        const char* from;
        CString& (*clean)(CString&);
        const char* to;
    } cases[] = {
        { "   ", [](CString& s) -> CString& { return s.TrimBlanks(true, true); }, "" },
        { " \té ", [](CString& s) -> CString& { return s.TrimWhitespace(true, false); }, "é " },
        { "Save...", [](CString& s) -> CString& { return s.TrimEllipsis(); }, "Save" },
        { "Save…", [](CString& s) -> CString& { return s.TrimEllipsis(); }, "Save" },
        { "..", [](CString& s) -> CString& { return s.TrimEllipsis(); }, ".." },
        { "&Open", [](CString& s) -> CString& { return s.RemoveAccelerator(); }, "Open" },
        { "Save && &Close", [](CString& s) -> CString& { return s.RemoveAccelerator(); }, "Save & Close" },
        { "Open (&O)", [](CString& s) -> CString& { return s.RemoveAccelerator(); }, "Open " },
        { "Ends with &", [](CString& s) -> CString& { return s.RemoveAccelerator(); }, "Ends with &" },
        { "A&B", [](CString& s) -> CString& { return s.HideAccelerator(); }, "A&&B" },
        { "a:b", [](CString& s) -> CString& { return s.RemoveBadFileNameCharacters(); }, "a-b" },
        { "^0 of ^0", [](CString& s) -> CString& { return s.ReplaceHatParam(0, "3"); }, "3 of ^0" },
    };
    for (const auto& c : cases) {
        CString text = Text(c.from);
        EXPECT_EQ(c.clean(text), Text(c.to)) << c.from;
    }
    EXPECT_EQ(CString("A&&B&C").ExtractAccelerator(), U'C');
    CString replaced("a-b-c-d");
    CStrPos place = replaced.At(2);
    // The search starts at 'b', so the dash before it stays. The position then moves behind the
    // inserted text, so that a repeated call does not find its own dashes.
    EXPECT_TRUE(replaced.FindAndReplaceNext(place, "-", "--"));
    EXPECT_EQ(replaced, CString("a-b--c-d"));
    EXPECT_EQ(place.Character(), U'c');
    CString grown("aaa");
    // Inserted text is not searched again; otherwise replacing "a" with "aa" would never end.
    EXPECT_EQ(grown.FindAndReplaceAll("a", "aa"), 3u);
    EXPECT_EQ(grown, CString("aaaaaa"));
    EXPECT_EQ(grown.FindAndReplaceAll("", "x"), 0u);
}
