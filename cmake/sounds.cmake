find_file(SOUND_FONT TimGM6mb.sf2 PATHS /usr/share/sounds/sf2 REQUIRED)
find_library(MP3_ENCODER mp3lame REQUIRED)
pkg_check_modules(SYNTH REQUIRED IMPORTED_TARGET fluidsynth)

sources_of(sounds_sources tools/sounds)
add_executable(sounds ${sounds_sources})
target_link_libraries(sounds PRIVATE PkgConfig::SYNTH ${MP3_ENCODER})
# It plays for minutes; a sanitizer would make it play for many.
target_compile_options(sounds PRIVATE -O2 -fno-sanitize=all)
target_link_options(sounds PRIVATE -fno-sanitize=all)
target_include_directories(sounds PRIVATE ${CMAKE_SOURCE_DIR})

file(GLOB scores CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/data/sounds/*.txt)
set(sound_stamps)
foreach(score ${scores})
  get_filename_component(name ${score} NAME_WE)
  set(stamp ${CMAKE_BINARY_DIR}/sounds_${name}.stamp)
  add_custom_command(OUTPUT ${stamp}
    COMMAND sounds ${score} ${SOUND_FONT} ${GAME_DATA}
    COMMAND ${CMAKE_COMMAND} -E touch ${stamp}
    DEPENDS sounds ${score} COMMENT "Playing the sounds of ${name}" VERBATIM)
  list(APPEND sound_stamps ${stamp})
endforeach()
add_custom_target(game_sounds DEPENDS ${sound_stamps})
add_dependencies(game_data game_sounds)
