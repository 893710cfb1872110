// Reads <name>.atlas.json into a Rig. There y points down, turns run clockwise and rectangles count pixels of
// the texture; all of that is turned over here, and nowhere else.
#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "engine/assets/prepare.h"
#include "engine/draw/atlas.h"
#include "engine/motion/rig.h"
#include "engine/objects/json_reader.h"

namespace engine {

namespace {

class RigFile {
 public:
  explicit RigFile(const std::string& path)
      : file_(ParseJson(Assets::Read(path + ".atlas.json"), JsonLimits::drawn)) {
    rig_->drawing = path;
  }

  std::shared_ptr<Rig> Read() {
    scale_ = file_.value("scale", 1.f);
    Vec2 size = Pair(file_.at("size"));
    foot_ = file_.contains("foot") ? Pair(file_["foot"]) : Vec2(size.x / 2, size.y);
    rig_->area = {-foot_.x, foot_.y - size.y, size.x, size.y};
    ReadBones();
    ReadLayers();
    ReadPoses();
    FindLamps();
    ReadClips();
    ReadBlink();
    return std::move(rig_);
  }

 private:
  static Vec2 Pair(const Node& node) { return {node.at(0).get<float>(), node.at(1).get<float>()}; }
  Vec2 Upwards(Vec2 point) const { return {point.x - foot_.x, foot_.y - point.y}; }

  // Most parts are one piece; of large ones the atlas keeps only where there is something to see.
  static std::vector<const Node*> PiecesOf(const Node& part) {
    if (!part.contains("pieces")) return {&part};
    std::vector<const Node*> pieces;
    for (const Node& piece : part["pieces"]) pieces.push_back(&piece);
    return pieces;
  }
  static Rect RectOf(const Node& piece) {
    const Node& rect = piece.at("rect");
    return {rect.at(0).get<float>(), rect.at(1).get<float>(), rect.at(2).get<float>(),
            rect.at(3).get<float>()};
  }
  // The place of a piece in the drawing.
  Rect AreaOf(const Node& piece) const {
    Rect rect = RectOf(piece);
    Vec2 size = Vec2(rect.width, rect.height) * (1 / (scale_ * piece.value("scale", 1.f)));
    Vec2 offset = Pair(piece.at("offset")) * (1 / scale_);
    Vec2 lowerLeft = Upwards({offset.x, offset.y + size.y});
    return {lowerLeft.x, lowerLeft.y, size.x, size.y};
  }
  Vec2 MiddleOf(const Node& part) const {
    Rect area;
    for (const Node* piece : PiecesOf(part)) area = Around(area, AreaOf(*piece));
    return area.Center();
  }
  static Rect Around(const Rect& one, const Rect& other) {
    if (one.width == 0) return other;
    Vec2 low(std::min(one.x, other.x), std::min(one.y, other.y));
    Vec2 high(std::max(one.Right(), other.Right()), std::max(one.Top(), other.Top()));
    return {low.x, low.y, high.x - low.x, high.y - low.y};
  }

  static bool IsContour(const std::string& name) { return name.ends_with(".ink"); }
  static bool IsDrawn(const Node& part) { return part.value("parent", "") != "none"; }

  int FindBone(std::string_view name) const {
    auto found = std::ranges::find(rig_->bones, name, &Rig::Bone::name);
    return found == rig_->bones.end() ? -1 : int(found - rig_->bones.begin());
  }
  int Bone(const std::string& name) const {
    if (int bone = FindBone(name); bone >= 0) return bone;
    throw std::runtime_error("there is no part " + name);
  }

  // What poses call the figure itself, which is no part that somebody has drawn.
  static constexpr const char* whole = "figure";
  bool MovesAsAWhole() const {
    if (!file_.contains("poses")) return false;
    for (const Node& pose : file_["poses"])
      if (pose.contains(whole)) return true;
    return false;
  }

