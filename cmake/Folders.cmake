# The folders, from lowest to highest. Each can only use those before it.
set(LUMIFUSE_FOLDERS foundation pixels app graphics views layout controls host merge plugin
    CACHE INTERNAL "Also known to projects that include this one")

# They are object libraries, because a static library would drop files that only register builders or ids.
function(add_folder folder)
    file(GLOB sources CONFIGURE_DEPENDS ${Lumifuse_SOURCE_DIR}/${folder}/*.cpp ${Lumifuse_SOURCE_DIR}/${folder}/*/*.cpp)
    list(FILTER sources EXCLUDE REGEX "/main\\.cpp$") # Programs add it themselves
    if(sources)
        add_library(${folder} OBJECT ${sources})
        target_include_directories(${folder} PUBLIC ${Lumifuse_SOURCE_DIR})
        target_link_libraries(${folder} PUBLIC platform)
        set_target_properties(${folder} PROPERTIES CXX_VISIBILITY_PRESET hidden VISIBILITY_INLINES_HIDDEN ON)
    endif()
endfunction()

function(add_folder_options folder)
    if(TARGET ${folder})
        target_compile_options(${folder} PRIVATE ${ARGN})
    endif()
endfunction()

# Links a program with every folder up to and including `last`, and with the libraries that they need.
function(link_folders target last)
    target_include_directories(${target} PRIVATE ${Lumifuse_SOURCE_DIR})
    target_link_libraries(${target} PRIVATE platform ZLIB::ZLIB)
    foreach(folder IN LISTS LUMIFUSE_FOLDERS)
        if(TARGET ${folder})
            target_link_libraries(${target} PRIVATE ${folder})
        endif()
        if(folder STREQUAL last)
            break()
        endif()
    endforeach()
endfunction()
