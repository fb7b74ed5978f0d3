# One row of the architecture's table is one target: `quenvar_module` makes it from the sources of its folders,
# with the tests beside them in test/ and the benchmarks in bench/. A module may include only what it depends on;
# the test "layers" checks that.

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)  # for editors, see .clangd

find_program(CCACHE ccache)
if(CCACHE)
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CCACHE})
endif()

add_compile_options(-Wall -Wextra -Wpedantic -Wnon-virtual-dtor -Woverloaded-virtual -Wno-missing-field-initializers
                    -ffp-contract=off)
# Modules that calculate and draw ask for more, see FAST; the rest waits for people.
set(CMAKE_CXX_FLAGS_RELEASE "-O1 -DNDEBUG")
if(CMAKE_CXX_COMPILER_ID STREQUAL GNU)
  # GCC 12 reports -Wrestrict for correct string sums (its bug 105651), and the four after it for what it only imagines
  # inside of the standard library. GCC 14 takes a reference for dangling when the function that returns it was given a
  # temporary.
  add_compile_options(-Wno-restrict -Wno-array-bounds -Wno-stringop-overflow -Wno-stringop-overread
                      -Wno-maybe-uninitialized -Wno-dangling-reference)
  add_compile_options(--param=ggc-min-heapsize=1000000)  # a source of this size is compiled before it needs a clean-up
endif()
include_directories(${PROJECT_SOURCE_DIR})

# Some sources take 1.3 GB to compile: on a machine with less memory than cores, fewer at a time.
cmake_host_system_information(RESULT memory QUERY TOTAL_PHYSICAL_MEMORY)
math(EXPR jobs "${memory} / 1300 + 1")
set_property(GLOBAL PROPERTY JOB_POOLS compile=${jobs})
set(CMAKE_JOB_POOL_COMPILE compile)

option(QUENVAR_SANITIZE "Build with the address and undefined-behaviour sanitizers" OFF)
if(QUENVAR_SANITIZE)
  add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer)
  add_link_options(-fsanitize=address,undefined)
endif()

find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)
find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)
include(GoogleTest)

# A room is compiled as one source, so what its sources keep for themselves needs names of its own there. GCC takes that
# source for a header, whose classes should not hold such things.
add_compile_options($<$<CXX_COMPILER_ID:GNU>:-Wno-subobject-linkage>)
function(quenvar_compile_by_room target)
  get_target_property(sources ${target} SOURCES)
  foreach(file ${sources})
    get_filename_component(file ${file} ABSOLUTE)
    file(RELATIVE_PATH room ${PROJECT_SOURCE_DIR} ${file}/..)
    string(REPLACE "/" "_" room ${room})
    set_source_files_properties(${file} PROPERTIES UNITY_GROUP ${room})
  endforeach()
  set_target_properties(${target} PROPERTIES UNITY_BUILD ON UNITY_BUILD_MODE GROUP)
endfunction()

function(quenvar_discover_tests name cost filter)
  gtest_discover_tests(${name}_test TEST_PREFIX "${name}: " TEST_FILTER "${filter}" TEST_LIST ${name}_${cost}
                       NO_PRETTY_VALUES DISCOVERY_MODE PRE_TEST
                       PROPERTIES COST ${cost} TIMEOUT 900 ENVIRONMENT XDG_DATA_HOME=${PROJECT_BINARY_DIR}/test-data)
endfunction()

