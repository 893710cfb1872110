/*
 * Lets notes fall over a row of targets and hits each one as it arrives. Put copies the targets,
 * splashes and word from templates and has to come before Dye and Tick, which use them. Each Tick
 * sends a note into falling; Frame moves them all, MoveOn calls Meet once when a note reaches the
 * line, and a note that is over is destroyed and dropped.
 */
#include "selection/looks/note_show.h"

#include "charts/lanes.h"
#include "charts/stage_records.h"
#include "engine/objects/clock.h"

namespace quorvel {

REGISTER(NoteShow)

static constexpr int wordOrder = 200;                            // in front of all notes
// A note falls 5.5 units from entry to line, which takes about 1.2 seconds.
static constexpr float speed = 4.6f, lineY = -1.5f, entryY = 4;  // in units of the board

bool NoteShow::CanShow(const NoteThemeData& notes) {
  // IsWhole is asked first, because the checks after it reach into the parts of the theme.
  return notes.IsWhole() && notes.shortNote->Get<BoxBase>() && notes.longNote->Get<BoxBase>() &&
         notes.tapArea->Get<TapAreaController>() && notes.tapArea->Children().size() >= Lanes::count;
}

void NoteShow::Put(const NoteThemeData& notes, const Ref<Object>& hit, const Ref<Object>& words) {
  shortNote = notes.shortNote;
  longNote = notes.longNote;
  Object& line = Object::Copy(*notes.tapArea, &Owner());
  line.position = {0, lineY};
  line.SetActive(true);
  targets = line.Get<TapAreaController>();
  for (std::size_t lane = 0; hit && lane < hits.size(); ++lane) {
    Object& splash = Object::Copy(*hit, &Owner());
    // The splash is a sibling of the line, not its child, so the line's own position is added to
    // that of the lane. Without a hit template the loop does not run and hits stays empty.
    splash.position = line.Children()[lane]->position + line.position;
    splash.SetActive(true);
    hits[lane] = splash.Get<TouchEffect>();
  }
  if (!words) return;
  word = Object::Copy(*words, &Owner()).Get<TextScoreBonusEffect>();
  if (word) word->Owner().SetActive(false);  // until there is something to praise
}

void NoteShow::Dye(const std::vector<MaterialPtr>& to) {
  dyes = to;
  targets->Dye(dyes);
}

// ==== the notes ====

void NoteShow::Tick(int) {
  const int lanes[] = {0, 2, 1, 3, 2, 0, 3, 1}, longEvery = 4;
  const int lane = lanes[std::size_t(sent) % std::size(lanes)];
  // The lane is read before sent goes up, the length after it. So the fourth note is long and
  // falls in lane 3, the eighth is long and falls in lane 1, and then the pattern repeats.
  Send(lane, ++sent % longEvery == 0 ? 1.8f : 0);
  targets->Tick(0);
}

void NoteShow::Send(int lane, float length) {
  Object& made = Object::Copy(length > 0 ? *longNote : *shortNote, &Owner());
  const Ref<BoxBase> note = made.Get<BoxBase>();
  made.position = {targets->Owner().Children()[std::size_t(lane)]->position.x, entryY};
  note->lane = lane;
  note->lengthNote = length;
  note->dyes = dyes;
  made.SetActive(true);
  note->initBox();
  note->setScaleBox(length);
  falling.push_back({note, length});
}

void NoteShow::Frame() {
  std::erase_if(falling, [this](Falling& each) {
    const bool goesOn = MoveOn(each);
    if (!goesOn) each.note->Owner().Destroy();
    return !goesOn;
  });
}

bool NoteShow::MoveOn(Falling& each) {
  Object& note = each.note->Owner();
  note.position.y -= speed * Time().step;
  const float past = lineY - note.position.y;
  if (past < 0) return true;
  // The exchange lets Meet happen once, although a long note passes here every frame until its
  // end.
  if (!std::exchange(each.isMet, true)) Meet(each);
  const int lane = each.note->lane;
  // A long note of 1.8 that is 0.5 past the line shows 1.3 more and goes on. A short one has
  // length 0 and is over in the frame it is met.
  if (past < each.length) {
    each.note->ShowLine(past, each.length - past);
    return true;
  }
  if (each.length > 0) targets->EndLongTouchAnim(lane, false);
  return false;
}

void NoteShow::Meet(const Falling& each) {
  const int lane = each.note->lane;
  each.note->icon->SetOn(false);
  each.length > 0 ? targets->StartLongTouchAnim(lane, false) : targets->PlayTouchAnim(lane, false);
  if (auto& splash = hits[std::size_t(lane)]) splash->Play(lane);
  if (!word) return;
  word->Owner().SetActive(true);
  word->PlayEffectByState(Judgement::PERFECT, std::to_string(++combo), "", wordOrder);
}

}  // namespace quorvel
