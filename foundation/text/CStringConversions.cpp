/*
 * Converts text between the UTF-8 of CString and UTF-16, UTF-32, wchar_t, multibyte encodings and
 * the platform's string objects. Convert sizes an array for the worst case, has it filled and cuts
 * it to length; the As methods add a terminator and return a pointer into the array. In the other
 * direction, Encode fills a new block that TakeData puts in place. Multibyte text goes through
 * UTF-16 both ways, and platform strings come in through AssignUTF8. Unicode case changes make a
 * round trip through a platform string, while those for ASCII edit the bytes in place.
 */
#include "foundation/text/CString.h"

#include "foundation/text/CStrData.h"
#include "foundation/text/UTF8.h"
#include "platform/text/CFString.h"
#include "platform/text/TextEncoding.h"

#include <algorithm>
#include <cwchar>

namespace Teskar {

namespace {

constexpr uint32_t kBufferPad = 256;
constexpr uint32_t kDoesNotFit = 0xFFFFFFFF;
constexpr uint32_t kMaximumPStringLength = 255;
constexpr platform::TextEncoding kHostEncoding = 2;

// The buffer returned by the versions without an argument. The next call reuses it.
template <typename Unit> CArray<Unit>& SharedBuffer()
{
    // There is one buffer for each unit type, shared by the whole program. AsUTF8 and AsMultibyte
    // use uint8_t and char, so they don't overwrite each other's result.
    static CArray<Unit> buffer(4, Unit(), kBufferPad);
    return buffer;
}

const uint8_t* BytesOf(const CString& string)
{
    return reinterpret_cast<const uint8_t*>(string.View().data());
}

template <typename Unit> const Unit* Terminated(CArray<Unit>& text)
{
    // From here on the array's Count includes the terminator: "abc" leaves 4. Base is asked for
    // after the insertion, which may move the array.
    text.Insert(text.Count(), Unit(0));
    return text.Base();
}

/// Converts to an array. No character has more units than bytes.
template <typename Unit>
uint32_t Convert(
    const CString& string, CArray<Unit>& out, uint32_t (*convert)(const uint8_t*, Unit*, uint32_t))
{
    // "a€" has 4 bytes, so the array starts with 4 units; UTF-16 fills 2 and the second Resize
    // drops the others. The converters are given the number of characters, so that must agree with
    // the bytes.
    out.Resize(string.Bytes());
    const uint32_t units = string.IsEmpty() ? 0 : convert(BytesOf(string), out.Base(), string.Count());
    out.Resize(units);
    return units;
}

template <typename Unit> uint32_t TextLength(const Unit* text)
{
    return text ? uint32_t(std::char_traits<Unit>::length(text)) : 0;
}

/// Converts units to text, with at most `perUnit` bytes each.
template <typename Unit, typename Convert>
std::shared_ptr<CStrData> Encode(
    const Unit* text, uint32_t start, uint32_t count, uint32_t perUnit, Convert convert)
{
    // Null counts as empty, whatever the count; the pointer then isn't used, not even to add the
    // start.
    if (!text)
        count = 0;
    auto data = std::make_shared<CStrData>();
    // Room for the worst case, computed in 64 bits as the product can exceed 32. The second Resize
    // cuts it to the bytes written.
    data->Resize(uint64_t(count) * perUnit);
    const uint32_t bytes = count == 0 ? 0 : convert(text + start, data->Text(), count);
    data->Resize(bytes);
    data->SetCount(count);
    return data;
}

} // namespace

CString::CString(const wchar_t* text)
{
    Assign(text);
}

CString::CString(const wchar_t* text, uint32_t count)
{
    Assign(text, count);
}

CString::CString(const wchar_t* text, uint32_t start, uint32_t count)
{
    Assign(text, start, count);
}

CString::CString(const std::wstring& text)
{
    SetWString(text);
}

CString& CString::operator=(const wchar_t* text)
{
    return Assign(text);
}

uint32_t CString::GetUTF8(CArray<uint8_t>& out) const
{
    static_cast<CBlock&>(out).Assign(View().data(), 0, Bytes());
    return Bytes();
}

const char* CString::AsUTF8(CArray<uint8_t>& out) const
{
    GetUTF8(out);
    return reinterpret_cast<const char*>(Terminated(out));
}

const char* CString::AsUTF8() const
{
    return AsUTF8(SharedBuffer<uint8_t>());
}

uint32_t CString::GetUTF16(CArray<char16_t>& out) const
{
    return Convert(*this, out, UTF8_UTF16);
}

uint32_t CString::GetUTF16(char16_t* out, uint32_t capacity) const
{
    // Bytes stand in for units, which can't be more. This can refuse text that would fit: "a€"
    // needs 2 units, but a capacity of 3 is below its 4 bytes. No terminator is written on
    // success.
    if (Bytes() > capacity)
        return kDoesNotFit;
    return IsEmpty() ? 0 : UTF8_UTF16(BytesOf(*this), out, Count());
}

const char16_t* CString::AsUTF16(CArray<char16_t>& out) const
{
    GetUTF16(out);
    return Terminated(out);
}

const char16_t* CString::AsUTF16() const
{
    return AsUTF16(SharedBuffer<char16_t>());
}

uint32_t CString::GetUnicode(CArray<char32_t>& out) const
{
    return Convert(*this, out, UTF8_Unicode);
}

const char32_t* CString::AsUTF32(CArray<char32_t>& out) const
{
    GetUnicode(out);
    return Terminated(out);
}

const char32_t* CString::AsUTF32() const
{
    return AsUTF32(SharedBuffer<char32_t>());
}

uint32_t CString::GetWChar(CArray<wchar_t>& out) const
{
    return Convert(*this, out, UTF8_WChar);
}

uint32_t CString::GetWString(std::wstring& out) const
{
    out = GetWString();
    return uint32_t(out.size());
}

std::wstring CString::GetWString() const
{
    CArray<wchar_t> text;
    GetWChar(text);
    return std::wstring(text.begin(), text.end());
}

uint32_t CString::GetMultibyte(CArray<char>& out, uint32_t encoding) const
{
    const std::string text = GetCString(encoding);
    static_cast<CBlock&>(out).Assign(text.data(), 0, text.size());
    return out.Count();
}

const char* CString::AsMultibyte(CArray<char>& out, uint32_t encoding) const
{
    GetMultibyte(out, encoding);
    return Terminated(out);
}

const char* CString::AsMultibyte(uint32_t encoding) const
{
    return AsMultibyte(SharedBuffer<char>(), encoding);
}

uint32_t CString::GetCString(std::string& out, uint32_t encoding) const
{
    out = GetCString(encoding);
    return uint32_t(out.size());
}

std::string CString::GetCString(uint32_t encoding) const
{
    CArray<char16_t> units;
    GetUTF16(units);
    return platform::ConvertFromUnicodeToText({ units.Base(), units.Count() }, encoding);
}

bool CString::GetPString(uint8_t* out, uint32_t maximum, uint32_t encoding) const
{
    const std::string text = GetCString(encoding);
    // The length must fit in the first byte, so 255 is the limit whatever the maximum. For 300
    // bytes and a maximum of 63, out gets the length 63 and 63 bytes, so it needs room for 64, and
    // the result is false.
    const size_t length = std::min<size_t>(text.size(), std::min(maximum, kMaximumPStringLength));
    *out = uint8_t(length);
    std::copy_n(text.begin(), length, out + 1);
    return length == text.size();
}

bool CString::GetQVPString(uint8_t* out, uint32_t maximum) const
{
    return GetPString(out, maximum, kHostEncoding);
}

CString& CString::AssignUTF16(const char16_t* text)
{
    return AssignUTF16(text, TextLength(text));
}

CString& CString::AssignUTF16(const char16_t* text, uint32_t count)
{
    return AssignUTF16(text, 0, count);
}

CString& CString::AssignUTF16(const char16_t* text, uint32_t start, uint32_t count)
{
    // Three bytes per unit suffice: a unit on its own gives at most 3, and a surrogate pair gives
    // 4 for its 2 units.
    return TakeData(Encode(text, start, count, 3, UTF16_UTF8));
}

CString& CString::SetUTF16(const CArray<char16_t>& text, uint32_t start, uint32_t count)
{
    return AssignUTF16(text.Base(), start, count);
}

CString& CString::AssignUTF32(const char32_t* text)
{
    return AssignUTF32(text, TextLength(text));
}

CString& CString::AssignUTF32(const char32_t* text, uint32_t count)
{
    return AssignUTF32(text, 0, count);
}

CString& CString::AssignUTF32(const char32_t* text, uint32_t start, uint32_t count)
{
    // Code points up to U+10FFFF take at most 4 bytes; 6 is what the older form of UTF-8 needs for
    // larger values.
    return TakeData(Encode(text, start, count, 6, Unicode_UTF8));
}

CString& CString::SetUnicode(const CArray<char32_t>& text, uint32_t start, uint32_t count)
{
    return AssignUTF32(text.Base(), start, count);
}

CString& CString::Assign(const wchar_t* text)
{
    return Assign(text, TextLength(text));
}

CString& CString::Assign(const wchar_t* text, uint32_t count)
{
    return Assign(text, 0, count);
}

CString& CString::Assign(const wchar_t* text, uint32_t start, uint32_t count)
{
    return TakeData(Encode(text, start, count, 6, WChar_UTF8));
}

CString& CString::SetWChar(const CArray<wchar_t>& text, uint32_t start, uint32_t count)
{
    return Assign(text.Base(), start, count);
}

CString& CString::SetWString(const std::wstring& text)
{
    return Assign(text.data(), uint32_t(text.size()));
}

CString& CString::AssignMultibyte(const char* text, uint32_t encoding)
{
    return AssignMultibyte(text, TextLength(text), encoding);
}

CString& CString::AssignMultibyte(const char* text, uint32_t count, uint32_t encoding)
{
    return AssignMultibyte(text, 0, count, encoding);
}

CString& CString::AssignMultibyte(const char* text, uint32_t start, uint32_t count, uint32_t encoding)
{
    if (!text)
        count = 0;
    const std::u16string units
        = platform::ConvertFromTextToUnicode({ count ? text + start : nullptr, count }, encoding);
    return AssignUTF16(units.data(), uint32_t(units.size()));
}

CString& CString::SetMultibyte(const CArray<char>& text, uint32_t start, uint32_t count, uint32_t encoding)
{
    return AssignMultibyte(text.Base(), start, count, encoding);
}

CString& CString::SetPString(const uint8_t* text, uint32_t encoding)
{
    // The first byte is the length and the text starts at 1. The pointer must not be null, as the
    // length is read here.
    return AssignMultibyte(reinterpret_cast<const char*>(text), 1, *text, encoding);
}

CString& CString::SetCString(const std::string& text, uint32_t encoding)
{
    return AssignMultibyte(text.data(), uint32_t(text.size()), encoding);
}

platform::CFString* CString::CreateCFString() const
{
    platform::CFString* text = platform::CFStringCreateWithBytes(View().data(), Bytes());
    // Bytes that the platform rejects give an empty string object instead of null, so the caller
    // still has one to release. ChangeCase relies on its length of 0.
    return text ? text : platform::CFStringCreateMutable();
}

platform::CFMutableString* CString::CreateMutableCFString() const
{
    platform::CFString* text = CreateCFString();
    platform::CFMutableString* copy = platform::CFStringCreateMutableCopy(text);
    text->release();
    return copy;
}

// The caller must retain the result to keep it beyond the autorelease pool, and must expect null.
platform::NSString* CString::GetAutoreleaseNSString() const
{
    // Goes through the buffer of AsUTF8(), so a pointer from an earlier call of that method no
    // longer shows its old text.
    platform::NSString* text = platform::NSString::initWithUTF8String(AsUTF8());
    if (text)
        text->autorelease();
    return text;
}

CString& CString::SetCFString(const platform::CFString* text)
{
    const std::string bytes = text ? platform::CFStringGetBytes(text) : std::string();
    return AssignUTF8(bytes);
}

CString& CString::SetNSString(const platform::NSString* text)
{
    return SetCFString(text);
}

CString& CString::SetLowercase()
{
    return ChangeCase(platform::CFStringLowercase);
}

CString& CString::SetUppercase()
{
    return ChangeCase(platform::CFStringUppercase);
}

// Case mapping can change the length, as with "ß" to "SS", so the text is set anew rather than
// edited in place. Positions taken before may no longer fit.
CString& CString::ChangeCase(void (*change)(platform::CFMutableString*))
{
    platform::CFMutableString* text = CreateMutableCFString();
    change(text);
    // The platform rejects text that isn't UTF-8; it is left unchanged.
    if (platform::CFStringGetLength(text) != 0)
        SetCFString(text);
    text->release();
    return *this;
}

CString& CString::SetLowercaseASCII()
{
    return ChangeBytes('A', 'Z', 'a' - 'A');
}

CString& CString::SetUppercaseASCII()
{
    return ChangeBytes('a', 'z', 'A' - 'a');
}

CString& CString::ChangeBytes(uint8_t first, uint8_t last, int change)
{
    if (IsEmpty())
        return *this;
    // Detaches first, as the loop writes straight into the block. An empty string has none, hence
    // the return above.
    CloneData();
    for (uint8_t* byte = fData->Text(); byte != fData->Text() + fData->Bytes(); ++byte) {
        // Bytes of multi-byte characters are 0x80 or above and fall outside both ranges, so they
        // stay as they are and neither length changes. "A" becomes 65 + 32 = 97.
        if (first <= *byte && *byte <= last)
            *byte = uint8_t(*byte + change);
    }
    return *this;
}

} // namespace Teskar
