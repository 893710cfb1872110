#include "console_view.h"

#include "engine/draw/label.h"
#include "engine/driver/console.h"
#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "engine/objects/log.h"
#include "engine/objects/template.h"
#include "engine/objects/world.h"
#include "engine/widgets/input_field.h"

namespace engine {

REGISTER(ConsoleView)

void ConsoleView::Allow(bool allowed) {
  static Ref<Object> console;
  if (allowed == bool(console)) return;
  if (allowed)
    console = Templates::Instantiate("ui/console", &World::The().Kept());
  else
    console->Destroy();
}

void ConsoleView::Created() {
  line->onSubmit.Add(this, [this](const std::string& command) {
    Log("> " + command);
    Console::Run(command);
    line->Set("", false);
    line->Edit();
  });
}

void ConsoleView::Frame() {
  if (Input::The().KeyDown(Key::f1)) {
    panel->SetActive(!panel->IsActive());
    if (panel->IsActive()) line->Edit();
  }
  if (panel->IsActive()) log->SetText(RecentLog());
}

}  // namespace engine
