#pragma once

#include "foundation/text/CString.h"
#include "graphics/CFont.h"
#include "views/CPane.h"

#include <optional>

namespace Teskar {

/// A label. It can pass its hot key on to another pane, and dragging across it can change the value of a
/// pane.
class CStaticText : public CPane {
public:
    CStaticText(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, const CString& text, const CFont& font, ETextAlign alignX = ETextAlign::Default,
        ETextAlign alignY = ETextAlign::Default, bool wraps = false);
    CStaticText(CView& parent, CJorvane& layout);
    ~CStaticText() override { DestructPane(); }

    static void Measure(CContext& context, CJorvane& layout);

    /// The localised text
    const CString& GetText() const { return fText; }
    virtual void SetText(const CString& text, ERepaint when);
    virtual void SetFont(const CFont& font, ERepaint when);
    virtual void SetXAlign(ETextAlign align, ERepaint when);
    virtual void SetYAlign(ETextAlign align, ERepaint when);
    virtual void SetTrim(ETextTrim trim, ERepaint when);
    virtual void SetWrap(bool wraps, ERepaint when);

    // The panes that the label acts for; the ids are null if there are none
    CObjID GetHotKeyID() const { return fHotKeyID; }
    virtual void SetHotKeyID(CObjID id, ERepaint when);
    virtual CPane* GetHotKeyPane() const { return FindActedFor(fHotKeyID); }
    CObjID GetScrubID() const { return fScrubID; }
    virtual void SetScrubID(CObjID id) { fScrubID = id; }
    virtual CPane* GetScrubPane() const { return FindActedFor(fScrubID); }
    virtual bool CanScrubPane() const;

    CPointL GetMinSize() const override;
    void Draw(const CViewState& state) override;
    void SetCursor(const CMouseState& state) override;
    void Click(const CMouseClick& click) override;
    bool HandleHotKey(const CKeyboardMessage& message) override;
    bool TrackBegin(CViewTracker& tracker) override;
    bool TrackChange(CViewTracker& tracker, bool moved, bool modifiersChanged) override;
    bool TrackIdle(CViewTracker& tracker, CSystemTime now) override;
    void TrackEnd(CViewTracker& tracker, bool cancelled) override;

private:
    CPane* FindActedFor(CObjID id) const;
    void Resized(ERepaint when);

    CString fText;
    CFont fFont;
    ETextAlign fAlignX;
    ETextAlign fAlignY;
    ETextTrim fTrim = ETextTrim::None;
    CObjID fHotKeyID;
    CObjID fScrubID;
    bool fWraps;
    bool fHandsOnHotKey = false;
    mutable std::optional<CPointL> fMinSize;
};

} // namespace Teskar
