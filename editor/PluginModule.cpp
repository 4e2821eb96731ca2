/*
 * Loads the plug-in's library, looks up its entry point and opens the resources next to it, and
 * releases them in the destructor. Call passes the address of the same data pointer each time, so
 * the plug-in can keep its state there between calls.
 */
#include "editor/PluginModule.h"

#include "platform/files/Resources.h"

#include <QCoreApplication>
#include <QEvent>

#include <dlfcn.h>

#include <stdexcept>

namespace editor {

PluginModule::PluginModule(const std::string& folder)
    : fLibrary(dlopen((folder + "/Lumifuse.so").c_str(), RTLD_NOW | RTLD_LOCAL))
{
    if (!fLibrary)
        throw std::runtime_error(std::string("the plug-in can't be loaded: ") + dlerror());
    fEntry = reinterpret_cast<host::EntryProc>(dlsym(fLibrary, host::kEntryName));
    if (!fEntry) {
        // The destructor doesn't run if the constructor throws.
        dlclose(fLibrary);
        throw std::runtime_error(folder + " doesn't contain the plug-in");
    }
    fResources = platform::OpenResFile(folder + "/resources");
}

PluginModule::~PluginModule()
{
    platform::CloseResFile(fResources);
    // Deleting the remaining windows still needs the plug-in's code.
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    dlclose(fLibrary);
}

int16_t PluginModule::Call(int16_t selector, void* record)
{
    int16_t result = 0;
    fEntry(selector, record, &fData, &result);
    return result;
}

} // namespace editor
