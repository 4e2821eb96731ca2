/*
 * Fills the pictures of the button states, either from a single picture or from resources that
 * share a name or number. SetAll serves files and derives the pale states itself; LoadStates tries
 * a resource for each state and otherwise copies a substitute. States serve as array indices
 * throughout.
 */
#include "graphics/CIconSet.h"

#include "graphics/CButtonGraphic.h"

namespace Teskar {

namespace {

constexpr double kPale = 0.4;

/// A state's resource type, and the state whose picture is used if there is none.
struct StateSource {
    EButtonState state;
    uint32_t type;
    EButtonState substitute;
};

// The order matters: a substitute must be filled in before the states that use it. With only a
// 'PICn' resource, Disactive takes its picture from Disabled, which has it from Inactive, which
// has a dimmed Normal.
constexpr StateSource kSources[] = {
    { EButtonState::Normal, 'PICn', EButtonState::Normal },
    { EButtonState::Pressed, 'PICp', EButtonState::Normal },
    { EButtonState::Rollover, 'PICr', EButtonState::Normal },
    { EButtonState::Inactive, 'PICi', EButtonState::Normal },
    { EButtonState::Disabled, 'PICd', EButtonState::Inactive },
    { EButtonState::Disactive, 'PICx', EButtonState::Disabled },
};

} // namespace

CIconSet::CIconSet(const CString& path)
{
    SetPath(path);
}

CIconSet::CIconSet(const CFile& file)
{
    SetFile(file);
}

CIconSet::CIconSet(const char* name)
{
    SetName(name);
}

CIconSet::CIconSet(int32_t id)
{
    SetID(id);
}

void CIconSet::SetPath(const CString& path)
{
    SetAll(CIcon(path));
}

void CIconSet::SetFile(const CFile& file)
{
    SetAll(CIcon(file));
}

void CIconSet::SetName(const char* name)
{
    LoadStates([name](CIcon& icon, uint32_t type) { return icon.SetName(type, name); });
}

void CIconSet::SetID(int32_t id)
{
    LoadStates([id](CIcon& icon, uint32_t type) { return icon.SetID(type, int16_t(id)); });
}

void CIconSet::SetAll(const CIcon& icon)
{
    Clear();
    Icons& icons = fIcons.Change();
    icons.fill(icon);
    icons[int(EButtonState::Inactive)].Dim(kPale);
    // Copied after dimming, so the three states are equally pale.
    icons[int(EButtonState::Disabled)] = icons[int(EButtonState::Disactive)]
        = icons[int(EButtonState::Inactive)];
}

template <typename Load> void CIconSet::LoadStates(Load load)
{
    Clear();
    Icons& icons = fIcons.Change();
    for (const StateSource& source : kSources) {
        CIcon& icon = icons[int(source.state)];
        if (load(icon, source.type))
            continue;
        icon = icons[int(source.substitute)];
        // Disabled and Disactive aren't dimmed again, since their substitutes are already meant
        // for disabled states. An Inactive picture with its own resource is used as it is.
        if (source.state == EButtonState::Inactive)
            icon.Dim(kPale);
    }
}

CIcon CIconSet::ButtonState(EButtonState state) const
{
    const uint32_t number = uint32_t(state);
    // As an unsigned number a negative state becomes a large one, so this single comparison sends
    // values on either side of the range to the first picture.
    return (*fIcons)[number < fIcons->size() ? number : 0];
}

CIcon CIconSet::State(bool enabled, bool active, bool pressed, bool rollover) const
{
    return ButtonState(MakeButtonState(enabled, active, pressed, rollover));
}

} // namespace Teskar
