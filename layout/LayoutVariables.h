/*
 * Gives code that measures or builds views a typed way to ask what a layout text says about them.
 * A caller passes its own default and gets back either that or the text's value, so it needs no
 * separate check for a missing setting. Functions such as KivPad and KivCellSize return related
 * settings together and agree with the functions for the single parts. The functions for
 * particular fonts, such as KivTextFont, take no default, because they choose one themselves.
 */
#pragma once

#include "foundation/CFlags.h"
#include "foundation/CNumber.h"
#include "foundation/CObjID.h"
#include "foundation/CRect.h"
#include "graphics/DrawModes.h"
#include "layout/LayoutConstants.h"

namespace Teskar {

// A declaration is enough here for references and return types. A caller that receives a CColor,
// CFont or CIcon by value must include the full definition itself.
class CColor;
class CFont;
class CIcon;
class CIconSet;
class CJorvane;
class CPane;
class CView;
struct CWindowState;
// The fixed underlying type lets these enums be passed by value without including their headers.
// It must match the type in the enum's definition, or code that sees both won't compile.
enum class EButtonKind : int32_t;
enum class ETipPlacement : int32_t;
using CFlags32 = CFlags<uint32_t>;

// The settings that a layout text can specify for a view. Each function looks up its names for the view that
// is being measured or created, and returns the given value if the text doesn't define any of them. Options
// can be specified all together or individually by name, which takes precedence. `forceOn` and `forceOff`
// override the text, and `forceOn` overrides `forceOff`.

// Views
CObjID KivViewID(const CJorvane& layout, CObjID value);
CObjID KivObjectID(const CJorvane& layout, CObjID value);
CObjID KivMessageID(const CJorvane& layout, CObjID value);
CMenuID KivMenuID(const CJorvane& layout, CMenuID value);
CItemID KivCommandID(const CJorvane& layout, CItemID value);
CItemID KivItemID(const CJorvane& layout, CItemID value);
// The name in the text is tool_set, not tool_id.
CObjID KivToolID(const CJorvane& layout, CObjID value);
// Both force sets are empty by default, so a plain call leaves the result to the text and `value`.
CFlags32 KivViewOptions(
    const CJorvane& layout, CFlags32 value, CFlags32 forceOn = {}, CFlags32 forceOff = {});
CFlags32 KivViewBinding(
    const CJorvane& layout, CFlags32 value, CFlags32 forceOn = {}, CFlags32 forceOff = {});
int32_t KivBoundsWidth(const CJorvane& layout, int32_t value);
int32_t KivBoundsHeight(const CJorvane& layout, int32_t value);
// KivViewTips uses this for a view's tips and help texts, with ETipPlacement::Default as the
// default.
ETipPlacement KivTipPlacement(const CJorvane& layout, ETipPlacement value);

// Windows
int32_t KivWindowStyle(const CJorvane& layout, int32_t value);
CFlags32 KivWindowFeatures(
    const CJorvane& layout, CFlags32 value, CFlags32 forceOn = {}, CFlags32 forceOff = {});
bool KivWindowAutoOpen(const CJorvane& layout, bool value);

// Sizes and spaces inside views
int32_t KivInteriorWidth(const CJorvane& layout, int32_t value);
int32_t KivInteriorHeight(const CJorvane& layout, int32_t value);
// Reads pad_width only. The names pad and pad_x don't feed into it; they belong to the four sides
// below.
int32_t KivPadWidth(const CJorvane& layout, int32_t value);
int32_t KivPadHeight(const CJorvane& layout, int32_t value);
// Tries pad_left, pad_x and then pad. With pad 8 and pad_x 4, left and right are 4 while top and
// bottom are 8.
int32_t KivPadLeft(const CJorvane& layout, int32_t value);
int32_t KivPadTop(const CJorvane& layout, int32_t value);
int32_t KivPadRight(const CJorvane& layout, int32_t value);
int32_t KivPadBottom(const CJorvane& layout, int32_t value);
CRectL KivPad(const CJorvane& layout, const CRectL& value);
// Follows the same order as the pads: the side's own name, then white_space_x or white_space_y,
// then white_space.
int32_t KivWhiteSpaceLeft(const CJorvane& layout, int32_t value);
int32_t KivWhiteSpaceTop(const CJorvane& layout, int32_t value);
int32_t KivWhiteSpaceRight(const CJorvane& layout, int32_t value);
int32_t KivWhiteSpaceBottom(const CJorvane& layout, int32_t value);
CRectL KivWhiteSpace(const CJorvane& layout, const CRectL& value);

// Frames
EFrameStyle KivFrameStyle(const CJorvane& layout, EFrameStyle value);
// frame_size_x covers left and right, frame_size_y top and bottom, and frame_size all four.
// frame_style isn't consulted, so a style doesn't change the sizes returned here.
int32_t KivFrameSizeLeft(const CJorvane& layout, int32_t value);
int32_t KivFrameSizeTop(const CJorvane& layout, int32_t value);
int32_t KivFrameSizeRight(const CJorvane& layout, int32_t value);
int32_t KivFrameSizeBottom(const CJorvane& layout, int32_t value);
CRectL KivFrameSize(const CJorvane& layout, const CRectL& value);

// Texts
CString KivText(const CJorvane& layout, CString value);
CString KivLabel(const CJorvane& layout, CString value);
CString KivTitle(const CJorvane& layout, CString value);
// Reads text_align only, so text_align_x has no effect on it.
ETextAlign KivTextAlign(const CJorvane& layout, ETextAlign value);
// Falls back to text_align, so the general name sets the horizontal alignment.
ETextAlign KivTextAlignX(const CJorvane& layout, ETextAlign value);
// Unlike the horizontal alignment this has no fallback: with only text_align in the text it
// returns `value`.
ETextAlign KivTextAlignY(const CJorvane& layout, ETextAlign value);
ETextTrim KivTextTrim(const CJorvane& layout, ETextTrim value);
CFlags32 KivTextOptions(
    const CJorvane& layout, CFlags32 value, CFlags32 forceOn = {}, CFlags32 forceOff = {});
int32_t KivTextWidth(const CJorvane& layout, int32_t value);
int32_t KivTextCharacters(const CJorvane& layout, int32_t value);
int32_t KivTextDigits(const CJorvane& layout, int32_t value);
int32_t KivTextLines(const CJorvane& layout, int32_t value);
int32_t KivMaxCharacters(const CJorvane& layout, int32_t value);
int32_t KivMinGrowWidth(const CJorvane& layout, int32_t value);
int32_t KivMaxGrowWidth(const CJorvane& layout, int32_t value);
int32_t KivMinGrowLines(const CJorvane& layout, int32_t value);
int32_t KivMaxGrowLines(const CJorvane& layout, int32_t value);
EPos KivGrowAnchor(const CJorvane& layout, EPos value);
CFlags32 KivStaticOptions(
    const CJorvane& layout, CFlags32 value, CFlags32 forceOn = {}, CFlags32 forceOff = {});

// Fonts
CFont KivTextFont(const CJorvane& layout);
// Defaults to the UI font without trying text_font, so texts and labels have to be set separately.
CFont KivLabelFont(const CJorvane& layout);
CFont KivBoldLabelFont(const CJorvane& layout);
CFont KivControlFont(const CJorvane& layout);
// Doesn't try control_font, so a text that changes only the control font leaves push buttons with
// the UI font.
CFont KivPushButtonFont(const CJorvane& layout);
CFont KivMenuFont(const CJorvane& layout);
CFont KivMenuBarFont(const CJorvane& layout);

// Pictures
CIconSet KivIconSet(const CJorvane& layout);
CIcon KivIcon(const CJorvane& layout);
CPointL KivIconOffset(const CJorvane& layout, const CPointL& value);

// Buttons
CString KivButtonLabel(const CJorvane& layout, CString value);
EButtonStyle KivButtonStyle(const CJorvane& layout, EButtonStyle value);
EButtonKind KivButtonKind(const CJorvane& layout, EButtonKind value);
EButtonValue KivButtonValue(const CJorvane& layout, EButtonValue value);
EControlSize KivControlSize(const CJorvane& layout, EControlSize value);
EControlOrient KivControlOrient(const CJorvane& layout, EControlOrient value);
bool KivTriState(const CJorvane& layout, bool value);
// Tries default_button and then ok_button, while KivOKButton tries them in reverse, so one name
// alone answers both. With default_button true and ok_button false, this returns true and
// KivOKButton returns false.
bool KivDefaultButton(const CJorvane& layout, bool value);
bool KivOKButton(const CJorvane& layout, bool value);
bool KivCancelButton(const CJorvane& layout, bool value);

// Numbers
CNumber KivNumberValue(const CJorvane& layout, CNumber value);
CNumber KivNumberMin(const CJorvane& layout, CNumber value);
CNumber KivNumberMax(const CJorvane& layout, CNumber value);
CFlags32 KivNumberFormat(
    const CJorvane& layout, CFlags32 value, CFlags32 forceOn = {}, CFlags32 forceOff = {});
int32_t KivDecimalDigits(const CJorvane& layout, int32_t value);
// Tries increment and then minor_increment, while KivMinorIncrement tries them in reverse. Either
// name alone answers both functions; they can differ if the text defines both names or neither.
CNumber KivIncrement(const CJorvane& layout, CNumber value);
CNumber KivMinorIncrement(const CJorvane& layout, CNumber value);
// Takes no default, because it derives one from the minor increment.
CNumber KivMajorIncrement(const CJorvane& layout);

// Sliders
CNumber KivSliderValue(const CJorvane& layout, CNumber value);
// The slider's value and bounds fall back to the number names, but not the other way round. With
// number_maximum 10 and slider_maximum 5, KivSliderMax returns 5 and KivNumberMax still returns
// 10.
CNumber KivSliderMin(const CJorvane& layout, CNumber value);
CNumber KivSliderMax(const CJorvane& layout, CNumber value);
ESliderStyle KivSliderStyle(const CJorvane& layout, ESliderStyle value);
ESliderOrient KivSliderOrientation(const CJorvane& layout, ESliderOrient value);
int32_t KivSliderPositions(const CJorvane& layout, int32_t value);
ESliderTicks KivSliderTicks(const CJorvane& layout, ESliderTicks value);
CNumber KivSliderTickLoc(const CJorvane& layout, CNumber value);
ESliderFill KivSliderFill(const CJorvane& layout, ESliderFill value);
CFlags32 KivAngleSliderOptions(
    const CJorvane& layout, CFlags32 value, CFlags32 forceOn = {}, CFlags32 forceOff = {});
double KivAngleRange(const CJorvane& layout, double value);
double KivAngleOffset(const CJorvane& layout, double value);

// Scrolling, scaling and zooming
CFlags32 KivScrollerAttributes(
    const CJorvane& layout, CFlags32 value, CFlags32 forceOn = {}, CFlags32 forceOff = {});
// The sides are named one by one, from scroller_gap_left to scroller_gap_bottom. No shared name
// sets them together, so an omitted side keeps its part of `value`.
CRectL KivScrollerGaps(const CJorvane& layout, const CRectL& value);
EScrollbarStyle KivScrollbarStyle(const CJorvane& layout, EScrollbarStyle value);
CNumber KivScrollPage(const CJorvane& layout, CNumber value);
CNumber KivScrollPageInc(const CJorvane& layout, CNumber value);
CNumber KivScrollButtonInc(const CJorvane& layout, CNumber value);
bool KivFitInView(const CJorvane& layout, bool value);
int32_t KivFitInViewCushion(const CJorvane& layout, int32_t value);
// Reads scale only. Code that treats the axes separately needs KivScaleX and KivScaleY, which try
// scale_x or scale_y first.
double KivScale(const CJorvane& layout, double value);
double KivScaleX(const CJorvane& layout, double value);
double KivScaleY(const CJorvane& layout, double value);
double KivResolutionX(const CJorvane& layout, double value);
double KivResolutionY(const CJorvane& layout, double value);
// Tries local_resolution_x, local_resolution, resolution_x and resolution in that order, so the
// general local name beats the plain one for the axis. With local_resolution 150 and resolution_x
// 300 this returns 150, while KivResolutionX returns 300.
double KivLocalResolutionX(const CJorvane& layout, double value);
double KivLocalResolutionY(const CJorvane& layout, double value);
// Has the same order as the local resolution but with the base names. Neither looks at the other's
// names: local_resolution alone leaves this at `value`.
double KivBaseResolutionX(const CJorvane& layout, double value);
double KivBaseResolutionY(const CJorvane& layout, double value);
double KivZoom(const CJorvane& layout, double value);
double KivZoomMin(const CJorvane& layout, double value);
double KivZoomMax(const CJorvane& layout, double value);

// Lists, cells and tabs
int32_t KivMaxItems(const CJorvane& layout, int32_t value);
CFlags32 KivRadioOptions(
    const CJorvane& layout, CFlags32 value, CFlags32 forceOn = {}, CFlags32 forceOff = {});
CFlags32 KivComboOptions(
    const CJorvane& layout, CFlags32 value, CFlags32 forceOn = {}, CFlags32 forceOff = {});
CFlags32 KivListOptions(
    const CJorvane& layout, CFlags32 value, CFlags32 forceOn = {}, CFlags32 forceOff = {});
CFlags32 KivCellOptions(
    const CJorvane& layout, CFlags32 value, CFlags32 forceOn = {}, CFlags32 forceOff = {});
// Reads cell_count only. The type of the second argument picks the overload, so pass a CPointL to
// have the axes resolved separately.
int32_t KivCellCount(const CJorvane& layout, int32_t value);
CPointL KivCellCount(const CJorvane& layout, const CPointL& value);
int32_t KivCellCountX(const CJorvane& layout, int32_t value);
int32_t KivCellCountY(const CJorvane& layout, int32_t value);
// Tries cell_size_x and then cell_size, so cell_size 20 alone gives 20 on both axes.
int32_t KivCellSizeX(const CJorvane& layout, int32_t value);
int32_t KivCellSizeY(const CJorvane& layout, int32_t value);
CPointL KivCellSize(const CJorvane& layout, const CPointL& value);
int32_t KivCellSpacingX(const CJorvane& layout, int32_t value);
int32_t KivCellSpacingY(const CJorvane& layout, int32_t value);
CPointL KivCellSpacing(const CJorvane& layout, const CPointL& value);
ETabStyle KivTabStyle(const CJorvane& layout, ETabStyle value);
int32_t KivEnclosureIndex(const CJorvane& layout, int32_t value);
int32_t KivToolFrame(const CJorvane& layout, int32_t value);

// Popups
double KivMenuPosX(const CJorvane& layout, double value);
double KivMenuPosY(const CJorvane& layout, double value);
double KivPopupPosX(const CJorvane& layout, double value);
double KivPopupPosY(const CJorvane& layout, double value);

// Size boxes and progress
bool KivSizeFiller(const CJorvane& layout, bool value);
bool KivSizeLive(const CJorvane& layout, bool value);
bool KivProgressAutoHide(const CJorvane& layout, bool value);

/// The font that the text specifies under the given name
CFont KivFont(const CJorvane& layout, const char* name, const CFont& value);
/// The start and end colours of a slider's fill
CColor KivColor1(const CJorvane& layout, const CColor& value);
// Doesn't fall back to the first colour: a text with only color1 names leaves this one at `value`.
CColor KivColor2(const CJorvane& layout, const CColor& value);

// The view's rectangle in its parent: its cell without its cushions, or the part of the parent's interior
// named by "frame_interior". The parent can be null.
CRectL KivFrame(const CJorvane& layout, const CView* parent);
int32_t KivLeft(const CJorvane& layout, const CView* parent);
int32_t KivTop(const CJorvane& layout, const CView* parent);
int32_t KivRight(const CJorvane& layout, const CView* parent);
int32_t KivBottom(const CJorvane& layout, const CView* parent);
int32_t KivWidth(const CJorvane& layout, const CView* parent);
int32_t KivHeight(const CJorvane& layout, const CView* parent);

// Margins are free space inside a container, cushions free space around a view in its cell. These functions
// read the view's measures, so a builder sees what it has set itself.
CRectL KivMargin(const CJorvane& layout, const CRectL& value);
int32_t KivMarginLeft(const CJorvane& layout, int32_t value);
int32_t KivMarginTop(const CJorvane& layout, int32_t value);
int32_t KivMarginRight(const CJorvane& layout, int32_t value);
int32_t KivMarginBottom(const CJorvane& layout, int32_t value);
CRectL KivCushion(const CJorvane& layout, const CRectL& value);
int32_t KivCushionLeft(const CJorvane& layout, int32_t value);
int32_t KivCushionTop(const CJorvane& layout, int32_t value);
int32_t KivCushionRight(const CJorvane& layout, int32_t value);
int32_t KivCushionBottom(const CJorvane& layout, int32_t value);

/// Sets the view's tips and help texts from its description.
void KivViewTips(const CJorvane& layout, CView& view);
// CWindowState is only declared above, so a caller must include its definition to use the result.
CWindowState KivWindowState(const CJorvane& layout);

/// Interpolates between two bounds, slowing down towards the end. `t` goes from 0 to 1.
int32_t SmoothInterpolation(int32_t from, int32_t to, double t);

} // namespace Teskar
