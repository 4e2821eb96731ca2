#pragma once

#include "app/CProcess.h"
#include "foundation/CNumber.h"
#include "graphics/CRetained.h"
#include "foundation/text/CString.h"
#include "graphics/CFont.h"
#include "platform/controls/NSControl.h"
#include "views/CPane.h"

namespace Teskar {

/// Whether the platform makes its controls smaller for this font.
bool IsSmallControlFont(const CFont& font);

/// The steps in which a native control is worked by the mouse
enum class ETrackAction { Begin, Change, End, Click };

/// The values of a control that is being worked
struct TTrackData {
    CNumber first;
    CNumber previous;
    CNumber current;
};

/// A pane with one of the platform's controls in it, which it keeps where it is itself, hidden, enabled and
/// drawn as it is itself. Subclasses make the control; outside a window there is none, and every step that
/// concerns it does nothing.
///
/// The control gets the frame that was asked for. The insets are room around it that belongs to the pane.
class CSystemControl : public CPane {
public:
    CSystemControl(CView& parent, const CRectL& frame, const CRectL& insets, CFlags<uint32_t> options,
        CFlags<uint32_t> binding, CObjID id, const CFont& font);
    explicit CSystemControl(CView& parent, CJorvane& layout, const CRectL& insets = {});
    /// From a layout, but in a font of the class's own
    CSystemControl(CView& parent, CJorvane& layout, const CRectL& insets, const CFont& font);
    ~CSystemControl() override;

    platform::NSControl* NativeControl() const { return fControl.Get(); }

    /// What the control shows; a title given by its key is localised.
    virtual void SetTitle(const CString& title);
    CString Title() const;

    /// `part` is the platform's number for the part that was hit, 0 for none.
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
    /// Brings the control to where its pane is. Fields have views of their own around theirs.
    virtual void PlaceControl();
    /// Takes over a new control, and puts it into the window.
    void InitializeControl(CRetained<platform::NSControl> control);
    /// Gives the control up. For destructors, too.
    void DisposeControl();
    /// Where the control belongs, in port coordinates. It is hidden unless all of that shows.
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
