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

/// What happens to the things that are dropped.
enum EDropAction : int32_t {
    kDrop_None = 0,
    kDrop_Move = 1,
    kDrop_Copy = 2,
    kDrop_Link = 3,
    kDrop_Delete = 4,
};

/// What a drag holds.
enum class EDragContent : int32_t { Files = 0, URL = 1 };

/// Something that is dropped, or dragged along, as the views see it that may take it.
class CDrop {
public:
    CDrop() = default;
    /// Of a drag of the framework's own
    CDrop(CDrag* drag, const CMouseState& state)
        : fDrag(drag)
        , fState(state)
    {
    }
    explicit CDrop(const platform::NSDraggingInfo& info);
    virtual ~CDrop() = default;

    /// Null for a drag from another program.
    CDrag* Drag() const { return fDrag; }
    /// Its point is global.
    const CMouseState& State() const { return fState; }

    int32_t GetDropAction() const { return fAction; }
    virtual void SetDropAction(int32_t action) { fAction = action; }
    /// Takes the action that the drag allows and the keys held ask for.
    virtual void SetDefaultAction(int32_t action);
    /// The action as the platform's operation.
    uint32_t GetDragOperation() const;
    bool CanMove() const;
    bool CanCopy() const;
    bool CanLink() const;

    bool ContainsObjectForType(EDragContent type) const;
    /// Appends paths or an address. Answers whether there were any.
    bool GetDraggingFilesForType(std::vector<CString>& files, EDragContent type) const;

    /// Tells the views that the drag has gone from one to the other, or on within the same one.
    void Pass(CView* from, CView* to);

    /// The address of a file, by its path
    static std::string AddressOf(const std::string& path);

private:
    CDrag* fDrag = nullptr;
    CMouseState fState;
    int32_t fAction = kDrop_None;
};

} // namespace Teskar
