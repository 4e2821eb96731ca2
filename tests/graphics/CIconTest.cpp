/*
 * Checks that the picture resources load, have the sizes that controls rely on, and show disabled
 * and inactive states more faintly. The fixture supplies the resource folder, and pictures come
 * from there by path, by type and name, or through CDrawTools. The pixel checks read single
 * samples out of the pixmap planes, mostly through AlphaAt.
 */
#include "tests/graphics/ResourceTest.h"

#include <gmock/gmock.h>

using namespace Teskar;

namespace {

class Pictures : public ResourceTest { };

// Takes plane 3 as alpha, so the icon needs a pixmap with at least four planes of 8 bits. Rows are
// GetRowBytes() apart, which may be more than the width: (4, 2) is at 2 * GetRowBytes() + 4.
int AlphaAt(const CIcon& icon, int x, int y)
{
    return icon.Pixmap()->Plane<uint8_t>(3)[y * icon.Pixmap()->GetRowBytes() + x];
}

} // namespace

TEST_F(Pictures, AreAllReadable)
{
    int count = 0;
    for (const char* type : { "PNGf", "PICn", "PICp", "PICi" })
        for (const auto& entry : std::filesystem::directory_iterator(resources.Folder() / type)) {
            const CIcon icon(CString().AssignUTF8(entry.path().string()));
            EXPECT_GT(icon.Width(), 0) << entry.path();
            EXPECT_GT(icon.Height(), 0) << entry.path();
            ++count;
        }
    // Without this count, empty folders would pass, since the loop would check nothing.
    EXPECT_GT(count, 30);
}

TEST_F(Pictures, HaveTheSizesThatControlsExpect)
{
    CDrawTools& tools = *CDrawTools::Get();
    const struct {
        CPointL size, expected;
    } cases[] = {
        { tools.Icon_SliderGrooveLeft().Size(), { 4, 5 } },
        { tools.Icon_SliderGrooveBottom().Size(), { 5, 4 } },
        { tools.Icon_Slider2GrooveHMid().Size(), { 1, 4 } },
        { tools.Icon_Slider3GrooveRight().Size(), { 3, 6 } },
        { tools.IconSet_SliderUpButtonLg().Size(), { 13, 14 } },
        { tools.IconSet_SliderRtButtonSm().Size(), { 10, 9 } },
        { tools.IconSet_Slider2DnButton().Size(), { 9, 16 } },
        { tools.IconSet_Slider3LfButton().Size(), { 12, 13 } },
        { tools.IconSet_Flyout().Size(), { 18, 13 } },
        { tools.IconSet_IconTabFlyout().Size(), { 14, 7 } },
        { tools.IconSet_PopupDnArrowLg().Size(), { 9, 6 } },
        { tools.IconSet_PopupDnArrowMd().Size(), { 7, 5 } },
        { tools.IconSet_Dial().Size(), { 36, 36 } },
        { tools.IconSet_KWT1H_Track().Size(), { 1, 15 } },
        { tools.IconSet_KWT1V_BtnDown().Size(), { 15, 14 } },
        { tools.IconSet_KWT1V_Grip().Size(), { 5, 7 } },
        { tools.IconSet_SBH_ThumbRight().Size(), { 3, 11 } },
        { tools.IconSet_SBV_ThumbMid().Pressed().Size(), { 11, 1 } },
        { CIcon("SwapAxisL.png").Size(), { 16, 12 } },
        { CIconSet("ResetCurve.png").Size(), { 16, 16 } },
        // No control uses this one.
        { tools.IconSet_Eye().Size(), { 0, 0 } },
    };
    // The index is the one clue to a failing entry, so inserting an entry renumbers those after
    // it.
    for (size_t i = 0; i < std::size(cases); ++i)
        EXPECT_EQ(cases[i].size, cases[i].expected) << "case " << i;
}

TEST_F(Pictures, ArePalerForDisabledAndInactiveButtons)
{
    const CIconSet arrow = CDrawTools::Get()->IconSet_PopupDnArrowLg();
    // Being disabled or inactive is enough to reduce alpha to 40 percent: 255 * 0.4 = 102. Pressed
    // and rollover make no difference.
    struct {
        bool enabled, active, pressed, rollover;
        int alpha;
    } cases[] = {
        { true, true, false, false, 255 },
        { true, true, true, true, 255 },
        { true, false, true, false, 102 },
        { false, true, true, false, 102 },
        { false, false, true, true, 102 },
    };
    for (const auto& c : cases)
        EXPECT_EQ(AlphaAt(arrow.State(c.enabled, c.active, c.pressed, c.rollover), 4, 2), c.alpha);
    // States that look the same share their pixels.
    EXPECT_EQ(arrow.Normal().Pixmap(), arrow.Pressed().Pixmap());
    // A state of 6 falls back to the normal picture.
    EXPECT_EQ(arrow.ButtonState(EButtonState(6)).Pixmap(), arrow.Normal().Pixmap());
}

TEST_F(Pictures, CopiesAreIndependent)
{
    const CIcon first('PICn', "PopupDnArrowLg.png");
    CIcon second = first;
    // If the copy shared its pixels, this would also clear the alpha of the first icon.
    second.Dim(0);
    EXPECT_EQ(AlphaAt(second, 4, 2), 0);
    EXPECT_EQ(AlphaAt(first, 4, 2), 255);
    second = first;
    second.Darken(0.5);
    EXPECT_EQ(second.Pixmap()->Plane<uint8_t>(0)[2 * second.Pixmap()->GetRowBytes() + 4], 0x2E);
    EXPECT_EQ(AlphaAt(second, 4, 2), 255);
    // A failed load also drops the pixmap that the icon had before.
    EXPECT_FALSE(second.SetPNGName("No such picture.png"));
    EXPECT_EQ(second.Pixmap(), nullptr);
    EXPECT_FALSE(CIcon(CString("/no/such/file.png")).Pixmap());
}
