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
add_compile_options(-Wall -Wextra -ffp-contract=off -fwrapv "-ffile-prefix-map=${CMAKE_SOURCE_DIR}/=")
if(KORRIN_SANITIZE)
  add_compile_options(-fsanitize=${KORRIN_SANITIZE} -fno-omit-frame-pointer)
  add_link_options(-fsanitize=${KORRIN_SANITIZE})
endif()

# A precompiled header is refused where a definition is new; so what some libraries ask for holds everywhere.
add_compile_definitions(_REENTRANT GTEST_HAS_PTHREAD=1)

find_program(KORRIN_CCACHE ccache)
if(KORRIN_CCACHE AND NOT CMAKE_CXX_COMPILER_LAUNCHER)
  # Precompiled headers hit only with these settings; the base folder lets two checkouts share what they compiled.
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_COMMAND} -E env
      CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime
      CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 ${KORRIN_CCACHE})
  add_compile_options(-fpch-preprocess)
endif()

find_package(Threads REQUIRED)
find_package(PkgConfig REQUIRED)
find_package(GTest REQUIRED)
include(GoogleTest)
enable_testing()

# Two precompiled headers for the whole tree: the standard library, and that with the test library.
function(korrin_precompiled target header)
  file(WRITE ${CMAKE_BINARY_DIR}/${target}.cpp "")
  add_library(${target} OBJECT ${CMAKE_BINARY_DIR}/${target}.cpp)
  target_precompile_headers(${target} PRIVATE ${CMAKE_SOURCE_DIR}/cmake/${header})
endfunction()
korrin_precompiled(KorrinStandard Standard.h)
korrin_precompiled(KorrinTesting Testing.h)

# The sources below a folder that match a pattern, without those of rooms nested in it.
function(korrin_sources out pattern)
  file(GLOB_RECURSE found CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/${pattern})
  file(GLOB_RECURSE nested CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*/CMakeLists.txt)
  foreach(other IN LISTS nested)
    cmake_path(GET other PARENT_PATH folder)
    if(NOT folder STREQUAL CMAKE_CURRENT_SOURCE_DIR)
      list(FILTER found EXCLUDE REGEX "^${folder}/")
    endif()
  endforeach()
  set(${out} ${found} PARENT_SCOPE)
endfunction()

# korrin_room(NAME [NEEDS room...] [LIBRARIES target...] [PACKAGES pkg-config-name...] [TEST_PACKAGES ...])
#
# Makes the library NAME of the folder's *.cpp and the program NAMETests of its *Test.cpp. NEEDS are the rooms below;
# LIBRARIES and PACKAGES stay inside the room, so that their headers do not travel.
function(korrin_room name)
  cmake_parse_arguments(ROOM "" "" "NEEDS;LIBRARIES;PACKAGES;TEST_LIBRARIES;TEST_PACKAGES" ${ARGN})
  korrin_sources(sources *.cpp)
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
    add_executable(${name}Tests ${tests})
    target_precompile_headers(${name}Tests REUSE_FROM KorrinTesting)
    target_link_libraries(${name}Tests PRIVATE ${name} ${ROOM_LIBRARIES} ${ROOM_TEST_LIBRARIES}
                          GTest::gmock GTest::gtest_main)
    korrin_packages(${name}Tests ${ROOM_PACKAGES} ${ROOM_TEST_PACKAGES})
    # Tests run in the root of the tree, so that they find Assets/ and their own data.
    gtest_discover_tests(${name}Tests WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} DISCOVERY_MODE PRE_TEST
                         PROPERTIES TIMEOUT 300)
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

# For trying things out: nothing of it is part of the tree.
function(korrin_scratch)
  if(NOT KORRIN_SCRATCH)
    return()
  endif()
  get_property(rooms GLOBAL PROPERTY KORRIN_ROOMS)
  file(GLOB sources CONFIGURE_DEPENDS ${KORRIN_SCRATCH}/*.cpp)
  foreach(source IN LISTS sources)
    cmake_path(GET source STEM name)
    add_executable(scratch_${name} ${source})
    target_link_libraries(scratch_${name} PRIVATE ${rooms})
  endforeach()
endfunction()
