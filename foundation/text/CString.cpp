/*
 * Builds, edits and streams UTF-8 text that strings share until one of them changes. A string
 * without bytes holds a null pointer rather than an empty block, which TakeData and AdjustData see
 * to. Assignments fill a fresh block and hand it to TakeData; insertions, removals and
 * replacements come down to Replace, which has AdjustData detach the block and open a gap for the
 * new bytes. The block stores its number of characters beside its bytes, so code that changes the
 * bytes must set that number as well.
 */
#include "foundation/text/CString.h"

#include "foundation/CException.h"
#include "foundation/CStream.h"
#include "foundation/MemoryFunctions.h"
#include "foundation/text/CStrData.h"
#include "foundation/text/UTF8.h"

#include <algorithm>
#include <atomic>
#include <cstring>

namespace Teskar {

namespace {

constexpr uint32_t kTextReadSize = 1024 * 1024;

std::shared_ptr<CStrData> NewData(uint64_t bytes)
{
    auto data = std::make_shared<CStrData>();
    data->Resize(bytes);
    return data;
}

/// Counts and sanitises text from external sources: bytes that can't start a character are replaced with "?",
/// as is a truncated character at the end.
void CountAndRepair(CStrData& data)
{
    data.SetCount(CountUTF8Chars(data.Text(), data.Bytes(), true, '?'));
    const uint32_t last = data.Previous(data.Bytes());
    // The bytes 41 E2 82 end in a three-byte character of which two are there: 3 > 3 - 1, so E2
    // becomes "?" and the rest is cut off, which leaves "A?".
    if (data.Bytes() > 0 && SizeUTF8Char(data.Text() + last) > data.Bytes() - last) {
        data.Text()[last] = '?';
        data.Resize(last + 1);
    }
}

} // namespace

CString::CString(const char* text)
{
    Assign(text);
}

CString::CString(const char* text, uint32_t count)
{
    Assign(text, count);
}

CString::CString(const char* text, uint32_t start, uint32_t count)
{
    Assign(text, start, count);
}

CString::CString(char32_t character, uint32_t count)
{
    Assign(character, count);
}

CString::CString(const CString& first, const CString& second)
    : CString(first)
{
    Append(second);
}

CString::CString(const CString& source, const CStrPos& from, const CStrPos& to)
{
    Assign(source, from, to);
}

CString::CString(const CString& source, const CStrPos& from, uint32_t count)
{
    Assign(source, from, count);
}

CString::CString(const CString& source, uint32_t start, uint32_t count)
    : CString(source, source.At(start), count)
{
}

CString& CString::operator=(const char* text)
{
    return Assign(text);
}

void CString::Copy()
{
    CloneData();
}

void CString::MakeCopy(const CString& other)
{
    Assign(other);
    Copy();
}

void CString::IsolateData()
{
    if (fData.use_count() > 1)
        Clear();
}

uint32_t CString::Count() const
{
    return fData ? fData->Count() : 0;
}

uint32_t CString::Bytes() const
{
    return fData ? fData->Bytes() : 0;
}

std::string_view CString::View() const
{
    return fData ? std::string_view(reinterpret_cast<const char*>(fData->Text()), fData->Bytes())
                 : std::string_view();
}

CStrPos CString::End() const
{
    CStrPos end(*this);
    end.SetEnd();
    return end;
}

CStrPos CString::Last() const
{
    CStrPos last(*this);
    last.SetLast();
    return last;
}

char32_t CString::GetChar(uint32_t index) const
{
    return At(index).Character();
}

CString& CString::Assign(const char* text)
{
    return Assign(text, text ? uint32_t(std::strlen(text)) : 0);
}

CString& CString::Assign(const char* text, uint32_t count)
{
    return Assign(text, 0, count);
}

// A null text gives an empty string. The old block is let go after the new one is filled, so the
// text may lie in this string's own bytes.
CString& CString::Assign(const char* text, uint32_t start, uint32_t count)
{
    auto data = NewData(text ? count : 0);
    if (text)
        ASCII_UTF8(reinterpret_cast<const uint8_t*>(text + start), data->Text(), count);
    data->SetCount(data->Bytes());
    return TakeData(std::move(data));
}

CString& CString::Assign(char32_t character, uint32_t count)
{
    Clear();
    return Insert(First(), character, count);
}

CString& CString::Assign(const CString& source, const CStrPos& from, const CStrPos& to)
{
    if (to.Index() <= from.Index() && to.Offset() <= from.Offset()) {
        Clear();
        return *this;
    }
    const std::string_view text = source.View().substr(from.Offset(), to.Offset() - from.Offset());
    auto data = NewData(text.size());
    MoveData(text.data(), data->Text(), text.size());
    // The indexes give the number of characters without a recount: for the "ï" in "naïve", the
    // offsets 2 and 4 give two bytes and the indexes 2 and 3 one character.
    data->SetCount(to.Index() - from.Index());
    return TakeData(std::move(data));
}

CString& CString::Assign(const CString& source, const CStrPos& from, uint32_t count)
{
    CStrPos to(from);
    // Clamps the count to what follows the position: with 5 characters, index 3 and a count of 10,
    // the end is 3 + min(10, 2) = 5. The inner minimum keeps the subtraction from wrapping if the
    // index is past the end.
    to.MoveTo(from.Index() + std::min(count, source.Count() - std::min(from.Index(), source.Count())));
    return Assign(source, from, to);
}

CString& CString::AssignUTF8(const char* text)
{
    return AssignUTF8(text, text ? uint32_t(std::strlen(text)) : 0);
}

CString& CString::AssignUTF8(const void* text, uint32_t count)
{
    return AssignUTF8(text, 0, count);
}

CString& CString::AssignUTF8(const void* text, uint32_t start, uint32_t count)
{
    auto data = NewData(text ? count : 0);
    if (text)
        MoveData(static_cast<const uint8_t*>(text) + start, data->Text(), count);
    CountAndRepair(*data);
    return TakeData(std::move(data));
}

CString& CString::AssignUTF8(std::string_view text)
{
    // Sizes are 32-bit from here on; without this check, the cast would keep just the low bits of
    // a larger one.
    if (text.size() > UINT32_MAX)
        throw CSystemError(platform::memFullErr);
    return AssignUTF8(text.data(), uint32_t(text.size()));
}

CString& CString::SetUTF8(const CArray<uint8_t>& text, uint32_t start, uint32_t count)
{
    return AssignUTF8(text.Base(), start, count);
}

CString CString::GetString(const CStrPos& from, const CStrPos& to) const
{
    return CString(*this, from, to);
}

CString CString::GetString(const CStrPos& from, uint32_t count) const
{
    return CString(*this, from, count);
}

CString CString::GetStringAfter(const CStrPos& from) const
{
    return CString(*this, from, End());
}

CString CString::GetStringBefore(const CStrPos& to) const
{
    return CString(*this, First(), to);
}

CString& CString::Insert(const CStrPos& at, const CString& text)
{
    return Replace(at, 0, text);
}

CString& CString::Insert(const CStrPos& at, char32_t character, uint32_t count)
{
    return Replace(at, 0, character, count);
}

CString& CString::Remove(const CStrPos& at, uint32_t count)
{
    return Replace(at, count, CString());
}

char32_t CString::ExtractChar(const CStrPos& at)
{
    const char32_t character = at.Character();
    Remove(at, 1);
    return character;
}

CString CString::Extract(const CStrPos& at, uint32_t count)
{
    CString part(*this, at, count);
    Remove(at, count);
    return part;
}

CString& CString::TruncateToLength(uint32_t count)
{
    if (count < Count())
        Remove(At(count), Count() - count);
    return *this;
}

CString& CString::Replace(const CStrPos& at, uint32_t count, const CString& text)
{
    // This copy keeps the text unchanged if it is this string's own.
    const CString inserted(text);
    const uint32_t removedBytes = fData ? fData->RangeSize(at.Offset(), count) : 0;
    if (removedBytes == 0 && inserted.IsEmpty())
        return *this;
    // The stored number of characters may drop just by those that exist after the position: in
    // "abc" at 1, a count of 9 gives min(9, 3 - 1) = 2, and inserting "xy" changes the total by 2
    // - 2 = 0.
    const uint32_t removed = std::min(count, Count() - std::min(at.Index(), Count()));
    uint8_t* gap
        = AdjustData(at.Offset(), removedBytes, inserted.Bytes(), int64_t(inserted.Count()) - removed);
    // After the removal of the whole text the gap is null, and zero bytes are moved.
    MoveData(inserted.View().data(), gap, inserted.Bytes());
    return *this;
}

CString& CString::Replace(const CStrPos& at, uint32_t count, char32_t character, uint32_t repeat)
{
    CString text;
    if (repeat != 0) {
        uint8_t encoded[kMaximumCharacterBytes];
        const uint32_t size = EncodeUTF8(character, encoded);
        // Multiplied in 64 bits: 4 bytes times 1,073,741,824 is 4,294,967,296, which would be 0 in
        // 32 bits.
        auto data = NewData(uint64_t(size) * repeat);
        RepeatUTF8Char(encoded, size, repeat, data->Text());
        data->SetCount(repeat);
        text.TakeData(std::move(data));
    }
    return Replace(at, count, text);
}

// Writes the number of bytes, the number of characters and then the bytes. An empty text is a
// single 0, after which GetStream stops too, so both methods must change together.
void CString::PutStream(CStream& stream) const
{
    stream.Put_unum32(Bytes());
    if (Bytes() == 0)
        return;
    stream.Put_unum32(Count());
    stream.Put(fData->Text(), Bytes());
}

void CString::GetStream(CStream& stream)
{
    // Cleared first and set last, so the string is left empty if reading throws.
    Clear();
    const uint32_t bytes = stream.Get_unum32();
    if (bytes == 0)
        return;
    // Neither the stored number of characters nor that of bytes can be trusted, so memory is allocated as the
    // bytes arrive.
    stream.Get_unum32();
    auto data = NewData(0);
    while (data->Bytes() < bytes) {
        const uint32_t start = data->Bytes();
        // 2,500,000 bytes arrive in two steps of 1,048,576 and one of 402,848. Text() is asked for
        // again after each Resize, so no pointer is kept across it.
        data->Resize(start + std::min(bytes - start, kTextReadSize));
        stream.Get(data->Text() + start, data->Bytes() - start);
    }
    CountAndRepair(*data);
    TakeData(std::move(data));
}

CString& CString::TakeData(std::shared_ptr<CStrData> data)
{
    fData = data->Bytes() == 0 ? nullptr : std::move(data);
    return *this;
}

void CString::CloneData()
{
    // The use count is read without ordering. When another thread has just dropped its copy, the
    // fence makes that thread's last reads come before the writes that follow here.
    if (fData.use_count() > 1)
        fData = std::make_shared<CStrData>(*fData);
    else
        std::atomic_thread_fence(std::memory_order_acquire);
}

// Returns the start of the gap, or null if nothing remains. The pointer holds until the next
// change, so the caller must fill the gap at once.
uint8_t* CString::AdjustData(uint32_t offset, uint32_t removed, uint32_t inserted, int64_t characterChange)
{
    if (removed == Bytes() && inserted == 0) {
        Clear();
        return nullptr;
    }
    if (!fData)
        fData = NewData(0);
    // Detached before the adjustment, or the strings that share the block would change with this
    // one.
    CloneData();
    fData->Adjust(offset, removed, inserted);
    fData->SetCount(uint32_t(fData->Count() + characterChange));
    return fData->Text() + offset;
}

CString CopyString(const CString& string)
{
    CString copy;
    copy.MakeCopy(string);
    return copy;
}

} // namespace Teskar
