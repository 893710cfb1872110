/*
 * Puts a song on a stage made for another by copying its music, charts and planned events, then
 * pointing the events' calls at what has the same place and type on the new stage. Words are taken
 * separately, and BringSong does both with a bare song built for the moment.
 */
#include "play/lent_stage.h"

#include "charts/data_event_handler.h"
#include "stage/map_data.h"

namespace quorvel {

// What has the same place on the other stage: all of them are built alike. None: this one lacks it.
static Ref<Entity> Twin(const Ref<Entity>& thing, const Object& from, const Object& to) {
  auto* component = dynamic_cast<Component*>(thing.Get());
  const Object* object = component ? &component->Owner() : dynamic_cast<Object*>(thing.Get());
  // What lies outside the song's own objects has no twin to look for and stays the target as it
  // is.
  if (!object || !object->IsBelow(from)) return thing;
  // The one more is for the separator: below "Stage", the path "Stage/Singer/Face" gives
  // "Singer/Face".
  const std::size_t start = from.Path().size() + 1;
  const std::string path = object->Path();
  const Ref<Object> twin = to.Find(path.size() > start ? path.substr(start) : "");
  if (!component || !twin) return twin;
  for (Component* each : twin->Components())
    if (typeid(*each) == typeid(*component)) return each;
  return nullptr;
}

// Of events that the chart plans, such as its lyrics.
static void TakeShow(Object& stage, const Object& song) {
  while (auto before = stage.InChildren<DataEventHandler>(true)) before->Owner().RemoveNow(*before);
  // The stage's own show is gone by now, so a song without a plan leaves it with none.
  const auto plan = song.InChildren<DataEventHandler>(true);
  if (!plan) return;
  stage.Add<DataEventHandler>([&](DataEventHandler& show) {
    for (auto& field : ClassOf<DataEventHandler>().Fields())
      field.type->copy(field.In(&show), field.In(plan.Get()));
    for (auto& event : show.listNoteEvents)
      if (event.onTrigger.bound.Now())
        for (auto& call : event.onTrigger.bound.Change()) call.target = Twin(call.target, song, stage);
  });
}

void TakeSong(MapData& stage, const MapData& song) {
  stage.musicInst = song.musicInst;
  stage.musicVoice = song.musicVoice;
  stage.noteDatas = song.noteDatas;
  stage.voiceData = song.voiceData;
  stage.noteMappingData = song.noteMappingData;
  TakeShow(stage.Owner(), song.Owner());
}

void TakeWords(MapData& stage, const MapData& song) {
  for (auto list : {&MapData::listStartAnimation, &MapData::listEndAnimation, &MapData::listLoseAnimation}) {
    stage.*list = song.*list;
    // The words are moved, not copied: the song's own objects hang below this stage from now on.
    for (auto& words : stage.*list)
      if (words) words->SetParent(&stage.Owner());
  }
}

void BringSong(MapData& stage, ClipPtr music, ClipPtr voices, std::vector<TextPtr> charts) {
  Object& desk = Object::Make("a song from elsewhere");
  MapData& song = desk.Add<MapData>();
  song.musicInst = std::move(music);
  song.musicVoice = std::move(voices);
  song.noteDatas = std::move(charts);
  // What the desk lacks counts too: its empty voice data, plan and words replace those of the
  // stage.
  TakeSong(stage, song);
  TakeWords(stage, song);
  stage.videoPlayer = nullptr;  // which would be the music of its own song
  desk.Destroy();
}

}  // namespace quorvel
