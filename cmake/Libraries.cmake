# The libraries under the engine. Only the engine folder that needs one includes its headers.
find_package(PkgConfig REQUIRED)
pkg_check_modules(FFMPEG REQUIRED IMPORTED_TARGET libavformat libavcodec libavutil libswscale libswresample)
pkg_check_modules(ENGINE_LIBRARIES REQUIRED IMPORTED_TARGET sdl2 glesv2 freetype2 libpng vorbisfile ogg sqlite3)
if(LINUX)  # the game opens FFmpeg itself, when it first needs it: calls are bound late (engine/media/ffmpeg.h)
  target_link_options(PkgConfig::ENGINE_LIBRARIES INTERFACE LINKER:-z,lazy)
else()
  target_link_libraries(PkgConfig::ENGINE_LIBRARIES INTERFACE PkgConfig::FFMPEG)
endif()
find_package(CURL REQUIRED)  # by pkg-config, its flags change place from the second time on, and all is built anew
target_link_libraries(PkgConfig::ENGINE_LIBRARIES INTERFACE CURL::libcurl)
find_package(fmt REQUIRED)
find_package(nlohmann_json REQUIRED)
find_package(Threads REQUIRED)
