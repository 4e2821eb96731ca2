/*
 * Paints one large picture that shows the framework's buttons, frames, slider tracks and icons
 * side by side. The constructor fills the background and then draws five bands from top to bottom.
 * Each band gets a fixed top and moves down from there by itself, without telling the next one
 * where it ended. A band that gets more rows can therefore run into its neighbour unless the tops
 * in the constructor are changed as well.
 */
#include "tests/graphics/Sheet.h"

#include "foundation/text/NumberText.h"
#include "graphics/CButtonGraphic.h"
#include "graphics/CDrawTools.h"
#include "graphics/CFlyoutGraphic.h"
#include "graphics/CFrameGraphic.h"
#include "graphics/ThemeMetrics.h"
#include "tests/graphics/ResourceTest.h"

#include <algorithm>

using namespace Teskar;

namespace {

constexpr int kWidth = 860;
constexpr int kHeight = 960;
constexpr int kMargin = 12;
constexpr int kLabelWidth = 80;

void Label(CSystemPort& port, const CString& text, const CRectL& rect)
{
    port.DrawString(text, rect, CDrawTools::Get()->Font_UISmall(), ETextAlign::Left, ETextAlign::Center);
}

std::vector<std::string> PictureNames(const char* type)
{
    std::vector<std::string> names;
    // Directory entries come in no particular order. Sorting them keeps each picture in the same
    // place on every run, so that two sheets can be compared.
    for (const auto& entry : std::filesystem::directory_iterator(PluginResources::Folder() / type))
        names.push_back(entry.path().filename());
    std::sort(names.begin(), names.end());
    return names;
}

} // namespace

Sheet::Sheet()
    : TestImage(kWidth, kHeight)
{
    FillRect({ 0, 0, kWidth, kHeight }, CDrawTools::Get()->Brush_WindowFace());
    // The tops leave room for the rows: five styles of 33 pixels end at 12 + 165 = 177, before
    // 190, and six kinds of 30 pixels end at 370, before 380.
    DrawButtons(kMargin);
    DrawThemeButtons(190);
    DrawFrames(380);
    DrawParts(550);
    DrawPictures(640);
}

/// One row for each style, with every state and value.
void Sheet::DrawButtons(int top)
{
    const struct {
        const char* name;
        EButtonStyle style;
    } styles[] = { { "Default", EButtonStyle::Default }, { "Bevel", EButtonStyle::Bevel },
        { "Tool", EButtonStyle::Tool }, { "Disclosure", EButtonStyle::Disclosure },
        { "None", EButtonStyle::None } };
    for (const auto& style : styles) {
        Label(*this, style.name, { kMargin, top, kMargin + kLabelWidth, top + 24 });
        // Counts through six states with three values each, with a gap of 10 pixels after each
        // state. Look 7 is state 2 with value 1 and starts at 12 + 80 + 7 * 36 + 2 * 10 = 364.
        for (int look = 0; look < 18; ++look) {
            const auto button = CButtonGraphic::MakeStyle(style.style);
            const int left = kMargin + kLabelWidth + look * 36 + look / 3 * 10;
            // The button has to exist before its bounds are known, because it supplies its own
            // default size.
            button->bounds = { left, top, left + button->DefaultWidth(), top + button->DefaultHeight() };
            button->state = EButtonState(look / 3);
            button->value = EButtonValue(look % 3);
            DrawGraphic(*button);
            // The text goes into the interior that the button reports for its current bounds, and
            // is drawn as disabled from state 3 on. Disclosure buttons get none.
            if (style.style != EButtonStyle::Disclosure)
                DrawString("x", button->Interior(), CDrawTools::Get()->Font_UI(), ETextAlign::Center,
                    ETextAlign::Center, look / 3 >= 3 ? uint32_t(kText_Disabled) : 0);
        }
        top += 33;
    }
}

void Sheet::DrawThemeButtons(int top)
{
    const struct {
        const char* name;
        int kind, width;
    } kinds[] = { { "Push", 0, 70 }, { "Check", 1, 20 }, { "Radio", 2, 20 }, { "Arrow", 4, 24 },
        { "Pop-up", 5, 70 }, { "Small bevel", 8, 30 } };
    for (const auto& kind : kinds) {
        Label(*this, kind.name, { kMargin, top, kMargin + kLabelWidth, top + 24 });
        int left = kMargin + kLabelWidth;
        // Ten buttons in a row, both values for each state. The widest kind still fits: the last
        // one ends at 92 + 9 * 75 + 70 = 837 of 860 pixels.
        for (const uint32_t state : { 1, 2, 6, 0, 7 })
            for (const uint16_t value : { 0, 1 }) {
                // Only kind 4 gets a last argument other than 0, and it depends on the value.
                DrawThemeButton({ left, top, left + kind.width, top + 22 }, uint16_t(kind.kind), value, state,
                    kind.kind != 4 ? 0
                        : value    ? 0x200
                                   : 0x80);
                left += kind.width + 5;
            }
        top += 30;
    }
}

