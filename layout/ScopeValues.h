#pragma once

#include <cstdint>

namespace Teskar {

class CExpressionScope;

// Each returns the given value if the scope doesn't know the name.
int32_t ScopeInt(const CExpressionScope* scope, const char* name, int32_t value);
bool ScopeBool(const CExpressionScope* scope, const char* name, bool value);
const char* ScopeString(const CExpressionScope* scope, const char* name, const char* value);

// Each copies a variable from one scope to another, and returns whether the name is known there.
bool ScopeCopyInt(CExpressionScope* to, const CExpressionScope* from, const char* name);
bool ScopeCopyBool(CExpressionScope* to, const CExpressionScope* from, const char* name);
bool ScopeCopyString(CExpressionScope* to, const CExpressionScope* from, const char* name);

} // namespace Teskar
