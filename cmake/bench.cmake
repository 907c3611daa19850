find_package(benchmark REQUIRED)

# One program for each folder of bench/. `./check` builds them, so that they stay in step; `./check bench` runs them.
add_custom_target(benchmarks)
function(add_bench_program name)
  sources_of(sources bench/${name})
  if(NOT sources)
    return()
  endif()
  add_executable(${name}_bench bench/main.cpp ${sources})
  target_link_libraries(${name}_bench PRIVATE ${ARGN} benchmark::benchmark)
  target_compile_definitions(${name}_bench PRIVATE GAME_DATA="${GAME_DATA}/")
  add_dependencies(${name}_bench game_data)
  add_dependencies(benchmarks ${name}_bench)
endfunction()

add_bench_program(engine engine)
add_bench_program(game game practicing)
