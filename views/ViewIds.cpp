#include "views/ViewIds.h"

namespace Teskar {

const CObjID kID_CloseBox("Teskar/Window/CloseBox");
const CObjID kID_SizeBox("Teskar/Window/SizeBox");

const CObjID kMsg_WindowMove("Teskar/Message/WindowMove");
const CObjID kMsg_WindowResize("Teskar/Message/WindowResize");
const CObjID kMsg_PopupClosed("Teskar/Message/PopupClosed");
const CObjID kMsg_DisposePane("Teskar/Message/DisposePane");
const CObjID kMsg_SizeBoxBegin("teskar/message/sizeBoxBegin");
const CObjID kMsg_SizeBoxEnd("teskar/message/sizeBoxEnd");

const CObjID kAlert_OK("Teskar/Alert/Ok");
const CObjID kAlert_Cancel("Teskar/Alert/Cancel");
const CObjID kAlert_Other("Teskar/Alert/Other");
const CObjID kAlert_Other2("Teskar/Alert/Other2");
const CObjID kAlert_PromptEdit("Teskar/Alert/Prompt");
const CObjID kAlert_DoNotShowAgain("Teskar/Alert/DNSA");
const CObjID kAlert_Yes = kAlert_OK;
const CObjID kAlert_Retry = kAlert_OK;
const CObjID kAlert_Save = kAlert_OK;
const CObjID kAlert_Apply = kAlert_OK;
const CObjID kAlert_Abort = kAlert_Cancel;
const CObjID kAlert_No = kAlert_Other;
const CObjID kAlert_Ignore = kAlert_Other;
const CObjID kAlert_DontSave = kAlert_Other;
const CObjID kAlert_DontApply = kAlert_Other;
const CObjID kAlert_All = kAlert_Other2;

} // namespace Teskar
