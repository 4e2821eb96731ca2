#pragma once

#include "controls/CSystemControl.h"
#include "layout/LayoutConstants.h"
#include "views/ControlInterfaces.h"

namespace platform {
class NSScrollView;
class NSTextView;
class NSView;
} // namespace platform

namespace Teskar {

class CFontMetrics;
class CKeyboardMessage;
class CNativeEditClip;

/// How far a field grows with its text, and which of its points stays in place.
struct CTextGrowth {
    EPos anchor = EPos::TopLeft;
    int32_t minimumWidth = 3;
    int32_t maximumWidth = 128;
    int32_t minimumLines = 1;
    int32_t maximumLines = 3;
};

/// A field in which the user types a text. It decides which keys are its own and which go to its dialog, and
/// tells its supervisor when editing begins, when the text changes and when it is entered; then also sends
/// its id as a command.
class CEditString : public CSystemControl, public CEditedField {
public:
    /// Answers whether the text may stay. Only an interactive one may show an alert.
    using ValidateProc = bool (*)(CEditString& field, void* data, bool interactive);

    /// Edit options are `EEditOptions`; a maximum of 0 is none.
    CEditString(CView& parent, const CRectL& frame, const CRectL& whiteSpace, CFlags<uint32_t> options,
        CFlags<uint32_t> binding, CObjID id, CFlags<uint32_t> editOptions, const CFont& font,
        ETextAlign align, int32_t maximumCharacters, const CTextGrowth& growth = {});
    explicit CEditString(CView& parent, CJorvane& layout, CFlags<uint32_t> excludedEditOptions = {});
    ~CEditString() override;

    static void Measure(CContext& context, CJorvane& layout);

    // The text
    virtual CString GetString() const;
    /// Tells nobody.
    virtual void SetString(const CString& text, bool localise);
    virtual uint32_t StringLength() const { return GetString().Count(); }
    virtual bool CanFitMoreCharacters() const;
    virtual bool HasSelection() const;
    virtual void GetSelection(int32_t& start, int32_t& end) const;
    virtual void SetSelection(int32_t start, int32_t end);
    void SelectAll() override;

    /// Whether the text is being edited.
    virtual bool IsEditable() const;
    virtual void SetEditable(bool editable);

    // Looks
    virtual void SetFont(const CFont& font);
    const CFont& GetFont() const { return fTextFont; }
    virtual void SetAlignment(ETextAlign align);
    virtual bool DoesAutoGrow() const;
    virtual void SetAutoGrow(bool grows);
    virtual void SetAutoGrowOptions(const CTextGrowth& growth);
    /// Brings the size of the field after its text, and the caret into view.
    void SyncAutoGrow();
    /// Answers whether the field has colours of its own.
    virtual bool GetTextColors(CColor&, CColor&, CColor&) const { return false; }
    void UpdateWidgetColors();

    // Keys
    virtual void SetReturnIsEnter(bool on);
    virtual void SetIgnoreFKeys(bool on);
    virtual void SetNoRangeAlert(bool on);
    virtual void SetIgnoreTab(bool on);
    virtual void SetIgnoreEnter(bool on);
    virtual void SetIgnoreReturn(bool on);
    virtual void SetIgnoreEscape(bool on);
    virtual void SetIgnoreXArrows(bool on);
    virtual void SetIgnoreYArrows(bool on);
    /// Keys that the field doesn't take as text go to its owner.
    virtual void SetIgnoreInvalid(bool on);
    THandlerStatus HandleEditStringEvent(platform::NSEvent* event) override;
    bool ShouldInsertNewLine() const override;

    virtual void SetValidateCallback(ValidateProc validate, void* data);
    void ClearValidateCallback() { SetValidateCallback(nullptr, nullptr); }

    // Commands
    virtual bool CanUndo() const;
    bool CanPaste() const override;
    virtual void DoUndo();
    void DoCut() override;
    void DoCopy() override;
    void DoPaste() override;
    virtual void DoClear();

    // What the native field tells
    void TextChanged();
    bool ShouldEndEditing();
    void EndEditing(bool cancelled);

    // For controls that hold a field. Frame sizes are the widths of the four sides.
    static CRectL DefaultWhiteSpace() { return { 1, 1, 1, 2 }; }
    static CRectL DefaultFrameSize();
    static int32_t DefaultHeight(const CFontMetrics& metrics, int32_t lines, bool framed);
    static int32_t DefaultWidth(bool framed);
    static int32_t CalcDefaultHeight(const CJorvane& layout, const CFontMetrics& metrics,
        const CRectL& whiteSpace, const CRectL& frameSize);
    static int32_t CalcDefaultWidth(const CJorvane& layout, const CContext& context, const CFont& font,
        const CFontMetrics& metrics, const CRectL& whiteSpace, const CRectL& frameSize);

    bool HandleMenu(const CMenuMessage& message) override;
    bool HandleCommand(const CCommandMessage& message) override;
    bool HandleKeyboard(const CKeyboardMessage&) override { return false; }
    bool ReceiveKeyboard(const CKeyboardMessage&) override { return false; }
    void BullseyeSelect() override { SelectAll(); }
    CPointL GetMinSize() const override;
    CPointL GetDefaultSize() const override;
    CBrush GetEraser(CPointL* origin = nullptr) const override;
    void Draw(const CViewState& state) override;
    void SetCursor(const CMouseState& state) override;
    void Click(const CMouseClick&) override { }

protected:
    /// Editing begins and ends.
    virtual void DoEditOn();
    virtual void DoEditOff();
    /// The user has changed the text.
    virtual void Changed();
    /// The user is done. Answers whether the text may stay.
    virtual bool Entered();
    /// Answers whether somebody took the command.
    virtual bool SendEnteredCommand();
    /// Whether the key is the owner's.
    virtual bool IsPassKey(const CKeyboardMessage& key) const;
    virtual bool IsValidKey(const CKeyboardMessage&) const { return true; }
    /// Answers whether the field has handled the key itself; `pass` gives it to the owner all the same.
    virtual bool PreprocessKey(const CKeyboardMessage& key, bool& pass);

    void DestructPane() noexcept;
    void DoEnable() override;
    void DoDisable() override;
    void DoActivate() override;
    void DoDeactivate() override;
    void Bullseye_Activate() override;
    void Bullseye_Deactivate() override;

private:
    friend class CNativeEditString;

    CRectL fWhiteSpace;
    CFont fTextFont;
    CTextGrowth fGrowth;
    ETextAlign fAlign;
    int32_t fMaximumCharacters;
    ValidateProc fValidate = nullptr;
    void* fValidateData = nullptr;
};

} // namespace Teskar
