/*
 * Finds the template of each look that the player has chosen. Every getter passes its own
 * collection, whether a custom look is in use, and the chosen id to LoadLook, which does the rest.
 */
#include "content/selected_looks.h"

#include "core/main_storage.h"
#include "engine/assets/assets.h"

namespace quorvel {

static Answer<Ref<Object>> LoadLook(const char* collection, bool isInUse, const std::string& id) {
  auto all = Assets::Load<BaseCustomObjectCollection>(collection);
  // The id is looked up only while the custom look is in use, so an id left from an earlier choice
  // has no effect.
  auto look = all && isInUse ? all->Find(id) : nullptr;
  // An empty resource stands in for no look, so callers get an Answer to wait for in either case.
  return look ? look->Load() : CustomObjectResource().Load();
}

Answer<Ref<Object>> SelectedCountDownStartGameResource::GetCountDownStartGame() {
  return LoadLook(collection, MainStorage::IsCustomCountDownInUse(), MainStorage::GetCountDownInUse());
}

Answer<Ref<Object>> SelectedHealthBarResource::GetCustomHealthBar() {
  return LoadLook(collection, MainStorage::IsCustomHealthBarInUse(), MainStorage::GetHealthBarInUse());
}

Answer<Ref<Object>> SelectedNoteResource::GetInUseNote() {
  return LoadLook(collection, MainStorage::IsCustomNoteInUse(), MainStorage::GetNoteInUse());
}

Answer<Ref<Object>> SelectedTouchEffectResource::GetCustomTouchEffect() {
  return LoadLook(collection, MainStorage::IsCustomTouchEffectInUse(), MainStorage::GetTouchEffectInUse());
}

Answer<Ref<Object>> SelectedComboTextResource::GetCustomComboText() {
  return LoadLook(collection, MainStorage::IsCustomComboTextInUse(), MainStorage::GetComboTextInUse());
}

// This look has a switch and an id of its own, apart from those of the usual combo text.
Answer<Ref<Object>> SelectedComboTextEachTurnResource::GetCustomComboTextEachTurn() {
  return LoadLook(collection, MainStorage::IsCustomComboTextEachTurnInUse(),
                  MainStorage::GetComboTextEachTurnInUse());
}

}  // namespace quorvel
