// Languages that somebody adds: a file for each, named by its code, with all that the game says in it.
//
//   languages/nl.json: {"name": "Nederlands", "texts": {"Play": "Spelen", "1,234.5": "1.234,5"}}
//
// What it leaves out stays English.
#pragma once
#include <map>
#include <string>

#include "core/quorvel.h"
#include "engine/objects/reflect.h"

namespace quorvel {

struct Language : Record {
  std::string name;                          // as its speakers call it
  std::map<std::string, std::string> texts;  // by the English one
  FIELDS(Language, Record, name, texts)
};

using Languages = std::map<std::string, Language>;  // by code

// From then on players can choose them, behind those of the game.
Languages AddLanguages();

}  // namespace quorvel
