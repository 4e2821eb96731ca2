#pragma once

#include "foundation/CRect.h"
#include "graphics/CGraphic.h"
#include "graphics/DrawModes.h"

#include <cstdint>
#include <memory>

namespace platform {
struct ThemeButtonDrawInfo;
}

namespace Teskar {

class CJorvane;

EButtonState MakeButtonState(bool enabled, bool active, bool pressed, bool rollover);

/// The space, on each side, that a themed button takes up outside its frame, and that its title needs inside.
CRectL ThemeButtonOutset(uint16_t kind, const platform::ThemeButtonDrawInfo& info);
CRectL ThemeButtonInset(uint16_t kind, const platform::ThemeButtonDrawInfo& info);

/// The look of a button that the framework draws itself: the theme's bevelled button, or a style derived from
/// it that overrides some of its states. States that a style doesn't draw fall back to others. The owner's
/// content goes into the interior. The outset is the border drawn around it, and the cushion is the owner's
/// margin around the bounds; both hold the widths of the four sides.
class CButtonGraphic : public CGraphic {
public:
    CButtonGraphic(
        const CRectL& bounds, EButtonValue value, bool enabled, bool active, bool pressed, bool rollover);
    CButtonGraphic(const CRectL& bounds, EButtonState state, EButtonValue value);
    CButtonGraphic(EButtonState state, EButtonValue value);

    void SetState(bool enabled, bool active, bool pressed, bool rollover);

    void Draw(CSystemPort& port) const override;
    virtual void GetInterior(CRectL& interior) const;
    virtual void GetOutset(CRectL& outset) const;
    virtual void GetCushion(CRectL& cushion) const;
    virtual int32_t DefaultWidth() const;
    virtual int32_t DefaultHeight() const;
    virtual int32_t DefaultInteriorWidth() const;
    virtual int32_t DefaultInteriorHeight() const;
    /// Whether the owner's background shows inside the bounds.
    virtual bool TransparentButton() const;
    CRectL Interior() const;
    CRectL Outset() const;
    CRectL Cushion() const;

    using Factory = std::unique_ptr<CButtonGraphic> (*)();
    /// If a name is registered twice, the first one counts.
    static void RegisterStyle(const char* name, Factory make);
    static void UnregisterStyle(const char* name);

    // Never null: unknown styles get the plain look.
    static std::unique_ptr<CButtonGraphic> Make();
    static std::unique_ptr<CButtonGraphic> MakeStyle(const char* name);
    static std::unique_ptr<CButtonGraphic> MakeStyle(EButtonStyle style);
    static std::unique_ptr<CButtonGraphic> MakeStyle(CJorvane& layout);
    static CRectL StyleCushion(EButtonStyle style);
    static CRectL StyleCushion(CJorvane& layout);

    CRectL bounds;
    EButtonState state;
    EButtonValue value;

protected:
    virtual void DrawNormalOff(CSystemPort& port) const;
    virtual void DrawNormalOn(CSystemPort& port) const;
    virtual void DrawNormalNeutral(CSystemPort& port) const;
    virtual void DrawPressOff(CSystemPort& port) const;
    virtual void DrawPressOn(CSystemPort& port) const;
    virtual void DrawPressNeutral(CSystemPort& port) const;
    virtual void DrawRolloverOff(CSystemPort& port) const;
    virtual void DrawRolloverOn(CSystemPort& port) const;
    virtual void DrawRolloverNeutral(CSystemPort& port) const;
    virtual void DrawInactiveOff(CSystemPort& port) const;
    virtual void DrawInactiveOn(CSystemPort& port) const;
    virtual void DrawInactiveNeutral(CSystemPort& port) const;
    virtual void DrawDisabledOff(CSystemPort& port) const;
    virtual void DrawDisabledOn(CSystemPort& port) const;
    virtual void DrawDisabledNeutral(CSystemPort& port) const;
    virtual void DrawDisactiveOff(CSystemPort& port) const;
    virtual void DrawDisactiveOn(CSystemPort& port) const;
    virtual void DrawDisactiveNeutral(CSystemPort& port) const;
};

/// Registers a style under the name of its class for the registrar's lifetime.
class CButtonStyleRegistrar {
public:
    CButtonStyleRegistrar(const char* name, CButtonGraphic::Factory make);
    ~CButtonStyleRegistrar();
    CButtonStyleRegistrar(const CButtonStyleRegistrar&) = delete;
    CButtonStyleRegistrar& operator=(const CButtonStyleRegistrar&) = delete;

private:
    const char* fName;
};

} // namespace Teskar
