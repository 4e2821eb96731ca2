#pragma once

#include "views/windows/CPopup.h"

namespace Teskar {

class CComboBox;
class CComboSheet;
class CScroller;

/// The window with the entries of a combo box. It stands as long as the combo box, and may be opened again
/// and again.
class CComboPopdown : public CPopup {
public:
    explicit CComboPopdown(CComboBox& comboBox);
    ~CComboPopdown() override { DestructWindow(); }

    /// Opens the list at the combo box, above it where there is more room. Answers whether the button was
    /// held long enough to choose with its release.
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
