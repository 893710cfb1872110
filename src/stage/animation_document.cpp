/*
 * Reads an animation and its sprite map from JSON into the plain structs of this namespace.
 * ReadDocument finds out which style of keys is used, and a Reader set to that style descends from
 * timelines through layers and frames to elements. Frames have to be read in order, because PlayOn
 * carries the start of a clip over from the frame before. Elements hold just the name of their
 * sprite or timeline; nothing is looked up here. BlendColor and Layer::At work on the finished
 * structs.
 */
#include "stage/animation_document.h"

#include <algorithm>
#include <cmath>

#include "engine/objects/json_tree.h"

namespace quorvel::Animate {

namespace {

// Carries the style of keys, decided once per document, so that the methods below need not ask for
// it again.
struct Reader {
  // Most things have two names.
  const JsonValue& Get(const JsonValue& in, const char* longKey, const char* shortKey) const {
    return in[isShort ? shortKey : longKey];
  }
  bool isShort = false;

  TimeLine ReadTimeLine(const JsonValue& json) const;
  Layer ReadLayer(const JsonValue& json) const;
  Frame ReadFrame(const JsonValue& json) const;
  Element ReadElement(const JsonValue& json) const;
  Element ReadInstance(const JsonValue& json) const;
  std::optional<Element::Kind> ReadKind(const JsonValue& json) const;
  Placement ReadPlace(const JsonValue& json) const;
  FrameColorEffect ReadColor(const JsonValue& json) const;
};

// A value that is not finite takes the fallback too, so that no NaN or infinity spreads through
// places and colours.
float Number(const JsonValue& json, float otherwise = 0) {
  const auto number = float(json.Number(otherwise));
  return std::isfinite(number) ? number : otherwise;
}

// The limits keep index + duration at 2,000,000 or less, far from an overflow of int, and rule out
// negative frames.
int Count(const JsonValue& json) { return std::clamp(json.Int(), 0, 1'000'000); }

Vec2 Flat(const JsonValue& json, float otherwise = 0) {
  return {Number(json["x"], otherwise), Number(json["y"], otherwise)};
}

// ==== places ====

Placement FromMatrix(const JsonValue& json) {
  constexpr const char* names[] = {"m00", "m01", "m10", "m11", "m30", "m31"};
  // A list holds a whole 4x4 matrix. Places 0, 1, 4 and 5 turn and scale within the plane, 12 and
  // 13 move. A missing part becomes 0, also on the diagonal.
  constexpr std::size_t places[] = {0, 1, 4, 5, 12, 13};  // where they stand in a row of 16
  float parts[6];
  for (int part = 0; part < 6; ++part)
    parts[part] = Number(json.IsList() ? json[places[part]] : json[names[part]]);
  return {parts[0], parts[1], parts[2], parts[3], parts[4], parts[5]};
}

Placement FromParts(const JsonValue& json) {
  const float turn = Degrees(Number(json["Rotation"]["z"]));
  // Scaling falls back to 1, since 0 would shrink the element to nothing.
  return Placement::Of(Vec3(Flat(json["Position"])), turn, Flat(json["Scaling"], 1));
}

// The matrix goes before the decomposed parts if both are there.
Placement Reader::ReadPlace(const JsonValue& json) const {
  const JsonValue& matrix = Get(json, "Matrix3D", "M3D");
  if (!matrix.IsNone()) return FromMatrix(matrix);
  return json["DecomposedMatrix"].IsNone() ? Placement() : FromParts(json["DecomposedMatrix"]);
}

// ==== colours ====

Color HexColor(const std::string& text) { return Color::FromText(text).value_or(Color(0, 0, 0)); }

// Brings each mode into the one form of multiplier and offset. An unknown or missing mode gives
// the default effect, which changes nothing.
FrameColorEffect Reader::ReadColor(const JsonValue& json) const {
  const std::string mode = Get(json, "mode", "M").Text();
  // A missing number reads as 0, so a missing multiplier takes its channel away.
  auto number = [&](const char* longKey, const char* shortKey) {
    return Number(Get(json, longKey, shortKey));
  };
  if (mode == "Alpha" || mode == "CA") return {{1, 1, 1, number("alphaMultiplier", "AM")}, {0, 0, 0, 0}};
  // Offsets are divided by 255 to fit channels that run from 0 to 1: 51 becomes 0.2.
  if (mode == "Advanced" || mode == "AD")
    return {{number("RedMultiplier", "RM"), number("greenMultiplier", "GM"), number("blueMultiplier", "BM"),
             number("alphaMultiplier", "AM")},
            {number("redOffset", "RO") / 255, number("greenOffset", "GO") / 255,
             number("blueOffset", "BO") / 255, number("AlphaOffset", "AO") / 255}};
  if (mode == "Tint" || mode == "T") {
    // Mixes towards the tint: a strength of 0.25 keeps 0.75 of each colour channel and adds a
    // quarter of the tint's. Alpha stays as it is.
    const float strength = number("tintMultiplier", "TM"), rest = 1 - strength;
    const Color to = HexColor(Get(json, "tintColor", "TC").Text());
    return {{rest, rest, rest, 1}, {to.r * strength, to.g * strength, to.b * strength, 0}};
  }
  if (mode == "Brightness" || mode == "CBRT") {
    // Positive light mixes towards white, negative towards black. 0.4 gives c * 0.6 + 0.4, so
    // white stays 1 and black becomes 0.4; -0.4 gives c * 0.6 alone.
    const float light = number("brightness", "BRT"), rest = 1 - std::abs(light), more = std::max(light, 0.f);
    return {{rest, rest, rest, 1}, {more, more, more, 0}};
  }
  return {};
}

// ==== what stands in a frame ====

// None: it is of no animation. The frames of a button are its states.
std::optional<Element::Kind> Reader::ReadKind(const JsonValue& json) const {
  const std::string type = Get(json, "symbolType", "ST").Text(), loop = Get(json, "loop", "LP").Text();
  if (type == "movieclip" || type == "MC") return Element::movieClip;
  if (type != "graphic" && type != "G") return {};
  if (loop == "loop" || loop == "LP") return Element::loop;
  if (loop == "playonce" || loop == "PO") return Element::playOnce;
  if (loop == "singleframe" || loop == "SF") return Element::singleFrame;
  return {};
}

Element Reader::ReadInstance(const JsonValue& json) const {
  Element element;
  const JsonValue& bitmap = Get(json, "bitmap", "BM");
  element.name = Get(bitmap, "name", "N").Text();
  element.position = Flat(Get(bitmap, "Position", "POS"));
  // A bitmap's name wins, and the element stays a sprite. With neither a bitmap nor a known kind
  // the name stays empty, so nothing is shown for it.
  if (const auto kind = ReadKind(json); kind && element.name.empty()) {
    element.kind = *kind;
    element.name = Get(json, "SYMBOL_name", "SN").Text();
  }
  // Joins both names, so that clips of one symbol differ by their instance names, and a clip
  // without one can still be found by its symbol.
  element.instance = element.name + "/" + Get(json, "Instance_Name", "IN").Text();
  element.firstFrame = std::max(Count(Get(json, "firstFrame", "FF")) - 1, 0);
  element.place = ReadPlace(json);
  element.color = ReadColor(json["color"]);
  return element;
}

Element Reader::ReadElement(const JsonValue& json) const {
  const JsonValue& sprite = Get(json, "ATLAS_SPRITE_instance", "ASI");
  if (sprite.IsNone()) return ReadInstance(Get(json, "SYMBOL_Instance", "SI"));
  Element element;
  element.name = Get(sprite, "name", "N").Text();
  element.position = Flat(Get(sprite, "Position", "POS"));
  return element;
}

Frame Reader::ReadFrame(const JsonValue& json) const {
  Frame frame{
      Get(json, "name", "N").Text(), Count(Get(json, "index", "I")), Count(Get(json, "duration", "DU")), {}};
  for (auto& element : Get(json, "elements", "E").Items()) frame.elements.push_back(ReadElement(element));
  return frame;
}

// ==== timelines ====

// A clip that stands in neighbouring frames plays on.
void PlayOn(Frame& frame, const Frame* before) {
  // The start is handed on from frame to frame: a clip in frames that begin at 0, 5 and 9 keeps 0
  // in all three. If it is missing from the one at 5, it starts anew at 9.
  for (auto& element : frame.elements) {
    element.begun = frame.index;
    if (!before || element.kind != Element::movieClip) continue;
    const auto former = std::ranges::find(before->elements, element.instance, &Element::instance);
    if (former != before->elements.end()) element.begun = former->begun;
  }
}

Layer Reader::ReadLayer(const JsonValue& json) const {
  Layer layer;
  layer.name = Get(json, "Layer_name", "LN").Text();
  layer.clippedBy = json["Clipped_by"].Text();
  const std::string type = Get(json, "Layer_type", "LT").Text();
  layer.isMask = type == "Clipper" || type == "Clp";
  for (auto& each : Get(json, "Frames", "FR").Items()) {
    Frame frame = ReadFrame(each);
    // Runs before the new frame is appended, while back() is still the one before it, whose own
    // starts are already settled.
    PlayOn(frame, layer.frames.empty() ? nullptr : &layer.frames.back());
    layer.frames.push_back(std::move(frame));
  }
  return layer;
}

TimeLine Reader::ReadTimeLine(const JsonValue& json) const {
  TimeLine timeline;
  for (auto& each : Get(json, "LAYERS", "L").Items()) {
    const Layer& layer = timeline.layers.emplace_back(ReadLayer(each));
    // The timeline ends where its longest layer does: frames at 0 lasting 10 and at 8 lasting 4
    // give 12.
    for (auto& frame : layer.frames)
      timeline.duration = std::max(timeline.duration, frame.index + frame.duration);
  }
  return timeline;
}

}  // namespace

// The parent acts on what the child has made, so the child's offset is scaled as well. c * 0.5 +
// 0.2 inside c * 0.5 + 0.1 gives c * 0.25 + 0.2. Swapping the arguments changes the result.
FrameColorEffect BlendColor(const FrameColorEffect& own, const FrameColorEffect& parent) {
  const Color moved = parent.multiplier * own.offset, &more = parent.offset;
  return {parent.multiplier * own.multiplier,
          {moved.r + more.r, moved.g + more.g, moved.b + more.b, moved.a + more.a}};
}

// The end is exclusive: index 4 with duration 3 covers 4, 5 and 6, and a duration of 0 covers
// nothing. The pointer leads into frames and is valid only while that list is unchanged.
const Frame* Layer::At(int frame) const {
  const auto found = std::ranges::find_if(
      frames, [&](auto& each) { return each.index <= frame && frame < each.index + each.duration; });
  return found == frames.end() ? nullptr : &*found;
}

Document ReadDocument(std::string_view json) {
  // The JsonValue references below lead into this tree, so it has to stay alive until the document
  // is filled.
  const JsonTree tree = ReadJsonTree(json);
  // One long key decides for the whole document: if it is missing, all lookups use the short
  // names.
  const Reader reader{tree.root["ANIMATION"]["TIMELINE"].IsNone()};
  const JsonValue& animation = reader.Get(tree.root, "ANIMATION", "AN");
  const JsonValue& timeline = reader.Get(animation, "TIMELINE", "TL");
  Document document;
  document.main = reader.ReadTimeLine(timeline);
  document.framerate = Number(reader.Get(reader.Get(tree.root, "metadata", "MD"), "framerate", "FRT"));
  const JsonValue& stage = reader.Get(animation, "StageInstance", "STI");
  // Combines the place of the stage instance with the timeline's own. Places cannot be swapped
  // freely in a product, so the order matters.
  document.place = reader.ReadPlace(reader.Get(stage, "SYMBOL_Instance", "SI")) * reader.ReadPlace(timeline);
  // If a symbol's name occurs twice, the later timeline replaces the earlier one.
  for (auto& symbol : reader.Get(reader.Get(tree.root, "SYMBOL_DICTIONARY", "SD"), "Symbols", "S").Items())
    document.symbols[reader.Get(symbol, "SYMBOL_name", "SN").Text()] =
        reader.ReadTimeLine(reader.Get(symbol, "TIMELINE", "TL"));
  return document;
}

// The sprite map is read with one set of keys, so no Reader is needed.
std::vector<AtlasSprite> ReadSpriteMap(std::string_view json) {
  std::vector<AtlasSprite> sprites;
  const JsonTree tree = ReadJsonTree(json);
  for (auto& each : tree.root["ATLAS"]["SPRITES"].Items()) {
    const JsonValue& sprite = each["SPRITE"];
    const Rect area{Number(sprite["x"]), Number(sprite["y"]), Number(sprite["w"]), Number(sprite["h"])};
    sprites.push_back({sprite["name"].Text(), area, sprite["rotated"].Bool()});
  }
  return sprites;
}

}  // namespace quorvel::Animate
