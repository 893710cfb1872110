# Scores, effects and voices. Each one renders again only when its own source, a voice in it or its tool has
# changed. Which voices those are, the tools write down.
set(used ${CMAKE_BINARY_DIR}/used)

# Where nobody sings, that list would be empty. Ninja takes it for a missing one, and would render the sound each time.
function(voices_in source list option)
  file(STRINGS ${source} sung REGEX "^ *sing")
  set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${source})
  set(${option} "" PARENT_SCOPE)
  if(sung)
    set(${option} DEPFILE ${list} PARENT_SCOPE)
  endif()
endfunction()

# The parts of a song in a folder of its own: two tracks, the charts, the stage map and a record for the song list.
# Only a change that one can hear makes it sing again: then it has another sheet.
function(render_song score id parts)
  set(show catalogue/${id}.json maps/${id}.json
    Level/${id}-easy.json Level/${id}.json Level/${id}-hard.json Level/${id}-voice.json Level/${id}-events.json)
  list(TRANSFORM show PREPEND ${parts}/)
  set(sheet ${used}/${id}.sheet)
  add_custom_command(OUTPUT ${show} ${sheet}
    COMMAND songc --show ${score} ${parts} ${sheet}
    DEPENDS songc ${score} DEPFILE ${sheet}.d
    WORKING_DIRECTORY ${CMAKE_CURRENT_SOURCE_DIR}
    COMMENT "Staging ${id}" VERBATIM)
  set(music ${parts}/Level/${id}_Inst.ogg ${parts}/Level/${id}_Voices.ogg)
  add_custom_command(OUTPUT ${music} ${used}/${id}.heard
    COMMAND songc ${score} ${parts} --used ${used}/${id}.d --heard ${used}/${id}.heard
    DEPENDS songc ${sheet} DEPFILE ${used}/${id}.d
    WORKING_DIRECTORY ${CMAKE_CURRENT_SOURCE_DIR}
    COMMENT "Singing ${id}" VERBATIM)
  set(show ${show} PARENT_SCOPE)
  set(music ${music} PARENT_SCOPE)
  set(sheet ${sheet} PARENT_SCOPE)
endfunction()

