#pragma once

#include "controls/CSystemControl.h"
#include "platform/controls/NSButton.h"
#include "views/CButtonControl.h"

namespace Teskar {

/// The base class of native buttons. Its id is the pane's.
class CSystemButton : public CSystemControl, public CButtonControl {
public:
    CSystemButton(CView& parent, const CRectL& frame, const CRectL& insets, CFlags<uint32_t> options,
        CFlags<uint32_t> binding, CObjID id, const CFont& font, EButtonKind kind);
    CSystemButton(CView& parent, CJorvane& layout, const CRectL& insets, const CFont& font, EButtonKind kind);

    CObjID ID() const override { return CMessenger::ID(); }
    void ID(CObjID id) override { CMessenger::ID(id); }

    /// Called for real and simulated clicks. Sends the button's message.
    virtual void ButtonClicked(const CKeyboardMod& modifiers, CSystemTime time) = 0;
    bool SimulatePress() override;

    /// An ampersand marks the accelerator, and isn't shown.
    void SetTitle(const CString& title) override;
    /// Tab skips radio buttons that are off.
    bool CanTabStop() const override;
    bool HandleHotKey(const CKeyboardMessage& message) override;
    void HandleAction(ETrackAction action, TTrackData& data, int16_t part) override;

protected:
    platform::NSButton* NativeButton() const { return static_cast<platform::NSButton*>(NativeControl()); }
    /// Takes over a newly created native button.
    void InitializeButton(
        CRetained<platform::NSButton> button, platform::NSButtonType type, const CString& title);
    /// Called when the native button was clicked. It has already changed its own state.
    virtual void PerformAction();
    /// Whether a click is allowed to send the message.
    virtual bool ConfirmAction() { return true; }
    /// In the button's font
    int32_t TitleWidth() const;
};

} // namespace Teskar
