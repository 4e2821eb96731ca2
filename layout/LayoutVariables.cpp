/*
 * Looks up a view's layout settings by name in a CJorvane and hands back the caller's default on a
 * miss. Find does one lookup, First tries several names until one hits, and the SETTING macro
 * wraps First in a public function for the plain settings. Functions that return a rectangle or a
 * point resolve the parts separately and put them together. Fonts, colours and tips need a further
 * step after the lookup, such as turning a number into a font or packing components. The functions
 * hold no state of their own; what they return depends on the layout, the default and, for fonts,
 * the drawing tools.
 */
#include "layout/LayoutVariables.h"

#include "graphics/CDrawTools.h"
#include "layout/CJorvane.h"
#include "views/CButtonControl.h"
#include "views/CView.h"
#include "views/CWindowState.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace Teskar {

namespace {

// Returns whether the text defines the name. First counts on a miss leaving `value` as the caller
// set it, because it returns the value without a further check.
template <typename T> bool Find(const CJorvane& layout, const char* name, T& value)
{
    if constexpr (std::is_enum_v<T>) {
        // Enums are read through an int32_t, so the lookup needs no overload per enum type. The
        // number starts out as the current value, so after a miss it converts back to the same
        // enum.
        auto number = int32_t(value);
        const bool found = layout.Find(name, number);
        value = T(number);
        return found;
    } else {
        return layout.Find(name, value);
    }
}

/// Returns the value of the first name that the text defines.
template <typename T, typename... Names> T First(const CJorvane& layout, T value, Names... names)
{
    (Find(layout, names, value) || ...);
    // The fold stops at the first hit because || short-circuits, so names must be listed from
    // specific to general. After a miss on all names this is still the caller's default.
    return value;
}

/// A colour component, which can be specified in any of the three colour models
uint8_t ColorPart(const CJorvane& layout, uint8_t value, const char* rgb, const char* cmy, const char* hsv)
{
    // Reading into an int32_t keeps out-of-range numbers intact for the clamp: 300 becomes 255 and
    // -5 becomes 0, whereas a direct cast to uint8_t would turn 300 into 44. If the text defines
    // several of the names, RGB wins over CMY, and CMY over HSV.
    return uint8_t(std::clamp(First(layout, int32_t(value), rgb, cmy, hsv), 0, 255));
}

} // namespace

// Defines one function per setting, with the names in order of precedence. With cell_size 20 and
// cell_size_x 0, KivCellSizeX returns 0, because a defined zero counts as found. `Type` also
// selects how the text is read, since First deduces its T from it. Change a type here and in the
// header together; a different parameter type would create a separate overload and leave the
// declared function undefined.
#define SETTING(Type, Name, ...)                                                                             \
    Type Name(const CJorvane& layout, Type value)                                                            \
    {                                                                                                        \
        return First(layout, value, __VA_ARGS__);                                                            \
    }

// clang-format off

// Views
SETTING(CObjID, KivViewID, "view_id")
SETTING(CObjID, KivObjectID, "object_id")
SETTING(CObjID, KivMessageID, "message_id")
SETTING(CMenuID, KivMenuID, "menu_id")
SETTING(CItemID, KivCommandID, "command_id")
SETTING(CItemID, KivItemID, "item_id")
SETTING(CObjID, KivToolID, "tool_set")
SETTING(int32_t, KivBoundsWidth, "view_bounds_width")
SETTING(int32_t, KivBoundsHeight, "view_bounds_height")
SETTING(ETipPlacement, KivTipPlacement, "tip_placement")

// Windows
SETTING(int32_t, KivWindowStyle, "window_style")
SETTING(bool, KivWindowAutoOpen, "window_auto_open")

