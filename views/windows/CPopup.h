#pragma once

#include "views/windows/CWindow.h"

namespace Teskar {

/// A small window beside the view that opened it, gone at a click elsewhere. The open ones form a chain, the
/// oldest first; each may have opened the next.
class CPopup : public CWindow {
public:
    CPopup(CView& owner, CFlags<uint32_t> features, const CWindowState& state, CObjID id);
    CPopup(CExecutable* owner, CFlags<uint32_t> features, const CWindowState& state, CObjID id);
    CPopup(CExecutable* owner, CJorvane& layout);
    ~CPopup() override;

    /// Whether a click outside is passed on after it has closed the popup.
    virtual bool AllowClicksBehind() const { return true; }
    /// The view that gets the click with which the popup was opened.
    virtual CView* PopupView() { return this; }
    virtual CPointL PopupSize() const { return { 100, 100 }; }
    /// Opens with a point of the popup (0.5 and 0.5 for its centre) on a point of the screen.
    virtual void Popup(const CPointL& at, double fx, double fy, double (*round)(double));
    /// Answers whether the button was held long enough to choose with its release.
    virtual bool PopupClick(const CMouseClick& click);
    virtual bool PopupWithClick(
        const CMouseClick& click, const CPointL& at, double fx, double fy, double (*round)(double));

    void OpenDisplay() override;
    void Click(const CMouseClick& click) override;
    bool HandleKeyboard(const CKeyboardMessage& message) override;
    void Draw(const CViewState& state) override;

    // The chain. Those that close popups answer whether there were any.
    static bool PopupsAreOpen() { return TopmostPopup() != nullptr; }
    static uint32_t OpenPopupCount();
    static CPopup* TopmostPopup();
    static CPopup* PopupFromPoint(const CPointL& global);
    static bool IsPopupOwner(const CView* view);
    /// For a view that ends: its popups stay, and report to its window.
    static void VoidOwner(const CView& view);
    static bool SetAllPopupsClosing();
    static bool HideAllPopups();
    static bool ShowAllPopups();
    static bool ClosePopupsTo(CPopup* popup, bool updateWindows);
    static bool ClosePopupsAbove(CPopup* popup, bool updateWindows);
    static bool CloseAllHiddenPopups(bool updateWindows);
    static bool CloseAllPopups(bool updateWindows);
    /// What a click at a point of the screen does to the popups. Answers whether the window gets it too.
    static bool PassWindowClick(CWindow* window, const CPointL& global);

protected:
    void DoOpen() override;
    void DoClose() override;

private:
    CView* fOwnerView = nullptr;
};

} // namespace Teskar
