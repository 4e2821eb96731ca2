/*
 * Declares the ids that code shares with the layouts to find controls and to recognize menus and
 * commands. PDialog looks up its controls by them, and checks the kind of control as well as the
 * id. The language doesn't fix the order in which globals of different source files are
 * initialized, so these ids are best read once the program runs, as PDialog's constructor does,
 * and not in the initializer of another global.
 */
#pragma once

#include "foundation/CObjID.h"

namespace Project {

// The main dialog and its controls. Layouts assign the ids to the controls.
extern const Teskar::CObjID kDialog_Project;
// PDialog::CheckControls throws if the layout has no PPreviewPane with this id. GetPreviewPane
// returns null instead, for code that can do without the pane.
extern const Teskar::CObjID kProject_PreviewPane;
// Optional: without a CZoomProgressCombo of this id, GetZoomPanel and GetProgressBar return null.
extern const Teskar::CObjID kProject_ZoomCombo;
extern const Teskar::CObjID kProject_OKButton;
// While the Option key is held down, PDialog changes the title of the button with this id to
// Reset.
extern const Teskar::CObjID kProject_CancelButton;
extern const Teskar::CObjID kProject_DepthPopup;
extern const Teskar::CObjID kProject_ResponseCurveMenu;
extern const Teskar::CObjID kProject_FPSettings;
extern const Teskar::CObjID kProject_Histogram;
extern const Teskar::CObjID kProject_FPScale;
extern const Teskar::CObjID kProject_Thumbnails;
extern const Teskar::CObjID kProject_ToningSettings;
extern const Teskar::CObjID kProject_ToneSwitchPane;
extern const Teskar::CObjID kProject_Deghost;
extern const Teskar::CObjID kProject_LocalAdaptPane;
extern const Teskar::CObjID kProject_ExposeGammaPane;
extern const Teskar::CObjID kProject_WPHistogram;
extern const Teskar::CObjID kProject_ToneBlankPane;
extern const Teskar::CObjID kProject_LASettings;
extern const Teskar::CObjID kProject_ToningMethod;
extern const Teskar::CObjID kProject_LASwitchPane;
extern const Teskar::CObjID kProject_ToneCurve;
// The input and output fields have to be CEditNumber controls, or the dialog throws as it
// initializes its view.
extern const Teskar::CObjID kProject_ToneCurveInput;
extern const Teskar::CObjID kProject_ToneCurveOutput;
extern const Teskar::CObjID kProject_ToneCurveReset;
extern const Teskar::CObjID kProject_ToneCurveCase;
extern const Teskar::CObjID kProject_ToneCurveCorner;
extern const Teskar::CObjID kProject_ToneCurveHRamp;
extern const Teskar::CObjID kProject_ToneCurveVRamp;
extern const Teskar::CObjID kProject_GlowExtend;
extern const Teskar::CObjID kProject_GlowStrength;
extern const Teskar::CObjID kProject_DynamicRange;
extern const Teskar::CObjID kProject_Shadow;
extern const Teskar::CObjID kProject_Highlight;
extern const Teskar::CObjID kProject_Detail;
extern const Teskar::CObjID kProject_LAExposure;
extern const Teskar::CObjID kProject_Vibrance;
extern const Teskar::CObjID kProject_Saturation;
extern const Teskar::CObjID kProject_EdgeSmoothness;
extern const Teskar::CObjID kProject_Exposure;
extern const Teskar::CObjID kProject_Gamma;
extern const Teskar::CObjID kProject_PresetMenu;
extern const Teskar::CObjID kProject_PresetControl;

// The exposure dialog and its controls
extern const Teskar::CObjID kDialog_SetEV;
extern const Teskar::CObjID kProject_EVThumbnail;
extern const Teskar::CObjID kProject_PrevButton;
// This constant and several below don't mention the exposure dialog, but their ids are in its
// SetEV group like the rest.
extern const Teskar::CObjID kProject_Caption;
extern const Teskar::CObjID kProject_NextButton;
extern const Teskar::CObjID kProject_SrcFilename;
extern const Teskar::CObjID kProject_EVMode;
extern const Teskar::CObjID kProject_UseExpTime;
extern const Teskar::CObjID kProject_ExpTimeControls;
extern const Teskar::CObjID kProject_ExpTime;
extern const Teskar::CObjID kProject_FStop;
extern const Teskar::CObjID kProject_ISO;
extern const Teskar::CObjID kProject_UseEV;
extern const Teskar::CObjID kProject_EVControls;
extern const Teskar::CObjID kProject_RawEV;
extern const Teskar::CObjID kProject_EVOKButton;
extern const Teskar::CObjID kProject_EVCancelButton;

// The small menus of the main dialog, and their commands
extern const Teskar::CMenuID kMenu_ResponseFlyout;
extern const Teskar::CItemID kCmnd_AutoResponseCurve;
extern const Teskar::CItemID kCmnd_LoadResponseCurve;
extern const Teskar::CItemID kCmnd_SaveResponseCurve;
extern const Teskar::CMenuID kMenu_PresetControlFlyout;
extern const Teskar::CItemID kCmnd_LoadPreset;
extern const Teskar::CItemID kCmnd_SavePreset;
extern const Teskar::CItemID kCmnd_DeleteCurrentPreset;

// The zoom menu. Its commands have consecutive numbers, from the first to the last one.
extern const Teskar::CMenuID kZoomMenu_Menu;
// The commands below are defined as this id with an offset from 0 to 17.
extern const Teskar::CItemID kZoomMenu_Base;
extern const Teskar::CItemID kZoomMenu_6;
extern const Teskar::CItemID kZoomMenu_12;
extern const Teskar::CItemID kZoomMenu_25;
extern const Teskar::CItemID kZoomMenu_33;
extern const Teskar::CItemID kZoomMenu_50;
extern const Teskar::CItemID kZoomMenu_66;
extern const Teskar::CItemID kZoomMenu_100;
extern const Teskar::CItemID kZoomMenu_200;
extern const Teskar::CItemID kZoomMenu_300;
extern const Teskar::CItemID kZoomMenu_400;
extern const Teskar::CItemID kZoomMenu_600;
extern const Teskar::CItemID kZoomMenu_800;
extern const Teskar::CItemID kZoomMenu_1000;
extern const Teskar::CItemID kZoomMenu_1200;
extern const Teskar::CItemID kZoomMenu_1600;
// Sets the same zoom as kZoomMenu_100, but is a command of its own with its own number.
extern const Teskar::CItemID kZoomMenu_Actual;
extern const Teskar::CItemID kZoomMenu_FitView;
extern const Teskar::CItemID kZoomMenu_FitScreen;
// The offset of a zoom command from this id is its index in PDialog's table of zooms: 6 for
// kZoomMenu_100.
extern const Teskar::CItemID kZoomMenu_First;
// When a command is added at the end, this id has to be moved to it in the source file, or the new
// command falls outside the range.
extern const Teskar::CItemID kZoomMenu_Last;

// The menus in the plug-in's menu bar other than the standard ones
extern const Teskar::CMenuID kMenu_PiImage;
extern const Teskar::CMenuID kMenu_PiLayer;
extern const Teskar::CMenuID kMenu_PiType;
extern const Teskar::CMenuID kMenu_PiSelect;
extern const Teskar::CMenuID kMenu_PiFilter;
extern const Teskar::CMenuID kMenu_Pi3D;

} // namespace Project
