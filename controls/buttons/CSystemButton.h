#pragma once

#include "controls/CSystemControl.h"
#include "platform/controls/NSButton.h"
#include "views/CButtonControl.h"

namespace Teskar {

/// The base of the platform's buttons. Its id is the pane's.
class CSystemButton : public CSystemControl, public CButtonControl {
public:
    CSystemButton(CView& parent, const CRectL& frame, const CRectL& insets, CFlags<uint32_t> options,
        CFlags<uint32_t> binding, CObjID id, const CFont& font, EButtonKind kind);
    CSystemButton(CView& parent, CJorvane& layout, const CRectL& insets, const CFont& font, EButtonKind kind);

    CObjID ID() const override { return CMessenger::ID(); }
    void ID(CObjID id) override { CMessenger::ID(id); }

    /// The user has clicked, or something did it for him. Sends the button's message.
    virtual void ButtonClicked(const CKeyboardMod& modifiers, CSystemTime time) = 0;
    bool SimulatePress() override;

    /// An ampersand marks a letter, and isn't shown.
    void SetTitle(const CString& title) override;
    /// A radio button that is off isn't reached by Tab.
    bool CanTabStop() const override;
    bool HandleHotKey(const CKeyboardMessage& message) override;
    void HandleAction(ETrackAction action, TTrackData& data, int16_t part) override;

protected:
    platform::NSButton* NativeButton() const { return static_cast<platform::NSButton*>(NativeControl()); }
    /// Takes over a new button of the platform.
    void InitializeButton(
        CRetained<platform::NSButton> button, platform::NSButtonType type, const CString& title);
    /// The platform's button was clicked, and has changed its own state already.
    virtual void PerformAction();
    /// Whether a click may send the message.
    virtual bool ConfirmAction() { return true; }
    /// In the button's font
    int32_t TitleWidth() const;
};

} // namespace Teskar
