// What is said in a dialogue, as its text resource tells it. Either JSON,
//
//   {"dialogue": [{"portrait": "pip", "expression": "laugh", "text": "Sing with me!", "boxState": "normal",
//   "sound": "pip"}]}
//
// or a line for each thing said, ":pip:Sing with me!", all of them with an expression or none:
//
//   :pip:laugh:Sing with me!
#pragma once
#include <string>
#include <vector>

#include "core/quorvel.h"
#include "engine/objects/reflect.h"

namespace quorvel {

struct DialogueLine : Record {
  std::string portrait, expression, text, boxState, sound;

  FIELDS(DialogueLine, Record, portrait, expression, text, boxState, sound)
};

std::vector<DialogueLine> ReadDialogue(const std::string& text);

}  // namespace quorvel
