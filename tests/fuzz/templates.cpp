// Reads any text as a template and as a record. Nothing may crash, hang or stay behind, and what was read as
// a record must come back from its own text.
#include <cstdlib>

#include "engine/objects/json.h"
#include "engine/objects/log.h"
#include "engine/objects/template.h"
#include "engine/objects/world.h"

using namespace engine;

namespace {

// The types from here to Garden exist to give a text many kinds of field to fill: numbers, enums,
// references, lists, maps, shared records and events. FIELDS names what is read and written, with
// the base type before the fields.
ENUM(Taste, sweet, sour)

struct Fruit : Record {
  virtual ~Fruit() = default;
  Taste taste = Taste::sweet;
  Ref<Object> tree;
  FIELDS(Fruit, Record, taste, tree)
};
// A berry is a fruit that holds further fruits, so a text can nest records behind shared pointers
// and choose the type of each. Basket nests as well, but by value.
struct Berry : Fruit {
  std::vector<std::shared_ptr<Fruit>> others;
  FIELDS(Berry, Fruit, others)
};
REGISTER(Fruit)
REGISTER(Berry)

struct Basket : Record {
  bool full = false;
  int count = 0;
  std::int64_t serial = 0;
  float weight = 0;
  double price = 0;
  std::string label;
  Taste taste = Taste::sweet;
  Vec2 size;
  Color color;
  std::vector<Basket> baskets;
  std::map<std::string, std::vector<int>> prices;
  std::shared_ptr<Fruit> fruit;
  FIELDS(Basket, Record, full, count, serial, weight, price, label, taste, size, color, baskets, prices,
         fruit)
};

// Components that point at each other singly, in lists and in maps, and whose registered methods
// change the owner, its links or its count.
class Garden : public Component {
 public:
  void Plant(int trees) { planted += trees; }
  void Name(const std::string& name) { Owner().name = name; }
  void Visit(Ref<Garden> other) { neighbour = other; }
  // Raises the event from within a method, so a text that wires `watered` to this method builds a
  // loop.
  void Water() { watered(planted); }

  Basket basket;
  Ref<Garden> neighbour;
  std::vector<Ref<Object>> beds;
  std::map<std::string, Ref<Garden>> gardens;
  Event<int> watered;
  int planted = 0;
  FIELDS(Garden, Component, basket, neighbour, beds, gardens, watered, planted)
};
REGISTER(Garden, Plant, Name, Visit, Water)

std::string ReadText(const std::string& path, const std::string& input) {
  // A template that names "input" refers to itself, which tries endless extending. "base" is a
  // well-formed one to build on, and other paths throw as a missing file would.
  if (path == "input") return input;
  if (path == "base")
    return R"({"components": [{"type": "Garden", "neighbour": "/Bed"}],
               "children": [{"name": "Bed", "components": [{"type": "Garden"}]}]})";
  throw std::runtime_error("no such file");
}

// Instantiates the input, raises its event by hand so that wired listeners run, and gives it one
// frame. Both hooks are static and the first holds `input` by reference, so they are set anew in
// each call.
void ReadAsTemplate(const std::string& input) {
  World world;
  Templates::readText = [&](const std::string& path) { return ReadText(path, input); };
  // No asset is ever found, so the run needs no files and the parts must do with empty ones.
  Templates::loadAsset = [](const std::string&, const std::type_info&) { return nullptr; };
  try {
    Object& made = Templates::Instantiate("input");
    if (auto garden = made.Get<Garden>()) garden->watered(1);
    world.Frame(0.02f);
  } catch (const std::exception&) {}
}

// The first reading may fail and is then dropped. The second stands outside the try, so what
// ToJson wrote must be readable, and it must give the same text again; a number rounded by the
// first reading may not drift in the second.
void ReadAsRecord(const std::string& input) {
  std::optional<Basket> basket;
  try {
    basket = FromJson<Basket>(input);
  } catch (const std::exception&) {}
  if (!basket) return;
  std::string text = ToJson(*basket);
  if (ToJson(*FromJson<Basket>(text)) != text) std::abort();
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  std::string input(reinterpret_cast<const char*>(data), size);
  LogCapture quiet;
  ReadAsTemplate(input);
  ReadAsRecord(input);
  return 0;
}
