# server/: what quorvel-server hands out. A song that the game does not bring along, the catalogue that lists it, an
# event, banners and their pictures.
set(handed_out ${CMAKE_BINARY_DIR}/server)
set(id closing-time)
set(parts ${CMAKE_BINARY_DIR}/server-parts/${id})
render_song(server/${id}.song ${id} ${parts})
add_custom_command(OUTPUT ${handed_out}/maps/${id}
  COMMAND pack ${handed_out}/maps/${id} ${id} ${parts}
  DEPENDS pack ${show} ${music} COMMENT "Packing ${id}" VERBATIM)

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
  hang(server/${picture}.plan.json ${handed_out}/pictures/${picture}.png)
  list(APPEND server_files ${handed_out}/pictures/${picture}.png)
endforeach()

# Players share our songs with each other: charts and music as they are, and a singer whom no game has.
file(MAKE_DIRECTORY ${handed_out})
file(CREATE_LINK ${CMAKE_BINARY_DIR}/songs ${handed_out}/songs SYMBOLIC)

# Relatives of our own singers, in other colours. Each is a bundle with a drawing of its own, and a small picture of it.
function(add_guest id like)  # and colours: old new old new …
  set(drawn ${CMAKE_BINARY_DIR}/server-parts/guests/${id}.svg)
  set(parts ${CMAKE_BINARY_DIR}/server-parts/${id})
  set(sources characters/${like}.svg characters/${like}.rig.json characters/${like}.json)
  set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${sources})
  file(READ characters/${like}.svg drawing)
  while(ARGN)
    list(POP_FRONT ARGN old new)
    string(REPLACE "${old}" "${new}" drawing "${drawing}")
  endwhile()
  file(READ characters/${like}.json singer)
  string(REPLACE "@characters/${like}" "@characters/${id}" singer "${singer}")
  file(GENERATE OUTPUT ${drawn} CONTENT "${drawing}")
  file(GENERATE OUTPUT ${parts}/characters/${id}.json CONTENT "${singer}")
  set(plan ${CMAKE_BINARY_DIR}/server-parts/guests/${id}.plan.json)
  file(GENERATE OUTPUT ${plan} CONTENT
    "{\"size\": [200, 200], \"items\": [{\"atlas\": \"server-parts/${id}/characters/${id}.icon\", \"part\": \"icon.neutral\", \"at\": [100, 100], \"size\": [190, 190]}]}")
  add_custom_command(OUTPUT ${handed_out}/singers/${id} ${handed_out}/pictures/${id}.png
    COMMAND ${CMAKE_COMMAND} -E copy characters/${like}.rig.json ${CMAKE_BINARY_DIR}/server-parts/guests/${id}.rig.json
    COMMAND artc ${drawn} ${parts}/characters/${id} ${shared}
    COMMAND pack ${handed_out}/singers/${id} ${id} ${parts}
    COMMAND artc gallery ${plan} ${CMAKE_BINARY_DIR} ${handed_out}/pictures/${id}.png ${drawn}.d
    DEPENDS artc pack ${drawn} ${plan} ${parts}/characters/${id}.json ${sources} ${shared_files}
    WORKING_DIRECTORY ${CMAKE_CURRENT_SOURCE_DIR}
    COMMENT "Inviting ${id}" VERBATIM)
  set(server_files ${server_files} ${handed_out}/singers/${id} PARENT_SCOPE)
endfunction()
add_guest(guest mossop "#CDEB7A" "#FFC9D6" "#8CC64E" "#E8729A" "#4E9146" "#9A3A72" "#B4DC68" "#F7A3BC" "#C6DE86" "#F2C4E0" "#F6F7BE" "#FFF0F4" "#C8E87A" "#FFD0DC" "#9DD15A" "#D65A92" "#A9D65C" "#F08CB0" "#E2F2A0" "#FFE4EC" "#6FA845" "#B04A80" "#5F9E48" "#9A3A72" "#9CBF5A" "#D88AAE" "#5F7BEA" "#2FCDB8" "#34389C" "#0F6F82")
add_guest(flit tumble "#A6F5F2" "#FFE0B0" "#4FD0EC" "#FF9A5C" "#2C8FD8" "#D8456A" "#7FE6EC" "#FFC890" "#38B4E0" "#F07A4A" "#2376C4" "#B8305E")
add_guest(gale fenella "#FFFFFF" "#D8C8FF" "#E4ECFF" "#A88CE8" "#B4C4F0" "#6A4BB0" "#C3D4FA" "#8A6BD6" "#7C93D6" "#4A2E90" "#FF6A5E" "#2FCDB8" "#C8304F" "#0F7F92")
add_guest(rime cinder "#FFA14A" "#E2F6FF" "#E8612F" "#6FB4EC" "#F47A36" "#9AD2F8" "#C9473A" "#4A7FD0" "#F2795A" "#8FC4F4" "#FF7D3C" "#7FD8FF" "#FFB06A" "#D8F2FF")

add_custom_target(server-content ALL DEPENDS ${server_files})
add_dependencies(server-content drawings)