# songs/11-salt-and-sparks.song: the game finds it in one bundle, maps/salt-and-sparks. The files' numbers are the order
# of the songs in the game.
file(GLOB songs CONFIGURE_DEPENDS RELATIVE ${CMAKE_CURRENT_SOURCE_DIR} songs/*.song)
list(SORT songs)
set(records "")
set(bundles "")
set(sheets "")
set(sounds "")
foreach(song ${songs})
  string(REGEX REPLACE "^songs/([0-9]+-)?(.*)[.]song$" "\\2" id ${song})
  if(DEFINED song_${id})
    tell_fault("assets/${song}:1: there is a song ${id} already: ${song_${id}}")
    continue()
  endif()
  set(song_${id} ${song})
  set(parts ${CMAKE_BINARY_DIR}/songs/${id})
  render_song(${song} ${id} ${parts})
  add_custom_command(OUTPUT ${CMAKE_BINARY_DIR}/maps/${id}
    COMMAND pack ${CMAKE_BINARY_DIR}/maps/${id} ${id} ${parts}
    DEPENDS pack ${show} ${music} COMMENT "Packing ${id}" VERBATIM)
  set(preview ${CMAKE_BINARY_DIR}/Audio/previews/${id}.ogg)
  add_custom_command(OUTPUT ${preview}
    COMMAND cutter ${song} ${parts} ${preview}
    DEPENDS cutter ${music} ${sheet}
    WORKING_DIRECTORY ${CMAKE_CURRENT_SOURCE_DIR}
    COMMENT "Cutting the chorus of ${id}" VERBATIM)
  list(APPEND sounds ${preview})
  list(APPEND sheets ${sheet})
  list(APPEND records songs/${id}/catalogue/${id}.json)
  list(APPEND bundles ${CMAKE_BINARY_DIR}/maps/${id})
endforeach()

set(song_list ${CMAKE_BINARY_DIR}/SongData.json)
# Singers are tried out with songs of a list of their own.
set(test_list ${CMAKE_BINARY_DIR}/SongDataCharacterTest.json)
# Events, and our own news in the menu.
set(season ${CMAKE_CURRENT_SOURCE_DIR}/songs/season.json)
set(add_season ${CMAKE_CURRENT_SOURCE_DIR}/songs/add_season.cmake)
set(list_songs
  COMMAND songc --catalogue ${song_list} ${records}
  COMMAND ${CMAKE_COMMAND} -D catalogue=${song_list} -D season=${season} -P ${add_season}
  COMMAND songc --catalogue ${test_list} ${records}
  WORKING_DIRECTORY ${CMAKE_BINARY_DIR} COMMENT "Listing the songs" VERBATIM)
add_custom_command(OUTPUT ${song_list} ${test_list} ${list_songs} DEPENDS songc ${records} ${season} ${add_season})
# After a fault in one of them: the game goes on with the others.
add_custom_target(sound-songs ${list_songs})

# When each note begins, for the tests of what the game hears in recordings.
set(song_times ${CMAKE_BINARY_DIR}/songtimes.txt)
add_custom_command(OUTPUT ${song_times}
  COMMAND songtimes ${song_times} ${songs}
  DEPENDS songtimes ${sheets}  # so that a fault is told once
  WORKING_DIRECTORY ${CMAKE_CURRENT_SOURCE_DIR} COMMENT "Timing the songs" VERBATIM)

# Audio/menuTheme.song: background music that loops.
file(GLOB loops CONFIGURE_DEPENDS RELATIVE ${CMAKE_CURRENT_SOURCE_DIR} Audio/*.song)
foreach(loop ${loops})
  string(REGEX REPLACE "[.]song$" ".ogg" output ${loop})
  voices_in(${loop} ${used}/${output}.d heard)
  add_custom_command(OUTPUT ${CMAKE_BINARY_DIR}/${output}
    COMMAND songc ${loop} ${CMAKE_BINARY_DIR} --used ${used}/${output}.d
    DEPENDS songc ${loop} ${heard}
    WORKING_DIRECTORY ${CMAKE_CURRENT_SOURCE_DIR}
    COMMENT "Playing ${output}" VERBATIM)
  list(APPEND sounds ${CMAKE_BINARY_DIR}/${output})
endforeach()

# Audio/confirmMenu.sound: an effect.
file(GLOB_RECURSE effects CONFIGURE_DEPENDS RELATIVE ${CMAKE_CURRENT_SOURCE_DIR} Audio/*.sound)
foreach(effect ${effects})
  string(REGEX REPLACE "[.]sound$" ".ogg" output ${effect})
  voices_in(${effect} ${used}/${output}.d heard)
  add_custom_command(OUTPUT ${CMAKE_BINARY_DIR}/${output}
    COMMAND sfxc ${effect} ${CMAKE_BINARY_DIR}/${output} ${used}/${output}.d
    DEPENDS sfxc ${effect} ${heard}
    WORKING_DIRECTORY ${CMAKE_CURRENT_SOURCE_DIR}
    COMMENT "Sounding ${output}" VERBATIM)
  list(APPEND sounds ${CMAKE_BINARY_DIR}/${output})
endforeach()

# The held notes of every singer, for characters that sing with a voice of the player's choice.
file(GLOB voices CONFIGURE_DEPENDS RELATIVE ${CMAKE_CURRENT_SOURCE_DIR}/voices voices/*.voice)
foreach(file ${voices})
  string(REGEX REPLACE "[.]voice$" "" singer ${file})
  set(voice ${CMAKE_BINARY_DIR}/Audio/voices/${singer})
  add_custom_command(OUTPUT ${voice}.ogg ${voice}.json
    COMMAND sfxc --voice ${singer} ${voice}
    DEPENDS sfxc voices/${file} COMMENT "Recording ${singer}" VERBATIM)
  list(APPEND sounds ${voice}.ogg)
endforeach()

# Every key of a piano by itself.
set(piano "")
foreach(key RANGE 21 108)
  list(APPEND piano ${CMAKE_BINARY_DIR}/Audio/piano/${key}.ogg)
endforeach()
add_custom_command(OUTPUT ${piano}
  COMMAND sfxc --piano ${CMAKE_BINARY_DIR}/Audio/piano
  DEPENDS sfxc COMMENT "Recording the piano" VERBATIM)
list(APPEND sounds ${piano})

add_custom_target(sound-content ALL
  DEPENDS ${song_list} ${test_list} ${bundles} ${sounds} ${song_times})

# Nobody can listen in a build, so everything is measured: cmake --build build/content --target soundcheck-table
add_custom_target(soundcheck-table COMMAND soundcheck ${CMAKE_BINARY_DIR} DEPENDS soundcheck sound-content USES_TERMINAL)
add_test(NAME soundcheck COMMAND soundcheck ${CMAKE_BINARY_DIR})

# Whether tunes can be sung and charts be played is seen in the scores; whether one hears what one taps, was measured
# when they were sung.
add_test(NAME songcheck COMMAND songcheck --heard ${used} ${songs} server/closing-time.song WORKING_DIRECTORY ${CMAKE_CURRENT_SOURCE_DIR})
