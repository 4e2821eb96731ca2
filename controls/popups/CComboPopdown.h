#pragma once

#include "views/windows/CPopup.h"

namespace Teskar {

class CComboBox;
class CComboSheet;
class CScroller;

/// The window with the entries of a combo box. It is kept as long as the combo box exists, and can be opened
/// repeatedly.
class CComboPopdown : public CPopup {
public:
    explicit CComboPopdown(CComboBox& comboBox);
    ~CComboPopdown() override { DestructWindow(); }

    /// Opens the list below the combo box, or above it if it doesn't fit below and there is more space above.
    /// Returns whether the mouse button was held long enough for its release to choose an entry.
    bool Drop(const CMouseClick& click);

    CView* PopupView() override;
    CPointL PopupSize() const override;

protected:
    void DoBuild() override;
    void DoDispose() override;

private:
    CComboBox& fComboBox;
    CScroller* fScroller = nullptr;
    CComboSheet* fSheet = nullptr;
    int32_t fRows = 0;
};

} // namespace Teskar
