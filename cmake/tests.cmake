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
  target_compile_definitions(${name}_tests PRIVATE
    GAME_DATA="${GAME_DATA}/" TEST_FILES="${CMAKE_SOURCE_DIR}/tests/${name}/files/")
  add_dependencies(${name}_tests game_data)
  add_test(NAME ${name} COMMAND ${name}_tests WORKING_DIRECTORY ${CMAKE_BINARY_DIR})
  set_tests_properties(${name} PROPERTIES TIMEOUT 600 ENVIRONMENT
    "SDL_VIDEODRIVER=offscreen;SDL_AUDIODRIVER=dummy;XDG_DATA_HOME=${CMAKE_BINARY_DIR}/home/${name};LSAN_OPTIONS=suppressions=${CMAKE_SOURCE_DIR}/tests/leaks.txt:print_suppressions=0")
endfunction()

add_test_program(engine engine)
add_test_program(core game practicing)
add_test_program(handlers game practicing)
add_test_program(screens game practicing)
foreach(program handlers_tests screens_tests)
  target_compile_definitions(${program} PRIVATE PRACTICE_PROGRAM="$<TARGET_FILE:practice>")
  add_dependencies(${program} practice)
endforeach()
add_test_program(pack packing)
