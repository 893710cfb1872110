// Sounds as assets: "@Audio/menuTheme" in a template, and Assets::Load<Clip>("Audio/menuTheme").
#pragma once
#include <string>

#include "engine/objects/routine.h"

namespace engine {

// Decodes all sounds that a template names, beside the game. Building a stage with its song would hold up the
// frame for a second otherwise:
//
//   co_await DecodeSoundsOf("maps/tilt");
//   Ref<Object> stage = Templates::Load("maps/tilt");
Routine DecodeSoundsOf(std::string templatePath);

}  // namespace engine
