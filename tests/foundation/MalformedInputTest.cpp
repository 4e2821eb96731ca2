/*
 * Feeds broken or extreme bytes to the code that reads texts, numbers, dictionaries, streams and
 * paths, and checks that the resulting texts are still consistent. One loop hands every input to
 * all of these readers. CheckText compares different views of the same text, and CheckEditing
 * repeats that after each edit. No expected results are stored, so a new input needs only a new
 * row in the table.
 */
#include "foundation/CContainer.h"
#include "foundation/CException.h"
#include "foundation/files/Paths.h"
#include "foundation/text/CStringTable.h"
#include "foundation/text/NumberText.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace Teskar;
using namespace std::string_literals;

namespace {

/// Bytes that once broke something, or are the nastiest of their kind. Everything that reads bytes from
/// outside is tested with each of them.
const struct {
    const char* what;
    // A std::string keeps zeros inside the input, provided that the literal has the suffix s;
    // without it, the text would end at the first zero. In the second row, \360 announces four
    // bytes but only two follow.
    std::string bytes;
} kInputs[] = {
    { "nothing", "" },
    { "a character cut off behind a whole one that it swallows", "\360\303\251" },
    { "the same where the memory ends", "0123456789abc\374\303\251" },
    { "first bytes only", std::string(40, '\374') },
    { "continuation bytes only", std::string(40, '\200') },
    { "a swallowed full stop", "a\360bc.png" },
    { "a swallowed full stop and a seen one", "a\343b.\303cd.p" },
    { "swallowed full stops at the end", "\342..." },
    { "swallowed blanks around a text", "\303 a \340 " },
    { "a swallowed accelerator", "\360ab(&O)y" },
    { "half a surrogate pair", "\355\240\275\355\240\275" },
    { "six bytes for one character", "\375\277\277\277\277\277" },
    { "zeros", "\0a\0"s },
    { "a key without a name", "$$$=^" },
    { "a key with half an escape", "$$$/Foreign=^+1\\" },
    { "a number beyond every range", "-99999999999999999999999999e999999999" },
    { "a hexadecimal number", "0x1p-99999" },
    { "separators only", "//::////" },
    { "a path upwards", "/../../.././" },
    { "a long name", "/" + std::string(5000, 'n') },
    { "a dictionary of one mark", "\376\377" },
    { "a dictionary with an odd byte", "\377\376k\0=\0\\"s },
    { "a stored length without its text", "\377\377\377\377\1\0\0\0a"s },
    { "a stored text that is cut off inside", "\3\0\0\0\377\377\377\377a\360\303"s },
};

/// Checks that stepping forward and backward through a text finds the same positions, as many as its count,
/// and that its lengths in other encodings match the count.
void CheckText(const CString& text)
{
    std::vector<uint32_t> forward, backward;
    for (CStrPos pos = text.First(); pos.NotEnd(); pos.Increment())
        forward.push_back(pos.Offset());
    // The end is no character, so this loop steps back before it records. For "ab" it finds 1, 0
    // where the loop above found 0, 1; an empty text enters neither loop.
    for (CStrPos pos = text.End(); pos.NotBegin();) {
        pos.Decrement();
        backward.push_back(pos.Offset());
    }
    std::reverse(backward.begin(), backward.end());
    EXPECT_EQ(forward, backward);
    EXPECT_EQ(forward.size(), text.Count());

    CArray<char32_t> characters;
    EXPECT_EQ(text.GetUnicode(characters), text.Count());
    CArray<char16_t> units;
    text.GetUTF16(units);
    // Both lengths count units, and a character can take two of them, so they are compared with
    // each other and not with Count().
    EXPECT_EQ(text.GetWString().size(), units.Count());
}

void CheckEditing(const CString& text)
{
    // GetExtension writes into the very text it reads from. Remove and Insert work at the last
    // character, which an empty input doesn't have.
    void (*const edits[])(CString&) = {
        [](CString& s) { s.TrimWhitespace(true, true); },
        [](CString& s) { s.TrimEllipsis(); },
        [](CString& s) { s.RemoveAccelerator(); },
        [](CString& s) { s.RemoveFileOrPathSegment(); },
        [](CString& s) { s.GetExtension(s); },
        [](CString& s) { s.Remove(s.Last(), 1); },
        [](CString& s) { s.Insert(s.Last(), U'é'); },
        [](CString& s) { s.FindAndReplaceAll("a", "bcd"); },
        [](CString& s) { s.ConvertForeignZString(); },
        [](CString& s) { s.SetUppercase(); },
    };
    for (const auto edit : edits) {
        // Each edit gets a fresh copy, so that a failure points to one edit and not to a chain of
        // them.
        CString edited(text);
        edit(edited);
        CheckText(edited);
    }
}

} // namespace

TEST(MalformedInput, LeavesTextsConsistent)
{
    for (const auto& input : kInputs) {
        SCOPED_TRACE(input.what);
        const CString text = CString().AssignUTF8(input.bytes);
        CheckText(text);
        CheckEditing(text);
        // The number of digits comes from the same input as the value, so the formatting also
        // meets counts that make no sense.
        CheckText(FloatToString(LocalizedStringToFloat(text), StringToInt32(text), true));

        CMemoryBlock bytes(input.bytes.data(), 0, input.bytes.size(), 1);
        // A table of its own keeps these entries out of the shared one. Walking its buckets
        // reaches entries whose keys the test can't predict.
        CStringTable table;
        table.AddDictionary(bytes, true);
        for (const auto& bucket : table.Buckets()) {
            for (const auto& entry : bucket)
                CheckText(entry.value);
        }

        CBlockContainer stream(bytes);
        CString stored;
        // Reading may fail, but only with a CError, and then it must leave no half-read text
        // behind. If it succeeds, the text is checked like the others.
        try {
            stored.GetStream(stream);
        } catch (const CError&) {
            EXPECT_TRUE(stored.IsEmpty());
        }
        CheckText(stored);

        CVolEntry entry;
        // Whether the path leads anywhere doesn't matter here; only the texts that come back are
        // checked.
        PathToEntry(text, entry);
        CheckText(entry.Path());
        CDirectory directory;
        CString name;
        PathToDirectoryAndName(text, directory, name, EMissing::Fails);
        CheckText(name);
    }
}
