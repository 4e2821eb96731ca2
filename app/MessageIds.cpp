#include "app/MessageIds.h"

namespace Teskar {

const CObjID kMsg_KeyDown("Teskar/Message/KeyDown");
const CObjID kMsg_KeyUp("Teskar/Message/KeyUp");
const CObjID kMsg_KeyChar("Teskar/Message/KeyChar");
const CObjID kMsg_KeyDeadChar("Teskar/Message/KeyDeadChar");
const CObjID kMsg_SysKeyDown("Teskar/Message/SysKeyDown");
const CObjID kMsg_SysKeyUp("Teskar/Message/SysKeyUp");
const CObjID kMsg_SysKeyChar("Teskar/Message/SysKeyChar");
const CObjID kMsg_SysKeyDeadChar("Teskar/Message/SysKeyDeadChar");
const CObjID kMsg_MouseDown("Teskar/Message/MouseDown");
const CObjID kMsg_MouseUp("Teskar/Message/MouseUp");
const CObjID kMsg_MouseMoved("Teskar/Message/MouseMoved");
const CObjID kID_PrimaryButton("Teskar/MouseButton/Primary");
const CObjID kID_ContextButton("Teskar/MouseButton/Context");
const CObjID kID_TertiaryButton("Teskar/MouseButton/Tertiary");
const CObjID kID_BackwardButton("Teskar/MouseButton/Backward");
const CObjID kID_ForwardButton("Teskar/MouseButton/Forward");

} // namespace Teskar