// Sizes and spaces inside views
SETTING(int32_t, KivInteriorWidth, "interior_width")
SETTING(int32_t, KivInteriorHeight, "interior_height")
SETTING(int32_t, KivPadWidth, "pad_width")
SETTING(int32_t, KivPadHeight, "pad_height")
SETTING(int32_t, KivPadLeft, "pad_left", "pad_x", "pad")
SETTING(int32_t, KivPadTop, "pad_top", "pad_y", "pad")
SETTING(int32_t, KivPadRight, "pad_right", "pad_x", "pad")
SETTING(int32_t, KivPadBottom, "pad_bottom", "pad_y", "pad")
SETTING(int32_t, KivWhiteSpaceLeft, "white_space_left", "white_space_x", "white_space")
SETTING(int32_t, KivWhiteSpaceTop, "white_space_top", "white_space_y", "white_space")
SETTING(int32_t, KivWhiteSpaceRight, "white_space_right", "white_space_x", "white_space")
SETTING(int32_t, KivWhiteSpaceBottom, "white_space_bottom", "white_space_y", "white_space")

// Frames
SETTING(EFrameStyle, KivFrameStyle, "frame_style")
SETTING(int32_t, KivFrameSizeLeft, "frame_size_left", "frame_size_x", "frame_size")
SETTING(int32_t, KivFrameSizeTop, "frame_size_top", "frame_size_y", "frame_size")
SETTING(int32_t, KivFrameSizeRight, "frame_size_right", "frame_size_x", "frame_size")
SETTING(int32_t, KivFrameSizeBottom, "frame_size_bottom", "frame_size_y", "frame_size")

// Texts
SETTING(CString, KivText, "text")
SETTING(CString, KivLabel, "label")
SETTING(CString, KivTitle, "title")
SETTING(ETextAlign, KivTextAlign, "text_align")
SETTING(ETextAlign, KivTextAlignX, "text_align_x", "text_align")
SETTING(ETextAlign, KivTextAlignY, "text_align_y")
SETTING(ETextTrim, KivTextTrim, "text_trim")
SETTING(int32_t, KivTextWidth, "text_width")
SETTING(int32_t, KivTextCharacters, "text_characters")
SETTING(int32_t, KivTextDigits, "text_digits")
SETTING(int32_t, KivTextLines, "text_lines")
SETTING(int32_t, KivMaxCharacters, "max_characters")
SETTING(int32_t, KivMinGrowWidth, "min_grow_width")
SETTING(int32_t, KivMaxGrowWidth, "max_grow_width")
SETTING(int32_t, KivMinGrowLines, "min_grow_lines")
SETTING(int32_t, KivMaxGrowLines, "max_grow_lines")
SETTING(EPos, KivGrowAnchor, "grow_anchor")

// Buttons
SETTING(CString, KivButtonLabel, "button_label")
SETTING(EButtonStyle, KivButtonStyle, "button_style")
SETTING(EButtonKind, KivButtonKind, "button_kind")
SETTING(EButtonValue, KivButtonValue, "button_value")
SETTING(EControlSize, KivControlSize, "control_size")
SETTING(EControlOrient, KivControlOrient, "control_orient")
SETTING(bool, KivTriState, "tri_state")
SETTING(bool, KivDefaultButton, "default_button", "ok_button")
SETTING(bool, KivOKButton, "ok_button", "default_button")
SETTING(bool, KivCancelButton, "cancel_button")

// Numbers
SETTING(CNumber, KivNumberValue, "number_value")
SETTING(CNumber, KivNumberMin, "number_minimum")
SETTING(CNumber, KivNumberMax, "number_maximum")
SETTING(int32_t, KivDecimalDigits, "decimal_digits")
SETTING(CNumber, KivIncrement, "increment", "minor_increment")
SETTING(CNumber, KivMinorIncrement, "minor_increment", "increment")

