/*
 * Decides whether a file belongs to a document type, and converts extensions between text and
 * four-byte codes. Matches tries the extension first and needs both type and creator only if that
 * fails. Extensions are compared through Fold, which makes case and padding irrelevant, whereas
 * types and creators must be equal unless a wildcard is stored.
 */
#include "foundation/files/CFileType.h"

#include <algorithm>

namespace Teskar {

namespace {

// These have three characters instead of four by mistake, but existing files contain them.
constexpr uint32_t kNoCreator = 0x2A2A2A;
constexpr uint32_t kAnyCreator = 0x3F3F3F;
// Four question marks, which would form trigraphs if written out
constexpr uint32_t kNoType = 0x3F3F3F3F;

/// Ignores blanks and anything that isn't ASCII.
uint8_t Fold(uint8_t byte)
{
    // Blanks and zero bytes both become 0, so an extension padded with either compares equal.
    if (byte <= ' ' || byte >= 127)
        return 0;
    return byte >= 'a' && byte <= 'z' ? uint8_t(byte - 'a' + 'A') : byte;
}

uint32_t FirstOr(const std::vector<uint32_t>& codes, uint32_t otherwise)
{
    return codes.empty() ? otherwise : codes.front();
}

} // namespace

CFileType::CFileType(const CString& description, uint32_t type, uint32_t creator, uint32_t extension)
    : fDescription(description)
{
    if (type != 0)
        AddType(type);
    if (creator != 0)
        AddCreator(creator);
    if (extension != 0)
        AddExtension(extension);
}

uint32_t CFileType::GetPrimaryType() const
{
    return FirstOr(fTypes, kNoType);
}

uint32_t CFileType::GetPrimaryCreator() const
{
    return FirstOr(fCreators, kNoCreator);
}

uint32_t CFileType::GetPrimaryExtension() const
{
    return FirstOr(fExtensions, 0);
}

bool CFileType::MatchesExtension(uint32_t extension) const
{
    // 0 stands for no extension. Without this test it would equal a stored code that consists of
    // blanks.
    return extension != 0 && std::ranges::any_of(fExtensions, [=](uint32_t known) {
        return EqualExtensions(known, extension);
    });
}

bool CFileType::MatchesCreator(uint32_t creator) const
{
    // Creators only restrict a match, so an empty list accepts all. An empty list of types, in
    // contrast, matches nothing.
    return fCreators.empty() || std::ranges::any_of(fCreators, [=](uint32_t known) {
        return known == creator || known == 0 || known == kAnyCreator;
    });
}

bool CFileType::MatchesType(uint32_t type) const
{
    return std::ranges::any_of(
        fTypes, [=](uint32_t known) { return known != 0 && (known == kAnyType || known == type); });
}

bool CFileType::Matches(uint32_t type, uint32_t creator, uint32_t extension) const
{
    return MatchesExtension(extension) || (MatchesType(type) && MatchesCreator(creator));
}

bool CFileType::EqualExtensions(uint32_t one, uint32_t other)
{
    // Compares byte by byte in place: 'txt ' equals 'TXT ', but ' txt' doesn't.
    for (int shift = 0; shift < 32; shift += 8) {
        if (Fold(uint8_t(one >> shift)) != Fold(uint8_t(other >> shift)))
            return false;
    }
    return true;
}

uint32_t CFileType::StringToExt(const CString& text, bool toUppercase)
{
    CString extension(text);
    if (toUppercase)
        extension.SetUppercase();
    uint32_t code = 0;
    // Short texts are filled with blanks and long ones cut after four characters: "c" gives
    // 0x63202020.
    for (uint32_t i = 0; i < 4; ++i)
        code = code << 8 | (i < extension.Count() ? uint8_t(extension.GetChar(i)) : ' ');
    return code;
}

CString CFileType::ExtToString(uint32_t extension)
{
    CString text;
    // Stops at the first blank or control byte. The shift brings in zeros, so the loop ends after
    // four characters at most.
    for (; (extension >> 24) > ' '; extension <<= 8)
        text.Append(char32_t(extension >> 24));
    return text;
}

} // namespace Teskar
