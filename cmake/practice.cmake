# The practice server; the tests talk to it too.
sources_of(practice_sources practice)
list(FILTER practice_sources EXCLUDE REGEX "practice/main.cpp$")
add_library(practice STATIC ${practice_sources})
target_include_directories(practice PUBLIC ${CMAKE_SOURCE_DIR})
target_link_libraries(practice PUBLIC PkgConfig::MODEL)
