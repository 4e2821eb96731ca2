#pragma once

#include <cstdint>

namespace Teskar {

class CJorvane;

/// Defines the names of options, styles, fonts and alignments for layout texts.
void KivSetGlobals(CJorvane& layout);

// Those that are only used by controls are declared here.

enum class ETabStyle : int32_t { Default, IconBar };
enum class EScrollbarStyle : int32_t { Default, Outline, Ostrel, OstrelMini };
enum class ESliderStyle : int32_t { Standard, Block, Corvath };
enum class ESliderOrient : int32_t { AutoOrient, Horizontal, Vertical };
enum class ESliderTicks : int32_t { None, OneLoc };
enum class ESliderFill : int32_t {
    None,
    Custom,
    SolidRGB,
    SolidCMY,
    SolidHSV,
    GradientRGB,
    GradientCMY,
    GradientHSV,
};
enum class EControlOrient : int32_t { Default, Horizontal, Vertical, Left, Right, Up, Down };
constexpr bool IsUpright(EControlOrient orient)
{
    return orient >= EControlOrient::Vertical && orient <= EControlOrient::Right;
}
/// Whether the indicator points down or to the right.
constexpr bool IsFlipped(EControlOrient orient)
{
    return orient == EControlOrient::Right || orient == EControlOrient::Down;
}
enum class EPos : int32_t {
    TopLeft,
    TopMiddle,
    TopRight,
    MiddleLeft,
    Center,
    MiddleRight,
    BottomLeft,
    BottomMiddle,
    BottomRight,
};

enum ENumberFormat : uint32_t {
    kNumber_Default = 0,
    kNumber_Integer = 0,
    kNumber_Decimal = 0x1,
    kNumber_FixedDecimal = 0x2,
    kNumber_PadInteger = 0x4,
    kNumber_ShowPlus = 0x8,
    kNumber_WrapAround = 0x10,
};

enum EScrollerAttributes : uint32_t {
    kScroller_NoControls = 0,
    kScroller_XBar = 0x1,
    kScroller_YBar = 0x2,
    kScroller_SizeBox = 0x4,
    kScroller_AllControls = 0x7,
    kScroller_WellFrame = 0x8,
    kScroller_AutoHideScrollBars = 0x10,
};

/// The parts of a scroller for `CView::Interior`
enum EScrollerInterior : uint32_t {
    kInterior_ScrollerPane = 0,
    kInterior_ScrollerGapLeft = 5,
    kInterior_ScrollerGapTop = 6,
    kInterior_ScrollerGapRight = 7,
    kInterior_ScrollerGapBottom = 8,
};

enum EEditOptions : uint32_t {
    kEdit_NoOptions = 0,
    kEdit_MultiLine = 0x1,
    kEdit_AutoGrow = 0x2,
    kEdit_NoFrame = 0x4,
    kEdit_ReadOnly = 0x8,
    kEdit_Password = 0x10,
    kEdit_CanScroll = 0x20,
    kEdit_ReturnIsEnter = 0x40,
    kEdit_IgnoreFKeys = 0x80,
    kEdit_NoRangeAlert = 0x100,
};

enum EStaticOptions : uint32_t {
    kStatic_NoOptions = 0,
    kStatic_Wrap = 0x1,
    kStatic_GroupTitle = 0x2,
};

enum EAngleSliderOptions : uint32_t {
    kAngleSlider_Default = 0,
    kAngleSlider_CCW = 0,
    kAngleSlider_CW = 0x1,
    kAngleSlider_BiDirectional = 0x2,
    kAngleSlider_PinValue = 0x4,
};

enum ECellSheetOptions : uint32_t {
    kCellSheet_NoOptions = 0,
    /// The sheet grows to the right instead of downwards.
    kCellSheet_FlowRight = 0x1,
    /// A single column, or row, whose cells are as wide, or high, as the view
    kCellSheet_OneDimension = 0x2,
    /// In one dimension, each cell object has its own size.
    kCellSheet_SizeVariable = 0x4,
    /// These sizes are calculated again when the view is resized.
    kCellSheet_VariableResizes = 0x8,
    /// The cells grow to fill the view.
    kCellSheet_FillEmpty = 0x10,
    /// With Shift or the command key, several cells can be selected.
    kCellSheet_MultiSelect = 0x20,
    /// All of them must be next to each other.
    kCellSheet_ContiguousSelect = 0x40,
    // These two have no effect.
    kCellSheet_TrackSelect = 0x80,
    kCellSheet_TrackRange = 0x100,
    /// A click beside the cells deselects all of them.
    kCellSheet_DeselectOutside = 0x200,
};

enum ERadioOptions : uint32_t {
    kRadio_NoOptions = 0,
    kRadio_CustomItems = 0x1,
    kRadio_ReportAll = 0x2,
};

enum EComboOptions : uint32_t {
    kCombo_NoOptions = 0,
    kCombo_Editable = 0x1,
    kCombo_CustomItems = 0x2,
};

enum EListBoxOptions : uint32_t {
    kListBox_NoOptions = 0,
    kListBox_MultiSelect = 0x1,
    kListBox_ContiguousSelect = 0x2,
    kListBox_TrackSelect = 0x4,
    kListBox_TrackRange = 0x8,
    kListBox_DeselectOutside = 0x10,
};

} // namespace Teskar
