#pragma once

#include "controls/CSystemControl.h"
#include "controls/popups/CComboItem.h"
#include "controls/popups/StationMessage.h"
#include "controls/sheets/CItemList.h"
#include "layout/LayoutConstants.h"

#include <memory>
#include <vector>

namespace Teskar {

class CComboEdit;
class CComboPopdown;
struct CFontMetrics;

extern const CObjID kComboBox_Edit;
extern const CObjID kComboBox_Popdown;
extern const CObjID kComboPopdown_Scroller;
extern const CObjID kComboPopdown_Sheet;

/// A field with a drop-down list. Its station is the position of the chosen entry, counted from 1; 0 means
/// none. In an editable combo box, the user can type any text; the station is then the entry with that text.
///
/// Only changes made by the user are reported. Positions beyond the end of the list are ignored, except when
/// items are inserted or removed, or the station is set: then the nearest position is used.
class CComboBox : public CSystemControl, public CItemList<CComboBox, CComboItem> {
public:
    /// Combo options are `EComboOptions`; a maximum of 0 characters means no limit.
    CComboBox(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, CFlags<uint32_t> comboOptions, const CFont& font, int32_t maximumItems = 32,
        int32_t maximumCharacters = 0);
    CComboBox(CView& parent, CJorvane& layout);
    ~CComboBox() override;

    static void Measure(CContext& context, CJorvane& layout);
    static int32_t DefaultHeight(const CFontMetrics& metrics);
    static int32_t DefaultWidth();

    // The chosen entry
    virtual uint32_t GetStation() const { return fStation; }
    virtual CComboItem* GetStationItem() const { return GetItemByPosition(fStation); }
    virtual void SetStation(uint32_t position, ERepaint when = ERepaint::Later);
    /// Makes the entry with the typed text the station. Returns whether the station has changed.
    virtual bool UpdateStringPos();
    /// The text of the entry, or the typed text if there is no such entry
    virtual CString PosToString(uint32_t position) const;
    /// Prefers an exact match to one that differs in case.
    virtual uint32_t StringToPos(const CString& text) const;

    // The typed text. Only for editable combo boxes.
    virtual bool IsEditable() const;
    virtual void SetEditable(bool editable);
    virtual CString GetString() const;
    /// The entry with this text becomes the station, as if the text had been typed.
    virtual void SetString(const CString& text, bool localise = false);
    virtual uint32_t StringLength() const { return GetString().Count(); }
    virtual bool CanFitMoreCharacters() const;
    virtual void GetSelection(int32_t& start, int32_t& end) const;
    virtual void SetSelection(int32_t start, int32_t end);
    virtual void SelectAll();
    virtual bool CanPaste() const;
    virtual void DoCut();
    virtual void DoCopy();
    virtual void DoPaste();
    virtual void DoClear();

    // Entries
    uint32_t ItemCount() const override { return uint32_t(fItems.size()); }
    CComboItem* GetItemByIndex(uint32_t index) const override;
    uint32_t ItemToPosition(const CComboItem* item) const override;
    virtual bool IsItemEnabled(uint32_t position) const;
    virtual bool IsItemDivider(uint32_t position) const;
    virtual bool IsItemSelectable(uint32_t position) const;
    virtual CString GetItemText(uint32_t position) const;
    virtual void* GetItemData(uint32_t position) const;
    virtual void SetItemText(uint32_t position, const CString& text, ERepaint when = ERepaint::Later);
    virtual void SetItemEnabled(uint32_t position, bool enabled, ERepaint when = ERepaint::Later);
    virtual void SetItemData(uint32_t position, void* data);
    /// Moves a position to the next entry that can be chosen, starting with the position itself. Returns
    /// false if there is none.
    virtual bool ConfirmNudgePosition(uint32_t& position, bool backward) const;

    // The station stays with the same entry.
    void InsertItem(std::unique_ptr<CComboItem> item, uint32_t position, ERepaint when = ERepaint::Later,
        EItemUpdate update = EItemUpdate::Now) override;
    void InsertDivider(
        uint32_t position, ERepaint when = ERepaint::Later, EItemUpdate update = EItemUpdate::Now);
    void AppendDivider(ERepaint when = ERepaint::Later, EItemUpdate update = EItemUpdate::Now);
    void PrependDivider(ERepaint when = ERepaint::Later, EItemUpdate update = EItemUpdate::Now);
    /// If the station's entry is removed, the one before it becomes the station.
    virtual void RemoveItem(
        uint32_t position, ERepaint when = ERepaint::Later, EItemUpdate update = EItemUpdate::Now);
    virtual void RemoveAllItems(ERepaint when = ERepaint::Later);
    /// Refreshes the display of the station's entry.
    virtual void UpdateItems(ERepaint when = ERepaint::Later);
    virtual void UpdateItem(uint32_t position, ERepaint when = ERepaint::Later);

    // Appearance
    int32_t GetMaximumItems() const { return fMaximumItems; }
    const CFont& GetFont() const { return fFont; }
    virtual void SetFont(const CFont& font);
    /// The field including its frame, without the arrow
    virtual CRectL GetItemFrame() const;
    virtual CRectL GetItemRect() const;
    virtual CRectL GetPopupRect() const;
    bool IsListDropped() const { return fIsDropped; }

    /// Notifies the supervisor if the station has changed. `first` is the station at the time the list was
    /// opened.
    virtual void StationChanged(uint32_t first, uint32_t old, uint32_t current,
        EChoice choice = EChoice::Made, EDelivery delivery = EDelivery::Now);

    CPointL GetMinSize() const override;
    CPointL GetDefaultSize() const override;
    void Draw(const CViewState& state) override;
    void SetCursor(const CMouseState& state) override;
    void Click(const CMouseClick& click) override;
    bool HandleKeyboard(const CKeyboardMessage& message) override;
    bool HandleCommand(const CCommandMessage& message) override;
    CMessenger* GetDefaultBullseye() override;
    CMessenger* GetRetireBullseye() override;
    void BullseyeSelect() override { SelectAll(); }

protected:
    // Called by the edit field
    virtual void DoEditOn();
    virtual void DoEditOff() { }
    virtual void Changed();
    virtual bool Entered();
    virtual bool SendEnteredCommand();
    virtual bool IsValidKey(const CKeyboardMessage& key) const;
    /// Whether a key moves the focus out of the combo box.
    virtual bool IsPassKey(const CKeyboardMessage& key) const;
    /// For subclasses that receive the keys themselves. Like `CEditString::PreprocessKey`, but an open list
    /// keeps Return and Escape.
    virtual bool PreprocessKey(const CKeyboardMessage& key, bool& pass);

    void Bullseye_Activate() override;
    void Bullseye_Deactivate() override;

private:
    friend class CComboEdit;

    void Construct();
    CComboEdit* EditPart() const;
    void ShowStation(ERepaint when);
    void TextChanged(int32_t action);
    CPointL SizeFor(const CString& text) const;
    /// The area that opens the list when clicked
    CRectL HotRect() const;
    void SetDropped(bool isDropped);
    void ClosePopdown();

    std::vector<std::unique_ptr<CComboItem>> fItems;
    CFlags<uint32_t> fComboOptions;
    uint32_t fStation = 0;
    int32_t fMaximumItems;
    int32_t fMaximumCharacters;
    CFont fFont;
    CComboPopdown* fPopdown = nullptr;
    bool fIsDropped = false;
};

} // namespace Teskar
