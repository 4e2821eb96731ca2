#include "views/panes/CCasePane.h"

namespace Teskar {

CCasePane::CCasePane(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
    CObjID id, const CString& title)
    : CPane(parent, frame, options.Bits() | kView_Target, binding, id)
    , fTitle(title)
{
    fTitle.ConvertZString();
}

} // namespace Teskar
