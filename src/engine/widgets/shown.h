// What a player can see of widgets, texts and colliders right now: the eyes of scripts and tests, and of keys
// that lead from button to button.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/objects/object.h"

namespace engine {

struct Shown {
  Ref<Object> object;
  Vec2 at;           // the middle of what shows of it, on the reported screen: where a finger would tap it
  std::string text;  // without colour tags
  std::vector<Shown> children;
};
std::vector<Shown> ShownNow();  // what is drawn later stands later

// The one that a person would mean by its name ("PlayButton") or else by its text ("Play"). Of several it is
// the one that can be touched.
std::optional<Shown> FindShown(const std::string& nameOrText);
bool IsTextShown(const std::string& part);

// Those in front, for whoever has looked for something else in vain: "Skip", "Foghorn Fenella"
std::string TextsInFront();

// {"name": "Volume", "at": [540, 1560], "slider": "0.58", "children": [{"name": "Handle", "at": [610,
// 1560]}]} Texts stand under "text", switches under "on".
std::string DescribeShown();

}  // namespace engine
