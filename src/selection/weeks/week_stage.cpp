/*
 * Swaps the stage for that of another week. Show stops a load still under way and starts Load,
 * which takes the week's own asset or the default one and calls ShowItem if that path is not shown
 * yet. Light and singer are set in either case.
 */
#include "selection/weeks/week_stage.h"

#include "engine/assets/assets.h"
#include "engine/assets/prepare.h"
#include "engine/draw/group.h"
#include "engine/motion/tween.h"
#include "engine/objects/routine_runner.h"
#include "engine/objects/template.h"

namespace quorvel {

REGISTER(WeekStage)

void WeekStage::Show(Id weekId, bool isOpen) {
  if (load) load->Stop();
  load = Run(Load(weekId, isOpen));
}

// The id is taken by value because the routine goes on after Show has returned.
Routine WeekStage::Load(std::string weekId, bool isOpen) {
  const std::string own = "weekselect/" + weekId;
  const std::string path = Assets::Has(own + ".json") ? own : "weekselect/Default";
  if (!item || path != itemPath) {
    if (item) co_await Seconds(0.1f);  // whoever hurries past needs no stage
    co_await Prepare({path});
    ShowItem(path);
  }
  item->SetLit(isOpen);
  if (item->character) item->character->Owner().SetActive(!weekId.empty());
}

// The former one goes with its pictures.
void WeekStage::ShowItem(const std::string& path) {
  const Ref<WeekSelectItem> former = item;
  const std::string formerPath = std::exchange(itemPath, path);
  Object& made = Templates::Instantiate(path, &Owner());
  made.SetActive(true);
  item = made.Get<WeekSelectItem>();
  if (former && former->character) beat->Remove(former->character->Owner());
  if (item->character) beat->Add(item->character->Owner());
  if (!former) return;
  Group& look = made.GetOrAdd<Group>();
  look.opacity = 0;
  // The old stage stays until the new one is opaque. Its object goes first, then its template, so
  // that ReleaseUnused comes when neither needs the pictures.
  FadeTo(look, 1, 0.2f).Ended(this, [former, formerPath] {
    if (former) former->Owner().Destroy();
    Templates::LetGo(formerPath);
    Assets::ReleaseUnused();
  });
}

}  // namespace quorvel
