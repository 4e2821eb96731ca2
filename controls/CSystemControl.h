#pragma once

#include "app/CProcess.h"
#include "foundation/CNumber.h"
#include "graphics/CRetained.h"
#include "foundation/text/CString.h"
#include "graphics/CFont.h"
#include "platform/controls/NSControl.h"
#include "views/CPane.h"

namespace Teskar {

/// Whether the platform's controls are smaller with this font.
bool IsSmallControlFont(const CFont& font);

/// The steps of a mouse gesture on a native control
enum class ETrackAction { Begin, Change, End, Click };

/// The values of a control during a mouse gesture
struct TTrackData {
    CNumber first;
    CNumber previous;
    CNumber current;
};

/// A pane that contains one of the platform's controls. The control is moved, hidden, enabled and drawn
/// together with the pane. Subclasses create the control; outside a window there is none, and functions that
/// affect it do nothing. `frame` is the frame of the control. The insets are extra space around it that
/// belongs to the pane.
class CSystemControl : public CPane {
public:
    CSystemControl(CView& parent, const CRectL& frame, const CRectL& insets, CFlags<uint32_t> options,
        CFlags<uint32_t> binding, CObjID id, const CFont& font);
    explicit CSystemControl(CView& parent, CJorvane& layout, const CRectL& insets = {});
    /// Uses the subclass's own font instead of the layout's.
    CSystemControl(CView& parent, CJorvane& layout, const CRectL& insets, const CFont& font);
    ~CSystemControl() override;

    platform::NSControl* NativeControl() const { return fControl.Get(); }

    /// The title that the control shows. If it is a localisation key, it is replaced with the localised text.
    virtual void SetTitle(const CString& title);
    CString Title() const;

    /// `part` is the platform's number for the part that was clicked, or 0.
    virtual void HandleAction(ETrackAction, TTrackData&, int16_t /*part*/) { }
    virtual THandlerStatus HandleControlDraw(const CViewState& state);
    virtual THandlerStatus HandleControlClick(const THandlerInfo& info);

    CRectL GetEnclosureView() const override;
    void InvalidateContent() override;
    void InvalidateContent(const CRegion& region) override;
    void UpdateContent() override;
    void Draw(const CViewState& state) override;
    void SetCursor(const CMouseState& state) override;
    void FixupSystemControls() override;

protected:
    void DrawControl();
    /// Moves the control to its pane, and shows as much of it as is visible there.
    virtual void PlaceControl();
    /// Takes ownership of a new control, and adds it to the window.
    void InitializeControl(CRetained<platform::NSControl> control);
    /// Releases the control. Can also be called by destructors.
    void DisposeControl();
    /// The control's frame, in port coordinates
    virtual CRectL GetControlFrame() const;
    const CRectL& Insets() const { return fInsets; }
    const CFont& GetControlFont() const { return fFont; }

    void DestructPane() noexcept;
    void DoHide() override;
    void DoEnable() override;
    void DoDisable() override;
    void DoActivate() override;
    void DoDeactivate() override;

private:
    CRetained<platform::NSControl> fControl;
    CRectL fInsets;
    CFont fFont;
    CString fTitle;
};

} // namespace Teskar