  // Parents first, whatever the order of drawing.
  void ReadBones() {
    constexpr std::size_t most = 1000;  // a figure has forty, and each pose places all of them
    for (const char* list : {"parts", "poses"})
      if (file_.contains(list) && file_[list].size() > most)
        throw std::runtime_error(std::string("it has more ") + list + " than anyone would draw");
    if (MovesAsAWhole()) rig_->bones.emplace_back().name = whole;  // its pivot is the foot
    for (const Node& part : file_.at("parts"))
      if (IsDrawn(part) && !IsContour(part.at("name"))) AddBone(part, 0);
  }
  int AddBone(const Node& part, std::size_t depth) {
    auto name = part.at("name").get<std::string>();
    if (int known = FindBone(name); known >= 0) return known;
    constexpr std::size_t deepest = 50;
    if (depth > deepest) throw std::runtime_error(name + " hangs on itself, or on too many others");

    Rig::Bone bone;
    bone.name = name;
    auto parent = std::ranges::find_if(
        file_["parts"], [&](const Node& other) { return other.at("name") == part.value("parent", ""); });
    bone.parent = parent != file_["parts"].end() ? AddBone(*parent, depth + 1) : FindBone(whole);

    bone.tip = MiddleOf(part);
    bone.pivot = part.contains("pivot") ? Upwards(Pair(part["pivot"])) : bone.tip;
    bone.depth = part.value("depth", bone.parent < 0 ? 1.f : rig_->bones[bone.parent].depth);
    if (part.contains("swing")) {
      bone.stiffness = part["swing"].at(0).get<float>();
      bone.damping = part["swing"].at(1).get<float>();
    }
    int index = int(rig_->bones.size());
    if (part.contains("slot")) bone.slot = Slot(part["slot"]);
    rig_->bones.push_back(std::move(bone));
    return index;
  }
  int Slot(const std::string& name) {
    auto found = std::ranges::find(slots_, name);
    if (found == slots_.end()) found = slots_.insert(found, name);
    return int(found - slots_.begin());
  }

  // The contours come first, so that together they show as one line around the whole figure.
  void ReadLayers() {
    const Node& parts = file_["parts"];
    for (bool contours : {true, false})
      for (const Node& part : parts) {
        auto name = part["name"].get<std::string>();
        if (IsDrawn(part) && IsContour(name) == contours) AddLayers(part, name);
      }
    rig_->slots.assign(slots_.size(), -1);
    for (const Node& part : parts) {  // the first of each slot in the file's order is its rest
      int bone = FindBone(part["name"].get<std::string>());
      if (bone < 0 || rig_->bones[bone].slot < 0) continue;
      int& shown = rig_->slots[rig_->bones[bone].slot];
      if (shown < 0) shown = bone;
    }
  }
  void AddLayers(const Node& part, const std::string& name) {
    Rig::Layer layer{Bone(IsContour(name) ? name.substr(0, name.size() - 4) : name),
                     part.value("glow", false)};
    for (const Node* piece : PiecesOf(part)) layer.tiles.push_back({AreaOf(*piece), RectOf(*piece)});
    AddLayer(layer);
    if (!part.contains("mirror")) return;
    const Vec2 edges = Pair(part["mirror"]);
    for (float edge : {edges.x - foot_.x, edges.y - foot_.x}) AddReflection(layer, edge);
  }
  static Rect Mirrored(Rect area, float edge) {
    area.x = 2 * edge - area.Right();
    return area;
  }
  // Scenery goes on at its sides, as far as a wide screen sees around an upright song.
  void AddReflection(Rig::Layer layer, float edge) {
    const float seen = rig_->area.width * 0.8f;
    layer.mirror = edge;
    std::erase_if(layer.tiles, [&](const Tile& tile) {
      const Rect area = Mirrored(tile.area, edge);
      return area.Right() < rig_->area.x - seen || area.x > rig_->area.Right() + seen;
    });
    if (!layer.tiles.empty()) AddLayer(std::move(layer));
  }
  void AddLayer(Rig::Layer layer) {
    for (auto& tile : layer.tiles) layer.area = Around(layer.area, tile.area);
    if (!layer.glow)
      rig_->body = Around(rig_->body, layer.mirror ? Mirrored(layer.area, *layer.mirror) : layer.area);
    rig_->layers.push_back(std::move(layer));
  }

  void ReadPoses() {
    AddPose("rest", Node::object());
    if (!file_.contains("poses")) return;
    for (auto& [name, pose] : file_["poses"].items()) AddPose(name, pose);
  }
  void AddPose(const std::string& name, const Node& node) {
    Rig::Pose pose;
    for (auto& [part, value] : node.items()) {
      if (value.is_string()) {
        int bone = Bone(value.get<std::string>());
        if (rig_->bones[bone].slot < 0) throw std::runtime_error(name + ": " + value.dump() + " has no slot");
        pose.picks.push_back({rig_->bones[bone].slot, bone});
      } else {
        pose.moves.push_back({Bone(part),
                              {-value.value("r", 0.f), value.value("x", 0.f), -value.value("y", 0.f),
                               value.value("sx", 1.f), value.value("sy", 1.f), value.value("a", 1.f)}});
      }
    }
    pose.moves.shrink_to_fit();
    auto [at, isNew] = rig_->poseNames.emplace(name, int(rig_->poses.size()));
    if (isNew)
      rig_->poses.push_back(std::move(pose));
    else
      rig_->poses[at->second] = std::move(pose);
  }

