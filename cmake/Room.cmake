# How a room of the house is built: korrin_room() finds a folder's sources and tests by pattern, so that no file lists
# them. What a room needs stands in its CMakeLists.txt, nowhere else.
include_guard()

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
if(NOT CMAKE_BUILD_TYPE)
  set(CMAKE_BUILD_TYPE RelWithDebInfo)
endif()
set(CMAKE_CXX_FLAGS_RELWITHDEBINFO "-O2 -g1")
set(CMAKE_CXX_FLAGS_DEBUG "-O1 -g1")

set(KORRIN_SANITIZE "" CACHE STRING "Sanitizers for the whole tree, as g++ names them: address,undefined or thread")
set(KORRIN_SCRATCH "" CACHE PATH "A folder outside the tree: each source in it becomes a program linked with every room")

# The same numbers on every machine: no fused multiply-add, and signed overflow wraps.
add_compile_options(-Wall -Wextra -ffp-contract=off -fwrapv)
# Where it inlines the standard library, g++ 12 warns of faults that are not there. The sanitizers find the real ones.
add_compile_options(-Wno-maybe-uninitialized -Wno-stringop-overread -Wno-stringop-overflow -Wno-array-bounds
                    -Wno-restrict)
if(KORRIN_SANITIZE)
  # Half of the compile time would go into checks of pointers that the address sanitizer makes anyway.
  add_compile_options(-fsanitize=${KORRIN_SANITIZE} -fno-sanitize=null,vptr,alignment,object-size,pointer-overflow
                      -fno-sanitize-recover=all -fno-omit-frame-pointer)
  add_link_options(-fsanitize=${KORRIN_SANITIZE})
endif()

# Messages name a source as it is seen from the root, wherever the checkout and the build folder are.
cmake_path(RELATIVE_PATH CMAKE_SOURCE_DIR BASE_DIRECTORY ${CMAKE_BINARY_DIR} OUTPUT_VARIABLE root)
add_compile_options(-ffile-prefix-map=${CMAKE_SOURCE_DIR}/= -ffile-prefix-map=${root}/=)

find_program(KORRIN_CCACHE ccache)
if(KORRIN_CCACHE AND NOT CMAKE_CXX_COMPILER_LAUNCHER)
  # Precompiled headers hit only with these settings. The base folder lets two checkouts share what they compiled, and
  # so do the checksums that korrin_precompiled() writes.
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_COMMAND} -E env
      CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime CCACHE_PCH_EXTSUM=1
      CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_IGNOREOPTIONS=-Werror ${KORRIN_CCACHE})
  add_compile_options(-fpch-preprocess)
endif()

find_package(Threads REQUIRED)
find_package(PkgConfig REQUIRED)
find_package(GTest REQUIRED)
include(GoogleTest)
enable_testing()

# Two precompiled headers for the whole tree: the standard library, and that with the test library. The compiler refuses
# them where a definition is new, so what SDL and the test library want defined is defined everywhere.
add_compile_definitions(_REENTRANT GTEST_HAS_PTHREAD=1)
function(korrin_precompiled target header)
  file(CONFIGURE OUTPUT ${target}.cpp CONTENT "")
  add_library(${target} OBJECT ${CMAKE_CURRENT_BINARY_DIR}/${target}.cpp)
  target_include_directories(${target} PRIVATE ${CMAKE_SOURCE_DIR})
  target_precompile_headers(${target} PRIVATE <cmake/${header}>)

  # The same header never compiles to the same bytes twice, so ccache takes this text in their place.
  set(headers ${CMAKE_SOURCE_DIR}/cmake/Standard.h ${CMAKE_SOURCE_DIR}/cmake/Testing.h)
  set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${headers})
  set(sum "${CMAKE_CXX_COMPILER_VERSION} ${GTest_VERSION}")
  foreach(file IN LISTS headers)
    file(SHA256 ${file} hash)
    string(APPEND sum " ${hash}")
  endforeach()
  file(CONFIGURE OUTPUT CMakeFiles/${target}.dir/cmake_pch.hxx.gch.sum CONTENT "${target} ${sum}")
endfunction()
korrin_precompiled(KorrinStandard Standard.h)
korrin_precompiled(KorrinTesting Testing.h)

# The files below a folder that match a pattern, without those of the rooms nested in it.
function(korrin_files out pattern)
  file(GLOB_RECURSE found RELATIVE ${CMAKE_CURRENT_SOURCE_DIR} CONFIGURE_DEPENDS ${pattern})
  file(GLOB_RECURSE rooms RELATIVE ${CMAKE_CURRENT_SOURCE_DIR} CONFIGURE_DEPENDS CMakeLists.txt)
  foreach(room IN LISTS rooms)
    cmake_path(GET room PARENT_PATH nested)
    if(nested)
      list(FILTER found EXCLUDE REGEX "^${nested}/")
    endif()
  endforeach()
  set(${out} ${found} PARENT_SCOPE)
endfunction()

