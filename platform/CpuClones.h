#pragma once

/// Compiles a hot loop twice, for any x86-64 processor and for those with AVX2; the first call selects one.
/// Sanitized builds only have one version, since their runtime isn't ready when it is selected.
#if defined(__x86_64__) && defined(__GNUC__) && !defined(__clang__) && !defined(__SANITIZE_ADDRESS__)        \
    && !defined(__SANITIZE_THREAD__)
#define CPU_CLONES __attribute__((target_clones("avx2", "default")))
#else
#define CPU_CLONES
#endif
