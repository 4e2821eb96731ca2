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

/// The base class of lists and grids. It can have a context menu, and open a text field over part of its
/// content. The field closes as soon as the content moves or the focus leaves.
class CSheet : public CScrollPane {
public:
    CSheet(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        int32_t contentWidth, int32_t contentHeight, CObjID id);
    CSheet(CView& parent, CJorvane& layout, const CRectL& frame, CFlags<uint32_t> options,
        CFlags<uint32_t> binding, int32_t contentWidth, int32_t contentHeight, CObjID id);
    CSheet(CView& parent, CJorvane& layout);
    ~CSheet() override { DestructPane(); }

    virtual CMenu* GetSheetContextMenu() const { return fContextMenu; }
    /// Doesn't take ownership of the menu. Pass null before the menu is destroyed.
    virtual void SetSheetContextMenu(CMenu* menu) { fContextMenu = menu; }

    /// Null if none is open. The sheet receives its messages.
    virtual CEditString* GetEditField() const;
    virtual bool IsEditFieldOpen() const { return GetEditField() != nullptr; }
    /// Opens a field over a rectangle, replacing any previous one. `select` gives it the focus and selects
    /// its text. Returns null if a message sent along the way has already removed the field.
    virtual CEditString* OpenEditField(
        const CRectL& rect, const CFont& font, const CString& text, ETextAlign align, bool select);
    /// Existing pointers to the field can still be used to read its text.
    virtual void CloseEditField();

    // Hooks for messages to the sheet, called before the messages are passed up
    virtual bool HandleSheetMenu(const CMenuMessage&) { return false; }
    virtual bool HandleSheetCommand(const CCommandMessage&) { return false; }
    virtual bool HandleSheetValue(const CValueMessage&) { return false; }
    virtual bool HandleSheetKeyboard(const CKeyboardMessage& message);

    // The mouse. The sheet itself handles areas without items. If there is no context menu, a contextual
    // click is treated as a plain one.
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
    /// Creates a hidden field with the id `kID_SheetEditField`. Can return null to have none.
    virtual CEditString* MakeEditField(const CRectL& rect, const CFont& font, ETextAlign align);

    /// The distance between a click and the menu that it opens.
    static constexpr int32_t kMenuDistance = 4;

    void PreScroll(int32_t dx, int32_t dy) override;
    void DoDeactivate() override;
    void Bullseye_Activate() override;
    void Target_Deactivate() override;

private:
    CEditString* FindEditField() const;

    CMenu* fContextMenu = nullptr;
};

} // namespace Teskar
