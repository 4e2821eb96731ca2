#pragma once

#include "foundation/CObjID.h"

namespace Teskar {

extern const CObjID kID_CloseBox;
extern const CObjID kID_SizeBox;

extern const CObjID kMsg_WindowMove;
extern const CObjID kMsg_WindowResize;
extern const CObjID kMsg_PopupClosed;
/// Sent by a pane to its supervisor before it is destroyed.
extern const CObjID kMsg_DisposePane;
extern const CObjID kMsg_SizeBoxBegin;
extern const CObjID kMsg_SizeBoxEnd;

// The possible answers to an alert. Some have several names.
extern const CObjID kAlert_OK;
extern const CObjID kAlert_Cancel;
extern const CObjID kAlert_Other;
extern const CObjID kAlert_Other2;
extern const CObjID kAlert_PromptEdit;
extern const CObjID kAlert_DoNotShowAgain;
extern const CObjID kAlert_Yes;
extern const CObjID kAlert_Retry;
extern const CObjID kAlert_Save;
extern const CObjID kAlert_Apply;
extern const CObjID kAlert_Abort;
extern const CObjID kAlert_No;
extern const CObjID kAlert_Ignore;
extern const CObjID kAlert_DontSave;
extern const CObjID kAlert_DontApply;
extern const CObjID kAlert_All;

} // namespace Teskar
