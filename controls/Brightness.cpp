/*
 * Tells from the brightness of the process whether the interface is dark, picks icons to match,
 * and makes colours for drawing.
 */
#include "controls/Brightness.h"

#include "app/CProcess.h"

#include <algorithm>

namespace Teskar {

namespace {

constexpr float kDark = 0.47f;

} // namespace

float InterfaceBrightness()
{
    CProcess* const process = CProcess::Get();
    // Without a process, the interface counts as fully bright and so not as dark.
    return process ? process->GetBrightness() : 1;
}

bool IsInterfaceDark()
{
    return InterfaceBrightness() < kDark;
}

const CIconSet& BestIconSet(const CIconSet& icons, const CIconSet& onDark)
{
    return onDark.Width() && IsInterfaceDark() ? onDark : icons;
}

CBrush Dimmed(const CBrush& brush, double factor)
{
    const CColor color = brush.GetColor();
    // Clamped before the cast, which is undefined for values out of range: 200 * 1.5 gives 255,
    // not 300.
    const auto dim = [=](uint8_t channel) { return uint8_t(std::clamp(channel * factor, 0.0, 255.0)); };
    return CBrush(CColor(dim(color.Red()), dim(color.Green()), dim(color.Blue())));
}

CColor Gray(double level)
{
    const auto channel = uint8_t(std::clamp(level, 0.0, 255.0));
    return CColor(channel, channel, channel);
}

} // namespace Teskar
