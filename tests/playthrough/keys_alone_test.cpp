// Whoever has neither a finger nor a mouse gets everywhere, too.
#include <deque>
#include <map>

#include "battle/fight/battle_commands.h"
#include "core/values/main_storage.h"
#include "engine/driver/script.h"
#include "engine/input/keys.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/scroll_view.h"
#include "online/client/server_commands.h"
#include "played_song.h"
#include "touchable.h"
#include "ui/popups/ad_card.h"
#include "ui/scenes/screens.h"
#include "ui/ui_commands.h"
#include "ui/widgets/focus.h"

using namespace quorvel;

namespace {

constexpr std::array arrows{Key::left, Key::right, Key::down, Key::up};

class KeysAlone : public PlayedSong {
 protected:
  using Widgets = std::vector<Ref<Widget>>;

  void SetUp() override {
    PlayedSong::SetUp();
    if (!engine) return;
    AddUiCommands();
    AddServerCommands();
    AdCard::Offer();
    GameConfig.IS_LOGIN_BONUS_ENABLED = GameConfig.IS_REWARD_ACHIEVEMENT_ENABLED = 0;
  }
  void Do(const std::string& lines) { EXPECT_TRUE(Script::Play("lines", lines)) << DescribeShown(); }
  void Press(int key) {
    for (auto kind : {InputEvent::keyDown, InputEvent::keyUp}) {
      Input::The().Feed({.kind = kind, .id = key});
      engine->Step(frame);
    }
  }

  // ---- what there is to press ----
  static Ref<Widget> Chosen() {
    for (auto& focus : World::The().ActiveScene().AllInChildren<Focus>())
      if (auto chosen = focus->Chosen()) return chosen;
    return nullptr;
  }
  static void Collect(const std::vector<engine::Shown>& shown, Widgets& into) {
    for (auto& one : shown) {
      if (const Ref<Widget> widget = TouchableOf(one)) into.push_back(widget);
      const std::size_t known = into.size();
      Collect(one.children, into);
      const Ref<ScrollView> list = one.object->Get<ScrollView>();
      if (list && into.size() == known && list->Follows({0, 1}))
        into.push_back(list);  // there is more to read
    }
  }
  static Widgets All() {
    Widgets all;
    Collect(ShownNow(), all);
    return all;
  }
  static bool IsIn(const Widgets& all, const Ref<Widget>& one) {
    return std::ranges::find(all, one) != all.end();
  }
  // Those beside lists come first, before a list has moved.
  Widgets Missing(Widgets all) const {
    std::erase_if(
        all, [&](auto& each) { return !each || !each->Owner().IsActiveInScene() || IsIn(reached_, each); });
    Widgets fixed = all;
    std::erase_if(fixed, [](auto& each) { return each->Owner().template InParents<ScrollView>(); });
    return fixed.empty() ? all : fixed;
  }
  static std::string NameOf(const Ref<Widget>& widget) {
    const Object& object = widget->Owner();
    return (object.Parent() ? object.Parent()->name + "/" : "") + object.name;
  }

  // ---- getting there ----
  // Towards what one sees, and where that does not lead there, by any way that was not tried. What only comes
  // into sight on the way is left again: lists are long. Tells what was not reached.
  Widgets Walk() {
    led_.clear();
    const Widgets here = All();
    for (int presses = 0; presses < 300 && Chosen(); ++presses) {
      const Ref<Widget> at = Chosen();
      if (!IsIn(reached_, at)) reached_.push_back(at);
      const Widgets missing = Missing(here);
      const int arrow = missing.empty() ? -1 : NextArrow(at.Get(), missing);
      if (arrow < 0) break;
      Press(arrows[std::size_t(arrow)]);
      led_[at.Get()][std::size_t(arrow)] = IsIn(here, Chosen()) ? Chosen().Get() : at.Get();
      for (int i = 0; i < 4 && !IsIn(here, Chosen()); ++i) Press(arrows[std::size_t(arrow ^ 1)]);
    }
    return Missing(here);
  }
  // Lists of tabs move on with the ring, and so never show all of them at once.
  bool IsNextToReached(const Ref<Widget>& one) const {
    const auto list = one->Owner().InParents<ScrollView>();
    return list && list->horizontal && std::ranges::any_of(reached_, [&](auto& each) {
             return each && each->Owner().IsBelow(list->Owner());
           });
  }
  // Towards the nearest one that this has not been tried for.
  int NextArrow(Widget* from, const Widgets& missing) {
    int best = -1;
    float shortest = INFINITY;
    for (auto& to : missing) {
      const Vec2 way = ToScreen(to->Owner(), {}) - ToScreen(from->Owner(), {});
      const bool isAside = std::abs(way.x) > std::abs(way.y);
      const int arrow = isAside ? (way.x < 0 ? 0 : 1) : (way.y < 0 ? 2 : 3);
      if (led_[from][std::size_t(arrow)] || way.Length() >= shortest) continue;
      shortest = way.Length();
      best = arrow;
    }
    return best < 0 ? NextUntried(from) : best;
  }
  // The first step on the shortest known way to an arrow that was not tried.
  int NextUntried(Widget* from) {
    std::deque<std::pair<Widget*, int>> open{{from, -1}};
    std::vector<Widget*> known{from};
    for (; !open.empty(); open.pop_front()) {
      const auto [at, firstStep] = open.front();
      for (int arrow = 0; arrow < 4; ++arrow) {
        Widget* next = led_[at][std::size_t(arrow)];
        const int step = firstStep < 0 ? arrow : firstStep;
        if (!next) return step;
        if (std::ranges::find(known, next) != known.end()) continue;
        known.push_back(next);
        open.emplace_back(next, step);
      }
    }
    return -1;
  }
  void GoOnWhileItLeads(int arrow) {
    if (Chosen() && Chosen()->Owner().Get<Slider>()) Press(Key::left);  // which takes the arrows itself
    for (Ref<Widget> last; Chosen() && !(Chosen() == last); Do("wait 0.3")) {
      last = Chosen();
      for (int i = 0; i < 10; ++i) Press(arrow);
    }
  }

