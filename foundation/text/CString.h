#pragma once

#include "foundation/CArray.h"
#include "foundation/text/CStrPos.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace platform {
class CFString;
class CFMutableString;
class NSString;
}

namespace Teskar {

class CStrData;
class CStream;

/// The framework's string class: UTF-8, with copy-on-write. It knows its length in both bytes and characters.
/// Positions are `CStrPos` values for this string; callers must keep positions and counts inside the text.
/// `char` text passed to constructors and assignments must be ASCII; other bytes become "?". Use `AssignUTF8`
/// for text that is read at run time.
class CString {
public:
    CString() = default;
    CString(const char* text);
    CString(const char* text, uint32_t count);
    CString(const char* text, uint32_t start, uint32_t count);
    explicit CString(char32_t character, uint32_t count = 1);
    CString(const CString& first, const CString& second);
    CString(const CString& source, const CStrPos& from, const CStrPos& to);
    CString(const CString& source, const CStrPos& from, uint32_t count);
    CString(const CString& source, uint32_t start, uint32_t count);
    explicit CString(const wchar_t* text);
    CString(const wchar_t* text, uint32_t count);
    CString(const wchar_t* text, uint32_t start, uint32_t count);
    explicit CString(const std::wstring& text);

    CString& operator=(const char* text);
    CString& operator=(const wchar_t* text);

    // Sharing
    CString& Assign(const CString& other) { return *this = other; }
    void Clear() { fData.reset(); }
    /// Gives the string its own copy of the data.
    void Copy();
    void MakeCopy(const CString& other);
    /// Drops shared data, which empties the string. Text that isn't shared is kept.
    void IsolateData();

    // Length and positions
    bool IsEmpty() const { return Count() == 0; }
    bool NotEmpty() const { return !IsEmpty(); }
    uint32_t Count() const;
    uint32_t Length() const { return Count(); }
    uint32_t Bytes() const;
    /// The UTF-8 bytes, without a terminator, valid until the string changes.
    std::string_view View() const;
    CStrPos First() const { return CStrPos(*this); }
    CStrPos At(uint32_t index) const { return CStrPos(*this, index); }
    CStrPos End() const;
    /// The position of the last character, or the beginning if the text is empty.
    CStrPos Last() const;
    char32_t GetChar(uint32_t index) const;

    // Assignment
    CString& Assign(const char* text);
    CString& Assign(const char* text, uint32_t count);
    CString& Assign(const char* text, uint32_t start, uint32_t count);
    CString& Assign(char32_t character, uint32_t count);
    CString& Assign(const CString& source, const CStrPos& from, const CStrPos& to);
    CString& Assign(const CString& source, const CStrPos& from, uint32_t count);
    CString& AssignUTF8(const char* text);
    CString& AssignUTF8(const void* text, uint32_t count);
    CString& AssignUTF8(const void* text, uint32_t start, uint32_t count);
    CString& AssignUTF8(std::string_view text);
    CString& SetUTF8(const CArray<uint8_t>& text, uint32_t start, uint32_t count);

    // Parts
    CString GetString(const CStrPos& from, const CStrPos& to) const;
    CString GetString(const CStrPos& from, uint32_t count) const;
    CString GetStringAfter(const CStrPos& from) const;
    CString GetStringBefore(const CStrPos& to) const;

    // Editing
    CString& Insert(const CStrPos& at, const CString& text);
    CString& Insert(const CStrPos& at, char32_t character, uint32_t count = 1);
    CString& Prepend(const CString& text) { return Insert(First(), text); }
    CString& Prepend(char32_t character, uint32_t count = 1) { return Insert(First(), character, count); }
    CString& Append(const CString& text) { return Insert(End(), text); }
    CString& Append(char32_t character, uint32_t count = 1) { return Insert(End(), character, count); }
    CString& Remove(const CStrPos& at, uint32_t count);
    char32_t ExtractChar(const CStrPos& at);
    CString Extract(const CStrPos& at, uint32_t count);
    CString& TruncateToLength(uint32_t count);
    CString& Replace(const CStrPos& at, uint32_t count, const CString& text);
    CString& Replace(const CStrPos& at, uint32_t count, char32_t character, uint32_t repeat);

