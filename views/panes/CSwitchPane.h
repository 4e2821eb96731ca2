#pragma once

#include "views/CPane.h"

namespace Teskar {

class CCasePane;

/// Shows one of its case panes at a time. Positions start at 1, and 0 means none. An index is the same as the
/// position unless a subclass numbers the panes differently.
class CSwitchPane : public CPane {
public:
    CSwitchPane(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, CObjID caseID);
    CSwitchPane(CView& parent, CJorvane& layout);
    ~CSwitchPane() override { DestructPane(); }

    virtual CObjID CaseIndexToID(uint32_t index) const;
    virtual uint32_t CaseIDToIndex(CObjID id) const;
    virtual uint32_t GetCaseCount() const;
    virtual CCasePane* GetCaseByPosition(uint32_t position) const;
    virtual CCasePane* GetCaseByIndex(uint32_t index) const;
    virtual CCasePane* GetCaseByID(CObjID id) const;
    virtual CCasePane* GetCasePane() const { return GetCaseByID(fCaseID); }
    virtual CObjID GetCaseID() const { return fCaseID; }
    virtual void SetCaseID(CObjID id);
    virtual uint32_t GetCaseIndex() const { return CaseIDToIndex(fCaseID); }
    virtual void SetCaseIndex(uint32_t index);
    virtual uint32_t PositionToIndex(uint32_t position) const { return position; }
    virtual uint32_t IndexToPosition(uint32_t index) const { return index; }

    void InitializeView() override;

private:
    std::vector<CCasePane*> Cases() const;
    template <typename Fits> void ShowCases(Fits fits);

    CObjID fCaseID;
};

} // namespace Teskar
