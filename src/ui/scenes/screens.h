// The one way to open a screen, which is a template: "screens/settings.json".
//
//   Screens::Open("settings", "latency");
//   Screens::Open("songs", "", {.mode = GameMode::TwoVimmer});   // and one chooses among these songs there
//   Screens::Open<PlayerStatisticsUI>("player")->Open(id, name, frame);  // for whoever knows its class
//
// It lies over the scene and whatever is open already. The back key leads the way one came, and to the songs
// from which one chose there.
#pragma once
#include <optional>

#include "catalogue/play.h"
#include "core/quorvel.h"
#include "engine/draw/camera.h"

namespace quorvel {

// What the root of such a template is. Classes of screens derive from it, or stand beside it.
class Page : public Component {
 public:
  virtual void Show(const std::string& /*about*/) {}  // the id of a song, an event, a tab …
  void Close();
  bool IsOpen() const { return isOpen_; }

  Event<> onClose;  // at once, before it has faded

 protected:
  void Disabled() override;

 private:
  friend class Screens;
  void Created() override;
  void Leave();

  bool isWhole = true;  // what lies below does not show; false: a popup
  std::string songsOf;  // from which way to play one chooses here, if nobody says otherwise; empty: as below
  bool isOpen_ = true;  // until it closes, which may take a moment to be seen
  std::string about_;
  SongList below_;  // what one chose from before

  FIELDS(Page, Component, isWhole, songsOf)
};

class Screens {
 public:
  static bool Has(const std::string& name);
  static Ref<Page> Open(const std::string& name, const std::string& about = "",
                        const std::optional<SongList>& list = {});  // none: there is no such
  template <class T>
  static Ref<T> Open(const std::string& name, const std::string& about = "") {
    const Ref<Page> page = Open(name, about);
    return page ? page->Owner().Get<T>() : nullptr;
  }
  static void Close();  // the one on top

  static SeenScreen GetSeen();               // the whole screen that covers the scene, if one does
  static std::vector<SeenScreen> GetOpen();  // the scene itself, and the whole screens over it

  static bool IsAnyOpen() { return bool(Top()); }
  static Ref<Page> Cover();  // the highest whole screen: one does not see what lies below
  static bool IsCovered() { return bool(Cover()); }  // the scene, by a whole screen
  static inline Event<> changed;                     // one has opened, or closed

 private:
  friend class Page;
  static Ref<Page> Top();
  static Ref<Page> Add(const std::string& name, const std::optional<SongList>& list);
  static void Leave(Page& page);
  static void Arrange();
  static inline std::vector<Ref<Page>> pages_;  // the last one is on top
  static inline std::vector<Ref<Camera>> hidden_;
};

// On a button: a tap opens a screen. As long as there is no such screen, there is no such button.
class Opens : public Component {
 public:
  void Open() { Screens::Open(screen, about); }

 private:
  void Created() override;
  void Enabled() override;

  std::string screen, about;

  FIELDS(Opens, Component, screen, about)
};

}  // namespace quorvel
