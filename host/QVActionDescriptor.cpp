/*
 * Ties a host descriptor or list to a wrapper's lifetime and builds text, path and unit helpers
 * from the single-value calls. Constructors store the host's pointer, and the destructors free it
 * according to fOwns or fKeep. Paths are stored as alias handles that sQVOSDProcs converts, so
 * that suite is needed besides sActionDesc.
 */
#include "host/QVActionDescriptor.h"

#include "host/Suites.h"

#include <exception>

namespace Project {

namespace {

constexpr int32_t kMaximumPathLength = 600;

/// Frees a host object in a destructor. Failures only throw if no other exception is in progress.
template <typename Free, typename Object> void FreeInDestructor(Free free, Object* object)
{
    const host::Status status = free(object);
    // Throwing while another exception unwinds the stack would end the program, so the status is
    // dropped then.
    if (std::uncaught_exceptions() == 0)
        Teskar::RSThrow(status);
}

} // namespace

QVActionDescriptor::QVActionDescriptor(AllocMode mode)
    : QVActionValues(mode == kAlloc_Empty ? nullptr : AskHost<host::Descriptor*>(sActionDesc->make))
    , fOwns(mode != kAlloc_Persistent)
{
}

QVActionDescriptor::QVActionDescriptor(host::Descriptor* descriptor)
    : QVActionValues(descriptor)
    , fOwns(false)
{
}

QVActionDescriptor::QVActionDescriptor(host::Handle handle)
    : QVActionValues(HandleToDescriptor(handle))
{
}

QVActionDescriptor::~QVActionDescriptor() noexcept(false)
{
    // A kAlloc_Empty wrapper counts as owning but has no object, hence both tests.
    if (fObject && fOwns)
        FreeInDestructor(sActionDesc->free, fObject);
}

host::Descriptor* QVActionDescriptor::HandleToDescriptor(host::Handle handle)
{
    return AskHost<host::Descriptor*>(sActionDesc->fromHandle, handle);
}

std::string QVActionDescriptor::GetText(uint32_t key) const
{
    std::string text(GetStringLength(key), '\0');
    // The buffer has exactly the reported length, since GetString adds no terminator.
    GetString(key, text.data(), uint32_t(text.size()));
    return text;
}

void QVActionDescriptor::PutUnicodePathForAlias(uint32_t key, const std::u16string& path)
{
    PutAlias(key, AskHost<host::Handle>(sQVOSDProcs->pathToAlias, path.c_str()));
}

std::u16string QVActionDescriptor::GetUnicodePathFromAlias(uint32_t key) const
{
    // The host is told 600 units, so the 601st stays zero and ends even a path of full length.
    char16_t path[kMaximumPathLength + 1] = {};
    CallHost(sQVOSDProcs->aliasToPath, GetAlias(key), path, kMaximumPathLength);
    return path;
}

QVActionList::QVActionList(bool keep)
    : QVActionValues(AskHost<host::List*>(sActionList->make))
    , fKeep(keep)
{
}

QVActionList::QVActionList(host::List* list)
    : QVActionValues(list)
{
}

QVActionList::~QVActionList() noexcept(false)
{
    if (fObject && !fKeep)
        FreeInDestructor(sActionList->free, fObject);
}

void QVActionList::PutUnitPoint(uint32_t unit, double x, double y)
{
    // Values are appended, so x has to go first. PutUnitRect relies on this for its order a, b, c,
    // d.
    PutUnitFloat(unit, x);
    PutUnitFloat(unit, y);
}

void QVActionList::PutUnitRect(uint32_t unit, double a, double b, double c, double d)
{
    PutUnitPoint(unit, a, b);
    PutUnitPoint(unit, c, d);
}

} // namespace Project
