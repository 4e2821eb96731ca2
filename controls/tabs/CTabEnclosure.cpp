/*
 * Finds an enclosure's window and size through its stack parent, which must not be null.
 */
#include "controls/tabs/CTabEnclosure.h"

#include "views/CView.h"

namespace Teskar {

CWindow* CTabEnclosure::GetStackWindow()
{
    return GetStackParent()->GetWindow();
}

CPointL CTabEnclosure::EnclosureSize()
{
    return GetStackParent()->GetBounds().Size();
}

} // namespace Teskar
