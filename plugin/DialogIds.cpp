/*
 * Defines the ids by which code and layouts refer to the same dialogs, controls, menus and
 * commands. They are built from path-like names, apart from the zoom commands, which are derived
 * from a common base. The header has to be included here: a const at namespace scope is private to
 * its source file unless an extern declaration comes first, so without it the other files wouldn't
 * link. The zoom ids also depend on the order of the definitions.
 */
#include "plugin/DialogIds.h"

namespace Project {

using Teskar::CItemID;
using Teskar::CMenuID;
using Teskar::CObjID;

// PDialog passes this id to its base class as the dialog's own; the ids below belong to what is
// inside it.
const CObjID kDialog_Project("Project/LX/Dialog");
const CObjID kProject_PreviewPane("Project/LX/Dialog/Preview/Pane");
const CObjID kProject_ZoomCombo("Project/LX/Dialog/ZoomCombo");
// The exposure dialog has an OK and a Cancel button too. The SetEV part of their names keeps those
// ids apart from these.
const CObjID kProject_OKButton("Project/LX/Dialog/OKButton");
const CObjID kProject_CancelButton("Project/LX/Dialog/CancelButton");
const CObjID kProject_DepthPopup("Project/LX/Dialog/DepthPopup");
// This is the control that opens the menu, not the menu itself: PDialog looks up a CFlyoutPopup
// with this id and gives it fResponseMenu.
const CObjID kProject_ResponseCurveMenu("Project/LX/Dialog/ResponseCurve/FlyoutMenu");
const CObjID kProject_FPSettings("Project/LX/Dialog/FPSettings");
const CObjID kProject_Histogram("Project/LX/Dialog/Histogram");
// PDialog expects a CVarnelSlider here. It starts at the factor that the histogram supplies for
// the preview, which is also its double-click default and the value set by a reset.
const CObjID kProject_FPScale("Project/LX/Dialog/FPScale");
const CObjID kProject_Thumbnails("Project/LX/Dialog/Thumbnails");
const CObjID kProject_ToningSettings("Project/LX/Dialog/ToningSettings");
const CObjID kProject_ToneSwitchPane("Project/LX/Dialog/TMethodContainer/Switch");
const CObjID kProject_Deghost("Project/LX/Dialog/DeGhost");
const CObjID kProject_LocalAdaptPane("Project/LX/Dialog/TMethodContainer/LocalAdapt");
const CObjID kProject_ExposeGammaPane("Project/LX/Dialog/TMethodContainer/ExposureGamma");
const CObjID kProject_WPHistogram("Project/LX/Dialog/TMethodContainer/WPHistogram");
const CObjID kProject_ToneBlankPane("Project/LX/Dialog/TMethodContainer/Blank");
const CObjID kProject_LASettings("Project/LX/Dialog/LocalAdaptationSettings");
const CObjID kProject_ToningMethod("Project/LX/Dialog/ToningMethodPopup");
const CObjID kProject_LASwitchPane("Project/LX/Dialog/Toning/LocalAdapt/Switch");
const CObjID kProject_ToneCurve("Project/LX/Dialog/Toning/LocalAdapt/ToningCurve");
const CObjID kProject_ToneCurveInput("Project/LX/Dialog/Toning/LocalAdapt/CurveInput");
const CObjID kProject_ToneCurveOutput("Project/LX/Dialog/Toning/LocalAdapt/CurveOutput");
const CObjID kProject_ToneCurveReset("Project/LX/Dialog/Toning/LocalAdapt/CurveReset");
const CObjID kProject_ToneCurveCase("Project/LX/Dialog/Toning/LocalAdapt/ToneCurveCase");
const CObjID kProject_ToneCurveCorner("Project/LX/Dialog/Toning/LocalAdapt/CurveCorner");
const CObjID kProject_ToneCurveHRamp("Project/LX/Dialog/Toning/LocalAdapt/ToneCurveHorzRamp");
const CObjID kProject_ToneCurveVRamp("Project/LX/Dialog/Toning/LocalAdapt/ToneCurveVertRamp");
const CObjID kProject_GlowExtend("Project/LX/Dialog/Toning/LocalAdapt/GlowExtendSlider");
const CObjID kProject_GlowStrength("Project/LX/Dialog/Toning/LocalAdapt/GlowStrengthSlider");
const CObjID kProject_DynamicRange("Project/LX/Dialog/Toning/LocalAdapt/DynamicRangeSlider");
const CObjID kProject_Shadow("Project/LX/Dialog/Toning/LocalAdapt/ShadowSlider");
const CObjID kProject_Highlight("Project/LX/Dialog/Toning/LocalAdapt/HighlightSlider");
const CObjID kProject_Detail("Project/LX/Dialog/Toning/LocalAdapt/DetailSlider");
const CObjID kProject_LAExposure("Project/LX/Dialog/Toning/LocalAdapt/LAExposureSlider");
const CObjID kProject_Vibrance("Project/LX/Dialog/Toning/LocalAdapt/VibranceSlider");
const CObjID kProject_Saturation("Project/LX/Dialog/Toning/LocalAdapt/SaturationSlider");
const CObjID kProject_EdgeSmoothness("Project/LX/Dialog/Toning/LocalAdapt/EdgeSmoothness");
const CObjID kProject_Exposure("Project/LX/Dialog/Toning/ExposureGamma/ExposureSlider");
const CObjID kProject_Gamma("Project/LX/Dialog/Toning/ExposureGamma/GammaSlider");
const CObjID kProject_PresetMenu("Project/LX/Dialog/PresetPopup");
// A CFlyoutPopup, which gets fPresetControl as its menu, whereas the similarly named
// kProject_PresetMenu has to be a CRadioPopup.
const CObjID kProject_PresetControl("Project/LX/Dialog/PresetControl");

const CObjID kDialog_SetEV("Project/LX/SetEV");
const CObjID kProject_EVThumbnail("Project/LX/SetEV/EVThumbnail");
const CObjID kProject_PrevButton("Project/LX/SetEV/PrevButton");
const CObjID kProject_Caption("Project/LX/SetEV/Caption");
const CObjID kProject_NextButton("Project/LX/SetEV/NextButton");
const CObjID kProject_SrcFilename("Project/LX/SetEV/SrcFilename");
const CObjID kProject_EVMode("Project/LX/SetEV/EVMode");
const CObjID kProject_UseExpTime("Project/LX/SetEV/UseExpTime");
const CObjID kProject_ExpTimeControls("Project/LX/SetEV/ExpTimeControls");
const CObjID kProject_ExpTime("Project/LX/SetEV/ExpTime");
const CObjID kProject_FStop("Project/LX/SetEV/FStop");
const CObjID kProject_ISO("Project/LX/SetEV/ISO");
const CObjID kProject_UseEV("Project/LX/SetEV/UseEV");
const CObjID kProject_EVControls("Project/LX/SetEV/EVControls");
const CObjID kProject_RawEV("Project/LX/SetEV/RawEV");
const CObjID kProject_EVOKButton("Project/LX/SetEV/OKButton");
const CObjID kProject_EVCancelButton("Project/LX/SetEV/CancelButton");

const CMenuID kMenu_ResponseFlyout("Project/LX/RCMenu/RCFlyoutMenu");
const CItemID kCmnd_AutoResponseCurve("Project/LX/RCMenu/Auto");
const CItemID kCmnd_LoadResponseCurve("Project/LX/RCMenu/Load");
const CItemID kCmnd_SaveResponseCurve("Project/LX/RCMenu/Save");
const CMenuID kMenu_PresetControlFlyout("Project/LX/PCMenu/PCFlyoutMenu");
const CItemID kCmnd_LoadPreset("Project/LX/PCMenu/LoadPreset");
const CItemID kCmnd_SavePreset("Project/LX/PCMenu/SavePreset");
const CItemID kCmnd_DeleteCurrentPreset("Project/LX/PCMenu/DeleteCurrentPreset");

const CMenuID kZoomMenu_Menu("Project/Zoom/Menu");
// The base has to be defined before the ids derived from it, since globals in one source file are
// initialized in the order in which they are written.
const CItemID kZoomMenu_Base("Project/Zoom/Menu/Base", 20, 0);
// The second argument is also the command's place in the kZooms table of PDialog::HandleZoomMenu.
// For example, kZoomMenu_33 has 3, and kZooms[3] is a third. Inserting a zoom here means inserting
// its factor there and renumbering everything after it.
const CItemID kZoomMenu_6(kZoomMenu_Base, 0);
const CItemID kZoomMenu_12(kZoomMenu_Base, 1);
const CItemID kZoomMenu_25(kZoomMenu_Base, 2);
const CItemID kZoomMenu_33(kZoomMenu_Base, 3);
const CItemID kZoomMenu_50(kZoomMenu_Base, 4);
const CItemID kZoomMenu_66(kZoomMenu_Base, 5);
const CItemID kZoomMenu_100(kZoomMenu_Base, 6);
const CItemID kZoomMenu_200(kZoomMenu_Base, 7);
const CItemID kZoomMenu_300(kZoomMenu_Base, 8);
const CItemID kZoomMenu_400(kZoomMenu_Base, 9);
const CItemID kZoomMenu_600(kZoomMenu_Base, 10);
const CItemID kZoomMenu_800(kZoomMenu_Base, 11);
const CItemID kZoomMenu_1000(kZoomMenu_Base, 12);
const CItemID kZoomMenu_1200(kZoomMenu_Base, 13);
const CItemID kZoomMenu_1600(kZoomMenu_Base, 14);
// This is the last id with an entry in kZooms, a zoom of 1 like that of kZoomMenu_100. The next
// two fit the picture instead and are handled before the table is read.
const CItemID kZoomMenu_Actual(kZoomMenu_Base, 15);
const CItemID kZoomMenu_FitView(kZoomMenu_Base, 16);
const CItemID kZoomMenu_FitScreen(kZoomMenu_Base, 17);
// A copy, so it must follow the definition of kZoomMenu_6. HandleZoomMenu counts offsets from
// here, which gives the right table index only while this is the command with offset 0.
const CItemID kZoomMenu_First = kZoomMenu_6;
const CItemID kZoomMenu_Last = kZoomMenu_FitScreen;

const CMenuID kMenu_PiImage("Project/Lumifuse/Menu/Image");
const CMenuID kMenu_PiLayer("Project/Lumifuse/Menu/Layer");
const CMenuID kMenu_PiType("Project/Lumifuse/Menu/Type");
const CMenuID kMenu_PiSelect("Project/Lumifuse/Menu/Select");
const CMenuID kMenu_PiFilter("Project/Lumifuse/Menu/Filter");
const CMenuID kMenu_Pi3D("Project/Lumifuse/Menu/3D");

} // namespace Project
