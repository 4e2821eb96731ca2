#pragma once

#include "foundation/CRect.h"
#include "foundation/text/CString.h"
#include "platform/desktop/NSGeometry.h"

#include <cstdint>

namespace Teskar {

class CView;

/// Where a tip appears relative to its rectangle.
enum class ETipPlacement : int32_t { Default, AbsoluteCenter, Above, Below, Left, Right };

/// Whether a text is a tip or a help text, and which state of its view it is for.
enum ETipKind : uint32_t {
    kTip_Any = 1,
    kTip_Enabled = 2,
    kTip_Disabled = 3,
    kHelp_Any = 10,
    kHelp_Enabled = 11,
    kHelp_Disabled = 12,
};

/// A short text that appears next to a view when the mouse rests on it. Only one tip is current at a time; it
/// appears after a delay. If its text or rectangle is empty, the view provides it.
class CTip {
public:
    CTip() = default;
    CTip(CView& view, const CString& text, uint32_t kind);
    CTip(CView& view, const CString& text, const CRectL& hot, uint32_t kind);
    CTip(CView& view, const CString& text, const CRectL& hot, ETipPlacement placement, uint32_t kind);
    CTip(const CTip&) = delete;
    CTip& operator=(const CTip&) = delete;
    virtual ~CTip();

    uint32_t Kind() const { return fKind; }

    virtual void Show(bool now);
    virtual void Hide();
    virtual void Cancel();
    bool IsVisible() const;

    static CTip* GetCurrentTip();
    static void SetCurrentTip(CTip* tip);
    static void ClearCurrentTip() { SetCurrentTip(nullptr); }
    static void VoidTip(const CTip* tip);
    static bool TipsEnabled();
    static void SetTipsEnabled(bool enabled);
    static void EnableTips() { SetTipsEnabled(true); }
    static void DisableTips() { SetTipsEnabled(false); }

    static CTip* GetCurrentHelpText();
    static void SetCurrentHelpText(CTip* tip);
    static void ClearCurrentHelpText() { SetCurrentHelpText(nullptr); }
    static void VoidHelpText(const CTip* tip);

    /// The frame of the window that shows the tip, in the platform's screen coordinates; empty if there is
    /// none.
    static platform::NSRect GetFrame();

private:
    CView* fView = nullptr;
    CString fText;
    CRectL fHot;
    ETipPlacement fPlacement = ETipPlacement::Default;
    uint32_t fKind = kTip_Any;
};

} // namespace Teskar
