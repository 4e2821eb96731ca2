#include "controls/sheets/CSheet.h"

#include "app/CCursor.h"
#include "app/CKeyboardMessage.h"
#include "app/DisposeLater.h"
#include "controls/fields/CEditString.h"
#include "controls/menus/OpenMenu.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutVariables.h"

#include <algorithm>

namespace Teskar {

const CObjID kID_SheetEditField("Teskar/Sheet/EditField");

namespace {

const CPaneBuilder<CSheet> gSheetBuilder("CSheet");

CFlags<uint32_t> SheetOptions(CFlags<uint32_t> options)
{
    options.Clear(kView_DrawParts);
    options.Set(kView_InvalidOnActivate);
    return options;
}

} // namespace

CSheet::CSheet(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
    int32_t contentWidth, int32_t contentHeight, CObjID id)
    : CScrollPane(parent, frame, SheetOptions(options), binding, contentWidth, contentHeight, id)
{
}

CSheet::CSheet(CView& parent, CJorvane& layout, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, int32_t contentWidth, int32_t contentHeight, CObjID id)
    : CScrollPane(parent, layout, frame, SheetOptions(options), binding, contentWidth, contentHeight, id)
{
}

CSheet::CSheet(CView& parent, CJorvane& layout)
    : CSheet(parent, layout, KivFrame(layout, &parent), KivViewOptions(layout, kView_ContextClick),
        KivViewBinding(layout, kBind_Sizeable | kBind_Scrollable | kBind_LimitTopLeft),
        KivBoundsWidth(layout, 0), KivBoundsHeight(layout, 0), KivViewID(layout, kID_NULL))
{
}

/// Finds the edit field even if it is closed.
CEditString* CSheet::FindEditField() const
{
    return dynamic_cast<CEditString*>(FindChildPane(kID_SheetEditField, ESearch::Children));
}

CEditString* CSheet::GetEditField() const
{
    CEditString* const field = FindEditField();
    return field && field->IsVisible() && field->IsAble() ? field : nullptr;
}

CEditString* CSheet::MakeEditField(const CRectL& rect, const CFont& font, ETextAlign align)
{
    const CRectL& view = GetView();
    const auto inWidth = [&](int32_t x) { return std::clamp(x, view.left, view.right); };
    const auto inHeight = [&](int32_t y) { return std::clamp(y, view.top, view.bottom); };
    const CRectL frame(
        inWidth(rect.left - 1), inHeight(rect.top - 1), inWidth(rect.right + 1), inHeight(rect.bottom + 1));
    return new CEditString(*this, frame, { 1, 1, 1, 1 }, kView_Invisible | kView_Disabled, kBind_FixedTopLeft,
        kID_SheetEditField, kEdit_NoFrame, font, align, 0);
}

CEditString* CSheet::OpenEditField(
    const CRectL& rect, const CFont& font, const CString& text, ETextAlign align, bool select)
{
    const CEventScope event;
    CloseEditField();
    DisposeLater(FindEditField());
    CEditString* const field = MakeEditField(rect, font, align);
    if (!field)
        return nullptr;
    field->Enable();
    field->SetString(text, true);
    field->Show();
    UpdateView();
    if (select && field->BecomeBullseye())
        field->SelectAll();
    return FindEditField();
}

void CSheet::CloseEditField()
{
    const CEventScope event;
    if (CEditString* const field = FindEditField()) {
        field->Hide();
        field->Disable();
    }
}

bool CSheet::HandleSheetKeyboard(const CKeyboardMessage& message)
{
    CEditString* const field = GetEditField();
    if (!field || !field->IsActive() || !message.IsOK() || !field->IsTarget())
        return false;
    field->RetireTarget();
    CloseEditField();
    return true;
}

void CSheet::SetNothingCursor(const CMouseState&)
{
    ArrowCursor()->Set();
}

void CSheet::SetNothingContextCursor(const CMouseState& state)
{
    if (GetNothingContextMenu())
        ContextualCursor()->Set();
    else
        SetNothingCursor(state);
}

void CSheet::ClickNothingContext(const CMouseClick& click)
{
    if (CMenu* const menu = GetNothingContextMenu())
        OpenContextMenu(*menu, *this, *this, click.Where() + CPointL(kMenuDistance, 0), click, [](bool) {});
    else
        ClickNothing(click);
}

void CSheet::AdjustView(const CRectL& change)
{
    CScrollPane::AdjustView(change);
    CloseEditField();
}

void CSheet::PreScroll(int32_t dx, int32_t dy)
{
    CScrollPane::PreScroll(dx, dy);
    CloseEditField();
}

void CSheet::DoDeactivate()
{
    CScrollPane::DoDeactivate();
    CloseEditField();
}

void CSheet::Bullseye_Activate()
{
    CScrollPane::Bullseye_Activate();
    CloseEditField();
}

void CSheet::Target_Deactivate()
{
    CScrollPane::Target_Deactivate();
    CloseEditField();
}

} // namespace Teskar
