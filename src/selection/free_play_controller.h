// All songs of the present mode, one below the other.
#pragma once
#include "catalogue/song.h"
#include "engine/widgets/list_view.h"
#include "selection/select_mode.h"

namespace quorvel {

class FreePlayController : public Component, public ListView::Source {
 public:
  Routine SearchSong(std::string text);  // empty: all of them again

 private:
  void Enabled() override;
  void Show(const std::string& search);

  int Count() override { return int(songs.size()); }
  float Size(int row) override;
  void Build(Object& cell, int kind) override;
  void Bind(Object& cell, int row) override;

  Ref<ListView> list;
  Ref<Object> rowTemplate, nothingFound;
  Ref<SelectMode> selectMode;
  SongPtrs songs;

  FIELDS(FreePlayController, Component, list, rowTemplate, nothingFound, selectMode)
};

}  // namespace quorvel
