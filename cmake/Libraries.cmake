# The libraries under the engine. Only the engine folder that needs one includes its headers.
find_package(PkgConfig REQUIRED)
pkg_check_modules(ENGINE_LIBRARIES REQUIRED IMPORTED_TARGET
  sdl2 glesv2 freetype2
  libavformat libavcodec libavutil libswscale libswresample
  libcurl sqlite3)
find_package(fmt REQUIRED)
find_package(nlohmann_json REQUIRED)
find_package(Threads REQUIRED)
