// The whole engine in one small program: somebody dances on the quay to a real song, you choose who, and the
// buttons cheer, change the light, turn the screen and open a popup. What stands where is in
// assets/scenes/examples/dance.json.
#include <array>
#include <cstdio>

#include "engine/assets/assets.h"
#include "engine/draw/camera.h"
#include "engine/draw/label.h"
#include "engine/draw/screen.h"
#include "engine/driver/console_view.h"
#include "engine/driver/engine.h"
#include "engine/motion/figure.h"
#include "engine/motion/particles.h"
#include "engine/motion/tween.h"
#include "engine/objects/scene.h"
#include "engine/sound/audio_source.h"
#include "engine/widgets/button.h"
#include "engine/widgets/list_view.h"

using namespace engine;

// Keeps the dancers and the stage on the beat, and does what the buttons ask.
class Dance : public Component, public ListView::Source {
 public:
  void Cheer() {
    dancer->Play("Hey");
    sparks->Play();
    PunchScale(dancer, {0.1f, 0.1f}, 0.4f);
  }
  void ToggleLight() {
    camera->effects = camera->effects.empty() ? std::vector{dusk} : std::vector<MaterialPtr>();
  }
  void TurnScreen() {
    bool upright = Screen::The().GetOrientation() == Orientation::portrait;
    Screen::The().SetOrientation(upright ? Orientation::landscape : Orientation::portrait);
    camera->size = upright ? 4.7f : 9.6f;  // as close as the stage is wide
  }
  void ShowPopup(bool shown) {
    popup->SetActive(shown);
    if (shown)
      Sequence(popup).Then(ScaleTo(popup, 0.6f, 0)).Then(ScaleTo(popup, 1, 0.3f).With(Ease::outBack));
  }

 private:
  void Started() override {
    song->Play();
    list->SetSource(this);
  }

  void Frame() override {
    int now = int(song->Time() * beatsPerMinute / 60);
    if (now == beat) return;
    beat = now;
    stage->Play("Beat");
    PunchScale(title, {0.06f, 0.06f}, 0.25f);
  }

  // ---- the list of dancers ----
  int Count() override { return int(cast.size()); }
  const Object& Model(int) override { return *rowTemplate; }
  void Bind(Object& cell, int row) override {
    cell.Get<Label>()->SetText(cast[row].name);
    auto button = cell.Get<Button>();
    button->onTap.Clear();
    button->onTap.Add(this, [this, row] { dancer->rig = Assets::Load<Rig>(cast[row].rig); });
  }

  struct Member {
    const char *name, *rig;
  };
  static constexpr std::array cast{
      Member{"Pip", "characters/pip"},
      Member{"Skipper Glum", "characters/skipper"},
      Member{"Professor Tock", "characters/tock"},
      Member{"The Hush", "characters/hush"},
      Member{"Volta", "characters/volta"},
      Member{"Gran Wick", "characters/wick"},
  };

  Ref<Figure> dancer, stage;
  Ref<Particles> sparks;
  Ref<AudioSource> song;
  Ref<Camera> camera;
  Ref<Object> title, popup, rowTemplate;
  Ref<ListView> list;
  MaterialPtr dusk;
  float beatsPerMinute = 120;
  int beat = 0;

  FIELDS(Dance, Component, dancer, stage, sparks, song, camera, title, popup, rowTemplate, list, dusk,
         beatsPerMinute)
};
REGISTER(Dance, Cheer, ToggleLight, TurnScreen, ShowPopup)

int main(int count, char** arguments) try {
  Engine engine(Options::Read(count, arguments));
  ConsoleView::Offer([] { return true; });  // F1 opens it
  Scenes::Load("examples/dance");
  return engine.Run();
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 2;
}