# korrin_room(NAME [NEEDS room...] [LIBRARIES target...] [PACKAGES pkg-config-name...]
#             [TEST_LIBRARIES target...] [TEST_PACKAGES pkg-config-name...])
#
# Makes the library NAME of the folder's *.cpp and the program NAMETests of its *Test.cpp; a *Main.cpp belongs to a
# program, see korrin_program(). NEEDS are the rooms below. LIBRARIES and PACKAGES stay inside the room, so that their
# headers do not travel; they are looked for once the room has sources.
function(korrin_room name)
  cmake_parse_arguments(PARSE_ARGV 1 ROOM "" "" "NEEDS;LIBRARIES;PACKAGES;TEST_LIBRARIES;TEST_PACKAGES")
  korrin_files(sources *.cpp)
  set(tests ${sources})
  list(FILTER tests INCLUDE REGEX "Test\\.cpp$")
  list(FILTER sources EXCLUDE REGEX "(Test|Main)\\.cpp$")
  set_property(GLOBAL APPEND PROPERTY KORRIN_ROOMS ${name})

  if(sources)
    add_library(${name} STATIC ${sources})
    target_include_directories(${name} PUBLIC ${CMAKE_SOURCE_DIR})
    target_precompile_headers(${name} REUSE_FROM KorrinStandard)
    target_link_libraries(${name} PUBLIC ${ROOM_NEEDS} Threads::Threads PRIVATE ${ROOM_LIBRARIES})
    korrin_packages(${name} ${ROOM_PACKAGES})
  else()
    add_library(${name} INTERFACE)
    target_include_directories(${name} INTERFACE ${CMAKE_SOURCE_DIR})
    target_link_libraries(${name} INTERFACE ${ROOM_NEEDS} Threads::Threads)
  endif()

  if(tests)
    korrin_program(${name}Tests PRECOMPILED KorrinTesting SOURCES ${tests} NEEDS ${name}
                   LIBRARIES ${ROOM_LIBRARIES} ${ROOM_TEST_LIBRARIES} GTest::gmock GTest::gtest_main
                   PACKAGES ${ROOM_PACKAGES} ${ROOM_TEST_PACKAGES})
    korrin_files(messages *.proto)
    korrin_protobuf(${name}Tests ${messages})
    # Tests run in the root of the tree, so that they find Assets/ and their own data. The programs are asked for their
    # tests when these run, not while all cores are still compiling.
    gtest_discover_tests(${name}Tests TEST_PREFIX ${name}. WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
                         DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60 PROPERTIES TIMEOUT 900)
  endif()
endfunction()

# korrin_program(NAME SOURCES file... [NEEDS room...] [LIBRARIES target...] [PACKAGES pkg-config-name...])
function(korrin_program name)
  cmake_parse_arguments(PARSE_ARGV 1 PROGRAM "" "PRECOMPILED" "SOURCES;NEEDS;LIBRARIES;PACKAGES")
  if(NOT PROGRAM_PRECOMPILED)
    set(PROGRAM_PRECOMPILED KorrinStandard)
  endif()
  add_executable(${name} ${PROGRAM_SOURCES})
  target_precompile_headers(${name} REUSE_FROM ${PROGRAM_PRECOMPILED})
  target_link_libraries(${name} PRIVATE ${PROGRAM_NEEDS} ${PROGRAM_LIBRARIES})
  korrin_packages(${name} ${PROGRAM_PACKAGES})
  if(KORRIN_SANITIZE)
    target_sources(${name} PRIVATE ${CMAKE_SOURCE_DIR}/cmake/Sanitizers.cpp)
  endif()
endfunction()

function(korrin_packages target)
  foreach(package IN LISTS ARGN)
    string(MAKE_C_IDENTIFIER "KORRIN_${package}" found)
    if(NOT TARGET PkgConfig::${found})
      pkg_check_modules(${found} REQUIRED IMPORTED_TARGET GLOBAL ${package})
    endif()
    target_link_libraries(${target} PRIVATE PkgConfig::${found})
  endforeach()
endfunction()

# korrin_protobuf(PROGRAM file.proto...)
#
# Adds the official classes of these messages to a program of tests or benchmarks, as the judge or the opponent of our
# own records: `Base/records/Sample.proto` gives `#include "Base/records/Sample.pb.h"`. A room's tests get those of the
# *.proto files beside them by themselves.
function(korrin_protobuf program)
  if(NOT ARGN)
    return()
  endif()
  find_program(KORRIN_PROTOC protoc REQUIRED)
  set(out ${CMAKE_CURRENT_BINARY_DIR}/${program}.protobuf)
  file(MAKE_DIRECTORY ${out})
  foreach(file IN LISTS ARGN)
    cmake_path(ABSOLUTE_PATH file NORMALIZE)
    cmake_path(RELATIVE_PATH file BASE_DIRECTORY ${CMAKE_SOURCE_DIR} OUTPUT_VARIABLE name)
    cmake_path(REMOVE_EXTENSION name LAST_ONLY)
    add_custom_command(
      OUTPUT ${out}/${name}.pb.cc ${out}/${name}.pb.h
      COMMAND ${KORRIN_PROTOC} --proto_path=${CMAKE_SOURCE_DIR} --cpp_out=${out} ${file}
      DEPENDS ${file} VERBATIM)
    set_source_files_properties(${out}/${name}.pb.cc PROPERTIES COMPILE_OPTIONS -w)
    target_sources(${program} PRIVATE ${out}/${name}.pb.cc ${out}/${name}.pb.h)
  endforeach()
  target_include_directories(${program} SYSTEM PRIVATE ${out})
  korrin_packages(${program} protobuf)
endfunction()

# For trying things out: nothing of it is part of the tree, and only its own name builds it.
function(korrin_scratch)
  if(NOT KORRIN_SCRATCH)
    return()
  endif()
  get_property(rooms GLOBAL PROPERTY KORRIN_ROOMS)
  file(GLOB sources CONFIGURE_DEPENDS ${KORRIN_SCRATCH}/*.cpp)
  foreach(source IN LISTS sources)
    cmake_path(GET source STEM name)
    korrin_program(scratch_${name} SOURCES ${source} NEEDS ${rooms})
    set_target_properties(scratch_${name} PROPERTIES EXCLUDE_FROM_ALL TRUE)
  endforeach()
endfunction()
