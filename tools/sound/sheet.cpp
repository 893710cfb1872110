#include "sheet.h"

#include <sstream>

#include "chart_notes.h"

namespace sound {

namespace {

void Write(std::ostream& out, const Track& track) {
  out << "\ntrack " << int(track.source) << ' ' << track.sound << ' ' << (track.side == Side::None) << ' '
      << track.loudness << ' ' << track.pan << ' ' << track.room << ' ' << track.octave << ' ' << track.strum;
}

void Write(std::ostream& out, const Note& note, const Timeline& timeline) {
  out << '\n'
      << timeline.Seconds(note.step) << ' ' << timeline.Seconds(note.step + note.length) << ' ' << note.step
      << ' ' << note.length << ' ' << note.key << ' ' << note.velocity << ' ' << note.accent << ' '
      << note.syllable;
}

}  // namespace

std::string SheetText(const Score& score) {
  std::ostringstream out;
  out.precision(12);
  out << "loop " << score.loop << "\nseconds " << score.Seconds() << "\nchorus "
      << score.timeline.Seconds(score.chorus);
  for (const TempoChange& change : score.timeline.Changes())
    out << "\nbpm " << change.step << ' ' << change.bpm;
  for (Level level :
       {Level::Easy, Level::Normal, Level::Hard, Level::Hell})  // what is listened to on the way
    for (const std::string& track : TappedTracks(score, level)) out << "\ntapped " << track;
  for (const Track& track : score.tracks) {
    Write(out, track);
    for (const Note& note : track.notes) Write(out, note, score.timeline);
  }
  out << '\n';
  return out.str();
}

}  // namespace sound
