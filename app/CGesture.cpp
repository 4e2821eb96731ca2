#include "app/CGesture.h"

#include "app/CKeyboard.h"

namespace Teskar {

CGesture::CGesture()
    : fState(CMouse::Location(), CKeyboard::Modifiers(), CSystemTime::Now())
{
}

CSwipeGesture::EDirection CSwipeGesture::ToDirection(float dx, float dy)
{
    if (dx < 0)
        return dy > 0 ? kUpLeft : dy < 0 ? kDownLeft : kLeft;
    if (dx > 0)
        return dy > 0 ? kUpRight : dy < 0 ? kDownRight : kRight;
    return dy > 0 ? kUp : kDown;
}

} // namespace Teskar
