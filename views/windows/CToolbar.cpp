#include "views/windows/CToolbar.h"

#include "app/CKeyboardMessage.h"
#include "views/windows/WindowFrame.h"

namespace Teskar {

bool CToolbar::HandleKeyboard(const CKeyboardMessage& message)
{
    if (IsVisible() && IsActive() && IsAble() && message.IsOK() && IsTarget())
        RetireTarget();
    return CWindow::HandleKeyboard(message);
}

void CToolbar::Draw(const CViewState& state)
{
    CWindow::Draw(state);
    DrawWindowFrame(*this);
}

} // namespace Teskar
