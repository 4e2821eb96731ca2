# The rooms, from lowest to highest. A room can only use those before it.
set(LUMIFUSE_ROOMS foundation pixels app graphics views layout controls host merge plugin)

# Rooms are object libraries, because a static library would drop files that only register builders or ids.
function(add_room room)
    file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${room}/*.cpp ${CMAKE_SOURCE_DIR}/${room}/*/*.cpp)
    list(FILTER sources EXCLUDE REGEX "/main\\.cpp$") # Programs add it themselves
    if(sources)
        add_library(${room} OBJECT ${sources})
        target_include_directories(${room} PUBLIC ${CMAKE_SOURCE_DIR})
        target_link_libraries(${room} PUBLIC platform)
        set_target_properties(${room} PROPERTIES CXX_VISIBILITY_PRESET hidden VISIBILITY_INLINES_HIDDEN ON)
    endif()
endfunction()

function(add_room_options room)
    if(TARGET ${room})
        target_compile_options(${room} PRIVATE ${ARGN})
    endif()
endfunction()

# Links a program with every room up to and including `last`, and with the libraries that they need.
function(link_rooms target last)
    target_include_directories(${target} PRIVATE ${CMAKE_SOURCE_DIR})
    target_link_libraries(${target} PRIVATE platform ZLIB::ZLIB)
    foreach(room IN LISTS LUMIFUSE_ROOMS)
        if(TARGET ${room})
            target_link_libraries(${target} PRIVATE ${room})
        endif()
        if(room STREQUAL last)
            break()
        endif()
    endforeach()
endfunction()
