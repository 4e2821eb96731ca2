#pragma once

#include "controls/CSystemControl.h"
#include "foundation/CTemporaryValue.h"
#include "layout/LayoutConstants.h"
#include "views/ControlInterfaces.h"

namespace platform {
class NSTextField;
class NSTextView;
} // namespace platform

namespace Teskar {

struct CFontMetrics;
class CKeyboardMessage;

/// How far a field grows with its text, and which of its points stays in place.
struct CTextGrowth {
    EPos anchor = EPos::TopLeft;
    int32_t minimumWidth = 3;
    int32_t maximumWidth = 128;
    int32_t minimumLines = 1;
    int32_t maximumLines = 3;
};

/// Whether the text of a field allows to leave it. The platform and the framework both end the editing, in
/// either order: the first one asks, and the other one finds the answer.
class CLeaveAnswer {
public:
    void Forget() { fState = EState::Unasked; }
    void Set(bool mayLeave) { fState = mayLeave ? EState::Accepted : EState::Refused; }
    bool IsUnasked() const { return fState == EState::Unasked; }
    bool IsRefused() const { return fState == EState::Refused; }

private:
    enum class EState { Unasked, Accepted, Refused } fState = EState::Unasked;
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
    virtual void SetString(const CString& text, bool localise = false);
    virtual uint32_t StringLength() const { return GetString().Count(); }
    virtual bool CanFitMoreCharacters(uint32_t count = 1) const;
    virtual bool HasSelection() const;
    virtual void GetSelection(int32_t& start, int32_t& end) const;
    virtual void SetSelection(int32_t start, int32_t end);
    void SelectAll() override;

    /// Whether the text is being edited.
    virtual bool IsEditable() const { return fIsEditing; }
    virtual void SetEditable(bool editable);

    // Looks
    virtual void SetFont(const CFont& font);
    const CFont& GetFont() const { return fTextFont; }
    virtual void SetAlignment(ETextAlign align);
    virtual bool DoesAutoGrow() const { return fOptions.Has(kEdit_AutoGrow); }
    virtual void SetAutoGrow(bool grows);
    virtual void SetAutoGrowOptions(const CTextGrowth& growth);
    /// Brings the size of the field after its text, and the caret into view.
    void SyncAutoGrow();
    /// Answers whether the field has colours of its own.
    virtual bool GetTextColors(CColor&, CColor&, CColor&) const { return false; }
    void UpdateWidgetColors();

    // Keys
    virtual void SetReturnIsEnter(bool on) { fOptions.Set(kEdit_ReturnIsEnter, on); }
    virtual void SetIgnoreFKeys(bool on) { fOptions.Set(kEdit_IgnoreFKeys, on); }
    virtual void SetNoRangeAlert(bool on) { fOptions.Set(kEdit_NoRangeAlert, on); }
    virtual void SetIgnoreTab(bool on) { fPassedKeys.Set(kPass_Tab, on); }
    virtual void SetIgnoreEnter(bool on) { fPassedKeys.Set(kPass_Enter, on); }
    virtual void SetIgnoreReturn(bool on) { fPassedKeys.Set(kPass_Return, on); }
    virtual void SetIgnoreEscape(bool on) { fPassedKeys.Set(kPass_Escape, on); }
    virtual void SetIgnoreXArrows(bool on) { fPassedKeys.Set(kPass_XArrows, on); }
    virtual void SetIgnoreYArrows(bool on) { fPassedKeys.Set(kPass_YArrows, on); }
    /// Keys that the field doesn't take as text go to its owner.
    virtual void SetIgnoreInvalid(bool on) { fPassedKeys.Set(kPass_Invalid, on); }
    THandlerStatus HandleEditStringEvent(platform::NSEvent* event) override;
    bool ShouldInsertNewLine() const override { return fOptions.Has(kEdit_MultiLine); }

    virtual void SetValidateCallback(ValidateProc validate, void* data);
    void ClearValidateCallback() { SetValidateCallback(nullptr, nullptr); }

    // Commands
    /// Whether there is typing to take back. Else the command goes on to the field's supervisors.
    virtual bool CanUndo() const;
    bool CanPaste() const override { return !fOptions.Has(kEdit_ReadOnly); }
    virtual void DoUndo();
    void DoCut() override;
    void DoCopy() override;
    void DoPaste() override;
    virtual void DoClear();

