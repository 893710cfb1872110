#include "voice_notes.h"

#include <algorithm>

#include "charts/lanes.h"

namespace quorvel {

namespace {

class Average {
 public:
  void Add(int value) {
    sum_ += value;
    ++count_;
  }
  int Value() const { return count_ ? int(sum_ / count_) : 0; }
  int Count() const { return count_; }

 private:
  std::int64_t sum_ = 0;
  int count_ = 0;
};

PitchAverages Both(const Average& player, const Average& opponent) {
  return {player.Value(), opponent.Value(), player.Count(), opponent.Count()};
}

}  // namespace

void PairWithVoices(const Notes& notes, const Notes& voices, float before, float after,
                    bool isSwapCharacter) {
  for (auto& note : notes) {
    bool isPlayers = note->mustHitSection != isSwapCharacter;
    auto voice = std::ranges::upper_bound(voices, note->start_time - before, {}, &BoxBaseData::start_time);
    for (; voice != voices.end() && (*voice)->start_time < note->start_time + after; ++voice) {
      (*voice)->isBfVoice |= isPlayers;
      (*voice)->isOpVoice |= !isPlayers;
      (*voice)->isMapped = true;
      note->isBfVoice = isPlayers;
      note->isOpVoice = !isPlayers;
    }
  }
  bool isPlayers = true, isOpponents = false;  // the voice before
  for (auto& voice : voices) {
    if (!voice->isBfVoice && !voice->isOpVoice) {
      voice->isBfVoice = isPlayers;
      voice->isOpVoice = isOpponents;
    }
    isPlayers = voice->isBfVoice;
    isOpponents = voice->isOpVoice;
  }
}

PitchAverages AveragesOfVoices(const Notes& voices) {
  Average player, opponent;
  for (auto& voice : voices) {
    if (voice->isBfVoice) player.Add(voice->midi);
    if (voice->isOpVoice) opponent.Add(voice->midi);
  }
  return Both(player, opponent);
}

PitchAverages CaculateMidi(const Notes& notes) {
  Average player, opponent;
  for (auto& note : notes) {
    if (note->note_id < 0) continue;  // an event stays one
    (note->mustHitSection ? player : opponent).Add(note->midi);
    note->note_id = note->midi % Lanes::count;
  }
  return Both(player, opponent);
}

}  // namespace quorvel
