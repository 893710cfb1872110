# Every drawing below assets/ becomes <name>.png and <name>.atlas.json under the same path in the content folder.
set(shared ${CMAKE_CURRENT_SOURCE_DIR}/shared)
file(GLOB shared_files CONFIGURE_DEPENDS ${shared}/*)
file(GLOB_RECURSE drawings CONFIGURE_DEPENDS RELATIVE ${CMAKE_CURRENT_SOURCE_DIR} *.svg)
file(GLOB_RECURSE rigs CONFIGURE_DEPENDS RELATIVE ${CMAKE_CURRENT_SOURCE_DIR} *.rig.json)
list(FILTER drawings EXCLUDE REGEX "^shared/")

set(atlases "")
foreach(drawing ${drawings})
  string(REGEX REPLACE "[.]svg$" "" name ${drawing})
  set(outputs ${CMAKE_BINARY_DIR}/${name}.png ${CMAKE_BINARY_DIR}/${name}.atlas.json)
  set(rig "")
  if("${name}.rig.json" IN_LIST rigs)
    set(rig ${name}.rig.json)
  endif()
  add_custom_command(OUTPUT ${outputs}
    COMMAND artc ${drawing} ${CMAKE_BINARY_DIR}/${name} ${shared}
    DEPENDS artc ${drawing} ${rig} ${shared_files}
    WORKING_DIRECTORY ${CMAKE_CURRENT_SOURCE_DIR}
    COMMENT "Drawing ${name}" VERBATIM)
  list(APPEND atlases ${outputs})
endforeach()

add_custom_target(drawings ALL DEPENDS ${atlases})

# Pictures put together from finished ones: a few that the game shows, and the galleries by which the art is judged.
# They come after all drawings, and again when one of their own has changed: artc writes down which those are.
function(hang plan picture)
  file(RELATIVE_PATH name ${CMAKE_BINARY_DIR} ${picture})
  set(used ${CMAKE_BINARY_DIR}/used/${name}.d)
  add_custom_command(OUTPUT ${picture}
    COMMAND artc gallery ${plan} ${CMAKE_BINARY_DIR} ${picture} ${used}
    DEPENDS artc ${plan} DEPFILE ${used}
    WORKING_DIRECTORY ${CMAKE_CURRENT_SOURCE_DIR}
    COMMENT "Hanging ${name}" VERBATIM)
endfunction()

file(GLOB plans CONFIGURE_DEPENDS RELATIVE ${CMAKE_CURRENT_SOURCE_DIR} gallery/*.json ui/*.plan.json ui/*/*.plan.json)
set(pictures "")
set(galleries "")
foreach(plan ${plans})
  string(REGEX REPLACE "([.]plan)?[.]json$" ".png" picture ${plan})
  hang(${plan} ${CMAKE_BINARY_DIR}/${picture})
  if(plan MATCHES "^gallery/")
    list(APPEND galleries ${CMAKE_BINARY_DIR}/${picture})
  else()
    list(APPEND pictures ${CMAKE_BINARY_DIR}/${picture})
  endif()
endforeach()

# All poses and clips of each figure.
foreach(rig ${rigs})
  string(REGEX REPLACE "[.]rig[.]json$" "" name ${rig})
  set(sheet ${CMAKE_BINARY_DIR}/gallery/poses/${name}.png)
  add_custom_command(OUTPUT ${sheet}
    COMMAND artc poses ${CMAKE_BINARY_DIR}/${name} ${sheet}
    DEPENDS artc ${CMAKE_BINARY_DIR}/${name}.atlas.json
    COMMENT "Posing ${name}" VERBATIM)
  list(APPEND galleries ${sheet})
endforeach()

# Figures as players bring them along: the pictures of a singer that they can begin with, and a texture atlas.
set(films "")
foreach(clip Idle Sing0 Sing1 Sing2 Sing3 MissNote0 MissNote1 MissNote2 MissNote3)
  set(film ${CMAKE_BINARY_DIR}/characters/wicklet/${clip}.gif)
  add_custom_command(OUTPUT ${film}
    COMMAND artc clip ${CMAKE_BINARY_DIR}/characters/wick ${clip} 0.5 ${film}
    DEPENDS artc ${CMAKE_BINARY_DIR}/characters/wick.atlas.json
    COMMENT "Filming ${clip}" VERBATIM)
  list(APPEND films ${film})
endforeach()
set(timeline ${CMAKE_BINARY_DIR}/characters/timeline/tock)
add_custom_command(OUTPUT ${timeline}/Animation.json ${timeline}/spritemap1.json ${timeline}/spritemap1.png
  COMMAND artc timeline ${CMAKE_BINARY_DIR}/characters/tock ${timeline} Idle Sing0 Sing1 Sing2 Sing3
  DEPENDS artc ${CMAKE_BINARY_DIR}/characters/tock.atlas.json
  COMMENT "Writing the timeline of tock" VERBATIM)
list(APPEND films ${timeline}/Animation.json)

add_custom_target(art-content ALL DEPENDS ${pictures} ${films})
add_custom_target(galleries ALL DEPENDS ${galleries})
add_dependencies(art-content drawings)
add_dependencies(galleries drawings)