  // ---- what is wrong with what is open now ----
  std::string Faults() {
    reached_.clear();
    Press('x');  // any key calls the ring
    Do("wait 0.1");
    const Ref<Widget> first = Chosen();
    if (!first) return All().empty() ? "" : "no ring comes\n";
    std::string faults;
    const auto mark = first->Owner().InChildren<FirstChoice>();
    const bool isMarked = mark && mark->IsOn(), isInList = bool(first->Owner().InParents<ScrollView>());
    if (!isMarked && !isInList) faults += "no first choice, but " + NameOf(first) + "\n";
    for (int arrow : {Key::down, Key::up}) {
      Walk();
      if (!Missing(All()).empty()) GoOnWhileItLeads(arrow);
    }
    for (auto& each : Walk())
      if (!IsNextToReached(each)) faults += "out of reach: " + NameOf(each) + "\n";
    return faults;
  }

 private:
  Widgets reached_;
  std::map<Widget*, std::array<Widget*, 4>> led_;  // where each arrow leads
};

// Each shape of the window, and which part of all screens.
class ScreensByKeys : public KeysAlone, public testing::WithParamInterface<std::tuple<const char*, int>> {};

}  // namespace

TEST_P(ScreensByKeys, LeadToEveryButtonAndBack) {
  const auto [shape, part] = GetParam();
  Do(std::string("company\nturn ") + shape);
  MainStorage::SetPlayerName("Anna");  // who is asked for none
  int number = 0;
  for (auto& file : Assets::List("screens")) {
    if (number++ % 4 != part) continue;
    const std::string name = std::filesystem::path(file).stem().string();
    SCOPED_TRACE(name);
    Do("scene ModeSelect5\nwait 0.5");
    for (int i = 0; i < 3 && Screens::IsAnyOpen(); ++i) Do("key 27\nwait 0.4");
    const Ref<Page> page = Screens::Open(name);
    Do("wait 1.5");
    EXPECT_EQ(Faults(), "");
    if (name == "battle-result") continue;  // it leads out of the song that it lies over
    for (int i = 0; i < 6 && page && page->IsOpen(); ++i) Do("key 27\nwait 0.5");
    EXPECT_FALSE(page && page->IsOpen()) << "there is no way back";
  }
}
INSTANTIATE_TEST_SUITE_P(KeysAlone, ScreensByKeys,
                         testing::Combine(testing::Values("9:16", "16:9"), testing::Range(0, 4)));

TEST_F(KeysAlone, AnswerWhateverOpensByItself) {
  AddBattleCommands();
  const std::string song = "play salt-and-sparks normal\nuntil \"Score:\" 9\n";
  for (const std::string& lines :
       {std::string("scene ModeSelect5\nwait 1\nask \"Ready?\" 4"), std::string("reward coins"),
        std::string("ad"), song + "key 27",
        song + "health 1\nuntil \"Continue\" 30\nwait 1.6\ntap \"Continue\"", song + "result 87",
        song + "result 0",
        std::string("company\nbattle salt-and-sparks normal live\nwait 8\nlose\nwait 9")}) {
    SCOPED_TRACE(lines);
    Do(lines + "\nwait 1.5");
    EXPECT_EQ(Faults(), "");
  }
}

TEST_F(KeysAlone, LeadBackToTheScreenFromWhichAMenuWasEntered) {
  Do("company\nscene ModeSelect5\nwait 1\nopen events\nwait 1\ntap \"The Lost Letter\"\nuntil \"Clean "
     "Sweep\"");
  Do("wait 1\nkey 27\nuntil \"Seven evenings\"\nwait 1\nkey 27\nwait 0.5");
  EXPECT_FALSE(Screens::IsAnyOpen());
}