# quenvar_module(name [FAST] FOLDERS folder... [DEPENDS module...] [LIBRARIES library...] [PRIVATE library...])
#   FAST ones are worth the compiler's time; DEPENDS are modules of ours; LIBRARIES show in the module's headers,
#   PRIVATE ones only in its sources.
function(quenvar_module name)
  cmake_parse_arguments(M "FAST" "" "FOLDERS;DEPENDS;LIBRARIES;PRIVATE" ${ARGN})
  set(sources)
  set(tests)
  set(benchmarks)
  foreach(folder ${M_FOLDERS})
    file(GLOB_RECURSE found CONFIGURE_DEPENDS ${folder}/*.cpp)
    foreach(file ${found})
      if(file IN_LIST sources OR file IN_LIST tests OR file IN_LIST benchmarks)
        continue()  # of a room within this one
      endif()
      if(file MATCHES "/test/")
        list(APPEND tests ${file})
      elseif(file MATCHES "/bench/")
        list(APPEND benchmarks ${file})
      elseif(NOT file MATCHES "/main.cpp$")  # a program of its own
        list(APPEND sources ${file})
      endif()
    endforeach()
    file(RELATIVE_PATH path ${PROJECT_SOURCE_DIR} ${CMAKE_CURRENT_SOURCE_DIR}/${folder})
    set_property(GLOBAL APPEND PROPERTY QUENVAR_FOLDERS "${path}=${name}")
  endforeach()
  set_property(GLOBAL PROPERTY QUENVAR_DEPENDS_${name} ${M_DEPENDS})

  if(sources)
    add_library(${name} STATIC ${sources})
    quenvar_compile_by_room(${name})
    if(M_FAST AND CMAKE_BUILD_TYPE STREQUAL Release)
      target_compile_options(${name} PRIVATE -O2)
    endif()
    target_link_libraries(${name} PUBLIC ${M_DEPENDS} ${M_LIBRARIES} PRIVATE ${M_PRIVATE})
  else()
    add_library(${name} INTERFACE)
    target_link_libraries(${name} INTERFACE ${M_DEPENDS} ${M_LIBRARIES})
  endif()

  if(tests AND BUILD_TESTING)
    add_executable(${name}_test ${tests})
    quenvar_compile_by_room(${name}_test)
    target_compile_options(${name}_test PRIVATE -O0)
    target_link_libraries(${name}_test PRIVATE ${name} ${M_PRIVATE} test_support GTest::gtest_main)
    # What takes long begins first, so that nobody waits for it at the end.
    set(long "*Kill*:*JourneysTest*:TouchTest.NothingBreaks:PictureTest*:*EveryPage*:SpaceSceneTest*:TablesTest*")
    quenvar_discover_tests(${name} 1 "${long}")
    quenvar_discover_tests(${name} 0 "-${long}")
  endif()
  if(benchmarks)
    set_property(GLOBAL APPEND PROPERTY QUENVAR_BENCHMARKS ${benchmarks})
    set_property(GLOBAL APPEND PROPERTY QUENVAR_BENCHMARKED ${name} ${M_PRIVATE})
  endif()
endfunction()

# All benchmarks in one program, `quenvar_bench`.
function(quenvar_benchmark_program)
  get_property(sources GLOBAL PROPERTY QUENVAR_BENCHMARKS)
  get_property(modules GLOBAL PROPERTY QUENVAR_BENCHMARKED)
  if(sources)
    add_executable(quenvar_bench ${sources})
    set_target_properties(quenvar_bench PROPERTIES UNITY_BUILD ON UNITY_BUILD_BATCH_SIZE 0)
    target_link_libraries(quenvar_bench PRIVATE ${modules} benchmark::benchmark_main)
  endif()
endfunction()

# The test "layers": no file includes a header of a module that its own module does not depend on.
function(quenvar_layer_check)
  get_property(folders GLOBAL PROPERTY QUENVAR_FOLDERS)
  set(text "set(FOLDERS \"${folders}\")\n")
  foreach(entry ${folders})
    string(REGEX REPLACE ".*=" "" module ${entry})
    set(open ${module})
    set(all)
    while(open)
      list(POP_FRONT open next)
      if(NOT next IN_LIST all)
        list(APPEND all ${next})
        get_property(more GLOBAL PROPERTY QUENVAR_DEPENDS_${next})
        list(APPEND open ${more})
      endif()
    endwhile()
    string(APPEND text "set(MAY_USE_${module} \"${all}\")\n")
  endforeach()
  file(WRITE ${PROJECT_BINARY_DIR}/layers.cmake "${text}")
  add_test(NAME layers COMMAND ${CMAKE_COMMAND} -DROOT=${PROJECT_SOURCE_DIR}
           -DLAYERS=${PROJECT_BINARY_DIR}/layers.cmake -P ${PROJECT_SOURCE_DIR}/cmake/CheckLayers.cmake)
endfunction()
