/*
 * Combines flags for views, windows and controls from the variables of a layout. Each kind has a
 * table that maps variable names to bits, and a public function that hands this table to Options
 * together with the name of a variable for the whole set. Options applies the caller's default,
 * the whole set, the single options and the forced bits in that order, so later steps override
 * earlier ones. The tables are constant and the layout is only read.
 */
#include "layout/CJorvane.h"
#include "layout/LayoutVariables.h"
#include "views/ViewOptions.h"
#include "views/windows/CWindow.h"

#include <span>

namespace Teskar {

namespace {

// Connects a boolean variable of the layout language with a bit. An inverted entry lets texts use
// a positive name for a bit that means the opposite.
struct COption {
    const char* name;
    uint32_t bit;
    /// Whether the option clears the bit
    bool inverted = false;
};

// The strings are looked up exactly as they stand here, so changing one would cut off the texts
// that use it.
constexpr COption kViewOptions[] = {
    { "view_invisible", kView_Invisible },
    { "view_disabled", kView_Disabled },
    { "view_target", kView_Target },
    { "view_bullseye", kView_Bullseye },
    { "view_tabstop", kView_TabStop },
    { "view_target_ring", kView_TargetRing },
    { "view_context_click", kView_ContextClick },
    { "view_invalid_on_activate", kView_InvalidOnActivate },
    { "view_draw_buffer", kView_DrawBuffer },
    { "view_draw_parts", kView_DrawParts },
    { "view_chunky_scroll", kView_ChunkyScroll },
    { "view_entire_scroll", kView_EntireScroll },
    { "view_big_coordinates", kView_BigCoordinates },
    { "view_ignore_mouse_events", kView_IgnoreMouseEvents },
    { "view_multi_on_mouse_up", kView_MultiOnMouseUp },
    { "view_no_focus_on_click", kView_NoFocusOnClick },
    { "view_no_tab_navigate", kView_NoTabNavigate },
    { "view_supress_surrenders", kView_SupressSurrenders },
};

// The CWindow constructor reads these with an empty default, so features that are neither named
// nor contained in window_features stay off.
constexpr COption kWindowFeatures[] = {
    { "window_can_close", kWin_CanClose },
    { "window_can_move", kWin_CanMove },
    { "window_can_size", kWin_CanSize },
    { "window_has_size_box", kWin_HasSizeBox },
    { "window_live_resize", kWin_LiveResize },
    { "window_can_zoom", kWin_CanZoom },
    { "window_can_collapse", kWin_CanCollapse },
    { "window_can_maximize", kWin_CanMaximize },
    { "window_can_minimize", kWin_CanMinimize },
    { "window_can_target", kWin_CanTarget },
    { "window_can_bullseye", kWin_CanBullseye },
    { "window_can_tabstop", kWin_CanTabStop },
    { "window_open_hidden", kWin_OpenHidden },
    { "window_auto_delete", kWin_AutoDelete },
    { "window_disable_owner", kWin_DisableOwner },
    { "window_drop_files", kWin_DropFiles },
    { "window_resolution_independent", kWin_ResolutionIndependent },
};

// The framed option is inverted because the bit removes the frame: true clears kEdit_NoFrame and
// false sets it.
constexpr COption kTextOptions[] = {
    { "text_multi_line", kEdit_MultiLine },
    { "text_auto_grow", kEdit_AutoGrow },
    { "text_framed", kEdit_NoFrame, true },
    { "text_read_only", kEdit_ReadOnly },
    { "text_password", kEdit_Password },
    { "text_can_scroll", kEdit_CanScroll },
    { "text_return_is_enter", kEdit_ReturnIsEnter },
    { "text_ignore_fkeys", kEdit_IgnoreFKeys },
    { "text_no_range_alert", kEdit_NoRangeAlert },
};

constexpr COption kStaticOptions[] = {
    { "static_wrap", kStatic_Wrap },
    { "static_group_title", kStatic_GroupTitle },
};

// Integers have no entry, since kNumber_Integer is 0 and has no bit to set. A text gets them by
// turning decimal_number off.
constexpr COption kNumberFormat[] = {
    { "decimal_number", kNumber_Decimal },
    { "decimal_fixed", kNumber_FixedDecimal },
    { "integer_pad", kNumber_PadInteger },
    { "show_plus", kNumber_ShowPlus },
    { "wrap_around", kNumber_WrapAround },
};

// Counterclockwise is the absence of a bit, so a text selects it by setting angle_slider_clockwise
// to false.
constexpr COption kAngleSliderOptions[] = {
    { "angle_slider_clockwise", kAngleSlider_CW },
    { "angle_slider_bidirectional", kAngleSlider_BiDirectional },
    { "angle_slider_pin_value", kAngleSlider_PinValue },
};

// There is no name for all controls together. A text can turn on the two bars and the size box one
// by one, or give scroller_attributes the value 7.
constexpr COption kScrollerAttributes[] = {
    { "scroller_horizontal_bar", kScroller_XBar },
    { "scroller_vertical_bar", kScroller_YBar },
    { "scroller_size_box", kScroller_SizeBox },
    { "scroller_well_frame", kScroller_WellFrame },
    { "scroller_autohide_scrollbars", kScroller_AutoHideScrollBars },
};

constexpr COption kRadioOptions[] = {
    { "radio_custom_items", kRadio_CustomItems },
    { "radio_report_all", kRadio_ReportAll },
};

constexpr COption kComboOptions[] = {
    { "combo_editable", kCombo_Editable },
    { "combo_custom_items", kCombo_CustomItems },
};

// These resemble the cell options below, but the bits differ: selecting several items is 0x1 here
// and 0x20 there. The values of list_options and cell_options can't be exchanged.
constexpr COption kListOptions[] = {
    { "list_multi_select", kListBox_MultiSelect },
    { "list_contiguous_select", kListBox_ContiguousSelect },
    { "list_track_select", kListBox_TrackSelect },
    { "list_track_range", kListBox_TrackRange },
    { "list_deselect_outside", kListBox_DeselectOutside },
};

constexpr COption kCellOptions[] = {
    { "cell_flow_right", kCellSheet_FlowRight },
    { "cell_one_dimension", kCellSheet_OneDimension },
    { "cell_size_variable", kCellSheet_SizeVariable },
    { "cell_variable_resizes", kCellSheet_VariableResizes },
    { "cell_fill_empty", kCellSheet_FillEmpty },
    { "cell_multi_select", kCellSheet_MultiSelect },
    { "cell_contiguous_select", kCellSheet_ContiguousSelect },
    { "cell_track_select", kCellSheet_TrackSelect },
    { "cell_track_range", kCellSheet_TrackRange },
    { "cell_deselect_outside", kCellSheet_DeselectOutside },
};

// Works on its own copy of `value` and returns the result. For text options, a default of 0x1 with
// text_options at 0x8 becomes 0x8; text_multi_line on makes it 0x9, text_framed off makes it 0xD,
// and a forceOff of 0x8 leaves 0x5.
CFlags32 Options(const CJorvane& layout, const char* name, std::span<const COption> options, CFlags32 value,
    CFlags32 forceOn, CFlags32 forceOff)
{
    // The whole set replaces the default instead of being merged with it, so it has to come before
    // the single options that refine it.
    layout.Find_CFlags32(name, value);
    for (const COption& option : options) {
        // A variable that isn't defined leaves its bit alone, which is different from one that is
        // false. Comparing with `inverted` flips the value for inverted entries only.
        if (bool on = false; layout.Find_bool(option.name, on))
            value.Set(option.bit, on != option.inverted);
    }
    // Forced bits come last, so a text can't override them. A bit that is in both sets ends up on,
    // because clearing precedes setting.
    value.Clear(forceOff.Bits());
    value.Set(forceOn.Bits());
    return value;
}

} // namespace

// `value` is only the default, which the text can change. What a view can't do without belongs in
// forceOn, and what it can't support in forceOff.
CFlags32 KivViewOptions(const CJorvane& layout, CFlags32 value, CFlags32 forceOn, CFlags32 forceOff)
{
    return Options(layout, "view_options", kViewOptions, value, forceOn, forceOff);
}

CFlags32 KivViewBinding(const CJorvane& layout, CFlags32 value, CFlags32 forceOn, CFlags32 forceOff)
{
    // Bindings have no names of their own, so the empty table leaves only the whole set and the
    // forced bits.
    return Options(layout, "view_binding", {}, value, forceOn, forceOff);
}

CFlags32 KivWindowFeatures(const CJorvane& layout, CFlags32 value, CFlags32 forceOn, CFlags32 forceOff)
{
    return Options(layout, "window_features", kWindowFeatures, value, forceOn, forceOff);
}

CFlags32 KivTextOptions(const CJorvane& layout, CFlags32 value, CFlags32 forceOn, CFlags32 forceOff)
{
    return Options(layout, "text_options", kTextOptions, value, forceOn, forceOff);
}

// Static texts have their own bits: 0x1 means wrapping here, but several lines in the text
// options, so each set needs its own function.
CFlags32 KivStaticOptions(const CJorvane& layout, CFlags32 value, CFlags32 forceOn, CFlags32 forceOff)
{
    return Options(layout, "static_options", kStaticOptions, value, forceOn, forceOff);
}

CFlags32 KivNumberFormat(const CJorvane& layout, CFlags32 value, CFlags32 forceOn, CFlags32 forceOff)
{
    return Options(layout, "number_format", kNumberFormat, value, forceOn, forceOff);
}

CFlags32 KivAngleSliderOptions(const CJorvane& layout, CFlags32 value, CFlags32 forceOn, CFlags32 forceOff)
{
    return Options(layout, "angle_slider_options", kAngleSliderOptions, value, forceOn, forceOff);
}

CFlags32 KivScrollerAttributes(const CJorvane& layout, CFlags32 value, CFlags32 forceOn, CFlags32 forceOff)
{
    return Options(layout, "scroller_attributes", kScrollerAttributes, value, forceOn, forceOff);
}

CFlags32 KivRadioOptions(const CJorvane& layout, CFlags32 value, CFlags32 forceOn, CFlags32 forceOff)
{
    return Options(layout, "radio_options", kRadioOptions, value, forceOn, forceOff);
}

CFlags32 KivComboOptions(const CJorvane& layout, CFlags32 value, CFlags32 forceOn, CFlags32 forceOff)
{
    return Options(layout, "combo_options", kComboOptions, value, forceOn, forceOff);
}

CFlags32 KivListOptions(const CJorvane& layout, CFlags32 value, CFlags32 forceOn, CFlags32 forceOff)
{
    return Options(layout, "list_options", kListOptions, value, forceOn, forceOff);
}

// The text can change the default through cell_options or the single names, and the forced bits
// are applied afterwards, as for the other sets.
CFlags32 KivCellOptions(const CJorvane& layout, CFlags32 value, CFlags32 forceOn, CFlags32 forceOff)
{
    return Options(layout, "cell_options", kCellOptions, value, forceOn, forceOff);
}

} // namespace Teskar
