#include "foundation/text/CStrPos.h"

#include "foundation/text/CStrData.h"
#include "foundation/text/CString.h"

#include <algorithm>
#include <cstring>

namespace Teskar {

namespace {

bool Matches(const CStrData& data, uint32_t offset, std::string_view text)
{
    return data.Bytes() >= offset && data.Bytes() - offset >= text.size()
        && std::memcmp(data.Text() + offset, text.data(), text.size()) == 0;
}

} // namespace

CStrPos::CStrPos(const CString& string, uint32_t index)
    : fString(&string)
{
    MoveTo(index);
}

CStrPos::CStrPos(const CStrPos& position, int32_t delta)
    : CStrPos(position)
{
    Offset(delta);
}

const CStrData* CStrPos::Data() const
{
    return fString ? fString->fData.get() : nullptr;
}

uint32_t CStrPos::Count() const
{
    return Data() ? Data()->Count() : 0;
}

void CStrPos::StepBack()
{
    if (fPassed.empty() || fPassedEnd != fOffset) {
        fPassed.clear();
        uint32_t place = Data()->PreviousSurePlace(fOffset);
        for (uint32_t next; (next = place + Data()->SizeAt(place)) < fOffset; place = next)
            fPassed.push_back(place);
        fOffset = place;
    } else {
        fOffset = fPassed.back();
        fPassed.pop_back();
    }
    fPassedEnd = fOffset;
}

CStrPos& CStrPos::MoveTo(uint32_t index)
{
    if (index == 0)
        SetBegin();
    else if (index >= Count())
        SetEnd();
    else if (index > fIndex)
        fOffset += Data()->RangeSize(fOffset, index - fIndex);
    else
        for (uint32_t i = fIndex; i > index; --i)
            StepBack();
    fIndex = std::min(index, Count());
    return *this;
}

CStrPos& CStrPos::Offset(int32_t delta)
{
    return MoveTo(uint32_t(std::max<int64_t>(int64_t(fIndex) + delta, 0)));
}

void CStrPos::Increment()
{
    if (IsEnd())
        return;
    fOffset += Data()->SizeAt(fOffset);
    ++fIndex;
}

void CStrPos::Decrement()
{
    if (IsBegin())
        return;
    if (--fIndex == 0)
        fOffset = 0;
    else
        StepBack();
}

char32_t CStrPos::Character() const
{
    return Data() ? Data()->CharAt(fOffset) : 0;
}

char32_t CStrPos::CharInc()
{
    const char32_t character = Character();
    Increment();
    return character;
}

char32_t CStrPos::IncChar()
{
    Increment();
    return Character();
}

char32_t CStrPos::DecChar()
{
    Decrement();
    return Character();
}

char32_t CStrPos::CharDec()
{
    const char32_t character = Character();
    Decrement();
    return character;
}

void CStrPos::SetBegin()
{
    fOffset = 0;
    fIndex = 0;
}

void CStrPos::SetEnd()
{
    fOffset = Data() ? Data()->Bytes() : 0;
    fIndex = Count();
}

void CStrPos::SetLast()
{
    SetEnd();
    Decrement();
}

bool CStrPos::SearchForward(char32_t character)
{
    for (; NotEnd(); Increment()) {
        if (Character() == character)
            return true;
    }
    return false;
}

bool CStrPos::SearchBackward(char32_t character)
{
    while (NotBegin()) {
        if (DecChar() == character)
            return true;
    }
    return false;
}

bool CStrPos::SearchForward(const CString& text)
{
    while (NotEnd() && text.NotEmpty()) {
        const size_t found = fString->View().find(text.View(), fOffset);
        if (found == std::string_view::npos)
            break;
        for (; fOffset < found; ++fIndex)
            fOffset += Data()->SizeAt(fOffset);
        // Matching bytes can start in the middle of a character.
        if (fOffset == found)
            return true;
    }
    SetEnd();
    return false;
}

bool CStrPos::SearchBackward(const CString& text)
{
    const std::string_view wanted = text.View();
    while (!wanted.empty() && NotBegin()) {
        Decrement();
        if (Matches(*Data(), fOffset, wanted))
            return true;
    }
    SetBegin();
    return false;
}

} // namespace Teskar
