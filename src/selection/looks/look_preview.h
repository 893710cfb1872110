// The small stage beside a list, on which a look is seen as songs show it: singers dance, notes fall and are
// hit, a countdown counts.
#pragma once
#include "engine/widgets/image.h"
#include "lanes/note_colors.h"
#include "selection/looks/look_lists.h"
#include "stage/bpm_tick.h"

namespace quorvel {

class Character;
class ComboTextEffect;
class HealthBar;
class IntroData;
class MapData;
class NoteShow;

class LookPreview : public Component {
 public:
  void Show(const LookList& list, const CustomObjectResource& look);  // in place of the one before
  const std::string& Shown() const { return shownId; }
  void Greet();  // the player has tapped it again
  void Cheer();  // the player has just bought it: singers bow, and sing a phrase in their own voice
  void Act(const std::string& animation);  // a singer does: "Yay"
  void Paint();                            // the player has chosen other colours for its notes

  // None while another one is shown, or that one has not come yet.
  Ref<Object> TemplateOf(const std::string& id) const { return id == shownId ? loaded : nullptr; }
  bool HasVoice() const;  // that songs use instead of their recording
  Event<> onShown;        // it has come

 private:
  bool IsOnlyPicture(const CustomObjectResource& look) const;
  void ShowPicture(const CustomObjectResource& look);
  void ShowSkills(const CustomObjectResource& look);
  void Frame() override;
  Routine Load(CustomObjectResource look);
  Routine LoadNotes(CustomObjectResource look);
  Answer<Ref<Object>> LoadStage(std::string song);
  Answer<Ref<Object>> Take(CustomObjectResource look);
  void Destroyed() override;
  void LetGo(const std::vector<CustomObjectResource>& looks);

  void Begin(const Object& look);
  Routine Dance(Ref<Character> found);
  Routine SingThanks(Ref<Character> singer);
  void ClearStage(MapData& stage);
  Routine CountDown(Ref<IntroData> countdown);
  Routine Pull(Ref<HealthBar> bar);
  Routine CountTurns(Ref<ComboTextEffect> combo);

  const LookList* list = nullptr;
  std::string shownId;
  Ref<Object> loaded;                               // its template
  std::vector<CustomObjectResource> taken, former;  // whose templates are there for it, and were before
  Ref<Character> singer;
  Ref<NoteShow> notes;
  NoteDyes dyes;

  Ref<BPMTick> beat;
  Ref<Object> world;          // holds what songs have in their world
  Ref<Object> screen, panel;  // what stands on their screen, and what fills it
  Ref<Object> waiting;        // shows while something loads
  Ref<Image> picture;         // of what can only be seen or heard once it is the player's
  Ref<Object> skills, skillTemplate;
  Ref<Object> confetti;

  FIELDS(LookPreview, Component, beat, world, screen, panel, waiting, picture, skills, skillTemplate,
         confetti, onShown)
};

}  // namespace quorvel
