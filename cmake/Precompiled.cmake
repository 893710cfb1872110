# The standard library, read by the compiler once instead of for each file: whoever links "precompiled" has it.
# No file of ours is in it, and it is compiled in /, so every folder gets the very same. That way the compiler cache
# still finds what another folder has built. It begins with the file that the compiler reads before all others anyway.
set(standard algorithm array chrono cmath coroutine cstring filesystem functional map memory optional set span stdexcept
  string unordered_map variant vector)
list(TRANSFORM standard PREPEND "-include;")

string(TOUPPER "${CMAKE_BUILD_TYPE}" type)
separate_arguments(flags UNIX_COMMAND "${CMAKE_CXX_FLAGS} ${CMAKE_CXX_FLAGS_${type}}")
get_directory_property(options COMPILE_OPTIONS)
set(compiled ${PROJECT_BINARY_DIR}/standard.pch)
add_custom_command(OUTPUT ${compiled} WORKING_DIRECTORY / VERBATIM
  COMMAND ${CMAKE_CXX_COMPILER} -std=c++${CMAKE_CXX_STANDARD} ${flags} ${options} ${standard}
    -Xclang -fno-pch-timestamp -x c++-header /usr/include/stdc-predef.h -o ${compiled})
add_custom_target(standard-headers DEPENDS ${compiled})

add_library(precompiled INTERFACE)
target_compile_options(precompiled INTERFACE -include-pch ${compiled})
add_dependencies(precompiled standard-headers)
