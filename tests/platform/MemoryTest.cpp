/*
 * Checks resizing of handles and pointers, with MemError() read right after the call it reports
 * on. A refused change has to leave the block as it was.
 */
#include "platform/Memory.h"

#include <gtest/gtest.h>

#include <cstring>

using namespace platform;

TEST(Memory, HandlesKeepTheirContentsWhenResized)
{
    const Handle handle = NewHandle(4);
    std::memcpy(*handle, "abcd", 4);
    // Growing this much may move the block. The handle stays the same, and is found again from the
    // new address.
    SetHandleSize(handle, 10'000'000);
    EXPECT_EQ(MemError(), noErr);
    EXPECT_EQ(GetHandleSize(handle), 10'000'000u);
    EXPECT_EQ(std::string(*handle, 4), "abcd");
    EXPECT_EQ(RecoverHandle(*handle), handle);

    // A locked block must not move, so growing it is refused.
    HLock(handle);
    SetHandleSize(handle, 20'000'000);
    EXPECT_EQ(MemError(), memFullErr);
    EXPECT_EQ(GetHandleSize(handle), 10'000'000u);
    HUnlock(handle);
    SetHandleSize(handle, UINT64_MAX);
    EXPECT_EQ(MemError(), memFullErr);
    EXPECT_EQ(std::string(*handle, 4), "abcd");
    DisposeHandle(handle);
}

TEST(Memory, PointersKnowTheirSizeAndRefuseToGrow)
{
    EXPECT_EQ(NewPtr(UINT64_MAX), nullptr);
    EXPECT_EQ(MemError(), memFullErr);

    const Ptr pointer = NewPtrClear(100);
    EXPECT_EQ(MemError(), noErr);
    EXPECT_EQ(std::string(pointer, 100), std::string(100, '\0'));
    // Callers hold the address itself, so even one more byte is refused, while shrinking works.
    SetPtrSize(pointer, 101);
    EXPECT_EQ(MemError(), memFullErr);
    SetPtrSize(pointer, 10);
    EXPECT_EQ(MemError(), noErr);
    EXPECT_EQ(GetPtrSize(pointer), 10u);
    DisposePtr(pointer);
}
