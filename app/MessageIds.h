#pragma once

#include "foundation/CObjID.h"

namespace Teskar {

extern const CObjID kMsg_KeyDown;
extern const CObjID kMsg_KeyUp;
extern const CObjID kMsg_KeyChar;
extern const CObjID kMsg_KeyDeadChar;
extern const CObjID kMsg_SysKeyDown;
extern const CObjID kMsg_SysKeyUp;
extern const CObjID kMsg_SysKeyChar;
extern const CObjID kMsg_SysKeyDeadChar;
extern const CObjID kMsg_MouseDown;
extern const CObjID kMsg_MouseUp;
extern const CObjID kMsg_MouseMoved;
extern const CObjID kID_PrimaryButton;
extern const CObjID kID_ContextButton;
extern const CObjID kID_TertiaryButton;
extern const CObjID kID_BackwardButton;
extern const CObjID kID_ForwardButton;

} // namespace Teskar
