/*
 * Throws the error for a control that RequireControl can't find, with the name of its id in the
 * message.
 */
#include "plugin/LayoutControls.h"

#include "foundation/CException.h"

namespace Project {

void ThrowMissingControl(Teskar::CObjID id)
{
    Teskar::CString error("$$$/Project/Lumifuse/Dialog/MissingControl=The layout lacks the control ^0.");
    error.ConvertZString().ReplaceHatParam(0, id.GetNameString());
    throw Teskar::CError(error, false, true);
}

} // namespace Project
