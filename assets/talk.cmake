# dialogue-texts/tilt.json: what is said before that song, as one resource for each language beside the song's stage.
file(GLOB dialogues CONFIGURE_DEPENDS RELATIVE ${CMAKE_CURRENT_SOURCE_DIR} dialogue-texts/*.json)
file(GLOB languages CONFIGURE_DEPENDS languages/*.json)
file(MAKE_DIRECTORY ${CMAKE_BINARY_DIR}/maps)
set(told "")
foreach(dialogue ${dialogues})
  get_filename_component(id ${dialogue} NAME_WE)
  set(english ${CMAKE_BINARY_DIR}/maps/${id}Dialogue.json)
  add_custom_command(OUTPUT ${english}
    COMMAND talkc ${dialogue} ${CMAKE_BINARY_DIR}/maps/${id}
    DEPENDS talkc ${dialogue} ${languages}
    WORKING_DIRECTORY ${CMAKE_CURRENT_SOURCE_DIR}
    COMMENT "Telling ${id}" VERBATIM)
  list(APPEND told ${english})
endforeach()
add_custom_target(talk-content ALL DEPENDS ${told})
