// What a tap on a song does, wherever the song is shown: it is fetched, what it costs is taken, and it is
// sung. All of that runs on the scene, for what was tapped: by then the cell may show another song.
//
//   TappedSong{{.play = level.MakePlay(song, mode, difficulty)}}.Sing(*this);
#pragma once
#include "economy/wallet.h"
#include "ui/scenes/scene_controller.h"
#include "ui/scenes/screens.h"

namespace quorvel {

// What lets the player in: into something that is closed, or into a song that takes energy. It is taken once
// the song is there, and never twice.
struct WayIn {
  std::optional<Money> price;    // none: an ad
  std::string reason;            // for the wallet's books: "song"
  std::function<bool()> open;    // books what was paid for; false: it was open before
  std::function<bool()> take{};  // in place of all that; false: it was refused, and the player told why
};

struct TappedSong {
  SongStart start;
  std::optional<WayIn> wayIn{};  // none: it is open
  std::string countedAs{};       // begins the name of the counted event; empty: as the way to play says

  void Sing(Component& from) const;     // from: anything in the scene. Some ways to play ask something first
  void SingNow(Component& from) const;  // as has been answered

 private:
  bool CanPay() const;  // false: the player has been told what is missing
};

// Of a way to play that asks something before each song: who sings, or how the device is held. Closing it
// leaves everything as it was.
class AsksBeforeSong : public Page {
 public:
  void Ask(const TappedSong& song, Component& from);
  void PlaySong();

 protected:
  virtual void Refresh() {}  // shows what is chosen

  TappedSong tapped;

 private:
  Ref<SceneController> scene_;

  FIELDS(AsksBeforeSong, Page)
};

}  // namespace quorvel