    // Streams
    void PutStream(CStream& stream) const;
    void GetStream(CStream& stream);

    // Other encodings. The versions without an argument return a buffer that is reused by the next call.
    uint32_t GetUTF8(CArray<uint8_t>& out) const;
    const char* AsUTF8(CArray<uint8_t>& out) const;
    const char* AsUTF8() const;
    uint32_t GetUTF16(CArray<char16_t>& out) const;
    /// Returns 0xFFFFFFFF and writes nothing if the text might not fit.
    uint32_t GetUTF16(char16_t* out, uint32_t capacity) const;
    const char16_t* AsUTF16(CArray<char16_t>& out) const;
    const char16_t* AsUTF16() const;
    uint32_t GetUnicode(CArray<char32_t>& out) const;
    const char32_t* AsUTF32(CArray<char32_t>& out) const;
    const char32_t* AsUTF32() const;
    uint32_t GetWChar(CArray<wchar_t>& out) const;
    uint32_t GetWString(std::wstring& out) const;
    std::wstring GetWString() const;
    uint32_t GetMultibyte(CArray<char>& out, uint32_t encoding) const;
    const char* AsMultibyte(CArray<char>& out, uint32_t encoding) const;
    const char* AsMultibyte(uint32_t encoding) const;
    uint32_t GetCString(std::string& out, uint32_t encoding) const;
    std::string GetCString(uint32_t encoding) const;
    /// Writes a length byte and at most `maximum` bytes. Returns false if the text was truncated.
    bool GetPString(uint8_t* out, uint32_t maximum, uint32_t encoding) const;
    bool GetQVPString(uint8_t* out, uint32_t maximum) const;

    CString& AssignUTF16(const char16_t* text);
    CString& AssignUTF16(const char16_t* text, uint32_t count);
    CString& AssignUTF16(const char16_t* text, uint32_t start, uint32_t count);
    CString& SetUTF16(const CArray<char16_t>& text, uint32_t start, uint32_t count);
    CString& AssignUTF32(const char32_t* text);
    CString& AssignUTF32(const char32_t* text, uint32_t count);
    CString& AssignUTF32(const char32_t* text, uint32_t start, uint32_t count);
    CString& SetUnicode(const CArray<char32_t>& text, uint32_t start, uint32_t count);
    CString& Assign(const wchar_t* text);
    CString& Assign(const wchar_t* text, uint32_t count);
    CString& Assign(const wchar_t* text, uint32_t start, uint32_t count);
    CString& SetWChar(const CArray<wchar_t>& text, uint32_t start, uint32_t count);
    CString& SetWString(const std::wstring& text);
    CString& AssignMultibyte(const char* text, uint32_t encoding);
    CString& AssignMultibyte(const char* text, uint32_t count, uint32_t encoding);
    CString& AssignMultibyte(const char* text, uint32_t start, uint32_t count, uint32_t encoding);
    CString& SetMultibyte(const CArray<char>& text, uint32_t start, uint32_t count, uint32_t encoding);
    CString& SetPString(const uint8_t* text, uint32_t encoding);
    CString& SetCString(const std::string& text, uint32_t encoding);

    // Platform strings; the caller owns those that are created.
    platform::CFString* CreateCFString() const;
    platform::CFMutableString* CreateMutableCFString() const;
    platform::NSString* GetAutoreleaseNSString() const;
    CString& SetCFString(const platform::CFString* text);
    CString& SetNSString(const platform::NSString* text);

    CString& SetLowercase();
    CString& SetUppercase();
    CString& SetLowercaseASCII();
    CString& SetUppercaseASCII();

    // Comparison in dictionary order: -1, 0 or 1
    int Compare(const CString& other, bool caseSensitive, bool diacriticSensitive, bool useLocale) const;
    bool LessThan(const CString& other) const { return Compare(other, true, true, false) < 0; }
    bool LessOrEquals(const CString& other) const { return Compare(other, true, true, false) <= 0; }
    bool GreaterThan(const CString& other) const { return Compare(other, true, true, false) > 0; }
    bool GreaterOrEquals(const CString& other) const { return Compare(other, true, true, false) >= 0; }
    bool StartsWith(const CString& other, bool caseSensitive) const;
    bool EndsWith(const CString& other, bool caseSensitive) const;
    bool Contains(const CString& other, bool caseSensitive) const;

