// Templates: object trees stored as JSON, loaded once and copied into scenes.
//
//   {"extends": "ui/popup", "name": "WinPopup", "position": [0, 120],
//    "components": [{"type": "Popup", "title": "/Frame/Title", "icon": "@icons/star", "showTime": 0.2}],
//    "children": [{"extends": "ui/button", "name": "Yes", "components": [
//      {"type": "Button", "onTap": [{"on": "/", "do": "Popup.Open", "with": 3}]}]}]}
//
// "/Frame/Title" is a path from the file's root, and the field's type picks the component there.
// "@icons/star" is an asset or another template. `extends` works on every object: children are matched by
// name, components by type; what the file names is overridden, the rest stays.
#pragma once
#include <set>

#include "object.h"
#include "room.h"

namespace engine {

// What the templates of a bundle may use. Nobody knows who made them.
struct TemplateLimits {
  std::function<std::string(const std::string& name)> find;  // what they mean by "@name"
  std::set<std::string, std::less<>> components;             // that may stand in them
  std::vector<std::string> templates;         // of the game, that they may extend and name: "stages/"
  std::set<std::string, std::less<>> barred;  // "Class.name": operations and fields that are not for them
  std::size_t parts = 20'000;        // objects and components that all of them together may still make
  Room room = Room::ForStrangers();  // for all that is written in those
  std::map<std::string, std::uint64_t> sizes{};  // of it in each template: one that extends it takes as much
};

class Templates {
 public:
  static constexpr std::size_t deepest = 50;  // of templates that need one another

  // The prototype. Each fault of a file is logged, with its line and place, and the component around it is
  // left out. A file that cannot be read throws one line that says so.
  static Object& Load(const std::string& path);
  // One that only the scene needed goes with it.
  static Object& Instantiate(const std::string& path, Object* parent = nullptr);

  // A call that something else than a template makes: a clip of this file. "/" is the object that plays it.
  // Its faults are logged once, however many objects play it.
  static Event<> ReadCall(const std::string& file, const std::string& place, const std::string& call,
                          Object& player);

  // Set by whoever knows where files lie. A missing text throws; a missing asset is logged there and gives
  // none.
  static inline std::function<std::string(const std::string& path)> readText;
  static inline std::function<std::shared_ptr<Asset>(const std::string& path, const std::type_info& type)>
      loadAsset;
  static inline std::function<TemplateLimits*(const std::string& path)> limitsOf;  // none: no limits

  // Both destroy prototypes: all from below a folder, or those that the game has let go of and no other one
  // extends or names.
  static void Forget(const std::string& folder);
  static void ForgetUnused();
  static void LetGo(const std::string& path);
  static void LetGoOfScene();
  static void Keep(const std::string& path);  // whatever happens, with all that it names

 private:
  friend class TemplateBuilder;
  static const Object& LoadToExtend(const std::string& path);
};

}  // namespace engine
