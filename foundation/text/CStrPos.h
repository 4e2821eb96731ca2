#pragma once

#include <cstdint>
#include <vector>

namespace Teskar {

class CStrData;
class CString;

/// A position in a string: the byte offset and the index of a character, kept in sync. It refers to the
/// string, and isn't updated when the text changes.
class CStrPos {
public:
    CStrPos() = default;
    explicit CStrPos(const CString& string, uint32_t index = 0);
    CStrPos(const CStrPos& position, int32_t delta);

    uint32_t Offset() const { return fOffset; }
    uint32_t Index() const { return fIndex; }
    const CString* String() const { return fString; }

    CStrPos& MoveTo(uint32_t index);
    CStrPos& Offset(int32_t delta);
    void Increment();
    void Decrement();

    char32_t Character() const;
    char32_t CharInc();
    char32_t IncChar();
    char32_t DecChar();
    char32_t CharDec();

    void SetBegin();
    void SetFirst() { SetBegin(); }
    void SetEnd();
    void SetLast();

    uint32_t Count() const;
    bool IsBegin() const { return fIndex == 0; }
    bool NotBegin() const { return !IsBegin(); }
    bool IsEnd() const { return fIndex >= Count(); }
    bool NotEnd() const { return !IsEnd(); }
    bool IsFirst() const { return fIndex == 0 && Count() != 0; }
    bool NotFirst() const { return !IsFirst(); }
    bool IsLast() const { return Count() != 0 && fIndex == Count() - 1; }
    bool NotLast() const { return !IsLast(); }

    /// Moves to the next occurrence of the character or text, starting here, or to the end of the text if
    /// there is none.
    bool SearchForward(char32_t character);
    bool SearchForward(const CString& text);

    /// Moves to the nearest occurrence before this one, or to the beginning if there is none.
    bool SearchBackward(char32_t character);
    bool SearchBackward(const CString& text);

private:
    const CStrData* Data() const;
    void StepBack();

    const CString* fString = nullptr;
    uint32_t fOffset = 0;
    uint32_t fIndex = 0;
    /// The last positions before `fPassedEnd`, if finding them took a scan from far back.
    std::vector<uint32_t> fPassed;
    uint32_t fPassedEnd = 0;
};

} // namespace Teskar
