// All songs of the present mode, one below the other.
#pragma once
#include "catalogue/song.h"
#include "engine/widgets/list_view.h"
#include "selection/select_mode.h"
#include "ui/screens.h"

namespace quorvel {

class FreePlayController : public Page, public ListView::Source {
 public:
  void Show(const std::string& search) override;  // empty: all of them

 private:
  void Enabled() override;

  int Count() override { return int(songs.size()); }
  float Size(int row) override;
  void Build(Object& cell, int kind) override;
  void Bind(Object& cell, int row) override;

  Ref<ListView> list;
  Ref<Object> rowTemplate, nothingFound;
  Ref<SelectMode> selectMode;
  SongPtrs songs;

  FIELDS(FreePlayController, Page, list, rowTemplate, nothingFound, selectMode)
};

}  // namespace quorvel
