/*
 * Fills a given set of lines with the songs of one week, matching line and song by their place in
 * the two lists.
 */
#include "selection/weeks/week_songs.h"

#include "catalogue/level_controller.h"
#include "engine/assets/assets.h"
#include "selection/songs/medals.h"
#include "ui/widgets/text_scroller.h"

namespace quorvel {

// One that is longer than its line runs across it.
static void ShowName(TextScroller& line, const std::string& name) {
  line.Init(false);
  line.Stop();
  line.SetText(name);
  if (line.IsOverflow()) line.OnTextChange();
}

void ShowWeekSongs(const std::vector<Ref<Object>>& lines, int week) {
  const SongPtrs songs = LevelController::ins->songs.GetWeekSong(week);
  for (std::size_t i = 0; i < lines.size(); ++i) {
    // Lines without a song are hidden, and songs without a line are left out: 3 lines and 2 songs
    // leave the third line dark.
    lines[i]->SetActive(i < songs.size());
    if (i >= songs.size()) continue;
    auto medal = lines[i]->Find("Medal")->Get<Image>();
    if (!ShowMedal(*medal, *songs[i])) medal->picture = Assets::Load<Picture>("ui/icons/star.off");
    ShowName(*lines[i]->InChildren<TextScroller>(true), songs[i]->songName);
  }
}

}  // namespace quorvel
