/*
 * Builds an event by hand that holds a list of one file and one empty item, then reads it as a
 * receiver would.
 */
#include "platform/desktop/AppleEvents.h"

#include <gtest/gtest.h>

using namespace platform;

TEST(AppleEvents, ReturnFilesAndReportUnreadParameters)
{
    const AEDesc file{ 'fsrf', { "/etc/hosts" }, {} };
    AppleEvent event{ 'aevt', 'odoc', { { '----', { { 'list', {}, { file, {} } } } } } };
    uint32_t missed;
    EXPECT_EQ(AEGetMissedKeyword(event, &missed), noErr);

    AEDesc list;
    EXPECT_EQ(AEGetParamDesc(event, 'kfil', 'list', &list), errAEDescNotFound);
    EXPECT_EQ(AEGetParamDesc(event, '----', 'fsrf', &list), errAECoercionFail);
    ASSERT_EQ(AEGetParamDesc(event, '----', 'list', &list), noErr);
    // Nothing is missed any more because reading the list has marked the parameter as used.
    EXPECT_EQ(AEGetMissedKeyword(event, &missed), errAEDescNotFound);

    FSRef ref;
    EXPECT_EQ(AEGetNthFile(list, 1, &ref), noErr);
    EXPECT_EQ(ref.path, "/etc/hosts");
    EXPECT_EQ(AEGetNthFile(list, 2, &ref), errAECoercionFail);
    // Items are counted from 1.
    for (const size_t outside : { 0, 3 })
        EXPECT_EQ(AEGetNthFile(list, outside, &ref), errAEDescNotFound);
}
