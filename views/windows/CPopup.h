#pragma once

#include "views/windows/CWindow.h"

namespace Teskar {

/// A small window next to the view that opened it, which closes when the user clicks elsewhere. A click on
/// the view that owns it is left to that view. The open popups form a chain, oldest first, since each can open
/// another.
class CPopup : public CWindow {
public:
    CPopup(CView& owner, CFlags<uint32_t> features, const CWindowState& state, CObjID id);
    CPopup(CExecutable* owner, CFlags<uint32_t> features, const CWindowState& state, CObjID id);
    CPopup(CExecutable* owner, CJorvane& layout);
    ~CPopup() override;

    /// Whether a click outside is passed on after closing the popup.
    virtual bool AllowClicksBehind() const { return true; }
    /// The view that receives the click that opened the popup.
    virtual CView* PopupView() { return this; }
    /// Popups from layouts exist before they open, and keep their size.
    virtual CPointL PopupSize() const { return GetOSWindow() ? GetView().Size() : CPointL(100, 100); }
    /// Opens the popup with one of its points (0.5 and 0.5 for its centre) at a point on the screen.
    virtual void Popup(const CPointL& at, double fx, double fy, double (*round)(double));
    /// Returns whether the button was held long enough for its release to count as a choice.
    virtual bool PopupClick(const CMouseClick& click);
    virtual bool PopupWithClick(
        const CMouseClick& click, const CPointL& at, double fx, double fy, double (*round)(double));

    void OpenDisplay() override;
    void Click(const CMouseClick& click) override;
    bool HandleKeyboard(const CKeyboardMessage& message) override;
    void Draw(const CViewState& state) override;

    // The chain of open popups. Functions that change popups return whether there were any.
    static bool PopupsAreOpen() { return TopmostPopup() != nullptr; }
    static uint32_t OpenPopupCount();
    static CPopup* TopmostPopup();
    static CPopup* PopupFromPoint(const CPointL& global);
    static bool IsPopupOwner(const CView* view);
    /// For a view that is going away. Its popups are kept, and report to its window instead.
    static void VoidOwner(const CView& view);
    static bool SetAllPopupsClosing();
    static bool HideAllPopups();
    static bool ShowAllPopups();
    static bool ClosePopupsTo(CPopup* popup, bool updateWindows);
    static bool ClosePopupsAbove(CPopup* popup, bool updateWindows);
    static bool CloseAllHiddenPopups(bool updateWindows);
    static bool CloseAllPopups(bool updateWindows);
    /// Closes the popups that are dismissed by a click at a point on the screen. Returns whether the window
    /// should receive the click, too.
    static bool PassWindowClick(CWindow* window, const CPointL& global);

protected:
    void DoOpen() override;
    void DoClose() override;

private:
    CView* fOwnerView = nullptr;
};

} // namespace Teskar
