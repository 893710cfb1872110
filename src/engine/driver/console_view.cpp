/*
 * Puts the console on the screen: a submitted line is logged and run by `Console`, and the panel
 * shows the recent log, fetched anew each frame while it is open.
 */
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

void ConsoleView::Offer(std::function<bool()> allowed) {
  // Set before the view exists, since `Frame` calls it on F1 and an empty function would throw.
  allowed_ = std::move(allowed);
  Templates::Instantiate("ui/console", &World::The().Kept());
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
  if (Input::The().KeyDown(Key::f1) && allowed_()) {
    panel->SetActive(!panel->IsActive());
    if (panel->IsActive()) line->Edit();
  }
  if (panel->IsActive()) log->SetText(RecentLog());
}

}  // namespace engine
