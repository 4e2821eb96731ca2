#include "controls/popups/CRadioPopup.h"

#include "app/DisposeLater.h"
#include "controls/menus/CNativeMenu.h"
#include "graphics/CButtonGraphic.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutMeasures.h"
#include "layout/LayoutVariables.h"
#include "platform/drawing/HITheme.h"
#include "views/CContext.h"
#include "views/CTip.h"
#include "views/windows/CPopup.h"

#include <algorithm>

namespace Teskar {

namespace {

const CPaneBuilder<CRadioPopup> gRadioPopupBuilder("CRadioPopup");

constexpr CRectL kCushion(2, 2, 2, 2);
constexpr int32_t kPopupArrowWidth = 32;
constexpr int32_t kMinimumRadioPopupWidth = 46;

/// Closes all popups and the tip before opening its list.
class CNativeRadioPopup : public platform::NSPopUpButton {
public:
    void mouseDown(platform::NSEvent* event) override
    {
        const CEventScope scope;
        Guarded([] {
            CPopup::CloseAllPopups(true);
            CTip::ClearCurrentTip();
        });
        if (window())
            NSPopUpButton::mouseDown(event);
    }
};

int32_t InsetWidth()
{
    const CRectL inset = ThemeButtonInset(platform::kThemePopupButton, {});
    return inset.left + inset.right;
}

} // namespace

CRadioPopup::CRadioPopup(CView& parent, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, CObjID id, const CFont& font, CFlags<uint32_t> radioOptions)
    : CSystemControl(parent, frame, kCushion, options, binding, id, font)
    , fReportsAll(radioOptions.Has(kRadio_ReportAll))
{
    Construct();
}

CRadioPopup::CRadioPopup(CView& parent, CJorvane& layout)
    : CSystemControl(parent, layout, kCushion)
    , fReportsAll(KivRadioOptions(layout, {}).Has(kRadio_ReportAll))
{
    Construct();
}

CRadioPopup::~CRadioPopup()
{
    DestructPane();
}

void CRadioPopup::Construct()
{
    fNativeMenu = CRetained<platform::NSMenu>::Adopt(new CNativeMenu);
    fNativeMenu->setAutoenablesItems(false);
    if (GetWindow()) {
        const auto button = CRetained<platform::NSPopUpButton>::Adopt(new CNativeRadioPopup);
        button->setMenu(fNativeMenu.Get());
        button->setAction([this] {
            HandleEvent([this] {
                TTrackData none;
                HandleAction(ETrackAction::Click, none, 0);
            });
        });
        InitializeControl(CRetained<platform::NSControl>(button.Get()));
        button->setEnabled(IsActive() && IsAble());
    }
    SetTargeting(IsTargetView(), IsBullseyeView(), false);
    SetNoFocusOnClick(true);
}

void CRadioPopup::Measure(CContext& context, CJorvane& layout)
{
    SetOpenMeasure(layout.fWidth, [&] {
        return std::max(kMinimumRadioPopupWidth, InsetWidth() + kPopupArrowWidth) + KivPadWidth(layout, 0);
    });
    SetOpenMeasure(
        layout.fHeight, [&] { return DefaultHeight(KivControlFont(layout)) + KivPadHeight(layout, 0); });
    layout.fCushionBottom = std::max(1, KivCushionBottom(layout, 0));
    CSystemControl::Measure(context, layout);
}

platform::NSPopUpButton* CRadioPopup::NativeButton() const
{
    return static_cast<platform::NSPopUpButton*>(NativeControl());
}

void CRadioPopup::ShowStation()
{
    SetListSelection(fStation);
}

void CRadioPopup::SetListSelection(uint32_t position)
{
    if (NativeButton())
        NativeButton()->selectItemAtIndex(int(std::max(position, 1u) - 1));
}

uint32_t CRadioPopup::GetListSelection() const
{
    return NativeButton() ? uint32_t(NativeButton()->objectValue() + 1) : fStation;
}

void CRadioPopup::SetStation(uint32_t position)
{
    fStation = std::min(position, ItemCount());
    ShowStation();
}

void CRadioPopup::HandleAction(ETrackAction action, TTrackData&, int16_t)
{
    if (action != ETrackAction::Click)
        return;
    const uint32_t chosen = GetListSelection();
    if (!IsItemSelectable(chosen)) {
        // The list changed while it was open.
        ShowStation();
        return;
    }
    const uint32_t old = std::exchange(fStation, chosen);
    StationChanged(old, old, chosen);
}

void CRadioPopup::StationChanged(
    uint32_t first, uint32_t old, uint32_t current, EChoice choice, EDelivery delivery)
{
    if (current != old || fReportsAll)
        SendStation(*this, first, old, current, choice, delivery);
}

const CRadioPopupItem* CRadioPopup::GetItemByPosition(uint32_t position) const
{
    return position && position <= ItemCount() ? &fItems[position - 1] : nullptr;
}

CRadioPopupItem* CRadioPopup::FindItem(uint32_t position)
{
    return const_cast<CRadioPopupItem*>(GetItemByPosition(position));
}

bool CRadioPopup::IsItemEnabled(uint32_t position) const
{
    const CRadioPopupItem* item = GetItemByPosition(position);
    return item && item->isEnabled;
}

bool CRadioPopup::IsItemDivider(uint32_t position) const
{
    const CRadioPopupItem* item = GetItemByPosition(position);
    return item && item->isDivider;
}

bool CRadioPopup::IsItemSelectable(uint32_t position) const
{
    const CRadioPopupItem* item = GetItemByPosition(position);
    return item && item->IsSelectable();
}

CString CRadioPopup::GetItemText(uint32_t position) const
{
    const CRadioPopupItem* item = GetItemByPosition(position);
    return item ? item->text : CString();
}

void* CRadioPopup::GetItemData(uint32_t position) const
{
    const CRadioPopupItem* item = GetItemByPosition(position);
    return item ? item->data : nullptr;
}

void CRadioPopup::SetItemText(uint32_t position, const CString& text)
{
    CRadioPopupItem* item = FindItem(position);
    if (!item || item->isDivider)
        return;
    item->text = text;
    item->text.ConvertZString();
    fNativeMenu->itemAtIndex(int(position - 1))->setTitle(std::string(item->text.View()));
    InvalidateContent();
}

void CRadioPopup::SetItemEnabled(uint32_t position, bool enabled)
{
    CRadioPopupItem* item = FindItem(position);
    if (!item)
        return;
    item->isEnabled = enabled;
    if (!item->isDivider)
        fNativeMenu->itemAtIndex(int(position - 1))->setEnabled(enabled);
}

void CRadioPopup::SetItemData(uint32_t position, void* data)
{
    if (CRadioPopupItem* item = FindItem(position))
        item->data = data;
}

void CRadioPopup::InsertItem(const CString& text, uint32_t position, void* data, bool enabled)
{
    Insert({ .text = text, .data = data, .isEnabled = enabled, .isDivider = false }, position);
}

void CRadioPopup::AppendItem(const CString& text, void* data, bool enabled)
{
    InsertItem(text, ItemCount() + 1, data, enabled);
}

void CRadioPopup::PrependItem(const CString& text, void* data, bool enabled)
{
    InsertItem(text, 1, data, enabled);
}

void CRadioPopup::InsertDivider(uint32_t position)
{
    Insert({ .text = {}, .data = nullptr, .isEnabled = false, .isDivider = true }, position);
}

void CRadioPopup::Insert(CRadioPopupItem item, uint32_t position)
{
    item.text.ConvertZString();
    position = std::clamp(position, 1u, ItemCount() + 1);
    const int index = int(position - 1);
    if (item.isDivider) {
        const platform::NSAutoreleasePool pool;
        fNativeMenu->insertItem(platform::NSMenuItem::separatorItem(), index);
    } else {
        fNativeMenu->insertItemWithTitle(std::string(item.text.View()), {}, {}, index)
            ->setEnabled(item.isEnabled);
    }
    fItems.insert(fItems.begin() + index, std::move(item));
    if (fStation >= position)
        ++fStation;
    ShowStation();
}

void CRadioPopup::RemoveItem(uint32_t position)
{
    if (fItems.empty())
        return;
    position = std::clamp(position, 1u, ItemCount());
    fItems.erase(fItems.begin() + int(position - 1));
    fNativeMenu->removeItemAtIndex(int(position - 1));
    if (fStation >= position)
        --fStation;
    ShowStation();
}

void CRadioPopup::RemoveAllItems()
{
    for (int index = fNativeMenu->numberOfItems(); index-- > 0;)
        fNativeMenu->removeItemAtIndex(index);
    fItems.clear();
    fStation = 0;
    ShowStation();
}

int32_t CRadioPopup::DefaultWidth()
{
    return std::max(14, InsetWidth());
}

int32_t CRadioPopup::DefaultHeight(const CFont& font)
{
    const CFontMetrics& metrics = font.Metrics();
    return metrics.LineHeight() + (IsSmallControlFont(font) ? 6 : 8);
}

CRectL CRadioPopup::DefaultOutset()
{
    return ThemeButtonOutset(platform::kThemePopupButton, {});
}

CPointL CRadioPopup::GetMinSize() const
{
    const CSystemPort* port = GetDrawPort();
    if (!port)
        return { DefaultWidth(), 0 };
    int32_t widest = 0;
    for (const CRadioPopupItem& item : fItems)
        widest = std::max(widest, port->StringWidth(item.text, GetControlFont()));
    return { DefaultWidth() + widest, DefaultHeight(GetControlFont()) };
}

} // namespace Teskar
