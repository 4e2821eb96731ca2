#pragma once

#include <cstdint>

namespace Teskar {

/// Options for creating a view.
enum EViewOptions : uint32_t {
    kView_NoOptions = 0,
    kView_Invisible = 0x1,
    kView_Disabled = 0x2,
    kView_Target = 0x4,
    /// Can have the keyboard focus; implies `kView_Target`
    kView_Bullseye = 0x8,
    /// Can be reached with Tab; implies `kView_Bullseye`
    kView_TabStop = 0x10,
    kView_TargetRing = 0x20,
    kView_ContextClick = 0x40,
    kView_InvalidOnActivate = 0x80,
    kView_DrawBuffer = 0x100,
    kView_DrawParts = 0x200,
    kView_ChunkyScroll = 0x400,
    kView_EntireScroll = 0x800,
    kView_BigCoordinates = 0x1000,
    kView_IgnoreMouseEvents = 0x2000,
    kView_MultiOnMouseUp = 0x4000,
    kView_NoFocusOnClick = 0x8000,
    kView_NoTabNavigate = 0x10000,
    kView_SupressSurrenders = 0x20000,
};

/// How a view adapts to its enclosure, and its content to the view.
enum EBinding : uint32_t {
    kBind_Fixed = 0,

    // The size follows the enclosure's.
    kBind_XSizeable = 0x1,
    kBind_YSizeable = 0x2,
    kBind_Sizeable = 0x3,

    // What the position is relative to. Without any of these, the view stays where it is.
    kBind_XCenter = 0x4,
    kBind_YCenter = 0x8,
    kBind_Left = 0x10,
    kBind_Top = 0x20,
    kBind_Right = 0x40,
    kBind_Bottom = 0x80,

    // The content can be larger than the view.
    kBind_XScrollable = 0x100,
    kBind_YScrollable = 0x200,
    kBind_Scrollable = 0x300,

    // The edge that the content stays aligned with when the view is resized. With two opposite edges, the
    // content stays where it is.
    kBind_PinLeft = 0x400,
    kBind_PinTop = 0x800,
    kBind_PinRight = 0x1000,
    kBind_PinBottom = 0x2000,

    // Where content is placed if it is smaller than the view. Without any of these, it is centred.
    kBind_LimitLeft = 0x4000,
    kBind_LimitTop = 0x8000,
    kBind_LimitRight = 0x10000,
    kBind_LimitBottom = 0x20000,

    /// The view's local coordinates are those of the port.
    kBind_PortCoordinates = 0x40000,

    kBind_FixedLeft = kBind_Left,
    kBind_FixedMidX = kBind_XCenter,
    kBind_FixedRight = kBind_Right,
    kBind_FixedTop = kBind_Top,
    kBind_FixedMidY = kBind_YCenter,
    kBind_FixedBottom = kBind_Bottom,
    kBind_FixedCenterLeft = kBind_XCenter | kBind_Left,
    kBind_FixedCenterTop = kBind_YCenter | kBind_Top,
    kBind_FixedCenterRight = kBind_XCenter | kBind_Right,
    kBind_FixedCenterBottom = kBind_YCenter | kBind_Bottom,
    kBind_SizeLeft = kBind_XSizeable | kBind_Left,
    kBind_SizeMidX = kBind_XSizeable | kBind_XCenter,
    kBind_SizeRight = kBind_XSizeable | kBind_Right,
    kBind_SizeTop = kBind_YSizeable | kBind_Top,
    kBind_SizeMidY = kBind_YSizeable | kBind_YCenter,
    kBind_SizeBottom = kBind_YSizeable | kBind_Bottom,
    kBind_SizeCenterLeft = kBind_XSizeable | kBind_FixedCenterLeft,
    kBind_SizeCenterTop = kBind_YSizeable | kBind_FixedCenterTop,
    kBind_SizeCenterRight = kBind_XSizeable | kBind_FixedCenterRight,
    kBind_SizeCenterBottom = kBind_YSizeable | kBind_FixedCenterBottom,
    kBind_FixedTopLeft = kBind_Top | kBind_Left,
    kBind_FixedTopMiddle = kBind_Top | kBind_XCenter,
    kBind_FixedTopRight = kBind_Top | kBind_Right,
    kBind_FixedMiddleLeft = kBind_YCenter | kBind_Left,
    kBind_FixedMiddle = kBind_YCenter | kBind_XCenter,
    kBind_FixedMiddleRight = kBind_YCenter | kBind_Right,
    kBind_FixedBottomLeft = kBind_Bottom | kBind_Left,
    kBind_FixedBottomMiddle = kBind_Bottom | kBind_XCenter,
    kBind_FixedBottomRight = kBind_Bottom | kBind_Right,
    kBind_XNoPin = kBind_PinLeft | kBind_PinRight,
    kBind_YNoPin = kBind_PinTop | kBind_PinBottom,
    kBind_NoPin = kBind_XNoPin | kBind_YNoPin,
    kBind_PinTopLeft = kBind_PinTop | kBind_PinLeft,
    kBind_PinTopRight = kBind_PinTop | kBind_PinRight,
    kBind_PinBottomLeft = kBind_PinBottom | kBind_PinLeft,
    kBind_PinBottomRight = kBind_PinBottom | kBind_PinRight,
    kBind_LimitTopLeft = kBind_LimitTop | kBind_LimitLeft,
    kBind_LimitTopMiddle = kBind_LimitTop,
    kBind_LimitTopRight = kBind_LimitTop | kBind_LimitRight,
    kBind_LimitMiddleLeft = kBind_LimitLeft,
    kBind_LimitMiddle = 0,
    kBind_LimitMiddleRight = kBind_LimitRight,
    kBind_LimitBottomLeft = kBind_LimitBottom | kBind_LimitLeft,
    kBind_LimitBottomMiddle = kBind_LimitBottom,
    kBind_LimitBottomRight = kBind_LimitBottom | kBind_LimitRight,
    kBind_ScrollTopLeft = kBind_Scrollable | kBind_PinTopLeft,
    kBind_ScrollTopRight = kBind_Scrollable | kBind_PinTopRight,
    kBind_ScrollBottomLeft = kBind_Scrollable | kBind_PinBottomLeft,
    kBind_ScrollBottomRight = kBind_Scrollable | kBind_PinBottomRight,
};

/// Whether a change isn't painted, is marked to be painted, or is painted immediately.
enum class ERepaint { Never, Later, Now };

enum class EScrollMethod {
    /// Moves the pixels on the screen, and paints the exposed area.
    Standard,
    /// Like `Standard`, but paints the exposed strips one by one.
    Chunky,
    /// Repaints everything.
    Entire,
};
/// Whether scrolling updates the scroll bars.
enum class EScrollBars { Keep, Update };
/// Whether scrolling affects everything that is visible, or only what is inside the port's current clip.
enum class EScrollArea { Visible, Clip };
/// Whether it is enough to show a part of a rectangle.
enum class EExpose { Part, Whole };
/// The axes along which the mouse wheel scrolls
enum class EScrollWheelAxis : int32_t { Horizontal = 1, Vertical = 2, Both = 3 };

enum class ESearch { Children, Descendants };
enum class ETabDirection { Backward, Forward };

} // namespace Teskar
