#pragma once

#include "controls/CSystemControl.h"
#include "controls/popups/StationMessage.h"
#include "platform/controls/NSPopUpButton.h"

#include <vector>

namespace Teskar {

struct CRadioPopupItem {
    CString text;
    void* data = nullptr;
    bool isEnabled = true;
    bool isDivider = false;

    bool IsSelectable() const { return isEnabled && !isDivider; }
};

/// A button that shows the chosen entry of a list, and opens the list to choose another one. The station is
/// the position of the chosen entry, counted from 1; 0 means none. Only choices made by the user are
/// reported.
///
/// Positions beyond the end of the list are ignored, except when items are inserted or removed, or the
/// station is set: then the nearest position is used.
class CRadioPopup : public CSystemControl {
public:
    /// Radio options are `ERadioOptions`.
    CRadioPopup(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, const CFont& font, CFlags<uint32_t> radioOptions = {});
    CRadioPopup(CView& parent, CJorvane& layout);
    ~CRadioPopup() override;

    static void Measure(CContext& context, CJorvane& layout);

    virtual uint32_t GetStation() const { return fStation; }
    virtual void SetStation(uint32_t position);
    /// Shows an entry as chosen without making it the station.
    void SetListSelection(uint32_t position);
    uint32_t GetListSelection() const;

    uint32_t ItemCount() const { return uint32_t(fItems.size()); }
    /// Null if there is no such item. Only valid until the list next changes.
    const CRadioPopupItem* GetItemByPosition(uint32_t position) const;
    bool IsItemEnabled(uint32_t position) const;
    bool IsItemDivider(uint32_t position) const;
    bool IsItemSelectable(uint32_t position) const;
    CString GetItemText(uint32_t position) const;
    void* GetItemData(uint32_t position) const;
    void SetItemText(uint32_t position, const CString& text);
    void SetItemEnabled(uint32_t position, bool enabled);
    void SetItemData(uint32_t position, void* data);

    // The station stays with the same entry. Texts can be keys of localised texts.
    void InsertItem(const CString& text, uint32_t position, void* data = nullptr, bool enabled = true);
    void AppendItem(const CString& text, void* data = nullptr, bool enabled = true);
    void PrependItem(const CString& text, void* data = nullptr, bool enabled = true);
    void InsertDivider(uint32_t position);
    void AppendDivider() { InsertDivider(ItemCount() + 1); }
    void PrependDivider() { InsertDivider(1); }
    /// If the station's entry is removed, the one before it becomes the station.
    void RemoveItem(uint32_t position);
    void RemoveAllItems();

    /// The width that the button needs in addition to its text
    static int32_t DefaultWidth();
    static int32_t DefaultHeight(const CFont& font);
    static CRectL DefaultOutset();

    CPointL GetMinSize() const override;
    void HandleAction(ETrackAction action, TTrackData& data, int16_t part) override;

protected:
    /// Notifies the supervisor. `first` is the station before the user began to choose.
    virtual void StationChanged(uint32_t first, uint32_t old, uint32_t current,
        EChoice choice = EChoice::Made, EDelivery delivery = EDelivery::Now);

private:
    void Construct();
    void Insert(CRadioPopupItem item, uint32_t position);
    CRadioPopupItem* FindItem(uint32_t position);
    platform::NSPopUpButton* NativeButton() const;
    void ShowStation();

    std::vector<CRadioPopupItem> fItems;
    CRetained<platform::NSMenu> fNativeMenu;
    uint32_t fStation = 0;
    bool fReportsAll;
};

} // namespace Teskar