// Sliders
SETTING(CNumber, KivSliderValue, "slider_value", "number_value")
SETTING(CNumber, KivSliderMin, "slider_minimum", "number_minimum")
SETTING(CNumber, KivSliderMax, "slider_maximum", "number_maximum")
SETTING(ESliderStyle, KivSliderStyle, "slider_style")
SETTING(ESliderOrient, KivSliderOrientation, "slider_orientation")
SETTING(int32_t, KivSliderPositions, "slider_positions")
SETTING(ESliderTicks, KivSliderTicks, "slider_ticks")
SETTING(CNumber, KivSliderTickLoc, "slider_tick_loc")
SETTING(ESliderFill, KivSliderFill, "slider_fill")
SETTING(double, KivAngleRange, "angle_range")
SETTING(double, KivAngleOffset, "angle_offset")

// Scrolling, scaling and zooming
SETTING(EScrollbarStyle, KivScrollbarStyle, "scrollbar_style")
SETTING(CNumber, KivScrollPage, "scroll_page")
SETTING(CNumber, KivScrollPageInc, "scroll_page_increment")
SETTING(CNumber, KivScrollButtonInc, "scroll_button_increment")
SETTING(bool, KivFitInView, "fit_in_view")
SETTING(int32_t, KivFitInViewCushion, "fit_in_view_cushion")
SETTING(double, KivScale, "scale")
SETTING(double, KivScaleX, "scale_x", "scale")
SETTING(double, KivScaleY, "scale_y", "scale")
SETTING(double, KivResolutionX, "resolution_x", "resolution")
SETTING(double, KivResolutionY, "resolution_y", "resolution")
SETTING(double, KivLocalResolutionX, "local_resolution_x", "local_resolution", "resolution_x", "resolution")
SETTING(double, KivLocalResolutionY, "local_resolution_y", "local_resolution", "resolution_y", "resolution")
SETTING(double, KivBaseResolutionX, "base_resolution_x", "base_resolution", "resolution_x", "resolution")
SETTING(double, KivBaseResolutionY, "base_resolution_y", "base_resolution", "resolution_y", "resolution")
SETTING(double, KivZoom, "zoom")
SETTING(double, KivZoomMin, "zoom_min")
SETTING(double, KivZoomMax, "zoom_max")

// Lists, cells and tabs
SETTING(int32_t, KivMaxItems, "max_items")
SETTING(int32_t, KivCellCount, "cell_count")
SETTING(int32_t, KivCellCountX, "cell_count_x", "cell_count")
SETTING(int32_t, KivCellCountY, "cell_count_y", "cell_count")
SETTING(int32_t, KivCellSizeX, "cell_size_x", "cell_size")
SETTING(int32_t, KivCellSizeY, "cell_size_y", "cell_size")
SETTING(int32_t, KivCellSpacingX, "cell_spacing_x", "cell_spacing")
SETTING(int32_t, KivCellSpacingY, "cell_spacing_y", "cell_spacing")
SETTING(ETabStyle, KivTabStyle, "tab_style")
SETTING(int32_t, KivEnclosureIndex, "enclosure_index")
SETTING(int32_t, KivToolFrame, "tool_frame")

// Popups
SETTING(double, KivMenuPosX, "menu_pos_x")
SETTING(double, KivMenuPosY, "menu_pos_y")
SETTING(double, KivPopupPosX, "popup_pos_x")
SETTING(double, KivPopupPosY, "popup_pos_y")

// Size boxes and progress
SETTING(bool, KivSizeFiller, "size_filler")
SETTING(bool, KivSizeLive, "size_live")
SETTING(bool, KivProgressAutoHide, "progress_auto_hide")

// clang-format on

#undef SETTING

CRectL KivPad(const CJorvane& layout, const CRectL& value)
{
    // Each side is resolved on its own, with the same side of `value` as its default. With only
    // pad_left 5 in the text, the other three sides keep the caller's numbers; adding pad 2 makes
    // those three 2.
    return { KivPadLeft(layout, value.left), KivPadTop(layout, value.top), KivPadRight(layout, value.right),
        KivPadBottom(layout, value.bottom) };
}