    // Comparison byte by byte
    bool Equals(const CString& other) const;
    bool NotEquals(const CString& other) const { return !Equals(other); }
    friend bool operator==(const CString& a, const CString& b) { return a.Equals(b); }
    bool EqualsASCII(const CString& other) const;
    bool EqualsASCII(const char* other) const;
    int CompareASCII(const CString& other, bool caseSensitive) const;
    int CompareASCII(const char* other, bool caseSensitive) const;
    bool StartsWithASCII(const CString& other, bool caseSensitive) const;
    bool StartsWithASCII(const char* other, bool caseSensitive) const;
    bool EndsWithASCII(const char* other, bool caseSensitive) const;
    bool ContainsASCII(const char* other, bool caseSensitive) const;
    uint32_t HashCode32() const;

    uint32_t CountNext(CStrPos from, char32_t character) const;
    uint32_t CountNext(CStrPos from, const CString& text) const;
    uint32_t CountAll(char32_t character) const { return CountNext(First(), character); }
    uint32_t CountAll(const CString& text) const { return CountNext(First(), text); }
    uint32_t CountPrev(CStrPos before, char32_t character) const;
    uint32_t CountPrev(CStrPos before, const CString& text) const;

    // Trimming and cleaning
    CString& TrimBlanks(bool leading, bool trailing);
    CString& TrimWhitespace(bool leading, bool trailing);
    CString& TrimEllipsis();
    CString& RemoveTrailingNulls();
    bool IsAllWhiteSpace() const;
    CString& ZeroTerminate();
    CString& UnZeroTerminate();
    CString& AddLineFeeds();
    CString& ReplaceCharacters(const char32_t* from, const char32_t* to, uint32_t count);
    CString& RemoveBadFileNameCharacters();

    // The letter after an ampersand
    char32_t ExtractAccelerator() const;
    CString& RemoveAccelerator();
    CString& HideAccelerator();

    /// Replaces the first "^0", "^1" ... with a text.
    CString& ReplaceHatParam(uint32_t number, const CString& text);
    bool WillReplace(uint32_t number) const;

    bool FindAndReplaceNext(CStrPos& from, const CString& find, const CString& replacement);
    uint32_t FindAndReplaceAll(const CString& find, const CString& replacement);
    CString FindAndReplaceAllString(const CString& find, const CString& replacement) const;

    // Paths, split at slashes or, if there are none, at colons
    bool CanSplitPath() const;
    char32_t GetProperPathSplitter() const;
    CString& RemoveTrailingSeparator();
    CString& EnsureTrailingSeparator();
    void PathGetLastSegment(CString& out) const;
    void GetExtension(CString& out) const;
    void FileNameExtension(CString& name, CString& extension, bool fromPath) const;
    CString& RemoveFileOrPathSegment();
    void GetSegments(std::vector<CString>& out, char32_t separator) const;
    CString& SetFromSegments(const std::vector<CString>& segments, char32_t separator);
    static void SegmentsToPath(const CString& server, const CString& share, const CString& drive,
        const std::vector<CString>& folders, const CString& name, CString& out);

    /// Whether this is a key with a default text: "$$$/Some/Key=Default".
    bool IsZString() const;
    /// Replaces a key and its default with the localised text. Other texts are left unchanged.
    CString& ConvertZString();
    /// The same without caching the result, for texts from external sources.
    CString& ConvertForeignZString();
    CString& ConvertEscapeSequences();

private:
    friend class CStrPos;

    /// Takes over new data; without any bytes, the text is empty.
    CString& TakeData(std::shared_ptr<CStrData> data);
    /// Detaches the data from other copies before a change.
    void CloneData();
    CString& ChangeCase(void (*change)(platform::CFMutableString*));
    CString& ChangeBytes(uint8_t first, uint8_t last, int change);
    /// Replaces bytes with a gap to be filled, and updates the number of characters.
    uint8_t* AdjustData(uint32_t offset, uint32_t removed, uint32_t inserted, int64_t characterChange);

    std::shared_ptr<CStrData> fData;
};

CString CopyString(const CString& string);
/// The bytes of a text to display, which can be given by its key.
std::string Localized(const CString& text);

} // namespace Teskar
