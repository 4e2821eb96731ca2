#pragma once

#include "platform/desktop/NSGeometry.h"
#include "platform/NSObject.h"

#include <cstdint>
#include <string>
#include <vector>

/// The data that the source and target of a drag exchange. Texts are UTF-8.
namespace platform {

class NSWindow;

enum NSDragOperation : uint32_t {
    NSDragOperationNone = 0,
    NSDragOperationCopy = 1,
    NSDragOperationLink = 2,
    NSDragOperationGeneric = 4,
    NSDragOperationMove = 16,
    NSDragOperationDelete = 32,
};

constexpr char NSFilenamesPboardType[] = "NSFilenamesPboardType";
constexpr char NSURLPboardType[] = "NSURLPboardType";
constexpr char NSFilesPromisePboardType[] = "NSFilesPromisePboardType";

/// The content that is being dragged: file names or a URL.
class NSPasteboard : public NSObject {
public:
    static NSPasteboard* dragPasteboard();

    /// Clears the pasteboard, which then only accepts these types.
    void declareTypes(std::vector<std::string> types);
    const std::vector<std::string>& types() const { return fTypes; }
    bool containsType(const std::string& type) const;

    /// Returns false if file names weren't declared.
    bool setFilenames(std::vector<std::string> paths);
    const std::vector<std::string>& filenames() const { return fFilenames; }

    bool setURL(std::string url);
    const std::string& URL() const { return fURL; }

private:
    std::vector<std::string> fTypes;
    std::vector<std::string> fFilenames;
    std::string fURL;
};

/// A drag, as its target sees it.
class NSDraggingInfo {
public:
    /// In the base space of the window under the mouse.
    virtual NSPoint draggingLocation() const = 0;
    virtual NSWindow* draggingDestinationWindow() const = 0;
    /// The operations that the source allows, limited to those selected by modifier keys.
    virtual uint32_t draggingSourceOperationMask() const = 0;
    virtual NSPasteboard* draggingPasteboard() const = 0;

protected:
    ~NSDraggingInfo() = default;
};

} // namespace platform