CRectL KivWhiteSpace(const CJorvane& layout, const CRectL& value)
{
    return { KivWhiteSpaceLeft(layout, value.left), KivWhiteSpaceTop(layout, value.top),
        KivWhiteSpaceRight(layout, value.right), KivWhiteSpaceBottom(layout, value.bottom) };
}

CRectL KivFrameSize(const CJorvane& layout, const CRectL& value)
{
    return { KivFrameSizeLeft(layout, value.left), KivFrameSizeTop(layout, value.top),
        KivFrameSizeRight(layout, value.right), KivFrameSizeBottom(layout, value.bottom) };
}

CPointL KivIconOffset(const CJorvane& layout, const CPointL& value)
{
    // icon_offset sets both axes, and an axis name overrides it for that axis alone: icon_offset 2
    // with icon_offset_y 0 gives (2, 0).
    return { First(layout, value.x, "icon_offset_x", "icon_offset"),
        First(layout, value.y, "icon_offset_y", "icon_offset") };
}

CRectL KivScrollerGaps(const CJorvane& layout, const CRectL& value)
{
    return { First(layout, value.left, "scroller_gap_left"), First(layout, value.top, "scroller_gap_top"),
        First(layout, value.right, "scroller_gap_right"),
        First(layout, value.bottom, "scroller_gap_bottom") };
}

CPointL KivCellCount(const CJorvane& layout, const CPointL& value)
{
    // cell_count 3 alone gives 3 by 3, and adding cell_count_x 4 gives 4 by 3.
    return { KivCellCountX(layout, value.x), KivCellCountY(layout, value.y) };
}

CPointL KivCellSize(const CJorvane& layout, const CPointL& value)
{
    return { KivCellSizeX(layout, value.x), KivCellSizeY(layout, value.y) };
}

CPointL KivCellSpacing(const CJorvane& layout, const CPointL& value)
{
    return { KivCellSpacingX(layout, value.x), KivCellSpacingY(layout, value.y) };
}

CNumber KivMajorIncrement(const CJorvane& layout)
{
    // The default is ten times the minor increment, which itself falls back to increment and then
    // to 1. A text with only increment 0.5 gives 5, and one with none of these names gives 10.
    return First(layout, CNumber(10 * KivMinorIncrement(layout, 1.0).Float()), "major_increment");
}

CIconSet KivIconSet(const CJorvane& layout)
{
    return layout.Get_CIconSet("icon");
}

// Reads the same name as KivIconSet, so one icon entry serves both, and the caller chooses the
// type. With no default to pass in, the result for an undefined name is up to CJorvane.
CIcon KivIcon(const CJorvane& layout)
{
    return layout.Get_CIcon("icon");
}

CFont KivFont(const CJorvane& layout, const char* name, const CFont& value)
{
    int32_t font = 0;
    // The text holds a font number while the default is a CFont, so First, which uses one type for
    // both, doesn't fit here. A hit is turned into a font by GetDrawToolsFont.
    return layout.Find_num32(name, font) ? GetDrawToolsFont(EFont(font)) : value;
}

CFont KivTextFont(const CJorvane& layout)
{
    // The default font is fetched before the lookup, so CDrawTools::Get() must return a usable
    // object even if the text names its own font. This goes for the functions below that pass a UI
    // font too.
    return KivFont(layout, "text_font", CDrawTools::Get()->Font_UI());
}

CFont KivLabelFont(const CJorvane& layout)
{
    return KivFont(layout, "label_font", CDrawTools::Get()->Font_UI());
}

CFont KivBoldLabelFont(const CJorvane& layout)
{
    // label_font isn't tried here, so a text that changes the label font must also set
    // bold_label_font if bold labels are to follow.
    return KivFont(layout, "bold_label_font", CDrawTools::Get()->Font_UIBold());
}

CFont KivControlFont(const CJorvane& layout)
{
    return KivFont(layout, "control_font", CDrawTools::Get()->Font_UI());
}

