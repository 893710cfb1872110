#include "ui/scenes/screens.h"

#include <algorithm>
#include <filesystem>

#include "catalogue/level_controller.h"
#include "core/data/data_check.h"
#include "core/misc_utils.h"
#include "core/modes.h"
#include "engine/assets/assets.h"
#include "engine/draw/group.h"
#include "engine/motion/tween.h"
#include "engine/objects/log.h"
#include "engine/objects/near_word.h"
#include "engine/objects/template.h"
#include "engine/objects/world.h"
#include "engine/store/files.h"
#include "engine/widgets/back_key.h"
#include "engine/widgets/button.h"
#include "engine/widgets/canvas.h"
#include "ui/widgets/reveal.h"

namespace quorvel {

REGISTER(Page, Close)
REGISTER(Opens, Open)

// ---- one screen ----

void Page::Created() {
  if (auto view = Owner().Get<Reveal>()) view->onHide.Add(*this, [this] { Leave(); });
}

void Page::Close() {
  if (auto view = Owner().Get<Reveal>()) return view->Hide();
  Owner().SetActive(false);
}

void Page::Leave() {
  if (!isOpen_) return;
  if (auto back = Owner().Get<BackKey>()) back->SetOn(false);  // it belongs to what comes to light
  Screens::Leave(*this);
  onClose();
}

void Page::Disabled() {
  if (Owner().IsActive()) return;  // it goes with its scene
  Leave();
  if (auto canvas = Owner().InParents<Canvas>()) canvas->Owner().Destroy();
}

// ---- all of them ----

static std::string PathOf(const std::string& name) { return "screens/" + name; }

// Some names come from servers.
bool Screens::Has(const std::string& name) { return IsFileName(name) && Assets::Has(PathOf(name) + ".json"); }

static std::string Nearest(const std::string& name) {  // "; did you mean songs?"
  std::vector<std::string> names;
  for (auto& file : Assets::List("screens")) names.push_back(std::filesystem::path(file).stem().string());
  return DidYouMean(name, std::vector<std::string_view>(names.begin(), names.end()));
}

// None where nobody sings, as in tests of single screens.
static SongList Chosen() { return LevelController::ins ? LevelController::ins->List() : SongList(); }
static void Choose(const SongList& list) {
  if (LevelController::ins) LevelController::ins->Choose(list);
}

// It comes softly, but can be seen and touched at once.
static void Arrive(Object& page) {
  if (page.Get<Reveal>()) return;
  constexpr float first = 0.3f, seconds = 0.12f;
  Group& all = page.GetOrAdd<Group>();
  all.opacity = first;
  FadeTo(all, 1, seconds).Unscaled();
}

// Its songs are chosen before it comes to life.
Ref<Page> Screens::Add(const std::string& name, const std::optional<SongList>& list) {
  Object& canvas = Templates::Instantiate("ui/screens", &World::The().ActiveScene());
  canvas.SetActive(false);
  Object& made = Templates::Instantiate(PathOf(name), canvas.Find("SafeArea").Get());
  made.name = name;
  made.SetActive(true);
  const Ref<Page> page = made.GetOrAdd<Page>();
  std::erase_if(pages_, [](auto& each) { return !each; });
  if (!pages_.empty()) canvas.Get<Camera>()->depth = pages_.back()->Owner().InParents<Camera>()->depth + 1;
  pages_.push_back(page);
  page->below_ = Chosen();
  if (list)
    Choose(*list);
  else if (!page->songsOf.empty())
    Choose(LevelController::ins->ListOf(MiscUtils::ParseEnum<GameMode>(page->songsOf)));
  canvas.SetActive(true);
  Arrive(made);
  Arrange();
  return page;
}

Ref<Page> Screens::Open(const std::string& name, const std::string& about,
                        const std::optional<SongList>& list) {
  if (!Has(name)) {
    LogError("There is no screen \"" + name + "\"" + Nearest(name));
    return nullptr;
  }
  Ref<Page> page = Top();
  const bool isThere = page && page->Owner().name == name && list.value_or(Chosen()) == Chosen();
  if (!isThere) page = Add(name, list);
  page->about_ = about;
  page->Show(about);
  return page;
}

void Screens::Close() {
  if (auto page = Top()) page->Close();
}

template <class Test>
static Ref<Page> Last(const std::vector<Ref<Page>>& pages, Test test) {
  auto found = std::find_if(pages.rbegin(), pages.rend(), [&](auto& page) { return page && test(*page); });
  return found == pages.rend() ? nullptr : *found;
}

Ref<Page> Screens::Top() {
  return Last(pages_, [](const Page& page) { return page.isOpen_; });
}

Ref<Page> Screens::Cover() {
  return Last(pages_, [](const Page& page) { return page.isOpen_ && page.isWhole; });
}

SeenScreen Screens::GetSeen() { return GetOpen().back(); }

std::vector<SeenScreen> Screens::GetOpen() {
  std::vector<SeenScreen> seen(1);
  for (auto& page : pages_) {
    if (!page || !page->isOpen_ || !page->isWhole) continue;
    seen.back().list = page->below_;
    seen.push_back({page->Owner().name, page->about_, {}});
  }
  seen.back().list = Chosen();
  return seen;
}

// Whatever lies over it leads on to what was below.
void Screens::Leave(Page& page) {
  page.isOpen_ = false;
  const auto above = std::find_if(std::ranges::find(pages_, &page, &Ref<Page>::Get), pages_.end(),
                                  [](auto& each) { return each && each->isOpen_; });
  above == pages_.end() ? Choose(page.below_) : void((*above)->below_ = page.below_);
  Arrange();
}

// Nothing below a whole screen is drawn. It stays as it is, though: a list keeps its place, a result its
// numbers.
void Screens::Arrange() {
  std::erase_if(pages_, [](auto& page) { return !page; });
  for (auto& camera : std::exchange(hidden_, {}))
    if (camera) camera->SetOn(true);
  if (auto cover = Cover()) {
    const int depth = CameraOf(cover->Owner())->depth;
    for (Ref<Camera> camera : std::vector(Camera::All()))
      if (camera->ownTree && camera->depth < depth && camera->Owner().IsBelow(World::The().ActiveScene()))
        hidden_.push_back(camera);
  }
  for (auto& camera : hidden_) camera->SetOn(false);
  changed();
}

// ---- from a template ----

static const TemplateRule targets([](const Object& prototype) -> std::string {
  for (auto& button : prototype.AllInChildren<Opens>(true)) {
    const auto& screen = *static_cast<const std::string*>(Opens::Class().FindField("screen")->In(&*button));
    if (const std::string near = Screens::Has(screen) ? "" : Nearest(screen); !near.empty())
      return button->Owner().Path() + ": there is no " + screen + near;
  }
  return "";
});

void Opens::Created() {
  if (auto button = Owner().Get<Button>()) button->onTap.Add(*this, [this] { Open(); });
}

void Opens::Enabled() {
  if (Screens::Has(screen)) return;
  Owner().SetActive(false);
  if (const std::string nearest = Nearest(screen); !nearest.empty())
    LogWarning("The button " + Owner().name + " is hidden: there is no screen \"" + screen + "\"" + nearest);
}

}  // namespace quorvel
