/*
 * Shows a lyric in three steps: it finds a TextAnimation on the stage, picks the text for the
 * player's language, and wraps it in a colour if one is given.
 */
#include "play/lyrics.h"

#include "core/debug_log.h"
#include "core/format.h"
#include "core/texts/text_translator.h"
#include "core/values/setting_controller.h"
#include "stage/map_data.h"
#include "ui/widgets/text_animation.h"

namespace quorvel {

static std::string InPlayersLanguage(const JOV::NoteEventItem& lyric) {
  const auto language = std::size_t(SettingController::CurrentLanguage);
  const auto& texts = lyric.mappingEventData2List;
  // A language beyond the end of the list falls through to the translation of the single text.
  if (GameConfig.SETTING_LANGUAGE_ENABLE > 0 && language < texts.size()) return texts[language];
  return Translated(lyric.mappingEventData2);
}

static Ref<TextAnimation> PlaceFor(const MapData& stage, const std::string& name) {
  Ref<Object> named = name.empty() ? nullptr : stage.Owner().Find(name);
  // A name that finds nothing, or an object without a TextAnimation, is no failure yet: the search
  // goes on below.
  if (auto place = named ? named->Get<TextAnimation>() : nullptr) return place;
  for (Object* child : stage.Owner().Children())  // its own before that of a scenery, which may go
    if (auto place = child->Get<TextAnimation>()) return place;
  return stage.Owner().InChildren<TextAnimation>(true);
}

void ShowLyric(MapData& stage, const JOV::NoteEventItem& lyric) {
  auto place = PlaceFor(stage, lyric.mappingEventData1);
  if (!place) return DebugLog::LogWarning("Can not find TextAnimation component InGameShowText");
  std::string text = InPlayersLanguage(lyric), color = lyric.mappingEventData3;
  // Quotes would end up inside the colour tag; a value of nothing but quotes counts as no colour.
  std::erase(color, '"');
  place->Play(color.empty() ? text : Format("<color=#{0}>{1}</color>", color, text));
}

}  // namespace quorvel
