/*
 * Ties the toning controls to the merge's record through tables that pair a control's id with a
 * member of the record. LoadToningVars goes from the record to the controls and writes limited
 * values back. The handlers go the other way: they store a new value, have the preview recomputed
 * where needed and mark the preset as custom. Numbers pass through FollowEntry, which waits until
 * typing ends. The curve plot holds the points being edited, and UpdateToningCurve copies them to
 * the record.
 */
#include "app/CValueMessage.h"
#include "controls/buttons/CCheckButton.h"
#include "controls/buttons/CIconButton.h"
#include "controls/fields/CEditNumber.h"
#include "controls/popups/CFlyoutPopup.h"
#include "controls/popups/CRadioPopup.h"
#include "controls/scrolling/CScroller.h"
#include "controls/sliders/CEditSlider.h"
#include "merge/PLumifuseUIPlugin.h"
#include "plugin/CCurvePlot.h"
#include "plugin/CGrayRamp.h"
#include "plugin/DialogIds.h"
#include "plugin/LayoutControls.h"
#include "plugin/PDialog.h"
#include "views/panes/CCasePane.h"
#include "views/panes/CScrollPane.h"
#include "views/panes/CSwitchPane.h"

#include <algorithm>
#include <cmath>

namespace Project {

using Teskar::CCheckButton;
using Teskar::CEditNumber;
using Teskar::CEditSlider;
using Teskar::CNumber;
using Teskar::CObjID;
using Teskar::CRadioPopup;
using Teskar::CValMsg;
using Teskar::CValueMessage;

namespace {

// The entries of the popups

struct OfferedDepth {
    uint32_t bits;
    const char* name;
};

// The popup shows the entries in this order, and a station maps back by position: station 2 is
// index 1, which is 16 bit. The table and the popup can't get out of step as long as both use this
// array.
constexpr OfferedDepth kDepths[] = {
    { 32, "$$$/Project/Lumifuse/Dialog/Depth/Popup/B32=32 Bit" },
    { 16, "$$$/Project/Lumifuse/Dialog/Depth/Popup/B16=16 Bit" },
    { 8, "$$$/Project/Lumifuse/Dialog/Depth/Popup/B08= 8 Bit" },
};

struct OfferedMethod {
    int32_t method;
    const char* name;
    /// Contains its settings.
    const CObjID& panel;
};

const OfferedMethod kMethods[] = {
    { host::kLocalAdaptation, "$$$/Project/Lumifuse/Dialog/ToningMethod/Popup/LA=Local Adaptation",
        kProject_LocalAdaptPane },
    { host::kEqualizeHistogram, "$$$/Project/Lumifuse/Dialog/ToningMethod/Popup/Histogram=Equalize Histogram",
        kProject_ToneBlankPane },
    { host::kExposureAndGamma,
        "$$$/Project/Lumifuse/Dialog/ToningMethod/Popup/ExposureGamma=Exposure and Gamma",
        kProject_ExposeGammaPane },
    { host::kHighlightCompression,
        "$$$/Project/Lumifuse/Dialog/ToningMethod/Popup/HighlightComp=Highlight Compression",
        kProject_ToneBlankPane },
};
// LoadToningVars and ShowMethodPanel rely on finding the record's method in the table, so each
// method must have exactly one entry. Only the count is compared here.
static_assert(std::size(kMethods) == host::kToningMethodCount, "The dialog must offer each method.");

struct ToningSlider {
    const CObjID& id;
    float host::ToningVars::*field;
    /// Local Adaptation is too slow to update during a drag.
    bool followsDrag = false;
    /// High values are on the left, and 1 is in the middle.
    bool isLogarithmic = false;
};

// One entry connects a slider fully: its default, its value and its messages all go through this
// table. Sliders are looked up by id, so the order is free.
const ToningSlider kSliders[] = {
    { .id = kProject_GlowExtend, .field = &host::ToningVars::radius },
    { .id = kProject_GlowStrength, .field = &host::ToningVars::threshold },
    { .id = kProject_DynamicRange, .field = &host::ToningVars::contrast, .isLogarithmic = true },
    { .id = kProject_Shadow, .field = &host::ToningVars::shallow },
    { .id = kProject_Highlight, .field = &host::ToningVars::highlights },
    { .id = kProject_Detail, .field = &host::ToningVars::detail },
    { .id = kProject_LAExposure, .field = &host::ToningVars::brightness },
    { .id = kProject_Vibrance, .field = &host::ToningVars::vibrance },
    { .id = kProject_Saturation, .field = &host::ToningVars::saturation },
    { .id = kProject_Exposure, .field = &host::ToningVars::exposure, .followsDrag = true },
    { .id = kProject_Gamma, .field = &host::ToningVars::gamma, .followsDrag = true, .isLogarithmic = true },
};

struct ToningBox {
    const CObjID& id;
    uint8_t host::ToningVars::*field;
};

const ToningBox kBoxes[] = {
    { kProject_EdgeSmoothness, &host::ToningVars::smooth },
};

void GammaSliderMap(
    int32_t& offset, CNumber& value, bool toValue, const Teskar::CSliderControl&, int32_t range, void*)
{
    // With a range of 200, offset 100 gives log2(2) = 1, offset 25 gives log2(8) = 3 and offset
    // 200 gives 0. The other way, 3 gives 200 / 8 = 25. Both branches must stay inverse, or the
    // handle would jump when its value is set again.
    if (toValue)
        value = std::log2(double(range) / offset);
    else
        offset = Teskar::Saturate<int32_t>(std::round(range / std::exp2(value.Float())));
}

/// Fills a popup and selects the first entry.
template <typename Entries> void InitMenu(CRadioPopup& popup, const Entries& entries)
{
    popup.RemoveAllItems();
    for (const auto& entry : entries)
        popup.AppendItem(entry.name);
    popup.SetStation(1);
}

/// The entry that a popup reports, starting at 0; none for other messages.
std::optional<uint32_t> ChosenEntry(const CValueMessage& message, size_t count)
{
    // Station 0 and stations beyond the table give no entry, so a result can be used as an index.
    // With three depths, station 3 gives 2 and station 4 gives nothing.
    const auto* station = dynamic_cast<const CValMsg<uint32_t>*>(&message);
    if (!station || station->Current() == 0 || station->Current() > count)
        return {};
    return station->Current() - 1;
}

} // namespace

void PDialog::InitializeDepthPopup()
{
    auto& popup = RequireControl<CRadioPopup>(*this, kProject_DepthPopup);
    InitMenu(popup, kDepths);
    // A depth of 16 is found at index 1 and gets station 2. A depth that isn't offered leaves the
    // first entry selected.
    const auto depth = std::ranges::find(kDepths, fPlugin.GetOutputBitDepth(), &OfferedDepth::bits);
    if (depth != std::end(kDepths))
        popup.SetStation(uint32_t(depth - kDepths) + 1);
    Preview().RecomputePreviewImage();
}

void PDialog::InitializeToningMethodPopup()
{
    InitMenu(RequireControl<CRadioPopup>(*this, kProject_ToningMethod), kMethods);
}

void PDialog::InitializeToningSettings()
{
    host::ToningVars& vars = Merger().GetToningVars();
    // Rounded down before it becomes the default and is shown, so 20.7 is 20 in both places.
    vars.radius = std::floor(vars.radius);
    for (const ToningSlider& known : kSliders) {
        auto& slider = RequireControl<CEditSlider>(*this, known.id).Slider();
        // The record's current values become the double-click defaults, so call this when it holds
        // the default toning, as after ResetDefaultToningVars.
        slider.SetDoubleClickDefault(vars.*known.field);
        if (known.isLogarithmic)
            slider.SetMapProc(GammaSliderMap, nullptr);
    }
    LoadToningVars(vars);
    SetDeghosting(vars.deghost);
}

void PDialog::LoadToningVars(host::ToningVars& vars)
{
    for (const ToningSlider& known : kSliders) {
        auto& slider = RequireControl<CEditSlider>(*this, known.id);
        slider.SetValue(vars.*known.field);
        // The slider may have limited the value, so what it holds is written back. Otherwise the
        // record could tone with a value that the dialog doesn't show.
        vars.*known.field = float(slider.GetValue().Float());
    }
    for (const ToningBox& known : kBoxes)
        RequireControl<CCheckButton>(*this, known.id).Set(vars.*known.field);

    const auto method = std::ranges::find(kMethods, vars.method, &OfferedMethod::method);
    RequireControl<CRadioPopup>(*this, kProject_ToningMethod)
        .SetStation(uint32_t(method - std::begin(kMethods)) + 1);

    std::vector<QVCurvePoint> points;
    for (int32_t i = 0; i < vars.curve.count; ++i) {
        // A point in the record is output first, then input, while the plot takes the input first.
        // A continuous point isn't a corner, hence the negation. UpdateToningCurve reverses both.
        const auto [output, input] = vars.curve.points[i];
        points.push_back({ float(input), float(output), !vars.curve.continuity[i] });
    }
    CCurvePlot& curve = GetToneCurve();
    curve.SetHistogramView(&GetHistogram());
    curve.SetCurve(points);
    // The controls have been overwritten, so an unfinished entry and its old value no longer
    // count.
    fEditedControl = Teskar::kID_NULL;
    ShowSelectedPoint();
}

void PDialog::UpdateEnable()
{
    // Only depths below 32 bits are toned, here 16 and 8. At 32 bits these controls are disabled,
    // and ShowMethodPanel shows kProject_WPHistogram instead of a method's panel.
    const bool isToned = fPlugin.GetOutputBitDepth() < 32;
    RequireControl<CRadioPopup>(*this, kProject_ToningMethod).SetAble(isToned);
    RequireControl<CRadioPopup>(*this, kProject_PresetMenu).SetAble(isToned);
    for (const ToningBox& known : kBoxes)
        RequireControl<CCheckButton>(*this, known.id).SetAble(isToned);
    if (auto* flyout = FindChild<Teskar::CFlyoutPopup>(kProject_PresetControl))
        flyout->SetAble(isToned);

    auto& deghost = RequireControl<CCheckButton>(*this, kProject_Deghost);
    deghost.SetAble(CanDeghost());
    if (!CanDeghost())
        deghost.SetOff();
    ShowMethodPanel();
}

void PDialog::ShowMethodPanel()
{
    auto& panels = RequireControl<Teskar::CSwitchPane>(*this, kProject_ToneSwitchPane);
    const bool isToned = fPlugin.GetOutputBitDepth() < 32;
    const int32_t method = Merger().GetToningVars().method;
    const CObjID panel
        = isToned ? std::ranges::find(kMethods, method, &OfferedMethod::method)->panel : kProject_WPHistogram;
    // This also runs after each curve edit and each click in the thumbnails. Scrolling only when
    // the panel changes keeps the user's position then.
    if (panels.GetCaseID() != panel) {
        panels.SetCaseID(panel);
        ScrollToPanelTop();
    }
    panels.SetAble(panel != kProject_ToneBlankPane);
    if (panel != kProject_LocalAdaptPane)
        return;

    const CCurvePlot& curve = GetToneCurve();
    const bool hasOnePoint = curve.HasJustOneSelectedPoint();
    RequireControl<Teskar::CIconButton>(*this, kProject_ToneCurveReset).SetAble(!curve.IsCurveReset());
    for (const CObjID id : { kProject_ToneCurveInput, kProject_ToneCurveOutput }) {
        auto& field = RequireControl<CEditNumber>(*this, id);
        // Without exactly one selected point there is no single number to show, so the field is
        // mixed and disabled.
        field.SetMixed(!hasOnePoint);
        field.SetAble(hasOnePoint);
    }
    if (auto* corner = FindChild<CCheckButton>(kProject_ToneCurveCorner)) {
        if (!hasOnePoint)
            corner->SetOff();
        corner->SetAble(hasOnePoint);
    }
}

void PDialog::ScrollToPanelTop()
{
    const auto* scroller = FindChild<Teskar::CScroller>(kProject_ToningSettings);
    Teskar::CScrollPane* const scrolled = scroller ? scroller->GetScrollPane() : nullptr;
    const auto* panel = RequireControl<Teskar::CSwitchPane>(*this, kProject_ToneSwitchPane).GetCasePane();
    if (!scrolled || !panel)
        return;
    // The height is the lowest edge of the panel's children, not that of the panel itself.
    // Children that end at 40, 180 and 120 give 180.
    int32_t height = 0;
    for (const Teskar::CPane* part : panel->Children())
        height = std::max(height, part->GetEnclosureView().bottom);
    scrolled->SetViewBounds({ 0, 0, 0, height }, {}, 0, 0, Teskar::CastF, Teskar::ERepaint::Later);
}

bool PDialog::HandleToningTab(const CValueMessage&)
{
    ScrollToPanelTop();
    return true;
}

bool PDialog::FollowEntry(const CValueMessage& message)
{
    const auto* number = dynamic_cast<const CValMsg<CNumber>*>(&message);
    if (!number)
        return false;
    if (message.Nudged() || message.Action() == Teskar::kValue_Edited) {
        // The old value is kept only at the first step or key in a control. Stepping from 10 to 11
        // and 12 keeps 10, since the second message finds its own id here.
        if (std::exchange(fEditedControl, message.ID()) != message.ID())
            fUneditedValue = number->Old();
        return false;
    }
    if (!message.Entered())
        return false;
    // An entry is compared with the value before all steps, so 10, 11, 12 is new, but 10, 11, 10
    // isn't. If this control wasn't being edited, the message's own old value is used.
    const bool isEdited = std::exchange(fEditedControl, Teskar::kID_NULL) == message.ID();
    return number->Current() != (isEdited ? fUneditedValue : number->Old());
}

bool PDialog::HandleDepthPopup(const CValueMessage& message)
{
    const auto entry = ChosenEntry(message, std::size(kDepths));
    if (!entry)
        return false;
    const bool wasToned = fPlugin.GetOutputBitDepth() < 32;
    fPlugin.SetOutputBitDepth(kDepths[*entry].bits);
    // Only a switch between toned and untoned needs a new preview: 32 to 16 does, 16 to 8 doesn't.
    if (wasToned != (kDepths[*entry].bits < 32)) {
        Preview().RecomputePreviewImage();
        SelectCustomPreset();
    }
    UpdateEnable();
    return true;
}

bool PDialog::HandleWhitePoint(const CValueMessage& message)
{
    return Preview().HandleFPScale(message);
}

bool PDialog::HandleToningMethod(const CValueMessage& message)
{
    const auto entry = ChosenEntry(message, std::size(kMethods));
    host::ToningVars& vars = Merger().GetToningVars();
    if (!entry || vars.method == kMethods[*entry].method)
        return false;
    vars.method = kMethods[*entry].method;
    // Panels can have sliders for the same value.
    LoadToningVars(vars);
    Preview().RecomputePreviewImage(EWaitCursor::Shown);
    SelectCustomPreset();
    UpdateEnable();
    return true;
}

bool PDialog::HandleToneMappingSlider(const CValueMessage& message)
{
    const auto known = std::ranges::find_if(
        kSliders, [&](const ToningSlider& slider) { return slider.id == message.ID(); });
    const auto* number = dynamic_cast<const CValMsg<CNumber>*>(&message);
    if (known == std::end(kSliders) || !number)
        return false;

    // Called for each message of a slider, because it has to see the typing and stepping to
    // recognize the entry later.
    const bool isEntry = FollowEntry(message);
    const bool isMoved = number->Current() != number->First();
    const bool isDone = isEntry || (message.TrackEnd() && isMoved);
    const float value = float(number->Current().Float());
    // The record is updated even when the picture isn't. Dragging Vibrance from 0 to 30 stores
    // each value but recomputes once, on release; Exposure recomputes at each new value.
    const bool isNew = std::exchange(Merger().GetToningVars().*known->field, value) != value;
    const bool needsPicture = known->followsDrag ? isNew : isDone;
    if (needsPicture)
        Preview().RecomputePreviewImage();
    if (needsPicture || isDone)
        SelectCustomPreset();
    // The slider has moved the focus to its field, which would intercept the keys for undo and the curve.
    if (message.TrackEnd() || (isEntry && isMoved))
        TakeFocus();
    return needsPicture || isDone;
}

bool PDialog::HandleToningBox(const CValueMessage& message)
{
    const auto known
        = std::ranges::find_if(kBoxes, [&](const ToningBox& box) { return box.id == message.ID(); });
    if (known == std::end(kBoxes))
        return false;
    Merger().GetToningVars().*known->field = RequireControl<CCheckButton>(*this, known->id).IsOn();
    Preview().RecomputePreviewImage(EWaitCursor::Shown);
    SelectCustomPreset();
    return true;
}

bool PDialog::HandleToningCurve(const CValueMessage&)
{
    ShowSelectedPoint();
    UpdateToningCurve();
    return true;
}

bool PDialog::HandleCurveField(const CValueMessage& message)
{
    // Typing that isn't entered yet counts as handled but changes nothing, so the point doesn't
    // move with each digit.
    if (!FollowEntry(message) && !message.Nudged())
        return true;
    // Steps move the point at once, so they needn't be entered.
    fEditedControl = Teskar::kID_NULL;
    const float percent = float(RequireControl<CEditNumber>(*this, message.ID()).GetValue().Float());
    if (message.ID() == kProject_ToneCurveInput)
        GetToneCurve().SetSelectedInput(percent);
    else
        GetToneCurve().SetSelectedOutput(percent);
    UpdateToningCurve();
    return true;
}

bool PDialog::HandleCurveCorner(const CValueMessage&)
{
    GetToneCurve().SetCornerPoint(RequireControl<CCheckButton>(*this, kProject_ToneCurveCorner).IsOn());
    UpdateToningCurve();
    return true;
}

bool PDialog::HandleCurveRamp(const CValueMessage&)
{
    // Both ramps and the plot turn together, so that their directions agree. The record isn't
    // written, and the preview isn't recomputed.
    for (const CObjID id : { kProject_ToneCurveHRamp, kProject_ToneCurveVRamp })
        RequireControl<CGrayRamp>(*this, id).Reverse();
    GetToneCurve().Reverse();
    return true;
}

void PDialog::ShowSelectedPoint()
{
    const CCurvePlot& curve = GetToneCurve();
    if (!curve.HasJustOneSelectedPoint())
        return;
    float minimum = 0;
    float maximum = 0;
    curve.GetSelectedPointBounds(minimum, maximum);
    const float input = curve.GetSelectedInput();
    // If the bounds leave no room, both limits become the point's own input, so the lower one
    // can't exceed the upper one.
    if (minimum > maximum)
        minimum = maximum = input;
    // Fractions are cut off: an input of 40.6 between 10.2 and 80.9 appears as 40, with the limits
    // 10 and 80.
    RequireControl<CEditNumber>(*this, kProject_ToneCurveInput)
        .SetValueAndLimits(std::trunc(input), std::trunc(minimum), std::trunc(maximum));
    RequireControl<CEditNumber>(*this, kProject_ToneCurveOutput)
        .SetValue(std::trunc(curve.GetSelectedOutput()));
    if (auto* corner = FindChild<CCheckButton>(kProject_ToneCurveCorner))
        corner->Set(curve.GetCornerPoint());
}

void PDialog::UpdateToningCurve()
{
    const std::vector<QVCurvePoint> points = GetToneCurve().GetCurve();
    host::SplineCurve& curve = Merger().GetToningVars().curve;
    curve.count = int32_t(points.size());
    for (size_t i = 0; i < points.size(); ++i) {
        // Output comes first, as LoadToningVars expects. The casts cut off fractions, so a point
        // at x 63.9 and y 128.2 is stored as { 128, 63 }.
        curve.points[i] = { int32_t(points[i].y), int32_t(points[i].x) };
        curve.continuity[i] = !points[i].isCorner;
    }
    Preview().RecomputePreviewImage();
    SelectCustomPreset();
    UpdateEnable();
}

} // namespace Project
