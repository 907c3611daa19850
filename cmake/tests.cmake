enable_testing()
find_package(GTest REQUIRED)

# One program for each folder of tests/, so that each opens one window at most.
function(add_test_program name)
  sources_of(sources tests/${name})
  if(NOT sources)
    return()
  endif()
  add_executable(${name}_tests ${sources})
  target_link_libraries(${name}_tests PRIVATE ${ARGN} GTest::gtest GTest::gmock)
  set_source_files_properties(tests/${name}/main.cpp PROPERTIES COMPILE_DEFINITIONS GAME_DATA="${GAME_DATA}/")
  add_dependencies(${name}_tests game_data)
  if(NOT ${name}_parts)
    add_test_run(${name} ${name}_tests)
    return()
  endif()
  foreach(part RANGE 1 ${${name}_parts})
    math(EXPR index "${part} - 1")
    add_test_run(${name}_${part} ${name}_tests GTEST_TOTAL_SHARDS=${${name}_parts} GTEST_SHARD_INDEX=${index})
  endforeach()
endfunction()

# A run of a command, with a home of its own; more of the environment may follow. The software renderer draws on
# the program's own thread: with others, it now and then frees what they still use. And the address sanitizer must not
# guess where libraries that are loaded late keep their thread's memory: one time in some hundred it guesses wrong, and
# the search for leaks at the end crashes.
function(add_test_run run command)
  set(home ${CMAKE_BINARY_DIR}/home/${run})
  file(MAKE_DIRECTORY ${home})
  add_test(NAME ${run} COMMAND ${command} WORKING_DIRECTORY ${CMAKE_BINARY_DIR})
  set_tests_properties(${run} PROPERTIES TIMEOUT 600 ENVIRONMENT
    "SDL_VIDEODRIVER=offscreen;SDL_AUDIODRIVER=dummy;LP_NUM_THREADS=0;XDG_DATA_HOME=${home};TEST_TMPDIR=${home}/;ASAN_OPTIONS=intercept_tls_get_addr=0:intercept_strstr=0;LSAN_OPTIONS=suppressions=${CMAKE_SOURCE_DIR}/tests/leaks.txt:print_suppressions=0;${ARGN}")
endfunction()

add_test_program(engine engine)
set_source_files_properties(tests/core/bus.cpp PROPERTIES
  COMPILE_DEFINITIONS GAME_SOURCES="${CMAKE_SOURCE_DIR}/game")
add_test_program(core game practicing)
set(handlers_parts 4)
add_test_program(handlers game practicing)
set(screens_parts 40)
add_test_program(screens game practicing)
add_dependencies(handlers_tests practice)
add_test_program(pack packing)

# Every page, pop-up and box opens, misses nothing, and has room for its texts. The driver that the gallery unloads at
# its end leaks without a name.
function(add_pictures run)
  set(command gallery pictures ${run} ${ARGN})
  add_test_run(${run} "${command}" TMPDIR=${CMAKE_BINARY_DIR}/home/${run} LSAN_OPTIONS=detect_leaks=0)
  set_tests_properties(${run} PROPERTIES FAIL_REGULAR_EXPRESSION "\\[error\\]")
endfunction()
add_pictures(pictures)
add_pictures(pictures_english english)

# What uses two threads, for the thread sanitizer. It needs none of the game's data.
add_executable(threads_tests EXCLUDE_FROM_ALL
  tests/core/main.cpp tests/core/bus.cpp tests/core/network.cpp tests/core/rings.cpp tests/core/sockets.cpp
  practice/LineServer.cpp)
target_link_libraries(threads_tests PRIVATE model GTest::gtest GTest::gmock)
# Few large files are built in a third of the time. No two sources of a library may share a name then.
if(VARN_SANITIZE STREQUAL "thread")
  set_target_properties(engine model packing PROPERTIES UNITY_BUILD ON)
endif()
