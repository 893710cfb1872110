#include "catalogue/level_controller.h"
#include "screen_test.h"
#include "ui/custom_select_option_ui.h"
#include "ui/week_dropdown.h"

using namespace quorvel;

namespace {

struct Choices : ScreenTest {
  Object& scene = world.ActiveScene();
  std::string told;
};

}  // namespace

TEST_F(Choices, ArrowsEndOrGoRound) {
  auto button = [&](const char* name) -> Button& { return Object::Make(name).Add<Button>(); };
  std::vector<Ref<Object>> options{Object::Make("a"), Object::Make("b"), Object::Make("c")};
  for (bool isCircle : {false, true}) {
    auto& choice = scene.Add<CustomSelectOptionUI>([&](auto& made) {
      made.optionObjs = options;
      made.btnNext = button("next");
      made.btnPrevious = button("previous");
      made.isCircleLoop = isCircle;
    });
    choice.onPreviousAction = [&](int index) { told += std::to_string(index); };
    Frame();
    EXPECT_EQ(choice.btnPrevious->Owner().IsActive(), isCircle);
    choice.Previous();
    EXPECT_EQ(choice.GetCurrentSelection(), isCircle ? 2 : 0);
    choice.SetCurrentSelection(3);
    choice.SetCurrentSelection(1);
    EXPECT_TRUE(options[1]->IsActive());
    EXPECT_FALSE(options[0]->IsActive() || options[2]->IsActive());
  }
  EXPECT_EQ(told, "2");
}

TEST_F(Choices, WeeksCanBePickedAndStepped) {
  auto catalogue = std::make_shared<SongData>();
  catalogue->listSong.resize(4);
  for (int week = 0; week < 4; ++week) {
    catalogue->listSong[week].weekId = "w" + std::to_string(week);
    catalogue->listSong[week].singer = "Week " + std::to_string(week);
  }
  GameConfig.MAX_WEEK_SHOW_IN_GAME = 2;
  world.Kept().Add<LevelController>().PrepareListSong(catalogue);
  auto& list = Object::Make("List").Add<DropDown>();
  auto& weeks = scene.Add<WeekDropdown>([&](auto& made) { made.dropdown = list; });
  weeks.OnValueChangedEvent.Add(weeks, [&](int week) { told += std::to_string(week); });

  weeks.Show(5);
  weeks.Show(5);  // again: the same two, and still told once
  EXPECT_EQ(list.Options().size(), 2u);
  EXPECT_EQ(weeks.GetCurrentWeek(), 1);
  weeks.PreviousWeek();
  weeks.NextWeek();
  weeks.NextWeek();
  EXPECT_EQ(weeks.GetCurrentWeek(), 2);
  weeks.SetWeek(1);
  weeks.SetWeek(9);
  EXPECT_EQ(weeks.GetCurrentWeek(), 1);
  list.Set(1);  // by hand
  EXPECT_EQ(told, "212");
}
