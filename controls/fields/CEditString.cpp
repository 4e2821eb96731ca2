#include "controls/fields/CEditString.h"

#include "app/CCommandMessage.h"
#include "app/CMenuMessage.h"
#include "app/CProcess.h"
#include "app/CValueMessage.h"
#include "app/CommandIds.h"
#include "app/DisposeLater.h"
#include "controls/fields/CNativeEditString.h"
#include "graphics/CDrawTools.h"
#include "graphics/CSystemPort.h"
#include "graphics/ThemeMetrics.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutMeasures.h"
#include "layout/LayoutVariables.h"
#include "platform/desktop/NSWindow.h"
#include "platform/drawing/NSColor.h"
#include "views/CViewState.h"
#include "views/windows/CWindow.h"

#include <algorithm>
#include <string>
#include <utility>

namespace Teskar {

namespace {

const CPaneBuilder<CEditString> gEditStringBuilder("CEditString");

/// The space between the edge of the pane and the native field inside the theme's frame.
constexpr CRectL kFrameSpace(2, 2, 2, 2);

platform::NSColor* PlatformColor(const CColor& color)
{
    return platform::NSColor::colorWithDeviceRed(
        color.Red() / 255.0, color.Green() / 255.0, color.Blue() / 255.0, 1);
}

CTextGrowth GrowthOf(const CJorvane& layout)
{
    const CTextGrowth standard;
    return { KivGrowAnchor(layout, standard.anchor), KivMinGrowWidth(layout, standard.minimumWidth),
        KivMaxGrowWidth(layout, standard.maximumWidth), KivMinGrowLines(layout, standard.minimumLines),
        KivMaxGrowLines(layout, standard.maximumLines) };
}

} // namespace

CEditString::CEditString(CView& parent, const CRectL& frame, const CRectL& whiteSpace,
    CFlags<uint32_t> options, CFlags<uint32_t> binding, CObjID id, CFlags<uint32_t> editOptions,
    const CFont& font, ETextAlign align, int32_t maximumCharacters, const CTextGrowth& growth)
    : CSystemControl(parent, frame, {}, options, binding, id, font)
    , fWhiteSpace(whiteSpace)
    , fTextFont(font)
    , fGrowth(growth)
    , fAlign(align)
    , fMaximumCharacters(maximumCharacters)
    , fOptions(editOptions)
{
    Construct();
}

CEditString::CEditString(CView& parent, CJorvane& layout, CFlags<uint32_t> excludedEditOptions)
    : CSystemControl(parent, layout, {}, KivTextFont(layout))
    , fWhiteSpace(KivWhiteSpace(layout, DefaultWhiteSpace()))
    , fTextFont(KivTextFont(layout))
    , fGrowth(GrowthOf(layout))
    , fAlign(KivTextAlignX(layout, ETextAlign::Default))
    , fMaximumCharacters(KivMaxCharacters(layout, 0))
    , fOptions(KivTextOptions(layout, {}, {}, excludedEditOptions))
{
    Construct();
}

CEditString::~CEditString()
{
    DestructPane();
}

void CEditString::Construct()
{
    SetTargeting(true, true, true);
    if (!HasOption(kEdit_NoFrame)) {
        const CRectL frame = DefaultFrameSize();
        fWhiteSpace = { fWhiteSpace.left + frame.left, fWhiteSpace.top + frame.top,
            fWhiteSpace.right + frame.right, fWhiteSpace.bottom + frame.bottom };
    }
    CWindow* window = GetWindow();
    if (!window)
        return;
    window->GetOSWindow()->setAutorecalculatesKeyViewLoop(true);
    const auto field = CRetained<platform::NSTextField>::Adopt(HasOption(kEdit_Password)
            ? static_cast<platform::NSTextField*>(new CNativeEditString<platform::NSSecureTextField>(*this))
            : new CNativeEditString<platform::NSTextField>(*this));
    field->setBezeled(false);
    field->setScrollable(!ShouldInsertNewLine());
    field->setHasVerticalScroller(HasOption(kEdit_CanScroll));
    field->setEditable(!HasOption(kEdit_ReadOnly));
    field->setAlignment(CSystemPort::OSAlignment(fAlign));
    field->setAction([this] {
        HandleEvent([this] {
            ClosePopupsAndTip();
            SendEnteredCommand();
        });
    });
    InitializeControl(CRetained<platform::NSControl>(field.Get()));
    field->setEnabled(IsActive() && IsAble());
}

void CEditString::DestructPane() noexcept
{
    if (CWindow* window = GetWindow(); window && NativeField()) {
        CFieldEditor* editor = window->GetFieldEditor(nullptr, false);
        if (editor->Edit() == this)
            editor->SetEdit(nullptr);
    }
    if (auto* secret = dynamic_cast<CNativeEditString<platform::NSSecureTextField>*>(NativeField()))
        secret->Forget();
    else if (auto* field = dynamic_cast<CNativeEditString<platform::NSTextField>*>(NativeField()))
        field->Forget();
    CSystemControl::DestructPane();
}

platform::NSTextField* CEditString::NativeField() const
{
    return static_cast<platform::NSTextField*>(NativeControl());
}

platform::NSTextView* CEditString::Editor() const
{
    return NativeField() ? NativeField()->currentEditor() : nullptr;
}

platform::NSTextView* CEditString::SharedEditor()
{
    // Passwords are safe in the platform's own editor.
    CWindow* window = GetWindow();
    if (!window || HasOption(kEdit_Password))
        return nullptr;
    CFieldEditor* editor = window->GetFieldEditor(this, true);
    editor->setFieldEditor(!TakesTabs());
    return editor;
}

CRectL CEditString::GetControlFrame() const
{
    CRectL frame = CSystemControl::GetControlFrame();
    if (!HasOption(kEdit_NoFrame))
        frame.Inset(kFrameSpace);
    return frame;
}

// The text

CString CEditString::GetString() const
{
    CString text;
    if (NativeField())
        text.AssignUTF8(NativeField()->stringValue());
    return text;
}

void CEditString::SetString(const CString& text, bool localise)
{
    CString shown = text;
    if (localise)
        shown.ConvertZString();
    if (!NativeField() || shown == GetString())
        return;
    const CEntering entering(*this);
    NativeField()->setStringValue(std::string(shown.View()));
}

bool CEditString::CanFitMoreCharacters(uint32_t count) const
{
    int32_t start = 0;
    int32_t end = 0;
    GetSelection(start, end);
    return fMaximumCharacters <= 0 || int64_t(StringLength()) - (end - start) + count <= fMaximumCharacters;
}

bool CEditString::HasSelection() const
{
    return Editor() && Editor()->selectedRange().length > 0;
}

void CEditString::GetSelection(int32_t& start, int32_t& end) const
{
    const platform::NSRange range = Editor() ? Editor()->selectedRange() : platform::NSRange();
    start = range.location;
    end = range.location + range.length;
}

void CEditString::SetSelection(int32_t start, int32_t end)
{
    if (Editor())
        Editor()->setSelectedRange({ start, end - start });
}

void CEditString::SelectAll()
{
    if (Editor())
        Editor()->selectAll();
}

void CEditString::BullseyeSelect()
{
    if (!TakesTabs())
        SelectAll();
}

void CEditString::SetFont(const CFont& font)
{
    fTextFont = font;
    SyncAutoGrow();
}

void CEditString::SetAlignment(ETextAlign align)
{
    if (NativeField())
        NativeField()->setAlignment(CSystemPort::OSAlignment(align));
}

void CEditString::UpdateWidgetColors()
{
    CColor text;
    CColor background;
    CColor unused;
    if (!NativeField() || !GetTextColors(text, background, unused))
        return;
    const platform::NSAutoreleasePool pool;
    NativeField()->setTextColor(PlatformColor(text));
    NativeField()->setBackgroundColor(PlatformColor(background));
}

// Editing

void CEditString::SetEditable(bool editable)
{
    if (editable == fIsEditing)
        return;
    if (editable) {
        TakeKeys();
        // The field that had the focus may have refused to give it up.
        if (!IsBullseye())
            return;
        SyncAutoGrow();
        fIsEditing = true;
        DoEditOn();
        return;
    }
    fIsEditing = false;
    // Passwords stay exactly as typed.
    if (!HasOption(kEdit_Password)) {
        CString text = GetString();
        SetString(text.ConvertForeignZString());
    }
    if (fMayLeave.IsUnasked())
        DoEditOff();
}

void CEditString::TakeKeys()
{
    const CWindow* window = GetWindow();
    if (NativeField() && window && window->GetOSWindow())
        window->GetOSWindow()->makeFirstResponder(NativeField());
}

void CEditString::DoEditOn()
{
    if (ID() != kID_NULL)
        SendValue(CValueMessage(this, ID(), kValue_EditBegin));
}

void CEditString::DoEditOff()
{
    fMayLeave.Set(Enter());
}

void CEditString::Changed()
{
    if (!fIsSilent && ID() != kID_NULL)
        SendValue(CValueMessage(this, ID(), kValue_Edited));
}

bool CEditString::IsInFront() const
{
    const CProcess* process = CProcess::Get();
    return process && process->IsFrontProcess() && IsVisible() && IsAble() && IsActive();
}

void CEditString::SetValidateCallback(ValidateProc validate, void* data)
{
    fValidate = validate;
    fValidateData = data;
}

bool CEditString::Entered()
{
    if (fIsEntering)
        return true;
    const CEntering entering(*this);
    if (fValidate && !fValidate(*this, fValidateData, IsInFront()))
        return false;
    if (ID() != kID_NULL)
        SendValue(CValueMessage(this, ID(), kValue_Entered));
    return true;
}

bool CEditString::Enter()
{
    const bool isAccepted = Entered();
    if (isAccepted && Editor())
        Editor()->forgetUndo();
    return isAccepted;
}

bool CEditString::SendEnteredCommand()
{
    return ID() != kID_NULL && SendCommand(CCommandMessage(this, ID()));
}

void CEditString::TextChanged()
{
    fMayLeave.Forget();
    SyncAutoGrow();
    Changed();
}

bool CEditString::IsComposing() const
{
    return Editor() && Editor()->hasMarkedText();
}

bool CEditString::ShouldEndEditing()
{
    // While the text is being edited, an existing answer belongs to an earlier attempt.
    if (fIsEditing || fMayLeave.IsUnasked())
        fMayLeave.Set(Enter());
    if (!fMayLeave.IsRefused())
        return true;
    fMayLeave.Forget();
    BecomeBullseye(kForce);
    return false;
}

bool CEditString::EnterText()
{
    const CEventScope event;
    if (Editor())
        Editor()->unmarkText();
    return ShouldEndEditing();
}

void CEditString::Bullseye_Activate()
{
    if (!IsActive())
        return;
    SetEditable(true);
    BullseyeSelect();
}

void CEditString::Bullseye_Deactivate()
{
    SetEditable(false);
    // The control that has the focus now may be custom-drawn, and gets its keys from the window.
    if (Editor() && !fMayLeave.IsRefused())
        GetWindow()->GetOSWindow()->makeFirstResponder(nullptr);
    CSystemControl::Bullseye_Deactivate();
}

void CEditString::DoEnable()
{
    CSystemControl::DoEnable();
    if (IsActive() && IsBullseye())
        SetEditable(true);
}

void CEditString::DoDisable()
{
    SetEditable(false);
    CSystemControl::DoDisable();
}

void CEditString::DoActivate()
{
    CSystemControl::DoActivate();
    if (IsAble() && IsBullseye())
        SetEditable(true);
}

void CEditString::DoDeactivate()
{
    SetEditable(false);
    CSystemControl::DoDeactivate();
}

// Commands. Passwords never reach the clipboard.

bool CEditString::CanUndo() const
{
    return !fOptions.Has(kEdit_ReadOnly) && Editor() && Editor()->canUndo();
}

void CEditString::DoUndo()
{
    if (Editor())
        Editor()->undo();
}

void CEditString::DoCut()
{
    if (CanPaste() && CanCopy())
        Editor()->cut();
}

void CEditString::DoCopy()
{
    if (CanCopy())
        Editor()->copy();
}

void CEditString::DoPaste()
{
    if (CanPaste() && Editor())
        Editor()->paste();
}

void CEditString::DoClear()
{
    if (CanPaste() && HasSelection())
        Editor()->deleteSelection();
}

bool CEditString::CanCopy() const
{
    return HasSelection() && !HasOption(kEdit_Password);
}

bool CEditString::HandleCommand(const CCommandMessage& command)
{
    const struct {
        CItemID id;
        void (CEditString::*run)();
    } commands[] = {
        { CanUndo() ? kCmnd_Undo : kItem_NULL, &CEditString::DoUndo },
        { kCmnd_Cut, &CEditString::DoCut },
        { kCmnd_Copy, &CEditString::DoCopy },
        { kCmnd_Paste, &CEditString::DoPaste },
        { kCmnd_Clear, &CEditString::DoClear },
        { kCmnd_SelectAll, &CEditString::SelectAll },
    };
    for (const auto& known : commands) {
        if (IsEditable() && known.id != kItem_NULL && known.id == command.ID()) {
            (this->*known.run)();
            return true;
        }
    }
    return CSystemControl::HandleCommand(command);
}

bool CEditString::HandleMenu(const CMenuMessage& message)
{
    const struct {
        CObjID id;
        bool isEnabled;
        /// If false, the message is passed on.
        bool isOurs;
    } answers[] = {
        { kMenu_Edit, true, true },
        { kCmnd_Undo, true, CanUndo() },
        { kCmnd_Redo, false, CanUndo() },
        { kCmnd_Cut, CanPaste() && CanCopy(), true },
        { kCmnd_Copy, CanCopy(), true },
        { kCmnd_Paste, CanPaste(), true },
        { kCmnd_Clear, CanPaste() && HasSelection(), true },
        { kCmnd_SelectAll, true, true },
    };
    for (const auto& answer : answers) {
        if (IsEditable() && answer.isOurs && answer.id == message.ID()) {
            message.SetEnabled(answer.isEnabled);
            return true;
        }
    }
    return CSystemControl::HandleMenu(message);
}

// As a view

void CEditString::SetCursor(const CMouseState& state)
{
    // Over an enabled field, the platform shows its own cursor.
    if (!IsAble() || !IsActive())
        CSystemControl::SetCursor(state);
}

CBrush CEditString::GetEraser(CPointL* origin) const
{
    if (origin)
        *origin = {};
    return CDrawTools::Get()->Brush_3DContent();
}

void CEditString::Draw(const CViewState& state)
{
    // The constructor couldn't call `GetTextColors` of a derived class.
    if (!std::exchange(fHasAskedColors, true))
        UpdateWidgetColors();
    PaintBehind(state);
    CSystemPort* port = state.GetDrawPort();
    if (port && !HasOption(kEdit_NoFrame)) {
        // Disabled native fields are transparent.
        if (IsAble() && IsActive())
            port->FillRect(GetBounds(), GetEraser());
        port->DrawThemeFrame(GetBounds(), EThemeFrame::EditText,
            MakeThemeDrawState(IsActive(), IsAble(), false, false), EThemeRect::Outside);
    }
    DrawControl();
}

// Sizes

CRectL CEditString::DefaultFrameSize()
{
    CRectL size = ThemeFrameSize(EThemeFrame::EditText);
    ++size.left;
    ++size.top;
    return size;
}

int32_t CEditString::DefaultHeight(const CFontMetrics& metrics, int32_t lines, bool framed)
{
    const CRectL frame = framed ? ThemeFrameSize(EThemeFrame::EditText) : CRectL();
    return metrics.LineHeight() * lines + 3 + frame.top + frame.bottom;
}

int32_t CEditString::DefaultWidth(bool framed)
{
    const CRectL frame = ThemeFrameSize(EThemeFrame::EditText);
    return framed ? frame.left + frame.right + 3 : 2;
}

int32_t CEditString::CalcDefaultHeight(
    const CJorvane& layout, const CFontMetrics& metrics, const CRectL& whiteSpace, const CRectL& frameSize)
{
    return metrics.LineHeight() * std::max(1, KivTextLines(layout, 1)) + frameSize.top + frameSize.bottom
        + whiteSpace.top + whiteSpace.bottom;
}

int32_t CEditString::CalcDefaultWidth(const CJorvane& layout, const CFont& font, const CFontMetrics& metrics,
    const CRectL& whiteSpace, const CRectL& frameSize)
{
    const int32_t digit = CSystemPort::StringWidth("0", font);
    const int32_t width = std::max({ KivTextWidth(layout, 0), digit, digit * KivTextDigits(layout, 0),
        metrics.widestAdvance * KivTextCharacters(layout, 0) });
    return width + whiteSpace.left + whiteSpace.right + frameSize.left + frameSize.right + 2;
}

void CEditString::Measure(CContext& context, CJorvane& layout)
{
    const CFont font = KivTextFont(layout);
    const CRectL whiteSpace = KivWhiteSpace(layout, DefaultWhiteSpace());
    const CRectL frameSize = KivTextOptions(layout, {}).Has(kEdit_NoFrame) ? CRectL() : DefaultFrameSize();
    SetOpenMeasure(layout.fWidth, [&] {
        return CalcDefaultWidth(layout, font, font.Metrics(), whiteSpace, frameSize) + KivPadWidth(layout, 0);
    });
    SetOpenMeasure(layout.fHeight, [&] {
        return CalcDefaultHeight(layout, font.Metrics(), whiteSpace, frameSize) + KivPadHeight(layout, 0);
    });
    CSystemControl::Measure(context, layout);
}

CPointL CEditString::SizeFor(const CString& text) const
{
    const CSystemPort* port = GetDrawPort();
    if (!port)
        return {};
    const CRectL frame = HasOption(kEdit_NoFrame) ? CRectL() : ThemeFrameSize(EThemeFrame::EditText);
    return { port->StringWidth(text, fTextFont) + frame.left + frame.right
            + (HasOption(kEdit_NoFrame) ? 4 : 5),
        fTextFont.Metrics().LineHeight() + frame.top + frame.bottom + 3 };
}

CPointL CEditString::GetMinSize() const
{
    return SizeFor("00");
}

CPointL CEditString::GetDefaultSize() const
{
    return SizeFor(GetString());
}

} // namespace Teskar
