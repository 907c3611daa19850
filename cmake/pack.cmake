sources_of(pack_sources tools/pack)
list(FILTER pack_sources EXCLUDE REGEX "/main.cpp$")
# It writes layouts by the same description by which the game reads them.
add_library(packing OBJECT ${pack_sources} game/Kestrin/Game/ControlKind.cpp
  game/Kestrin/Game/ControllData.cpp)
target_link_libraries(packing PUBLIC engine PkgConfig::RSVG PkgConfig::MODEL)
add_executable(pack tools/pack/main.cpp)
target_link_libraries(pack PRIVATE packing)

set(GAME_DATA ${CMAKE_BINARY_DIR}/data)
set(NAMES ${CMAKE_BINARY_DIR}/include/names)
set(pack_folders ${CMAKE_SOURCE_DIR}/data ${GAME_DATA} ${NAMES})

# The sources of the names, and the header that each becomes.
file(GLOB_RECURSE named CONFIGURE_DEPENDS
  ${CMAKE_SOURCE_DIR}/data/screens/*.screen ${CMAKE_SOURCE_DIR}/data/screens/parts/* ${CMAKE_SOURCE_DIR}/data/screens/pages.txt
  ${CMAKE_SOURCE_DIR}/data/tables/* ${CMAKE_SOURCE_DIR}/data/texts.tsv)
set(headers ${NAMES}/Tables.h ${NAMES}/TableInfos.h ${NAMES}/VarnUI.h ${NAMES}/PageTable.h)
# One for the first word of the texts' names.
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS data/texts.tsv)
file(READ ${CMAKE_SOURCE_DIR}/data/texts.tsv texts)
string(REGEX MATCHALL "\n[0-9]+\t[A-Z][a-z]*" texts "${texts}")
foreach(text ${texts})
  string(REGEX REPLACE ".*\t" "" word "${text}")
  list(APPEND headers ${NAMES}/texts/${word}.h)
endforeach()
# One for each kind of row: "table 16 EquipData EquipDataBase 118 key id".
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS data/tables/schema.txt)
file(STRINGS data/tables/schema.txt rows REGEX "^table .* key ")
foreach(row ${rows})
  string(REGEX REPLACE "^table [0-9]+ [^ ]+ ([^ ]+) .*" "${NAMES}/tables/\\1.h" header "${row}")
  list(APPEND headers ${header})
endforeach()
foreach(source ${named})
  if(source MATCHES "/([^/]+)\\.screen$")
    list(APPEND headers ${NAMES}/${CMAKE_MATCH_1}.h)
  endif()
endforeach()
list(REMOVE_DUPLICATES headers)

# Two commands: one that fails is printed with all that it makes, and nobody would find the mistake in data/ behind the
# names of all headers.
set(names_made ${CMAKE_BINARY_DIR}/names.made)
add_custom_command(OUTPUT ${names_made}
  COMMAND pack names ${pack_folders}
  COMMAND ${CMAKE_COMMAND} -E touch ${names_made}
  DEPENDS pack ${named} COMMENT "Naming the ids in data/" VERBATIM)
set(names_stamp ${CMAKE_BINARY_DIR}/names.stamp)
add_custom_command(OUTPUT ${names_stamp} BYPRODUCTS ${headers}
  COMMAND ${CMAKE_COMMAND} -E touch ${names_stamp}
  DEPENDS ${names_made} VERBATIM)
add_custom_target(names DEPENDS ${names_stamp})

# The game asks for three fonts; one has all the characters.
find_file(FONT wqy-microhei.ttc PATHS /usr/share/fonts/truetype/wqy REQUIRED)
file(MAKE_DIRECTORY ${GAME_DATA}/game_data/fonts)
foreach(name miniheiti DFPHaiBaoW9-B5 minijianxin)
  file(CREATE_LINK ${FONT} ${GAME_DATA}/game_data/fonts/${name}.ttf SYMBOLIC)
endforeach()

foreach(font poprednum popgreennum popyellownum)
  configure_file(${CMAKE_SOURCE_DIR}/data/digits.fnt ${GAME_DATA}/game_data/fonts/${font}.fnt @ONLY)
endforeach()

# A file that replaces another may be older than it, so what counts is whether its date or its size is another one.
set(packed ${CMAKE_BINARY_DIR}/packed.txt)
add_custom_target(packed_files BYPRODUCTS ${packed}
  COMMAND find ${CMAKE_SOURCE_DIR}/data -type f -printf "%T@ %s %p\\n" > ${packed}.new
  COMMAND ${CMAKE_COMMAND} -E copy_if_different ${packed}.new ${packed}
  COMMENT "Looking for changes in data/" VERBATIM)
set(game_stamp ${CMAKE_BINARY_DIR}/game_data.stamp)
if(VARN_SANITIZE) # The tests know the Chinese texts, whatever players read.
  set(own_language "update clientversion set language = 0")
endif()
add_custom_command(OUTPUT ${game_stamp}
  COMMAND ${CMAKE_COMMAND} -E env SDL_VIDEODRIVER=offscreen
    LSAN_OPTIONS=suppressions=${CMAKE_SOURCE_DIR}/tests/leaks.txt:print_suppressions=0
    $<TARGET_FILE:pack> game ${pack_folders} ${own_language}
  COMMAND ${CMAKE_COMMAND} -E touch ${game_stamp}
  DEPENDS pack ${packed} COMMENT "Packing the game's data" VERBATIM)
add_custom_target(game_data ALL DEPENDS ${game_stamp})
