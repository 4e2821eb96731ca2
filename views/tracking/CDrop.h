#pragma once

#include "app/CMouse.h"

#include <cstdint>
#include <string>
#include <vector>

namespace platform {
class NSDraggingInfo;
}

namespace Teskar {

class CDrag;
class CString;
class CView;

/// What happens to the dropped items.
enum EDropAction : int32_t {
    kDrop_None = 0,
    kDrop_Move = 1,
    kDrop_Copy = 2,
    kDrop_Link = 3,
    kDrop_Delete = 4,
};

/// The kind of data being dragged.
enum class EDragContent : int32_t { Files = 0, URL = 1 };

/// Something that is being dragged or dropped, as seen by the views that might accept it.
class CDrop {
public:
    CDrop() = default;
    /// For one of the framework's own drags
    CDrop(CDrag* drag, const CMouseState& state)
        : fDrag(drag)
        , fState(state)
    {
    }
    explicit CDrop(const platform::NSDraggingInfo& info);
    virtual ~CDrop() = default;

    /// Null for a drag from another program.
    CDrag* Drag() const { return fDrag; }
    /// The position is in global coordinates.
    const CMouseState& State() const { return fState; }

    int32_t GetDropAction() const { return fAction; }
    virtual void SetDropAction(int32_t action) { fAction = action; }
    /// Sets the action, unless the modifier keys choose another one that the drag allows. `kDrop_None` is
    /// replaced with the first allowed action.
    virtual void SetDefaultAction(int32_t action);
    /// The platform's operation for the action.
    uint32_t GetDragOperation() const;
    bool CanMove() const;
    bool CanCopy() const;
    bool CanLink() const;

    bool ContainsObjectForType(EDragContent type) const;
    /// Appends the files' paths or the URL. Returns whether there were any.
    bool GetDraggingFilesForType(std::vector<CString>& files, EDragContent type) const;

    /// Notifies the views that the drag has moved from one to the other, or within the same one.
    void Pass(CView* from, CView* to);

    /// The URL of the file with the given path
    static std::string AddressOf(const std::string& path);

private:
    CDrag* fDrag = nullptr;
    CMouseState fState;
    int32_t fAction = kDrop_None;
};

} // namespace Teskar
