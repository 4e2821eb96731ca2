# Lets worktrees reuse what others have compiled.
find_program(CCACHE ccache)
if(CCACHE)
    set(launcher ${CMAKE_COMMAND} -E env CCACHE_BASEDIR=${Lumifuse_SOURCE_DIR} CCACHE_NOHASHDIR=1 ${CCACHE})
    set(CMAKE_C_COMPILER_LAUNCHER ${launcher})
    set(CMAKE_CXX_COMPILER_LAUNCHER ${launcher})
    # Tests contain the paths of their source files, which would otherwise differ between worktrees.
    add_compile_options(-fmacro-prefix-map=${Lumifuse_SOURCE_DIR}/=)
endif()

# Fused multiply-add would change the response curve on machines that support it.
add_compile_options(-ffp-contract=off -Wall -Wextra -Wno-unused-parameter)
# GCC doesn't notice when a local object removes itself from a list in its destructor, and warns about a dangling
# pointer. On ARM, it also prints notes about an ABI change in GCC 10.
if(CMAKE_CXX_COMPILER_ID STREQUAL GNU)
    add_compile_options(-Wno-dangling-pointer -Wno-psabi)
endif()
# GCC 12 reports these by mistake.
if(CMAKE_CXX_COMPILER_ID STREQUAL GNU AND CMAKE_CXX_COMPILER_VERSION VERSION_LESS 13)
    add_compile_options(-Wno-restrict -Wuse-after-free=1)
endif()
# In unity builds, GCC mistakes anonymous namespaces for those of headers, and wrongly reports new memory as
# uninitialised.
if(CMAKE_UNITY_BUILD AND CMAKE_CXX_COMPILER_ID STREQUAL GNU)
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
