# Every worktree profits from what another has compiled.
find_program(CCACHE ccache)
if(CCACHE)
    set(launcher ${CMAKE_COMMAND} -E env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 ${CCACHE})
    set(CMAKE_C_COMPILER_LAUNCHER ${launcher})
    set(CMAKE_CXX_COMPILER_LAUNCHER ${launcher})
    # Tests contain the names of their files, which would differ in each worktree.
    add_compile_options(-fmacro-prefix-map=${CMAKE_SOURCE_DIR}/=)
endif()

# Fused multiply-add would give another response curve on machines that have it.
add_compile_options(-ffp-contract=off -fno-gnu-unique -Wall -Wextra -Wno-unused-parameter -Wno-multichar)
# GCC takes a local object that leaves a list in its destructor for one that stays there, and on ARM it notes
# what GCC 10 changed for callers.
if(CMAKE_CXX_COMPILER_ID STREQUAL GNU)
    add_compile_options(-Wno-dangling-pointer -Wno-psabi)
endif()
# GCC 12 sees these where they aren't.
if(CMAKE_CXX_COMPILER_ID STREQUAL GNU AND CMAKE_CXX_COMPILER_VERSION VERSION_LESS 13)
    add_compile_options(-Wno-restrict -Wuse-after-free=1)
endif()
# In joined files anonymous namespaces look like those of headers, and fresh memory like a value that was forgotten.
if(CMAKE_UNITY_BUILD)
    add_compile_options($<$<COMPILE_LANGUAGE:CXX>:-Wno-subobject-linkage> -Wno-maybe-uninitialized)
endif()
if(LUMIFUSE_STRICT)
    add_compile_options(-Werror)
endif()

set(CMAKE_CXX_FLAGS_RELEASE "-O3 -DNDEBUG")
set(CMAKE_CXX_FLAGS_DEBUG "-O1 -g1")
if(LUMIFUSE_SANITIZE)
    add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=all -fno-omit-frame-pointer)
    add_link_options(-fsanitize=address,undefined)
endif()
