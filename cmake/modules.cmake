# module(folder [LIBRARIES package…]): makes an object library of the sources in src/<folder>, without its sub-folders.
# reachable_members(): makes one of the lists that tools/expose.cpp writes: what scripts can reach in the headers.
# use_modules(program [module…]): links these modules to the program, or all of them.

find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)

add_library(settings INTERFACE)
target_include_directories(settings INTERFACE ${CMAKE_SOURCE_DIR}/src)
target_link_libraries(settings INTERFACE Threads::Threads)
# All modules share a precompiled header, so all need the _REENTRANT of SDL. Asio doesn't know that clang has coroutines.
target_compile_definitions(settings INTERFACE _REENTRANT ASIO_HAS_CO_AWAIT)

file(WRITE ${CMAKE_BINARY_DIR}/pch.cpp "")
add_library(pch OBJECT ${CMAKE_BINARY_DIR}/pch.cpp)
target_link_libraries(pch PUBLIC settings)
target_precompile_headers(pch PRIVATE ${CMAKE_SOURCE_DIR}/src/pch.h)

# tools/expose.cpp copies the sources in src to ${CMAKE_BINARY_DIR}/src and adds what scripts need. The copies are compiled.
add_executable(expose ${CMAKE_SOURCE_DIR}/tools/expose.cpp)
target_compile_options(expose PRIVATE -O2 -fno-sanitize=all)  # it runs with each change
target_link_options(expose PRIVATE -fno-sanitize=all)
set_target_properties(expose PROPERTIES UNITY_BUILD OFF)
# [!.] passes over the hidden links that Emacs keeps beside changed files.
file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/[!.]*.cpp)
file(GLOB_RECURSE headers CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/[!.]*.h)
file(GLOB folders CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR}/src ${CMAKE_SOURCE_DIR}/src/*/)
list(FILTER folders EXCLUDE REGEX "\\.")
list(TRANSFORM folders REPLACE ".+" "${CMAKE_BINARY_DIR}/reachable/\\0.cpp" OUTPUT_VARIABLE member_lists)
list(FILTER sources EXCLUDE REGEX "/src/main.cpp")
string(REPLACE ${CMAKE_SOURCE_DIR}/src ${CMAKE_BINARY_DIR}/src copies "${sources}")
# Editors need the compile commands of the sources, not of the copies. clangd looks for them in the folder build. Some
# parameters are used only in the copies.
if(CMAKE_BINARY_DIR STREQUAL ${CMAKE_SOURCE_DIR}/build/release)
  set(for_editors COMMAND sed -e "s|${CMAKE_BINARY_DIR}/src/|${CMAKE_SOURCE_DIR}/src/|g"
      -e "s| -Wextra | -Wextra -Wno-unused-parameter |"
      ${CMAKE_BINARY_DIR}/compile_commands.json > ${CMAKE_SOURCE_DIR}/build/compile_commands.json)
endif()
add_custom_command(OUTPUT ${copies} ${member_lists} COMMAND expose ${CMAKE_SOURCE_DIR}/src ${CMAKE_BINARY_DIR} ${for_editors}
                   DEPENDS expose ${sources} ${headers} ${CMAKE_BINARY_DIR}/compile_commands.json
                   VERBATIM COMMENT "Exposing classes to scripts")

# The debug preset compiles each folder as one source, in half the time. So two sources of a folder must not define the
# same private name. If the debug build reports a "redefinition", choose a more telling name for one of them.
function(module folder)
  cmake_parse_arguments(PARSE_ARGV 1 arg "" "" "LIBRARIES")
  file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${folder}/[!.]*.cpp)
  if(NOT sources)
    return()
  endif()
  string(REPLACE ${CMAKE_SOURCE_DIR}/src ${CMAKE_BINARY_DIR}/src sources "${sources}")
  string(REPLACE "/" "_" name ${folder})
  add_library(${name} OBJECT ${sources})
  target_link_libraries(${name} PUBLIC settings)
  target_precompile_headers(${name} REUSE_FROM pch)
  foreach(library ${arg_LIBRARIES})
    string(MAKE_C_IDENTIFIER ${library} id)
    if(NOT TARGET PkgConfig::${id})
      pkg_check_modules(${id} REQUIRED IMPORTED_TARGET GLOBAL ${library})
    endif()
    target_link_libraries(${name} PUBLIC PkgConfig::${id})
  endforeach()
  set_property(GLOBAL APPEND PROPERTY MODULES ${name})
endfunction()

function(reachable_members)
  add_library(reachable OBJECT ${member_lists})
  set_target_properties(reachable PROPERTIES UNITY_BUILD OFF)
  target_link_libraries(reachable PUBLIC settings)
  target_precompile_headers(reachable REUSE_FROM pch)
  set_property(GLOBAL APPEND PROPERTY MODULES reachable)
endfunction()

function(use_modules program)
  set(modules ${ARGN})
  if(NOT modules)
    get_property(modules GLOBAL PROPERTY MODULES)
  endif()
  target_link_libraries(${program} PRIVATE settings ${modules})
  # Names in stack traces: of our own functions. Those of all templates would take eight megabytes.
  foreach(names _ZN2QV _ZNK2QV _ZN4QVFw _ZNK4QVFw _ZN5Lodra _ZNK5Lodra _ZN6engine _ZNK6engine)
    target_link_options(${program} PRIVATE "LINKER:--export-dynamic-symbol=${names}*")
  endforeach()
endfunction()
