#pragma once

#include "graphics/DrawModes.h"
#include "views/panes/CScrollPane.h"

namespace Teskar {

class CCommandMessage;
class CEditString;
class CMenu;
class CMenuMessage;
class CValueMessage;

extern const CObjID kID_SheetEditField;

/// The base of lists and grids. It may offer a menu for what it shows, and can open one text field over a
/// part of that, which closes as soon as the content moves or the focus leaves.
class CSheet : public CScrollPane {
public:
    CSheet(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        int32_t contentWidth, int32_t contentHeight, CObjID id);
    CSheet(CView& parent, CJorvane& layout, const CRectL& frame, CFlags<uint32_t> options,
        CFlags<uint32_t> binding, int32_t contentWidth, int32_t contentHeight, CObjID id);
    CSheet(CView& parent, CJorvane& layout);
    ~CSheet() override { DestructPane(); }

    virtual CMenu* GetSheetContextMenu() const { return fContextMenu; }
    /// The menu isn't owned, and must be taken back before it ends.
    virtual void SetSheetContextMenu(CMenu* menu) { fContextMenu = menu; }

    /// Null while none is open. Its messages come to the sheet.
    virtual CEditString* GetEditField() const;
    virtual bool IsEditFieldOpen() const { return GetEditField() != nullptr; }
    /// Opens a field over a rectangle in place of the one before. `select` gives it the focus and selects its
    /// text. Null when a message on the way has ended it again.
    virtual CEditString* OpenEditField(
        const CRectL& rect, const CFont& font, const CString& text, ETextAlign align, bool select);
    /// The text can still be read by whoever keeps the field.
    virtual void CloseEditField();

    // Hooks for what comes to the sheet before it goes further up
    virtual bool HandleSheetMenu(const CMenuMessage&) { return false; }
    virtual bool HandleSheetCommand(const CCommandMessage&) { return false; }
    virtual bool HandleSheetValue(const CValueMessage&) { return false; }
    virtual bool HandleSheetKeyboard(const CKeyboardMessage& message);

    // The mouse. What it does over no item is left to the sheet. Without a menu, a click for one is a plain
    // click.
    virtual void HandleRollover(const CMouseState&) { }
    virtual void SetNothingCursor(const CMouseState& state);
    virtual void SetNothingContextCursor(const CMouseState& state);
    virtual CMenu* GetNothingContextMenu() { return GetSheetContextMenu(); }
    virtual void ClickNothing(const CMouseClick&) { }
    virtual void ClickNothingContext(const CMouseClick& click);

    void MouseEnter(const CMouseState& state) override { HandleRollover(state); }
    void MouseMove(const CMouseState& state) override { HandleRollover(state); }
    void MouseMoveContextual(const CMouseState& state) override { HandleRollover(state); }
    void AdjustView(const CRectL& change) override;

protected:
    /// Makes a hidden field under `kID_SheetEditField`. Null for none.
    virtual CEditString* MakeEditField(const CRectL& rect, const CFont& font, ETextAlign align);

    /// So far beside the click a menu opens.
    static constexpr int32_t kMenuDistance = 4;

    void PreScroll(int32_t dx, int32_t dy) override;
    void DoDeactivate() override;
    void Target_Deactivate() override;

private:
    CEditString* FindEditField() const;

    CMenu* fContextMenu = nullptr;
};

} // namespace Teskar