  // What the poses "unlit1", "unlit2" and so on put out. A drawing without them knows no night.
  void FindLamps() {
    const std::string_view unlit = "unlit";
    std::vector<bool> lamps(rig_->bones.size());
    bool hasLamps = false;
    for (auto& [name, pose] : rig_->poseNames)
      for (auto& [bone, joint] : rig_->poses[std::size_t(pose)].moves)
        if (name.starts_with(unlit) && joint.opacity < 1) hasLamps = lamps[std::size_t(bone)] = true;
    for (auto& layer : rig_->layers)
      layer.shines = hasLamps && (layer.glow || lamps[std::size_t(layer.bone)]);
  }

  void ReadClips() {
    if (file_.contains("clips"))
      for (auto& [name, clip] : file_["clips"].items()) rig_->clips.push_back(ReadClip(name, clip));
    if (file_.contains("always"))
      for (const Node& name : file_["always"]) {
        auto clip = std::ranges::find(rig_->clips, name.get<std::string>(), &Rig::Clip::name);
        if (clip == rig_->clips.end()) throw std::runtime_error("there is no clip " + name.dump());
        rig_->always.push_back(&*clip);
      }
  }
  Rig::Clip ReadClip(const std::string& name, const Node& node) const {
    Rig::Clip clip;
    clip.name = name;
    clip.length = node.at("length").get<float>();
    clip.loop = node.value("loop", false);
    clip.next = node.value("next", "");
    clip.speedBy = node.value("speedBy", name + "Speed");
    clip.rig = rig_.get();
    for (const Node& key : node.at("keys")) {
      auto pose = rig_->poseNames.find(key.at(1).get<std::string>());
      if (pose == rig_->poseNames.end())
        throw std::runtime_error(name + ": there is no pose " + key[1].dump());
      Ease ease = key.size() > 2 ? EaseNamed(key[2].get<std::string>()) : Ease::linear;
      clip.keys.push_back({key.at(0).get<float>(), pose->second, ease});
    }
    if (clip.keys.empty() || !std::ranges::is_sorted(clip.keys, {}, &Rig::Clip::Key::time))
      throw std::runtime_error(name + ": its keys must follow each other in time");
    if (node.contains("events"))
      for (const Node& event : node["events"])
        clip.events.push_back({event.at(0).get<float>(), event.at(1).get<std::string>()});
    std::ranges::stable_sort(clip.events, {}, &AnimationClip::Event::time);
    return clip;
  }

  void ReadBlink() {
    if (!file_.contains("blink")) return;
    const Node& blink = file_["blink"];
    int with = Bone(blink.at("with").get<std::string>());
    rig_->blink = {rig_->bones[with].slot, with, 2, 5, blink.value("for", 0.12f)};
    if (!blink.contains("every")) return;
    rig_->blink.shortest = blink["every"].at(0).get<float>();
    rig_->blink.longest = blink["every"].at(1).get<float>();
  }

  Node file_;
  std::shared_ptr<Rig> rig_ = std::make_shared<Rig>();
  std::vector<std::string> slots_;
  Vec2 foot_;
  float scale_ = 1;
};

// Other drawings are rarely more than pictures.
std::string FindFigure(const std::string& name) {
  const std::string file = name + ".atlas.json";
  return Assets::Has(file) && Assets::Open(file).bytes.find("\"clips\"") != std::string_view::npos ? name
                                                                                                   : "";
}

// Until then its layers tell pixels.
bool JoinWithPicture(Asset& asset, HeavyAsset::Moment) {
  Rig& rig = static_cast<Rig&>(asset);
  if (rig.texture) return true;
  const AtlasPtr atlas = Assets::Load<Atlas>(rig.drawing);
  if (!atlas) throw std::runtime_error("its picture cannot be used");
  for (auto& layer : rig.layers)
    for (auto& tile : layer.tiles) tile.uv = atlas->On(tile.uv);
  rig.texture = atlas->texture;
  return true;
}

const HeavyAsset rigs(
    typeid(Rig), [](const std::string& path) { return RigFile(path).Read(); }, FindFigure, JoinWithPicture);

}  // namespace

}  // namespace engine