CFont KivPushButtonFont(const CJorvane& layout)
{
    return KivFont(layout, "push_button_font", CDrawTools::Get()->Font_UI());
}

CFont KivMenuFont(const CJorvane& layout)
{
    // Without menu_font this takes control_font, and then the UI font, so control_font alone
    // changes menus too. KivMenuBarFont has the same fallback but doesn't try menu_font.
    return KivFont(layout, "menu_font", KivControlFont(layout));
}

CFont KivMenuBarFont(const CJorvane& layout)
{
    return KivFont(layout, "menu_bar_font", KivControlFont(layout));
}

CColor KivColor1(const CJorvane& layout, const CColor& value)
{
    // Alpha is the top eight bits of `value` and can't be set by the text. The other components
    // are resolved separately: with a default of 0xFF102030, color1_r 64 gives 0xFF402030.
    return CColor(CColor::PackARGB(uint8_t(value.Value() >> 24),
        ColorPart(layout, value.Red(), "color1_r", "color1_c", "color1_h"),
        ColorPart(layout, value.Green(), "color1_g", "color1_m", "color1_s"),
        ColorPart(layout, value.Blue(), "color1_b", "color1_y", "color1_v")));
}

CColor KivColor2(const CJorvane& layout, const CColor& value)
{
    return CColor(CColor::PackARGB(uint8_t(value.Value() >> 24),
        ColorPart(layout, value.Red(), "color2_r", "color2_c", "color2_h"),
        ColorPart(layout, value.Green(), "color2_g", "color2_m", "color2_s"),
        ColorPart(layout, value.Blue(), "color2_b", "color2_y", "color2_v")));
}

void KivViewTips(const CJorvane& layout, CView& view)
{
    // The first name is for platform-specific texts.
    static constexpr struct {
        const char* ownName;
        const char* name;
        ETipKind kind;
    } kTips[] = {
        { "view_tip_mac", "view_tip", kTip_Any },
        { "view_tip_enabled_mac", "view_tip_enabled", kTip_Enabled },
        { "view_tip_disabled_mac", "view_tip_disabled", kTip_Disabled },
        { "view_help_mac", "view_help", kHelp_Any },
        { "view_help_enabled_mac", "view_help_enabled", kHelp_Enabled },
        { "view_help_disabled_mac", "view_help_disabled", kHelp_Disabled },
    };
    // Looked up once, because a single tip_placement applies to the tips and help texts alike.
    const ETipPlacement placement = KivTipPlacement(layout, ETipPlacement::Default);
    for (const auto& tip : kTips) {
        // A fresh string per row keeps one row's text from carrying over into the next.
        CString text;
        // The general name is only tried if the platform's own name is undefined. Rows don't
        // exclude each other: a text with view_tip and view_tip_enabled adds both. A defined but
        // empty text is added as well.
        if (Find(layout, tip.ownName, text) || Find(layout, tip.name, text))
            view.AddTipPlaced(text, placement, tip.kind);
    }
}

CWindowState KivWindowState(const CJorvane& layout)
{
    return CWindowState(layout);
}

int32_t SmoothInterpolation(int32_t from, int32_t to, double t)
{
    // From 0 to this angle the sine climbs from 0 to 1, steeply at first and flat at the end,
    // which produces the slowdown.
    constexpr double kQuarter = std::numbers::pi_v<float> / 2;
    // Subtracting in double avoids an int32_t overflow when the bounds lie far apart.
    const double distance = double(to) - from;
    // From 0 to 100, a `t` of 0.5 gives a sine of about 0.707 and so a value of about 71.
    const auto value = Saturate<int32_t>(from + RoundF(std::sin(t * kQuarter) * distance));
    // Keeps the result within the bounds, so a slightly negative `t` yields `from`. This relies on
    // `from` not being greater than `to`.
    return std::max(std::min(value, to), from);
}

} // namespace Teskar
