// What a stage brings along for the charts that are played on it. The stage map is one.
#pragma once
#include "charts/note_mapping.h"
#include "engine/assets/text_asset.h"

namespace quorvel {

class ChartStage {
 public:
  virtual ~ChartStage() = default;
  virtual const std::vector<TextPtr>& NoteDatas() const = 0;  // the song's charts: easy, normal, hard, hell
  virtual Ref<NoteMappingData> NoteMapping() const = 0;       // may be none
  virtual float VoiceBpmBefore() const = 0;  // beats around a note in which the voice chart belongs to it
  virtual float VoiceBpmAfter() const = 0;
};

}  // namespace quorvel
