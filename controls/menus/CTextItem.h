#pragma once

#include "controls/menus/CMenuItem.h"

namespace Teskar {

/// An entry with a title and an optional keyboard shortcut. Whenever the menu is about to open, it sends a
/// menu message to ask for its state. Anything that isn't answered returns to its default.
class CTextItem : public CSoloItem, public CMenuOptions {
public:
    CTextItem(const CString& title, const CKeyCommand& command, CItemID id, CFlags<uint32_t> options);
    CTextItem(const CString& title, CItemID id, CFlags<uint32_t> options)
        : CTextItem(title, {}, id, options)
    {
    }
    CTextItem(CItemID id, CFlags<uint32_t> options)
        : CTextItem({}, {}, id, options)
    {
    }

    bool IsEnabled() const override { return fOptions.Has(kMenuItem_Enabled); }
    void SetEnabled(bool enabled) override;
    bool IsChecked() const override { return fOptions.Has(kMenuItem_Checked); }
    void SetChecked(bool checked) override;
    CString GetText() const override { return fText; }
    void SetText(const CString& text) override;
    CKeyCommand GetCommand() const override { return fCommand; }
    void SetCommand(const CKeyCommand& command) override;

    bool IsCheckedByDefault() const { return fOptions.Has(kMenuItem_CheckedByDefault); }
    void SetCheckedByDefault(bool checked) { fOptions.Set(kMenuItem_CheckedByDefault, checked); }
    const CString& GetDefaultText() const { return fDefaultText; }
    void SetDefaultText(const CString& text);

    void Defaults() override;
    void UpdateFrom(CMessenger& receiver, EMenuUpdate update) override;
    void ShowEnabledIn(bool isMenuEnabled) override;
    bool HandleKeyCommand(const CKeyboardMessage& key) override;

protected:
    CRetained<platform::NSMenuItem> MakeNativeItem() override;
    virtual void ShowTitle(platform::NSMenuItem& item) const;

private:
    enum EAnswer : uint32_t { kEnabledAnswered = 1, kCheckedAnswered = 2, kTextAnswered = 4 };

    void SetUnanswered();
    void Choose();

    CString fDefaultText;
    CString fText;
    CKeyCommand fCommand;
    CFlags<uint32_t> fAnswers;
};

} // namespace Teskar
