/*
 * Checks that a name maps to one number shared by the ID types, that a counted name reserves
 * consecutive numbers, and that HashIndex matches a plain byte-by-byte remainder.
 */
#include "foundation/CObjID.h"
#include "foundation/CSymbolTable.h"

#include <gtest/gtest.h>

using namespace Teskar;

TEST(CObjID, GivesEachNameOneNumberOrARange)
{
    const CObjID button("Test/Button");
    EXPECT_TRUE(IsObjID(button.Value()));
    EXPECT_EQ(CObjID("Test/Button"), button);
    EXPECT_EQ(CMenuID("Test/Button").Value(), button.Value());

    const CItemID third("Test/Run", 5, 2);
    const CItemID next("Test/After");
    // The range holds five numbers and this is the one at index 2, so the next name follows 3
    // later.
    EXPECT_EQ(next.GetOffset(third), 3u);
    EXPECT_EQ(CItemID("Test/Run", 5, 0).Value() + 2, third.Value());
    EXPECT_FALSE(third.EqualsName("Test/Run"));
    EXPECT_EQ(button.GetNameString(), CString("Test/Button"));

    EXPECT_EQ(CObjID("").Value(), 0u);
    EXPECT_TRUE(kID_NULL.EqualsName(""));
    EXPECT_FALSE(NameExists("Test/Unknown"));
}

TEST(HashIndex, IsTheRemainderOfAllBytes)
{
    EXPECT_EQ(HashIndex("ab", 2, 1021), (97u * 256 + 98) % 1021);
    EXPECT_EQ(HashIndex(nullptr, 3, 1021), 0u);
    // The last byte is above 127 and would be negative if taken as a signed char.
    const std::string name = "$/Teskar/SystemAlert/DontSave\xFF";
    for (uint32_t length = 0; length <= name.size(); ++length) {
        uint32_t expected = 0;
        for (uint32_t i = 0; i < length; ++i)
            expected = (expected * 256 + uint8_t(name[i])) % 1021;
        EXPECT_EQ(HashIndex(name.data(), length, 1021), expected) << length;
    }
}
