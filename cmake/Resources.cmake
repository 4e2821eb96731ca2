# The resources that the framework's own controls need: cursors and pictures, made from drawings in the source code.
set(drawings ${Lumifuse_SOURCE_DIR}/resources/cursors.txt)
set(made ${Lumifuse_BINARY_DIR}/resources)
add_executable(MakeCursors ${Lumifuse_SOURCE_DIR}/tools/MakeCursors.cpp)
add_custom_command(OUTPUT ${made}/CURS/25000
    COMMAND MakeCursors ${drawings} ${made}/CURS
    DEPENDS MakeCursors ${drawings}
    VERBATIM)

find_package(PNG REQUIRED)
add_executable(MakePictures ${Lumifuse_SOURCE_DIR}/tools/MakePictures.cpp)
target_link_libraries(MakePictures PRIVATE PNG::PNG)
add_custom_command(OUTPUT ${made}.stamp
    COMMAND MakePictures ${made}
    COMMAND ${CMAKE_COMMAND} -E touch ${made}.stamp
    DEPENDS MakePictures
    VERBATIM)
add_custom_target(resources ALL DEPENDS ${made}/CURS/25000 ${made}.stamp)

# Builds a stand-alone program with the framework, in a folder of its own. The folder `resources` next to the program's
# CMakeLists.txt has its layouts, cursors and pictures.
function(add_program target)
    add_executable(${target} ${ARGN} ${Lumifuse_SOURCE_DIR}/app/main.cpp)
    link_folders(${target} controls)
    set_target_properties(${target} PROPERTIES RUNTIME_OUTPUT_DIRECTORY ${CMAKE_CURRENT_BINARY_DIR}/${target})
    file(GLOB own CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/resources)
    set(resources ${CMAKE_CURRENT_BINARY_DIR}/${target}/resources)
    add_custom_target(${target}-resources
        COMMAND ${CMAKE_COMMAND} -E rm -rf ${resources}
        COMMAND ${CMAKE_COMMAND} -E copy_directory ${Lumifuse_BINARY_DIR}/resources ${own} ${resources}
        VERBATIM)
    add_dependencies(${target}-resources resources)
    add_dependencies(${target} ${target}-resources)
endfunction()
