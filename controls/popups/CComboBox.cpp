#include "controls/popups/CComboBox.h"

#include "app/CCommandMessage.h"
#include "app/CCursor.h"
#include "app/CKeyboard.h"
#include "app/CKeyboardMessage.h"
#include "app/CValueMessage.h"
#include "app/DisposeLater.h"
#include "app/MessageIds.h"
#include "controls/popups/CArrowField.h"
#include "controls/popups/CComboEdit.h"
#include "controls/popups/CComboPopdown.h"
#include "graphics/CBrush.h"
#include "graphics/CSaveGraphicsPort.h"
#include "graphics/CSystemPort.h"
#include "graphics/ThemeMetrics.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutMeasures.h"
#include "layout/LayoutVariables.h"
#include "views/CContext.h"
#include "views/CViewState.h"
#include "views/ViewIds.h"

#include <algorithm>

namespace Teskar {

const CObjID kComboBox_Edit("Teskar/ComboBox/Edit");
const CObjID kComboBox_Popdown("Teskar/ComboBox/Popdown");
const CObjID kComboPopdown_Scroller("Teskar/ComboPopdown/Scroller");
const CObjID kComboPopdown_Sheet("Teskar/ComboPopdown/Sheet");

namespace {

const CPaneBuilder<CComboBox> gComboBoxBuilder("CComboBox");

constexpr int32_t kDefaultItems = 32;
/// The width of the arrow and of the space beside the text
constexpr int32_t kBesideText = 23;
constexpr int32_t kAroundLine = 4;
/// The width without the frame, for layouts that don't specify one
constexpr int32_t kOpenWidth = 55;

CPointL FrameSize()
{
    const CRectL sides = ThemeFrameSize(EThemeFrame::EditText);
    return { sides.left + sides.right, sides.top + sides.bottom };
}

bool Equals(const CString& a, const CString& b, bool caseSensitive)
{
    return a.Compare(b, caseSensitive, true, true) == 0;
}

} // namespace

CComboBox::CComboBox(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
    CObjID id, CFlags<uint32_t> comboOptions, const CFont& font, int32_t maximumItems,
    int32_t maximumCharacters)
    : CSystemControl(parent, frame, {}, options, binding, id, font)
    , fComboOptions(comboOptions)
    , fMaximumItems(maximumItems)
    , fMaximumCharacters(maximumCharacters)
    , fFont(font)
{
    Construct();
}

CComboBox::CComboBox(CView& parent, CJorvane& layout)
    : CSystemControl(parent, layout)
    , fComboOptions(KivComboOptions(layout, kCombo_NoOptions))
    , fMaximumItems(KivMaxItems(layout, kDefaultItems))
    , fMaximumCharacters(KivMaxCharacters(layout, 0))
    , fFont(GetControlFont())
{
    Construct();
}

CComboBox::~CComboBox()
{
    DisposeLater(fPopdown);
    DestructPane();
}

void CComboBox::Construct()
{
    if (fMaximumItems <= 0)
        fMaximumItems = kDefaultItems;
    if (fComboOptions.Has(kCombo_Editable))
        new CComboEdit(*this, GetItemRect(), fFont, fMaximumCharacters);
    // If there is an edit field, only that is a tab stop. Otherwise, going back from it would lead to the
    // combo box itself.
    SetTargeting(true, true, !fComboOptions.Has(kCombo_Editable));
    SetNoFocusOnClick(true);
}

/// Null if the combo box isn't editable.
CComboEdit* CComboBox::EditPart() const
{
    return dynamic_cast<CComboEdit*>(FindChildPane(kComboBox_Edit, ESearch::Children));
}

// Sizes

int32_t CComboBox::DefaultHeight(const CFontMetrics& metrics)
{
    return metrics.LineHeight() + FrameSize().y + kAroundLine;
}

int32_t CComboBox::DefaultWidth()
{
    return FrameSize().x + kBesideText;
}

void CComboBox::Measure(CContext& context, CJorvane& layout)
{
    SetOpenMeasure(layout.fWidth, [&] { return FrameSize().x + KivPadWidth(layout, 0) + kOpenWidth; });
    SetOpenMeasure(layout.fHeight,
        [&] { return DefaultHeight(KivControlFont(layout).Metrics()) + KivPadHeight(layout, 0); });
    CSystemControl::Measure(context, layout);
}

CPointL CComboBox::SizeFor(const CString& text) const
{
    const CContext* const context = GetContext();
    if (!context)
        return {};
    return { context->StringWidth(text, fFont) + DefaultWidth(), DefaultHeight(fFont.Metrics()) };
}

CPointL CComboBox::GetMinSize() const
{
    return SizeFor("00");
}

CPointL CComboBox::GetDefaultSize() const
{
    return SizeFor("To Do");
}

CRectL CComboBox::GetItemFrame() const
{
    return CArrowField(GetBounds()).field;
}

CRectL CComboBox::GetItemRect() const
{
    return CArrowField(GetBounds()).interior;
}

CRectL CComboBox::GetPopupRect() const
{
    return CArrowField(GetBounds()).arrow;
}

CRectL CComboBox::HotRect() const
{
    return fComboOptions.Has(kCombo_Editable) ? GetPopupRect() : GetBounds();
}

void CComboBox::SetFont(const CFont& font)
{
    fFont = font;
    RedrawContent(ERepaint::Later);
}

// The chosen entry

void CComboBox::SetStation(uint32_t position, ERepaint when)
{
    const uint32_t station = std::min(position, ItemCount());
    if (station == fStation)
        return;
    fStation = station;
    ShowStation(when);
}

void CComboBox::ShowStation(ERepaint when)
{
    const CComboItem* const item = GetStationItem();
    CComboEdit* const edit = EditPart();
    if (!fComboOptions.Has(kCombo_Editable))
        RedrawContent(when);
    else if (item && edit)
        edit->SetString(item->GetText());
}

void CComboBox::UpdateItems(ERepaint when)
{
    ShowStation(when);
}

void CComboBox::UpdateItem(uint32_t position, ERepaint when)
{
    if (position != 0 && position == fStation)
        ShowStation(when);
}

uint32_t CComboBox::StringToPos(const CString& text) const
{
    uint32_t found = 0;
    for (uint32_t position = 1; position <= ItemCount(); ++position) {
        const CComboItem& item = *GetItemByPosition(position);
        if (!item.IsSelectable() || !Equals(item.GetText(), text, false))
            continue;
        if (Equals(item.GetText(), text, true))
            return position;
        if (found == 0)
            found = position;
    }
    return found;
}

CString CComboBox::PosToString(uint32_t position) const
{
    const CComboItem* const item = GetItemByPosition(position);
    return item ? item->GetText() : GetString();
}

bool CComboBox::UpdateStringPos()
{
    const uint32_t position = StringToPos(GetString());
    return std::exchange(fStation, position) != position;
}

void CComboBox::StationChanged(
    uint32_t first, uint32_t old, uint32_t current, EChoice choice, EDelivery delivery)
{
    if (current != old)
        SendStation(*this, first, old, current, choice, delivery);
}

// The typed text

bool CComboBox::IsEditable() const
{
    const CComboEdit* const edit = EditPart();
    return edit && edit->IsEditable();
}

void CComboBox::SetEditable(bool editable)
{
    if (CComboEdit* const edit = EditPart())
        edit->SetEditable(editable);
}

CString CComboBox::GetString() const
{
    const CComboEdit* const edit = EditPart();
    return edit ? edit->GetString() : CString();
}

void CComboBox::SetString(const CString& text, bool localise)
{
    if (CComboEdit* const edit = EditPart()) {
        edit->SetString(text, localise);
        UpdateStringPos();
    }
}

bool CComboBox::CanFitMoreCharacters() const
{
    const CComboEdit* const edit = EditPart();
    return edit && edit->CanFitMoreCharacters();
}

void CComboBox::GetSelection(int32_t& start, int32_t& end) const
{
    start = end = 0;
    if (const CComboEdit* const edit = EditPart())
        edit->GetSelection(start, end);
}

void CComboBox::SetSelection(int32_t start, int32_t end)
{
    if (CComboEdit* const edit = EditPart())
        edit->SetSelection(start, end);
}

void CComboBox::SelectAll()
{
    if (CComboEdit* const edit = EditPart())
        edit->SelectAll();
}

bool CComboBox::CanPaste() const
{
    const CComboEdit* const edit = EditPart();
    return edit && edit->CanPaste();
}

void CComboBox::DoCut()
{
    if (CComboEdit* const edit = EditPart())
        edit->DoCut();
}

void CComboBox::DoCopy()
{
    if (CComboEdit* const edit = EditPart())
        edit->DoCopy();
}

void CComboBox::DoPaste()
{
    if (CComboEdit* const edit = EditPart())
        edit->DoPaste();
}

void CComboBox::DoClear()
{
    if (CComboEdit* const edit = EditPart())
        edit->DoClear();
}

void CComboBox::DoEditOn()
{
    if (ID() != kID_NULL)
        SendValue(CValueMessage(this, ID(), kValue_EditBegin));
}

void CComboBox::TextChanged(int32_t action)
{
    const uint32_t old = fStation;
    UpdateStringPos();
    if (ID() != kID_NULL)
        SendValue(CValueMessage(this, ID(), action));
    StationChanged(old, old, fStation);
}

void CComboBox::Changed()
{
    TextChanged(kValue_Changed);
}

bool CComboBox::Entered()
{
    TextChanged(kValue_Entered);
    return true;
}

bool CComboBox::SendEnteredCommand()
{
    return ID() != kID_NULL && SendCommand(CCommandMessage(this, ID()));
}

bool CComboBox::IsValidKey(const CKeyboardMessage& key) const
{
    return key.ID() == kMsg_KeyChar;
}

bool CComboBox::IsPassKey(const CKeyboardMessage& key) const
{
    return key.MatchesKey(kKey_Tab) || key.MatchesChar('\t');
}

bool CComboBox::PreprocessKey(const CKeyboardMessage& key, bool& pass)
{
    pass = false;
    if (key.IsOK() || key.IsCancel()) {
        const bool isEntered = key.IsOK() && key.ID() == kMsg_KeyChar;
        if (!fIsDropped)
            pass = key.IsCancel() || (isEntered && Entered() && !SendEnteredCommand());
        return pass;
    }
    CComboEdit* const edit = EditPart();
    return edit && edit->TakeEditingKey(key);
}

// If there is an edit field, it gets the focus.

CMessenger* CComboBox::GetDefaultBullseye()
{
    CComboEdit* const edit = EditPart();
    return edit && edit->CanBullseye() ? edit : CSystemControl::GetDefaultBullseye();
}

CMessenger* CComboBox::GetRetireBullseye()
{
    CComboEdit* const edit = EditPart();
    return edit && edit->CanBullseye() ? edit : CSystemControl::GetRetireBullseye();
}

void CComboBox::Bullseye_Activate()
{
    CSystemControl::Bullseye_Activate();
    if (IsActive())
        SetEditable(true);
}

void CComboBox::Bullseye_Deactivate()
{
    SetEditable(false);
    CSystemControl::Bullseye_Deactivate();
}

// As a view

void CComboBox::Draw(const CViewState& state)
{
    const CArrowField field(GetBounds());
    field.Draw(*this, state, fIsDropped);
    const CComboItem* const item = fComboOptions.Has(kCombo_Editable) ? nullptr : GetStationItem();
    CRegion area;
    if (!item || !CRegion::IntersectF(state.GetDrawArea(), CRegion(field.interior), area))
        return;
    const CSaveGraphicsPort saved(*state.GetDrawPort());
    state.GetDrawPort()->SetClipRegion(area);
    item->Draw(*this, nullptr, field.interior, CArrowField::Background(*this), false);
}

void CComboBox::SetCursor(const CMouseState& state)
{
    const bool isInText
        = IsEditable() && IsActive() && IsAble() && GetItemRect().ContainsPixel(state.Where());
    (isInText ? IBeamCursor() : ArrowCursor())->Set();
}

void CComboBox::SetDropped(bool isDropped)
{
    fIsDropped = isDropped;
    RedrawContent(CRegion(HotRect()), ERepaint::Now);
}

void CComboBox::ClosePopdown()
{
    if (fPopdown->IsOpen())
        CPopup::ClosePopupsTo(fPopdown, false);
}

void CComboBox::Click(const CMouseClick& click)
{
    const CEventScope event;
    if (!IsAble() || !IsActive() || fItems.empty() || !HotRect().ContainsPixel(click.Where())) {
        CPopup::ClosePopupsAbove(dynamic_cast<CPopup*>(GetWindow()), false);
        return;
    }
    if (!fPopdown)
        fPopdown = new CComboPopdown(*this);
    if (fPopdown->IsOpen()) {
        ClosePopdown();
        SetDropped(false);
        return;
    }
    SetDropped(true);
    CPointL where = click.Where();
    LocalToGlobal(where);
    if (fPopdown->Drop(click.At(where))) {
        ClosePopdown();
        SetDropped(false);
    }
}

bool CComboBox::HandleCommand(const CCommandMessage& command)
{
    if (!fPopdown || command.ID() != kMsg_PopupClosed || command.Sender() != fPopdown)
        return CSystemControl::HandleCommand(command);
    if (fIsDropped)
        SetDropped(false);
    return true;
}

bool CComboBox::HandleKeyboard(const CKeyboardMessage& message)
{
    const bool isUp = message.MatchesKey(kKey_Up);
    if (!IsVisible() || !IsActive() || !IsAble() || fIsDropped || !(isUp || message.MatchesKey(kKey_Down)))
        return CSystemControl::HandleKeyboard(message);
    uint32_t target = isUp ? std::max(fStation, 2u) - 1 : fStation + 1;
    if (ConfirmNudgePosition(target, isUp)) {
        const uint32_t old = fStation;
        SetStation(target, ERepaint::Now);
        StationChanged(old, old, target);
    }
    return true;
}

} // namespace Teskar
