#pragma once

#include "graphics/CIcon.h"
#include "graphics/CSharedData.h"
#include "graphics/DrawModes.h"

#include <array>
#include <cstdint>

namespace Teskar {

/// A picture for each state of a button. The resources can hold some of them under one name; the rest are
/// derived from those, and are paler for disabled states.
class CIconSet {
public:
    CIconSet() = default;
    explicit CIconSet(const CString& path);
    explicit CIconSet(const CFile& file);
    explicit CIconSet(const char* name);
    explicit CIconSet(int32_t id);

    void SetPath(const CString& path);
    void SetFile(const CFile& file);
    void SetName(const char* name);
    void SetID(int32_t id);
    void Clear() { fIcons = {}; }

    CIcon Normal() const { return ButtonState(EButtonState::Normal); }
    CIcon Pressed() const { return ButtonState(EButtonState::Pressed); }
    CIcon Rollover() const { return ButtonState(EButtonState::Rollover); }
    CIcon Inactive() const { return ButtonState(EButtonState::Inactive); }
    CIcon Disabled() const { return ButtonState(EButtonState::Disabled); }
    CIcon Disactive() const { return ButtonState(EButtonState::Disactive); }
    CIcon ButtonState(EButtonState state) const;
    CIcon State(bool enabled, bool active, bool pressed, bool rollover) const;

    // Of the normal picture
    int32_t Width() const { return Normal().Width(); }
    int32_t Height() const { return Normal().Height(); }
    CPointL Size() const { return Normal().Size(); }
    CRectL Bounds() const { return Normal().Bounds(); }

private:
    /// In the order of the button's states
    using Icons = std::array<CIcon, 6>;

    template <typename Load> void LoadStates(Load load);
    void SetAll(const CIcon& icon);

    CSharedData<Icons> fIcons;
};

} // namespace Teskar
