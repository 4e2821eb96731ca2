#include "graphics/CColor.h"

#include "foundation/CStream.h"
#include "graphics/ThemeColors.h"
#include "platform/drawing/NSColor.h"

namespace Teskar {

void CColor::SetOSColor(const platform::RGBColor& color)
{
    fValue = PackRGB(uint8_t(color.red >> 8), uint8_t(color.green >> 8), uint8_t(color.blue >> 8));
}

void CColor::GetOSColor(platform::RGBColor& color) const
{
    color = GetOSColor();
}

platform::RGBColor CColor::GetOSColor() const
{
    return MakeOSColor(Red(), Green(), Blue());
}

CStream& CColor::PutStream(CStream& stream) const
{
    stream.PutType(fValue);
    return stream;
}

CStream& CColor::GetStream(CStream& stream)
{
    fValue = stream.GetType<uint32_t>();
    return stream;
}

} // namespace Teskar
