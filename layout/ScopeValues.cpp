/*
 * Reads variables from an expression scope with a fallback, and copies them between scopes. The
 * readers preload the result with the caller's default, so they count on a failed lookup leaving
 * it untouched. Scope pointers must not be null.
 */
#include "layout/ScopeValues.h"

#include "layout/CExpressionScope.h"

namespace Teskar {

namespace {

template <typename Value, typename Stored = Value>
bool Copy(CExpressionScope& to, const CExpressionScope& from, const char* name)
{
    Value value{};
    const bool known = from.GetVariable(name, &value);
    // An unknown name leaves the target scope as it was.
    if (known)
        to.SetVariable(name, Stored(value));
    return known;
}

} // namespace

int32_t ScopeInt(const CExpressionScope* scope, const char* name, int32_t value)
{
    // The lookup works on a long, so the result is narrowed on return.
    long found = value;
    scope->GetVariable(name, &found);
    return int32_t(found);
}

bool ScopeBool(const CExpressionScope* scope, const char* name, bool value)
{
    scope->GetVariable(name, &value);
    return value;
}

const char* ScopeString(const CExpressionScope* scope, const char* name, const char* value)
{
    scope->GetVariable(name, &value);
    return value;
}

bool ScopeCopyInt(CExpressionScope* to, const CExpressionScope* from, const char* name)
{
    return Copy<long>(*to, *from, name);
}

bool ScopeCopyBool(CExpressionScope* to, const CExpressionScope* from, const char* name)
{
    // Read as a bool but stored as a long, so true becomes 1.
    return Copy<bool, long>(*to, *from, name);
}

bool ScopeCopyString(CExpressionScope* to, const CExpressionScope* from, const char* name)
{
    return Copy<const char*>(*to, *from, name);
}

} // namespace Teskar
