#include "content/selected_looks.h"

#include "core/main_storage.h"
#include "engine/assets/assets.h"

namespace quorvel {

static Routine LoadLook(const char* collection, const std::string& id) {
  auto all = Assets::Load<BaseCustomObjectCollection>(collection);
  auto look = all ? all->Find(id) : nullptr;
  return look ? look->Load() : Routine();
}

Routine SelectedCountDownStartGameResource::GetCountDownStartGame() {
  return MainStorage::IsCustomCountDownInUse() ? LoadLook(collection, MainStorage::GetCountDownInUse())
                                               : Routine();
}

Routine SelectedHealthBarResource::GetCustomHealthBar() {
  return MainStorage::IsCustomHealthBarInUse() ? LoadLook(collection, MainStorage::GetHealthBarInUse())
                                               : Routine();
}

}  // namespace quorvel
