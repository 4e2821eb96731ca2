/*
 * Connects a native text field to its CEditString by overriding the platform's callbacks. Text
 * changes, insertions, keys and focus are referred to the edit field, whose answer goes back to
 * the platform. The link can be broken with Forget(), after which the callbacks can still be
 * called but take no text, keys or focus.
 */
#pragma once

#include "app/DisposeLater.h"
#include "controls/NativeViews.h"
#include "controls/fields/CEditString.h"
#include "platform/controls/NSTextField.h"
#include "platform/desktop/NSApplication.h"
#include "views/windows/CFieldEditor.h"

namespace Teskar {

/// The native side of an edit field: one of the platform's text fields, which asks the `CEditString` what to
/// do.
template <typename Field> class CNativeEditString : public Field {
public:
    explicit CNativeEditString(CEditString& edit)
        : fEdit(&edit)
    {
    }

    void Forget() { fEdit = nullptr; }

    void textDidChange() override
    {
        HandleEvent([this] {
            if (fEdit)
                fEdit->TextChanged();
        });
    }

    bool shouldInsertText(const std::string& text) override
    {
        bool answer = false;
        HandleEvent([&] { answer = fEdit && fEdit->TakesComposed(CString().AssignUTF8(text)); });
        return answer;
    }

    bool isOneWord() const override { return fEdit && fEdit->IsOneWord(); }

    bool textShouldEndEditing() override
    {
        // Without an edit field, nothing may keep the editing from ending.
        bool answer = true;
        HandleEvent([&] {
            if (fEdit)
                answer = fEdit->ShouldEndEditing();
        });
        return answer;
    }

    bool doCommandBySelector(platform::NSTextView* editor, platform::NSTextCommand) override
    {
        // The window's own editor has already asked the field about the key.
        if (!fEdit || dynamic_cast<CFieldEditor*>(editor))
            return false;
        auto* event = platform::NSApplication::sharedApplication()->currentEvent();
        // True tells the platform that the command is done; only kEventNotHandled lets it carry
        // out the command itself.
        return fEdit->HandleEditStringEvent(event) != kEventNotHandled;
    }

    bool acceptsFirstResponder() const override
    {
        return Field::acceptsFirstResponder() && fEdit && fEdit->CanBullseye();
    }

    bool becomeFirstResponder() override
    {
        bool answer = false;
        HandleEvent([&] {
            ClosePopupsAndTip();
            if (!fEdit || !fEdit->GetWindow())
                return;
            fEdit->fMayLeave.Forget();
            answer = fEdit->BecomeBullseye(kForce);
        });
        // The native field takes the focus only after the edit field has become the bullseye, so a
        // refusal there stops it here too.
        return answer && Field::becomeFirstResponder();
    }

    platform::NSTextView* _fieldEditor() override { return fEdit ? fEdit->SharedEditor() : nullptr; }

private:
    // Not owned, and null after Forget(), so each use has to check it.
    CEditString* fEdit;
};

} // namespace Teskar
