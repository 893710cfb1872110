# dialogue-texts/tilt.json: what is said before that song, as one resource for each language beside the song's stage.
set(languages en de es fr it ja ko pt ru vi zh-CN)
file(GLOB dialogues CONFIGURE_DEPENDS RELATIVE ${CMAKE_CURRENT_SOURCE_DIR} dialogue-texts/*.json)
file(MAKE_DIRECTORY ${CMAKE_BINARY_DIR}/maps)
set(told "")
foreach(dialogue ${dialogues})
  get_filename_component(id ${dialogue} NAME_WE)
  set(outputs ${languages})
  list(TRANSFORM outputs REPLACE "^(.+)$" "${CMAKE_BINARY_DIR}/maps/${id}Dialogue-\\1.json")
  list(TRANSFORM outputs REPLACE "-en[.]json$" ".json")
  add_custom_command(OUTPUT ${outputs}
    COMMAND talkc ${dialogue} ${CMAKE_BINARY_DIR}/maps/${id} ${languages}
    DEPENDS talkc ${dialogue}
    WORKING_DIRECTORY ${CMAKE_CURRENT_SOURCE_DIR}
    COMMENT "Telling ${id}" VERBATIM)
  list(APPEND told ${outputs})
endforeach()
add_custom_target(talk-content ALL DEPENDS ${told})
