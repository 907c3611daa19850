# An object library: the linker would drop the screens and handlers that only register themselves from a
# static one.
sources_of(game_sources game)
list(FILTER game_sources EXCLUDE REGEX "game/app/main.cpp$")
add_library(game OBJECT ${game_sources})
target_link_libraries(game PUBLIC engine PkgConfig::MODEL)
target_include_directories(game PUBLIC ${CMAKE_BINARY_DIR}/include)
add_dependencies(game names)

if(EXISTS ${CMAKE_SOURCE_DIR}/game/app/main.cpp)
  add_executable(varn game/app/main.cpp)
  target_link_libraries(varn PRIVATE game)
  add_dependencies(varn game_data)
endif()

# Shows single screens, for those who work on them.
add_executable(gallery EXCLUDE_FROM_ALL tools/gallery/main.cpp tools/gallery/overlays.cpp)
target_link_libraries(gallery PRIVATE game practicing)
target_compile_definitions(gallery PRIVATE
  GAME_DATA="${GAME_DATA}/" ARGUMENTS="${CMAKE_SOURCE_DIR}/tools/gallery/arguments.txt")
add_dependencies(gallery game_data)