    // For controls that hold a field. Frame sizes are the widths of the four sides.
    static CRectL DefaultWhiteSpace() { return { 1, 1, 1, 2 }; }
    static CRectL DefaultFrameSize();
    static int32_t DefaultHeight(const CFontMetrics& metrics, int32_t lines, bool framed);
    static int32_t DefaultWidth(bool framed);
    static int32_t CalcDefaultHeight(const CJorvane& layout, const CFontMetrics& metrics,
        const CRectL& whiteSpace, const CRectL& frameSize);
    static int32_t CalcDefaultWidth(const CJorvane& layout, const CFont& font, const CFontMetrics& metrics,
        const CRectL& whiteSpace, const CRectL& frameSize);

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
    /// Whether a double click selects the whole text.
    virtual bool IsOneWord() const { return false; }
    /// Answers whether the field has handled the key itself; `pass` gives it to the owner all the same.
    virtual bool PreprocessKey(const CKeyboardMessage& key, bool& pass);

    void DestructPane() noexcept;
    CRectL GetControlFrame() const override;
    void DoEnable() override;
    void DoDisable() override;
    void DoActivate() override;
    void DoDeactivate() override;
    void Bullseye_Activate() override;
    void Bullseye_Deactivate() override;

    /// While a text is entered, changes of it tell nobody, and it isn't entered again.
    class CEntering {
    public:
        explicit CEntering(CEditString& field)
            : fSilent(field.fIsSilent, true)
            , fEntering(field.fIsEntering, true)
        {
        }

    private:
        CTemporaryValue<bool> fSilent;
        CTemporaryValue<bool> fEntering;
    };
    bool IsEntering() const { return fIsEntering; }
    bool IsSilent() const { return fIsSilent; }
    /// Whether an input method is at work on the text.
    bool IsComposing() const;
    bool HasOption(EEditOptions option) const { return fOptions.Has(option); }
    /// Whether an alert about the text would reach somebody who looks at the field.
    bool IsInFront() const;
    /// Gives the keys back to the field.
    void TakeKeys();

private:
    template <typename Field> friend class CNativeEditString;

    /// Keys that belong to the field's owner
    enum EPassedKeys : uint32_t {
        kPass_Tab = 1,
        kPass_Enter = 2,
        kPass_Return = 4,
        kPass_Escape = 8,
        kPass_XArrows = 16,
        kPass_YArrows = 32,
        kPass_Invalid = 64,
    };

    void Construct();
    /// In a page that scrolls Tab is typed.
    bool TakesTabs() const { return ShouldInsertNewLine() && HasOption(kEdit_CanScroll); }
    bool CanCopy() const;
    CPointL SizeFor(const CString& text) const;
    platform::NSTextField* NativeField() const;
    /// Null while the field isn't edited.
    platform::NSTextView* Editor() const;
    /// The window's editor for the native field, or null when the field takes the platform's.
    platform::NSTextView* SharedEditor();
    int32_t GrownWidth() const;
    int32_t GrownHeight() const;

    // What the native field tells
    void TextChanged();
    bool TakesComposed(const CString& text) const;
    bool ShouldEndEditing();

    /// Once it is entered, typing can't be undone any more.
    bool Enter();
    void PassToOwner(const CKeyboardMessage& key);
    THandlerStatus HandleRawKey(const CKeyboardMessage& key);
    THandlerStatus HandleCharacter(CKeyboardMessage key);

    CRectL fWhiteSpace;
    CFont fTextFont;
    CTextGrowth fGrowth;
    ETextAlign fAlign;
    int32_t fMaximumCharacters;
    ValidateProc fValidate = nullptr;
    void* fValidateData = nullptr;
    /// `EEditOptions`
    CFlags<uint32_t> fOptions;
    CFlags<uint32_t> fPassedKeys = kPass_Tab | kPass_Escape;
    bool fIsEditing = false;
    bool fIsSilent = false;
    bool fIsEntering = false;
    bool fHasAskedColors = false;
    CLeaveAnswer fMayLeave;
};

} // namespace Teskar
