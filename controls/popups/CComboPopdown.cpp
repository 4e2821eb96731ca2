#include "controls/popups/CComboPopdown.h"

#include "app/DisposeLater.h"
#include "controls/popups/CComboBox.h"
#include "controls/popups/CComboSheet.h"
#include "controls/scrolling/CScroller.h"
#include "graphics/CFrameGraphic.h"
#include "views/CDesktop.h"

#include <algorithm>
#include <utility>

namespace Teskar {

namespace {

/// Between the combo box and its list
constexpr int32_t kDistance = 1;
constexpr EFrameStyle kFrame = EFrameStyle::ActiveBorder;

int32_t FrameHeight()
{
    return CFrameGraphic::FrameTop(kFrame) + CFrameGraphic::FrameBottom(kFrame);
}

} // namespace

CComboPopdown::CComboPopdown(CComboBox& comboBox)
    : CPopup(comboBox, kWin_CanBullseye, {}, kComboBox_Popdown)
    , fComboBox(comboBox)
{
}

bool CComboPopdown::Drop(const CMouseClick& click)
{
    CRectL frame = fComboBox.GetBounds();
    fComboBox.LocalToGlobal(frame);
    CDesktop& desktop = *CDesktop::Get();
    desktop.UpdateMonitors();
    const CRectL& work = desktop.GetMaximumIntersectingMonitor(frame).GetWork();
    const int32_t spaceBelow = work.bottom - frame.bottom - kDistance - FrameHeight();
    const int32_t spaceAbove = frame.top - kDistance - work.top - FrameHeight();

    fRows = std::min(fComboBox.GetMaximumItems(), int32_t(fComboBox.ItemCount()));
    const int32_t rowHeight = std::max(fComboBox.GetItemRect().Height(), 1);
    const bool isAbove = spaceBelow < fRows * rowHeight && spaceAbove > spaceBelow;
    fRows = std::clamp((isAbove ? spaceAbove : spaceBelow) / rowHeight, 1, fRows);
    return isAbove ? PopupWithClick(click, { frame.left, frame.top - kDistance }, 0, 1, CastF)
                   : PopupWithClick(click, { frame.left, frame.bottom + kDistance }, 0, 0, CastF);
}

CPointL CComboPopdown::PopupSize() const
{
    return { fComboBox.GetBounds().Width(), fRows * fComboBox.GetItemRect().Height() + FrameHeight() };
}

CView* CComboPopdown::PopupView()
{
    return fSheet;
}

void CComboPopdown::DoBuild()
{
    // A scroll bar with nothing to scroll would only take space away from the items.
    CFlags<uint32_t> bars;
    bars.Set(kScroller_YBar, fRows < int32_t(fComboBox.ItemCount()));
    fScroller = new CScroller(*this, GetBounds(), kView_Target, kBind_Sizeable, kComboPopdown_Scroller, {},
        bars, kFrame, EScrollbarStyle::Default);
    fSheet = new CComboSheet(fComboBox, *this, *fScroller, fScroller->Interior(kInterior_ScrollerPane));
}

void CComboPopdown::DoDispose()
{
    fSheet = nullptr;
    DisposeLater(std::exchange(fScroller, nullptr));
}

} // namespace Teskar
