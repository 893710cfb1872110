// How a singer looks and where it stands.
#include <algorithm>

#include "core/data/data_asset.h"
#include "core/read_number.h"
#include "core/texts/text_utils.h"
#include "core/values/game_config.h"
#include "engine/draw/sprite.h"
#include "engine/motion/tween.h"
#include "engine/objects/read_text.h"
#include "stage/character.h"

namespace quorvel {

static const DataFiles<JOVColor> colors("maps/ColorSubCharacter");

// ---- its parts ----

void Character::Created() {
  // First of all, as the colour and materials below go to the parts found here.
  LoadSpriteRenderer();
  PrepareCharacterIcon();
  // Icons are prepared even for a singer without anything to draw.
  if (!spriteRenderer) return;
  if (color) SetColor(color);
  // SetMaterial tells by this one whether somebody else has changed the look since.
  normalMaterial_ = spriteRenderer->material;
  if (!materialMiss_) SetMissMaterial(Material::Make("shaders/miss"));
  if (GameConfig.IS_SHOW_CHARACTER < 1) spriteRenderer->SetOn(false);
}

void Character::LoadSpriteRenderer() {
  spriteRenderers = Owner().AllInChildren<Tinted>(true);
  // The first part speaks for all when alpha, material or area are read; colours, materials and
  // orders are written to every part.
  spriteRenderer = spriteRenderers.empty() ? nullptr : spriteRenderers.front();
}

PicturePtr Character::GetSprite() {
  // May be asked before Created has run, so the parts are looked up on demand.
  if (!spriteRenderer) LoadSpriteRenderer();
  const auto sprite = spriteRenderer ? spriteRenderer->Owner().Get<Sprite>() : nullptr;
  return sprite ? sprite->picture : nullptr;
}

void Character::ResetSpritePosition() {
  // If the picture is on the singer's own object, setting its position back would move the singer
  // itself.
  if (spriteRenderer && &spriteRenderer->Owner() != &Owner()) spriteRenderer->Owner().position = {};
}

// Goes by the fields registered for Character: one that is missing there is not copied, and
// neither are those a derived class adds.
void Character::TakeAfter(const Character& other) {
  // What refers to parts of the other one stays with that.
  for (auto& field : ClassOf<Character>().Fields())
    if (!field.refers) field.type->copy(field.In(this), field.In(&other));
  auto figure = Owner().Get<Figure>(), others = other.Owner().Get<Figure>();
  if (figure && others) figure->rig = others->rig;
  if (animator && other.animator) ChangeAnimator(other.animator->controller);
}

// Fills gaps only, so a second call changes nothing. The order matters: with icon A, iconFull B
// and no films, iconFullAnimated first takes the empty iconAnimated and then gets B. Were
// iconAnimated filled before, A would be taken over and B never shown.
void Character::PrepareCharacterIcon() {
  if (!iconFull) iconFull = icon;
  if (iconFullAnimated.empty()) iconFullAnimated = iconAnimated;
  auto fill = [](auto& film, const PicturePtr& picture) {
    if (film.empty() && picture) film.push_back(picture);
  };
  fill(iconFullAnimated, iconFull);
  fill(iconAnimated, icon);
  fill(iconDieAnimated, iconDie);
}

// ---- colours ----

void Character::SetColor(const Color& to) {
  for (auto& part : spriteRenderers) {
    // A fade still under way would otherwise write its own colour over this one.
    Tweens::Stop(part);
    part->color = to;
  }
}

void Character::SetColor(std::shared_ptr<JOVColor> to) {
  // Null changes nothing. Otherwise the colour is remembered and every part fades to it within its
  // time.
  if (!to) return;
  color = to;
  for (auto& part : spriteRenderers) {
    Tweens::Stop(part);
    ColorTo(part, {to->r, to->g, to->b, to->a}, to->time);
  }
}

void Character::SetAlpha(float alpha) {
  for (auto& part : spriteRenderers) part->color.a = alpha;
}
float Character::GetAlpha() const { return spriteRenderer ? spriteRenderer->color.a : 1; }

// Two materials count as the same if they share a shader, whatever their numbers are; this way a
// singer's copy is still known as the miss material. Null equals only null.
static bool CompareMaterial(const MaterialPtr& one, const MaterialPtr& other) {
  return one && other ? one->GetShader() == other->GetShader() : one == other;
}

void Character::SetMaterial(MaterialPtr material) {
  if (!spriteRenderer) return;
  const MaterialPtr current = spriteRenderer->material;
  // Say N is the normal one and somebody has put on G. Asking for N now keeps G and makes it the
  // normal one; asking for the miss material puts that on, and G is what normalMaterial_ holds for
  // the way back.
  if (!CompareMaterial(current, normalMaterial_) && !CompareMaterial(current, materialMiss_)) {
    // Somebody has given it another look, which is the usual one from now on.
    if (CompareMaterial(material, normalMaterial_)) material = current;
    normalMaterial_ = current;
  }
  // Compared by shader again, so a material that differs only in its numbers is not put on.
  if (CompareMaterial(current, material)) return;
  for (auto& part : spriteRenderers) part->material = material;
}

void Character::SetMissMaterial(MaterialPtr material) {
  materialMiss_ = material ? std::make_shared<Material>(*material) : nullptr;  // others may have the same
}

void Character::Darken(float strength) {
  // Without a miss material the look stays as it is.
  if (!materialMiss_) return;
  const std::pair<const char*, float> wanted[] = {{"red", colorChangeWhenMiss.r},
                                                  {"green", colorChangeWhenMiss.g},
                                                  {"blue", colorChangeWhenMiss.b},
                                                  {"strength", strength}};
  const auto& numbers = materialMiss_->GetShader()->Numbers();  // a singer's own may do without some
  for (auto& [name, value] : wanted)
    if (std::ranges::find(numbers, name, &Shader::Number::name) != numbers.end())
      materialMiss_->Set(name, value);
  // The numbers are set before this call, which returns early if the miss material is already on;
  // the parts share that material, so they still get them.
  SetMaterial(materialMiss_);
}

// ---- what covers what ----

void Character::ShiftSortingOrder(int by) {
  // Shifts all by the same amount, so the parts keep covering each other as before.
  for (auto& part : spriteRenderers) part->order += by;
}

static int OrderOf(const Ref<Tinted>& part) { return part->order; }

void Character::SetSortingOrder(int order) {
  // The lowest part comes to lie at the given order: parts at 3 and 5 with order 10 move by 7, to
  // 10 and 12.
  if (!spriteRenderers.empty())
    ShiftSortingOrder(order - std::ranges::min(spriteRenderers, {}, OrderOf)->order);
}
int Character::GetSortingOrder() const {
  if (spriteRenderers.empty()) return 0;
  // What is told stays within 0 and 1000, even if the lowest part lies outside: one at -3 is told
  // as 0.
  return std::clamp(std::ranges::min(spriteRenderers, {}, OrderOf)->order, 0, 1000);
}

// ---- places ----

void Character::SetSwapDirection(CharacterRole role) {
  // A singer is swapped when it stands on the side it was not made for: a boyfriend as opponent,
  // or another one as boyfriend. Girlfriend has no side, so never.
  if (role == CharacterRole::Girlfriend)
    isSwapCharacter = false;
  else
    isSwapCharacter = isBoyfriendPrefab == (role == CharacterRole::Opponent);
}

void Character::ResetScale(bool mirrored) {
  // A negative width mirrors the singer; the height stays positive.
  Owner().scale = {mirrored ? -characterSelectionScale : characterSelectionScale, characterSelectionScale};
}

Vec3 Character::GetFootPosition() const {
  // Without a foot the singer's own origin counts as one.
  return (footTranform ? *footTranform : Owner()).WorldPlacement().Origin();
}

void Character::SetPosition(Vec3 point) {
  const Object* parent = Owner().Parent();
  const Placement inside = parent ? parent->WorldPlacement().Inverse() : Placement();
  const Vec3 foot = GetFootPosition();
  Owner().position += Vec3(inside(point.Flat()) - inside(foot.Flat()), point.z - foot.z);
}

void Character::SetFootTransform(Ref<Object> node) {
  if (!node) return;
  // The given node is never kept, as it belongs to others: the singer uses its own "foot", or a
  // copy of the node made under itself.
  if (!footTranform || node->Parent() != Owner().Parent()) {
    footTranform = Owner().Find("foot");
    if (!footTranform) footTranform = Object::Copy(*node, &Owner());
    footTranform->name = "foot";
  }
  // Taken as it stands in the node's own parent, not in the world.
  footTranform->position = node->position;
}

Vec3 Character::OnBody(float height) const {
  if (!spriteRenderer) return Owner().WorldPlacement().Origin();
  const Rect area = spriteRenderer->Area();
  const Placement place = spriteRenderer->Owner().WorldPlacement();
  // Height is a share of the picture: with area.y -1 and a height of 4, 0.5 gives y = 1. The
  // placement then adds the part's own scale and mirroring.
  return Vec3(place({area.Center().x, area.y + area.height * height}), place.z);
}

Vec3 Character::Beside(float side) const {
  // Side works as a sign or a factor of offsetShowCam; without a picture the centre itself is the
  // answer.
  return GetCenterPosition() + Vec3(spriteRenderer ? offsetShowCam * side : 0, 0);
}

// ---- names ----

bool Character::HasTag(const std::string& noteTag) const {
  return tag == noteTag || std::ranges::find(tags, noteTag) != tags.end();
}

bool Character::IsDefaultOpponent() const { return Owner().name.find("default-op") != std::string::npos; }

std::string Character::GetCharacterName(std::string_view name) { return TextUtils::ToLower(Trimmed(name)); }

// Case and outer blanks do not matter: " GF " is Girlfriend. A number is handed on as it is,
// without a look at the roles, and anything else, an empty text too, counts as Boyfriend.
int Character::GetCharacterType(std::string_view text) {
  const std::string name = GetCharacterName(text);
  if (name == "gf" || name == "girlfriend") return int(CharacterRole::Girlfriend);
  if (name == "dad" || name == "opponent") return int(CharacterRole::Opponent);
  return ReadNumber<int>(name).value_or(int(CharacterRole::Boyfriend));
}

}  // namespace quorvel