void Sheet::DrawFrames(int top)
{
    int left = kMargin;
    // Hands out the next cell and writes its name below it. It changes left and top by reference,
    // so both loops share one running position. A cell takes 54 pixels, which puts 15 in a row:
    // after the last one left is 822, and 822 + 44 is beyond the width.
    const auto place = [&](const CString& name) {
        const CRectL rect(left, top, left + 44, top + 26);
        Label(*this, name, { left, top + 28, left + 44, top + 42 });
        left += 54;
        if (left + 44 > kWidth) {
            left = kMargin;
            top += 50;
        }
        return rect;
    };
    for (int style = 1; style <= 63; ++style) {
        const CFrameGraphic probe(EFrameStyle{ style });
        // Styles without a frame are skipped before a cell is taken, so they leave no gap.
        if (CFrameGraphic::FrameSize(EFrameStyle(style)) == CRectL())
            continue;
        const CRectL rect = place(Int32ToString(style));
        CBrush brush;
        // The inside is filled first and the frame drawn after it. Styles from 60 on are shown
        // without their filling.
        if (probe.FillBrush(brush) && style < 60)
            EraseRect(CFrameGraphic::InnerFrame(rect, EFrameStyle(style)), brush);
        DrawGraphic(CFrameGraphic(rect, EFrameStyle(style)));
    }
    for (int kind = 1; kind <= 9; ++kind)
        DrawThemeFrame(
            place(CString("T").Append(Int32ToString(kind))), EThemeFrame(kind), 1, EThemeRect::Outside);
}

/// All pictures, in rows. Pictures with states are shown normal, pressed and inactive.
void Sheet::DrawPictures(int top)
{
    CPointL at(kMargin, top);
    int rowHeight = 0;
    // Draws the icons of one picture below each other in a single column. The first icon sets the
    // size for all of them, so the list must not be empty.
    const auto plot = [&](std::initializer_list<CIcon> icons) {
        // Pictures that are meant to be stretched are one pixel wide or high.
        const auto length = [](int32_t side) { return side == 1 ? 12 : side; };
        const CPointL size(length(icons.begin()->Width()), length(icons.begin()->Height()));
        // A new row starts below the tallest column of the last one. Three icons of 16 pixels make
        // a column of 3 * 20 = 60, so the next row begins 68 pixels further down.
        if (at.x + size.x > kWidth - kMargin) {
            at = { kMargin, at.y + rowHeight + 8 };
            rowHeight = 0;
        }
        int y = at.y;
        for (const CIcon& icon : icons) {
            Plot(icon, CRectL(at.x, y, at.x + size.x, y + size.y));
            y += size.y + 4;
        }
        at.x += size.x + 8;
        rowHeight = std::max(rowHeight, y - at.y);
    };
    for (const std::string& name : PictureNames("PNGf"))
        plot({ CIcon(name.c_str()) });
    for (const std::string& name : PictureNames("PICn")) {
        const CIconSet icons(name.c_str());
        plot({ icons.Normal(), icons.Pressed(), icons.Inactive() });
    }
}

/// Complete slider tracks, and the small buttons that open menus
void Sheet::DrawParts(int top)
{
    CDrawTools& tools = *CDrawTools::Get();
    const int left = kMargin;
    const struct {
        const CIcon &start, &middle, &end;
        int height;
    } tracks[] = {
        { tools.Icon_SliderGrooveLeft(), tools.Icon_SliderGrooveHMid(), tools.Icon_SliderGrooveRight(), 5 },
        { tools.Icon_Slider2GrooveLeft(), tools.Icon_Slider2GrooveHMid(), tools.Icon_Slider2GrooveRight(),
            4 },
        { tools.Icon_Slider3GrooveLeft(), tools.Icon_Slider3GrooveHMid(), tools.Icon_Slider3GrooveRight(),
            6 },
    };
    for (const auto& track : tracks) {
        const int right = kWidth - kMargin, width = track.start.Width();
        // The middle piece is stretched to fill the space between the ends. Both ends are drawn
        // with the width of the start piece.
        Plot(track.middle, CRectL(left + width, top, right - width, top + track.height));
        Plot(track.start, CRectL(left, top, left + width, top + track.height));
        Plot(track.end, CRectL(right - width, top, right, top + track.height));
        top += 20;
    }
    PlotDropDownButton(*this, { left, top, left + 22, top + 22 }, 1);
    DrawGraphic(
        CFlyoutGraphic({ left + 40, top, left + 58, top + 13 }, EButtonState::Normal, EControlSize::Normal));
}
