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

/// How far a field grows with its text, and which point of it stays in place.
struct CTextGrowth {
    EPos anchor = EPos::TopLeft;
    int32_t minimumWidth = 3;
    int32_t maximumWidth = 128;
    int32_t minimumLines = 1;
    int32_t maximumLines = 3;
};

/// Whether a field accepts its text and so can be left. The platform and the framework both end the editing,
/// in either order: the first one checks the text, and the second one finds the answer here.
class CLeaveAnswer {
public:
    void Forget() { fState = EState::Unasked; }
    void Set(bool mayLeave) { fState = mayLeave ? EState::Accepted : EState::Refused; }
    bool IsUnasked() const { return fState == EState::Unasked; }
    bool IsRefused() const { return fState == EState::Refused; }

private:
    enum class EState { Unasked, Accepted, Refused } fState = EState::Unasked;
};

/// A field for typing text. It decides which keys it handles and which go to its dialog, and notifies its
/// supervisor when editing begins, when the text changes and when it is entered. Pressing Enter also sends
/// its id as a command.
class CEditString : public CSystemControl, public CEditedField {
public:
    /// Returns whether the text is acceptable. Must not show an alert unless `interactive` is true.
    using ValidateProc = bool (*)(CEditString& field, void* data, bool interactive);

    /// Edit options are `EEditOptions`; a maximum of 0 means no limit.
    CEditString(CView& parent, const CRectL& frame, const CRectL& whiteSpace, CFlags<uint32_t> options,
        CFlags<uint32_t> binding, CObjID id, CFlags<uint32_t> editOptions, const CFont& font,
        ETextAlign align, int32_t maximumCharacters, const CTextGrowth& growth = {});
    explicit CEditString(CView& parent, CJorvane& layout, CFlags<uint32_t> excludedEditOptions = {});
    ~CEditString() override;

    static void Measure(CContext& context, CJorvane& layout);

    // The text
    virtual CString GetString() const;
    /// Doesn't notify anyone.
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

    // Appearance
    virtual void SetFont(const CFont& font);
    const CFont& GetFont() const { return fTextFont; }
    virtual void SetAlignment(ETextAlign align);
    virtual bool DoesAutoGrow() const { return fOptions.Has(kEdit_AutoGrow); }
    virtual void SetAutoGrow(bool grows);
    virtual void SetAutoGrowOptions(const CTextGrowth& growth);
    /// Fits the size of the field to its text, and scrolls the caret into view while the text is being
    /// edited.
    void SyncAutoGrow();
    /// Returns whether the field has colours of its own.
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
    /// Passes keys to the owner if they aren't valid in the text.
    virtual void SetIgnoreInvalid(bool on) { fPassedKeys.Set(kPass_Invalid, on); }
    THandlerStatus HandleEditStringEvent(platform::NSEvent* event) override;
    bool ShouldInsertNewLine() const override { return fOptions.Has(kEdit_MultiLine); }

    virtual void SetValidateCallback(ValidateProc validate, void* data);
    void ClearValidateCallback() { SetValidateCallback(nullptr, nullptr); }

    // Commands
    /// Whether there is typing to undo. If not, the command is passed on to the field's supervisors.
    virtual bool CanUndo() const;
    bool CanPaste() const override { return !fOptions.Has(kEdit_ReadOnly); }
    virtual void DoUndo();
    void DoCut() override;
    void DoCopy() override;
    void DoPaste() override;
    virtual void DoClear();

    // For controls that contain a field. Frame sizes are the widths of the four sides.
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
    bool EnterText() override;
    /// Selects the text, unless it is long: the next key would replace all of it.
    void BullseyeSelect() override;
    CPointL GetMinSize() const override;
    CPointL GetDefaultSize() const override;
    CBrush GetEraser(CPointL* origin = nullptr) const override;
    void Draw(const CViewState& state) override;
    void SetCursor(const CMouseState& state) override;
    void Click(const CMouseClick&) override { }

protected:
    /// Called when editing begins and ends.
    virtual void DoEditOn();
    virtual void DoEditOff();
    /// Called when the user has changed the text.
    virtual void Changed();
    /// Called when the user has finished. Returns whether the text is acceptable.
    virtual bool Entered();
    /// Returns whether the command was handled.
    virtual bool SendEnteredCommand();
    /// Whether the key is passed to the owner.
    virtual bool IsPassKey(const CKeyboardMessage& key) const;
    virtual bool IsValidKey(const CKeyboardMessage&) const { return true; }
    /// Whether a double click selects the whole text.
    virtual bool IsOneWord() const { return false; }
    /// Returns whether the field has handled the key itself; if it sets `pass`, the owner gets the key
    /// anyway.
    virtual bool PreprocessKey(const CKeyboardMessage& key, bool& pass);

    void DestructPane() noexcept;
    CRectL GetControlFrame() const override;
    void DoEnable() override;
    void DoDisable() override;
    void DoActivate() override;
    void DoDeactivate() override;
    void Bullseye_Activate() override;
    void Bullseye_Deactivate() override;

    /// While the text is being entered, nobody is notified of changes, and it isn't entered again.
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
    /// Whether an input method is composing text.
    bool IsComposing() const;
    bool HasOption(EEditOptions option) const { return fOptions.Has(option); }
    /// Whether the user is looking at the field, so that an alert about its text makes sense.
    bool IsInFront() const;
    /// Gives the field the keyboard focus.
    void TakeKeys();

private:
    template <typename Field> friend class CNativeEditString;

    /// Keys that are passed to the field's owner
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
    /// In a field with several lines and a scroll bar, Tab is typed as text.
    bool TakesTabs() const { return ShouldInsertNewLine() && HasOption(kEdit_CanScroll); }
    bool CanCopy() const;
    CPointL SizeFor(const CString& text) const;
    platform::NSTextField* NativeField() const;
    /// Null if the field isn't being edited.
    platform::NSTextView* Editor() const;
    /// The window's editor for the native field, or null if the field uses the platform's.
    platform::NSTextView* SharedEditor();
    int32_t GrownWidth() const;
    int32_t GrownHeight() const;

    // Called by the native field
    void TextChanged();
    bool TakesComposed(const CString& text) const;
    bool ShouldEndEditing();

    /// Enters the text. If it is acceptable, the typing can no longer be undone.
    bool Enter();
    /// Returns whether the owner has used the key.
    bool PassToOwner(const CKeyboardMessage& key);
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
