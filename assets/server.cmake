# server/: what quorvel-server hands out. A song that the game does not bring along, the catalogue that lists it, an
# event, banners and their pictures.
set(handed_out ${CMAKE_BINARY_DIR}/server)
set(id closing-time)
set(parts ${CMAKE_BINARY_DIR}/server-parts/${id})
add_custom_command(OUTPUT ${parts}/catalogue/${id}.json
  COMMAND songc server/${id}.song ${parts} --used ${used}/${id}.d
  DEPENDS songc server/${id}.song DEPFILE ${used}/${id}.d
  WORKING_DIRECTORY ${CMAKE_CURRENT_SOURCE_DIR}
  COMMENT "Singing ${id}" VERBATIM)
add_custom_command(OUTPUT ${handed_out}/maps/${id}
  COMMAND pack ${handed_out}/maps/${id} ${id} ${parts}
  DEPENDS pack ${parts}/catalogue/${id}.json COMMENT "Packing ${id}" VERBATIM)

set(news ${CMAKE_CURRENT_SOURCE_DIR}/server/news.json)
set(extend ${CMAKE_CURRENT_SOURCE_DIR}/server/extend_catalogue.cmake)
add_custom_command(OUTPUT ${handed_out}/SongData.json
  COMMAND ${CMAKE_COMMAND} -D catalogue=${song_list} -D song=${parts}/catalogue/${id}.json -D news=${news}
    -D out=${handed_out}/SongData.json -P ${extend}
  DEPENDS ${song_list} ${parts}/catalogue/${id}.json ${news} ${extend}
  COMMENT "Listing a newer song" VERBATIM)

set(server_files ${handed_out}/maps/${id} ${handed_out}/SongData.json)
foreach(file banners.json ads_master.json)
  add_custom_command(OUTPUT ${handed_out}/${file}
    COMMAND ${CMAKE_COMMAND} -E copy ${CMAKE_CURRENT_SOURCE_DIR}/server/${file} ${handed_out}/${file}
    DEPENDS server/${file} COMMENT "Handing out ${file}" VERBATIM)
  list(APPEND server_files ${handed_out}/${file})
endforeach()
foreach(picture arcade lamps)
  add_custom_command(OUTPUT ${handed_out}/pictures/${picture}.png
    COMMAND artc gallery server/${picture}.plan.json ${CMAKE_BINARY_DIR} ${handed_out}/pictures/${picture}.png
    DEPENDS artc server/${picture}.plan.json ${atlases}
    WORKING_DIRECTORY ${CMAKE_CURRENT_SOURCE_DIR}
    COMMENT "Hanging ${picture}" VERBATIM)
  list(APPEND server_files ${handed_out}/pictures/${picture}.png)
endforeach()

# Players share our songs with each other: charts and music as they are, and a singer whom no game has.
file(MAKE_DIRECTORY ${handed_out})
file(CREATE_LINK ${CMAKE_BINARY_DIR}/songs ${handed_out}/songs SYMBOLIC)
set(guest ${CMAKE_CURRENT_SOURCE_DIR}/server/guest)
add_custom_command(OUTPUT ${handed_out}/singers/guest
  COMMAND pack ${handed_out}/singers/guest guest ${guest}
  DEPENDS pack server/guest/characters/guest.json COMMENT "Packing a guest" VERBATIM)
list(APPEND server_files ${handed_out}/singers/guest)
add_custom_target(server-content ALL DEPENDS ${server_files})
