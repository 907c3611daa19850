# Object libraries: the linker would drop the screens and handlers that only register themselves from static ones.
# The model: what the client knows and how it speaks with the servers, without a screen.
sources_of(model_sources game/base game/TableManager game/DBManager game/NetManager game/ThirdSDKAndroid)
add_library(model OBJECT ${model_sources})
target_link_libraries(model PUBLIC engine PkgConfig::MODEL)
target_include_directories(model PUBLIC ${CMAKE_BINARY_DIR}/include)
add_dependencies(model names)

sources_of(game_sources game)
list(REMOVE_ITEM game_sources ${model_sources} ${CMAKE_SOURCE_DIR}/game/app/main.cpp)
add_library(game OBJECT ${game_sources})
target_link_libraries(game PUBLIC model)
target_sources(game INTERFACE $<TARGET_OBJECTS:model>)

add_executable(varn game/app/main.cpp)
target_link_libraries(varn PRIVATE game)
add_dependencies(varn game_data)

# Shows single screens, for those who work on them.
add_executable(gallery tools/gallery/main.cpp tools/gallery/overlays.cpp)
target_link_libraries(gallery PRIVATE game practicing)
target_compile_definitions(gallery PRIVATE
  GAME_DATA="${GAME_DATA}/" ARGUMENTS="${CMAKE_SOURCE_DIR}/tools/gallery/arguments.txt")
add_dependencies(gallery game_data)
