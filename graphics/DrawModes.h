#pragma once

#include <cstdint>

namespace Teskar {

/// How a colour is combined with what is already there.
enum class EDrawMode : int32_t { Copy, Or, Xor, Clear, NotCopy, NotOr, NotXor, NotClear };

/// Whether text hides what is behind it.
enum class ETextMode : int32_t { Transparent, Opaque };

/// Where a brush or pen gets its colour from.
enum class EDrawTheme : int32_t { OwnColors = 0, Theme = 2 };

enum class ETextAlign : int32_t { Default, Left, Top = 1, Center, Right, Bottom = 3, Full };
enum class ETextTrim : int32_t { None, Start, Middle, End };

/// The part of a line of text that is placed at a point.
enum class ETextPos : int32_t { BelowLeading, Top, Middle, Baseline, BelowBaseline, Bottom };

/// Options for drawing and measuring text. Without a colour option, the font's own colour is used.
enum ETextFlags : uint32_t {
    kText_Disabled = 2,
    kText_Wrap = 4,
    kText_BrushColor = 8,
    kText_PenColor = 16,
};

/// The fonts that layouts name by number.
enum class EFont {
    System,
    Application,
    UI,
    UIBold,
    UIItalic,
    UIBoldItalic,
    UILarge,
    UILargeBold,
    UILargeItalic,
    UILargeBoldItalic,
    UIMedium,
    UIMediumBold,
    UIMediumItalic,
    UIMediumBoldItalic,
    UISmall,
    UISmallBold,
    UISmallItalic,
    UISmallBoldItalic,
    UIMicro,
    UIMicroBold,
    UIMicroItalic,
    UIMicroBoldItalic,
};

enum EFontStyle : uint32_t {
    kFontStyle_Bold = 1,
    kFontStyle_Italic = 2,
    kFontStyle_Underline = 4,
    kFontStyle_Outline = 16,
    kFontStyle_Shadow = 32,
    kFontStyle_Condense = 64,
    kFontStyle_Extend = 128,
};

/// What the pixels of an image hold.
enum class EImageFormat : int32_t { Color = 0, Alpha = 1, Gray = 2 };

enum class EThemeFrame : int32_t {
    FocusRing = 1,
    EditText,
    Placard,
    Well,
    ListBox,
    PrimaryGroup,
    SecondaryGroup,
    Separator,
    Window,
};

enum class EFrameStyle : int32_t {
    Empty = 0,
    PrimaryGroup,
    SecondaryGroup,
    SolidDark,
    SolidGray,
    SolidLight,
    ActiveBorder,
    DimBorder,
    Out3D,
    In3D,
    ScrollerWell,
    Etched,
    TargetRing,
    Placard,
    DividerLeft = 50,
    DividerTop,
    DividerRight,
    DividerBottom,
    DividerLeftRight,
    DividerTopBottom,
    /// Dividers that contrast with the interface brightness set for the process
    DividerLeftUIK = 60,
    DividerTopUIK,
    DividerRightUIK,
    DividerBottomUIK,
};

/// In an inactive window, enabled buttons are `Inactive` and disabled ones `Disactive`.
enum class EButtonState : int32_t { Normal, Pressed, Rollover, Inactive, Disabled, Disactive };
enum class EButtonValue : int32_t { Off, On, Neutral };
enum class EButtonStyle : int32_t {
    Default,
    Bevel,
    Push,
    Check,
    Radio,
    Round,
    SmallCheck,
    SmallRadio,
    SmallRound,
    Disclosure,
    Tool,
    None,
};
enum class EControlSize : int32_t { Normal, Small, Large };

} // namespace Teskar
