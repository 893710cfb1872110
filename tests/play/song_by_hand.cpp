#include "song_by_hand.h"

#include <fmt/format.h>

#include "core/values/setting_controller.h"

namespace quorvel {

Object& SongByHand::Place(const char* name, float x, float y, Object* parent) {
  Object& made = Object::Make(name, parent);
  made.position = {x, y};
  return made;
}

Object& SongByHand::NoteTemplate() {
  Object& made = Object::Make("note", &World::The().Templates());
  made.Add<BoxBase>();
  return made;
}

Board& SongByHand::MakeBoard(float line, const std::function<void(Board&)>& setUp) {
  const float end = line < 0 ? -5.8f : 5.8f;
  Object& root = Object::Make("board");
  return root.Add<Board>([&](Board& board) {
    board.line = Place("line", 0, line, &root);
    board.exit = Place("exit", 0, end, &root);
    board.notes = Object::Make("notes", &root);
    for (float x : laneX) board.lanes.push_back(Place("lane", x, -end, &root));
    board.rises = line > 0;
    if (setUp) setUp(board);
  });
}

SongByHand::SongByHand() {
  Input::The() = {};
  SettingController::IsCombineNote = false;
  game.mainCamera = Object::Make("camera").Add<Camera>([](Camera& camera) { camera.size = 5; });
  game.mapCamera = Object::Make("stage camera").Add<Camera>();
  game.boards = {MakeBoard(-2.9f, [](Board& board) { board.followsSetting = true; })};
  game.boxSquarePrefab = NoteTemplate();
  game.boxSquareLongPrefab = NoteTemplate();
}

void SongByHand::Begin(const std::vector<ChartNote>& chart) {
  std::string mine, theirs;
  for (auto& note : chart)
    (note.isPlayers ? mine : theirs) +=
        fmt::format("{}[{}, {}, {}]", (note.isPlayers ? mine : theirs).empty() ? "" : ", ", note.time * 1000,
                    note.lane, note.length * 1000);
  game.chart = fmt::format(
      R"({{"song": {{"bpm": 100, "speed": 1, "notes": [
        {{"mustHitSection": true, "sectionNotes": [{}]}}, {{"mustHitSection": false, "sectionNotes": [{}]}}]}}}})",
      mine, theirs);
  Frame();  // the scene starts
  game.initGame(level->GetCurrentSong(), "", 0);
  for (int frames = 0; frames < 600 && State() != GameState::PLAYING; ++frames) Frame();
}

void SongByHand::Frame() {
  Input::The().BeginFrame();
  SongInPlay::Frame();
}

void SongByHand::PlayTo(double songTime) {
  for (int frames = 0; frames < 6000 && game.GetCurrentTimePlay() < songTime; ++frames) Frame();
}

}  // namespace quorvel
