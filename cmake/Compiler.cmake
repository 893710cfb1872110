# Before project(), for the game and its content: a compiler that is known to build them, with the linker that comes
# with it, since the usual one takes several times as long. Debian 12 has both, but its library suits only the first.
# Packagers may name another clang, and another launcher or none: -DCMAKE_CXX_COMPILER_LAUNCHER=
find_program(CMAKE_CXX_COMPILER NAMES clang++-16 clang++-19 REQUIRED)
string(REGEX REPLACE ".*clang[+][+]" lld linker ${CMAKE_CXX_COMPILER})
add_link_options(-fuse-ld=${linker})
if(NOT DEFINED CMAKE_CXX_COMPILER_LAUNCHER)
  set(CMAKE_CXX_COMPILER_LAUNCHER ccache)
endif()

option(QUORVEL_STRICT "Warnings are errors" ON)  # but not for players, whose libraries may be newer
add_compile_options(-Wall -Wextra)
if(linker STREQUAL lld-19)  # it wants {.port = 80} to name all other fields, too
  add_compile_options(-Wno-missing-designated-field-initializers)
endif()
if(QUORVEL_STRICT)
  add_compile_options(-Werror)
endif()
