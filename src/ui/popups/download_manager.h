// Songs and looks that the player fetches for later: one after the other in the order of the taps, also while
// a song is sung.
//
//   DownloadManager::changed.Add(this, [this] { Refresh(); });
//   DownloadManager::Instance().DownloadSong(play);
#pragma once
#include "catalogue/play.h"
#include "content/custom_object_resource.h"
#include "core/singleton.h"

namespace quorvel {

class DownloadManager : public SingletonComponent<DownloadManager> {
 public:
  // A song that is not on the device yet can be fetched for an ad, to be sung without a network.
  static bool CanOffer(const Play& play);
  static void OfferSong(const Play& play);
  // One ad is enough, however often `what` has to be fetched until it has come.
  static void Offer(const std::string& what, std::function<void()> fetch);
  static void HasCome(const std::string& what);

  // What is in the queue already stays in its place.
  void DownloadSong(const Play& play);
  void DownloadSongAnew(const Play& play);  // its file may be damaged
  void DownloadCharacter(const CharacterResource& character);

  // Waiting or on its way.
  static inline Event<> changed;  // something is, or no longer
  bool IsDownloadingSong(const Play& play) const;
  bool IsDownloadingCharacter(const CharacterResource& character) const;

 private:
  struct Item {
    std::string name;  // of what it brings: each comes once
    std::function<Answer<bool>()> fetch;
  };
  void Add(Item item);
  bool Has(const std::string& name) const;
  Routine Work();

  std::vector<Item> queue_;  // the first one is on its way

  FIELDS(DownloadManager, Component)
};

}  // namespace quorvel
