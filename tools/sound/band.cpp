#include "band.h"

#include <algorithm>
#include <cmath>
#include <future>
#include <optional>
#include <stdexcept>

#include "drums.h"
#include "font_player.h"
#include "mixing.h"
#include "singer.h"
#include "tones.h"

namespace sound {

namespace {

// In LUFS. Menus play their loops at 0.3 of the volume, which is 10.5 dB less, and a song that follows must
// not startle anybody.
constexpr double songLoudness = -16, loopLoudness = -10.3;
constexpr double songPeak = -3, loopPeak = -2.5;         // the encoder adds up to a decibel to the peaks
constexpr double quickRelease = 0.0005;                  // or a loop would breathe with its drums
constexpr double instrumentRoom = 1.5, voiceRoom = 1.1;  // seconds of echo
constexpr double kickMakesRoom = 0.32;
constexpr double bandStepsBack = 0.42;  // as far, while somebody sings, what plays where voices are
// Phones swallow the treble, and the mix is soft by itself.
constexpr double airFrom = 1600, airDecibels = 4.5;
// Voices are bright where ears tire first, from 2000 to 4000 Hz. Above that, they get clear and not shrill.
constexpr double voiceAirFrom = 6000, voiceAirDecibels = 6;
constexpr double loopTail = 3;  // seconds that may ring on into the next round

class Band {
 public:
  Band(const Score& score, const std::string& soundFont)
      : score_(score), soundFont_(soundFont), length_(Samples(score.Seconds())) {
    for (const Track& track : score.tracks)
      if (track.sound == "kick")
        for (const Note& note : track.notes) kicks_.push_back(At(note.step));
    std::sort(kicks_.begin(), kicks_.end());
    for (const Track& track : score.tracks)
      if (track.side != Side::None)
        for (const Note& note : track.notes) sung_.emplace_back(At(note.step), At(note.step + note.length));
    std::sort(sung_.begin(), sung_.end());
  }

  Recording Play(const TrackListener& onTrack) {
    // Sound font tracks are played one after the other by one player: two would not always sound the same.
    std::vector<std::future<Stereo>> playing;
    for (const Track& track : score_.tracks)
      playing.push_back(std::async(track.source == Source::Font ? std::launch::deferred : std::launch::async,
                                   [this, &track] { return PlayTrack(track); }));

    Recording dry{Stereo(length_), Stereo(length_)}, room = dry;
    for (std::size_t i = 0; i < playing.size(); ++i) {
      const Track& track = score_.tracks[i];
      Stereo sound = playing[i].get();
      if (onTrack) onTrack(track, sound);
      bool sung = track.side != Side::None;
      Mix(sung ? dry.voices : dry.instrumental, sound, 1, track.pan);
      Mix(sung ? room.voices : room.instrumental, sound, track.room, track.pan);
    }
    return Master(std::move(dry), std::move(room));
  }

 private:
  std::size_t At(double step) const { return Samples(score_.timeline.Seconds(step)); }

  Stereo PlayTrack(const Track& track) {
    Stereo sound(length_ + (score_.loop ? Samples(loopTail) : 0));
    switch (track.source) {
      case Source::Drum: PlayDrum(track.sound, sound, Hits(track)); break;
      case Source::Synth:
        for (const Tone& tone : Tones(track)) PlayTone(track.sound, sound, tone);
        break;
      case Source::Font:
        if (!fontPlayer_) fontPlayer_.emplace(soundFont_);
        fontPlayer_->Play(track.sound, sound, Tones(track));
        break;
      case Source::Voice: Sing(track.sound, sound, SungNotes(track)); break;
    }
    if (track.side == Side::None) Spread(sound, WidthOf(track), DelayOf(track));
    if (track.source == Source::Synth || track.source == Source::Font) Duck(sound, kicks_, kickMakesRoom);
    if (score_.loop) WrapTail(sound);
    if (!SetLoudness(sound, track.loudness) && !track.notes.empty())
      throw std::runtime_error(score_.id + ": nothing is heard of the track '" + track.name + "'");
    if (IsInTheWay(track)) StepBack(sound, sung_, bandStepsBack);
    return sound;
  }

  // Of a singer. Basses and drums carry on.
  static bool IsInTheWay(const Track& track) {
    constexpr int lowest = 3;
    return track.side == Side::None && track.source != Source::Drum && track.octave >= lowest;
  }

  // Drums would stumble over an echo as strong as that of a string or a pad.
  static double WidthOf(const Track& track) { return track.source == Source::Drum ? 0.4 : 0.85; }
  // Each instrument is reflected by another wall, or all would sound hollow in the same way.
  double DelayOf(const Track& track) const {
    constexpr double nearest = 0.007, apart = 0.0011;  // seconds
    return nearest + apart * double(&track - score_.tracks.data());
  }

