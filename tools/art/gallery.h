// Pictures to judge the art by, put together from parts as the game would do it.
#pragma once
#include <string>

namespace art {

// Every pose of a figure, and below them every clip as a strip of film.
void WritePoseSheet(const std::string& atlas, const std::string& picture);

// A picture that a plan describes: {"size": [1500, 620], "items": [...]}, with items as `Page` hangs them.
// `content` is the folder of the finished atlases. Which of them the picture shows is written to `used`, as
// compilers tell ninja of headers.
void WriteGallery(const std::string& plan, const std::string& content, const std::string& picture,
                  const std::string& used);

}  // namespace art
