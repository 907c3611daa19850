# The practice server; the tests talk to it too.
sources_of(practice_sources practice)
list(FILTER practice_sources EXCLUDE REGEX "practice/main.cpp$")
add_library(practicing STATIC ${practice_sources})
target_include_directories(practicing PUBLIC ${CMAKE_SOURCE_DIR})
target_link_libraries(practicing PUBLIC PkgConfig::MODEL)
set_source_files_properties(practice/World.cpp PROPERTIES COMPILE_DEFINITIONS
  "PRACTICE_FILES=\"${CMAKE_SOURCE_DIR}/practice/\";TABLE_FILES=\"${CMAKE_SOURCE_DIR}/data/tables/\"")
set_source_files_properties(practice/Language.cpp PROPERTIES COMPILE_DEFINITIONS
  "GAME_DATABASE=\"${GAME_DATA}/game_data/varnGame.db\";GAME_TEXTS=\"${CMAKE_SOURCE_DIR}/data/texts.tsv\"")

add_executable(practice practice/main.cpp)
target_link_libraries(practice PRIVATE practicing)