  // Nobody plays like a machine: beats are stronger than what lies between them, and no two notes are quite
  // equal.
  static double Touch(const Note& note, Noise& hand) {
    double place = std::fmod(note.step, stepsPerBeat);
    double weight = place == 0 ? 1 : place == stepsPerBeat / 2 ? 0.88 : 0.76;
    return note.velocity * weight * (1 + 0.06 * hand());
  }

  std::vector<Hit> Hits(const Track& track) const {
    Noise hand(1);
    std::vector<Hit> hits;
    for (const Note& note : track.notes) hits.push_back({At(note.step), Touch(note, hand)});
    return hits;
  }

  std::vector<Tone> Tones(const Track& track) const {
    constexpr double gap = 0.25;  // steps between a note and the next, so that repeated notes are struck anew
    Noise hand(2);
    std::vector<Tone> tones;
    double chord = -1, string = 0;
    for (const Note& note : track.notes) {
      string = note.step == chord ? string + 1 : 0;
      chord = note.step;
      std::size_t start = At(note.step) + Samples(string * track.strum / 1000);
      std::size_t end = At(note.step + std::max(0.5, note.length - gap));
      tones.push_back({start, std::max(start, end) - start, double(note.key), Touch(note, hand)});
    }
    return tones;
  }

  std::vector<SungNote> SungNotes(const Track& track) const {
    std::vector<SungNote> notes;
    for (const Note& note : track.notes)
      notes.push_back({At(note.step), At(note.step + note.length), note.key, note.syllable, false,
                       note.velocity * Stress(note)});
    return notes;
  }

  // Whoever sings means some notes more than others: accents most, and quick ones on the way to the next beat
  // least.
  static double Stress(const Note& note) {
    constexpr double accented = 1.4, passing = 0.85, quick = 2;  // steps
    if (note.accent) return accented;
    return std::fmod(note.step, stepsPerBeat) != 0 && note.length <= quick ? passing : 1;
  }

  // What rings on after the end of a loop belongs to its beginning.
  void WrapTail(Stereo& sound) const {
    for (std::size_t i = length_; i < sound.Size(); ++i)
      sound.Add((i - length_) % length_, sound.left[i], sound.right[i]);
    sound.Resize(length_);
  }

  Recording Master(Recording dry, Recording room) const {
    // A loop goes round three times, and the middle one is kept: echo and limiter then know what came before.
    if (score_.loop)
      for (Stereo* sound : {&dry.instrumental, &room.instrumental}) GoRound(*sound);
    dry.voices.Resize(dry.instrumental.Size());
    room.voices.Resize(dry.instrumental.Size());

    auto voicesRoom = std::async(std::launch::async, [&] { Reverberate(room.voices, voiceRoom); });
    Reverberate(room.instrumental, instrumentRoom);
    voicesRoom.get();
    Mix(dry.instrumental, room.instrumental, 1);
    Mix(dry.voices, room.voices, 1);
    Brighten(dry.instrumental, airFrom, airDecibels);
    Brighten(dry.voices, voiceAirFrom, voiceAirDecibels);
    if (!score_.loop)
      for (Stereo* sound : {&dry.instrumental, &dry.voices}) FadeOut(*sound, 0.2);
    SetSongLoudness(dry);
    if (score_.loop) KeepMiddle(dry.instrumental);
    return dry;
  }

  void GoRound(Stereo& sound) const {
    for (auto* side : {&sound.left, &sound.right}) {
      std::vector<float> once = *side;
      for (int i = 0; i < 2; ++i) side->insert(side->end(), once.begin(), once.end());
    }
  }

  void KeepMiddle(Stereo& sound) const {
    for (auto* side : {&sound.left, &sound.right})
      side->erase(side->begin(), side->begin() + std::ptrdiff_t(length_));
    sound.Resize(length_);
  }

  // Both tracks share one gain and one limiter, so the balance stays as it was mixed.
  void SetSongLoudness(Recording& song) const {
    const double wanted = score_.master.value_or(score_.loop ? loopLoudness : songLoudness);
    for (int pass = 0; pass < 2; ++pass) {  // the limiter takes a little away, the second pass gives it back
      Stereo both = song.instrumental;
      Mix(both, song.voices, 1);
      double gain = Decibels(wanted - Loudness(both));
      song.instrumental.Scale(gain);
      song.voices.Scale(gain);
      const std::vector<Stereo*> tracks{&song.instrumental, &song.voices};
      score_.loop ? Limit(tracks, loopPeak, quickRelease) : Limit(tracks, songPeak);
    }
  }

  const Score& score_;
  std::string soundFont_;
  std::size_t length_;
  std::vector<std::size_t> kicks_;
  std::vector<std::pair<std::size_t, std::size_t>> sung_;  // from where to where, by all who have the turn
  std::optional<FontPlayer> fontPlayer_;
};

}  // namespace

Recording Perform(const Score& score, const std::string& soundFont, const TrackListener& onTrack) {
  return Band(score, soundFont).Play(onTrack);
}

}  // namespace sound
