// The rows in which a singer is described. Each writes into the description when typing has ended.
#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "content/gallery_utils.h"
#include "content/gif_pictures.h"
#include "core/read_number.h"
#include "core/texts/text_translator.h"
#include "engine/widgets/button.h"
#include "engine/widgets/late_picture.h"
#include "engine/widgets/switch.h"
#include "selection/looks/character_builder_view.h"
#include "ui/popups/toast_manager.h"

namespace quorvel {

// Take calls this after it has put the data in place. The rows keep references into that data, so
// it must not be replaced while they exist.
void CharacterBuilderView::LoadListCharacterDataIntoTextField() {
  CharacterGifData& data = Data();
  // AddPicture appends one entry for each animation, in order; without clearing, the indices would
  // no longer match those of the animations.
  poseRows.clear();
  AddHead("Pictures");
  for (std::size_t animation = 0; animation < data.animations.size(); ++animation) AddPicture(animation);

  AddHead("On the health bar");
  AddIcon("Health Icon", &CharacterGifData::health_icon_url);
  AddIcon("Health Die Icon", &CharacterGifData::health_icon_die_url);
  AddNumbers("Health Bar Colors", data.healthbar_colors, {"Red", "Green", "Blue"});
  AddNumbers("Miss Colors", data.miss_colors, {"Red", "Green", "Blue"});

  AddHead("On the stage");
  AddToggle("Is Boyfriend", data.is_boyfriend);
  AddNumbers("Foot Position", data.footPosition, {"X", "Y"});
  AddNumbers("Camera Position", data.camera_position, {"X", "Y"});
  Object& line = Object::Copy(*prefabLine, transformInputFieldHolder.Get());
  AddNumber(line, "Sing Duration", data.sing_duration);
  AddNumber(line, "Scale", data.scale);
  AddNumber(line, "Speed", data.speed);
  AddNumber(line, "Dance Every Num Beats", data.danceEveryNumBeats);
}

// ==== what they consist of ====

void CharacterBuilderView::AddHead(const char* title) {
  Object& head = Object::Copy(*prefabText, transformInputFieldHolder.Get());
  head.name = title;
  head.Get<Label>()->SetText(Translated(title));
}

// `text` has to outlive the row, as it is written when typing ends. Callers get the row back to
// attach their own buttons and numbers to it.
Object& CharacterBuilderView::AddRow(const std::string& title, std::string& text,
                                     std::function<void()> changed) {
  Object& row = Object::Copy(*prefabInputField, transformInputFieldHolder.Get());
  row.name = title;
  row.Find("Row/Title")->Get<Label>()->SetText(Translated(title));
  InputField& input = *row.Find("Row/Address")->Get<InputField>();
  input.Set(text, false);
  input.onEnd.Add(*this, [&input, &text, changed] {
    // Leaving the field untouched must not count as a change: for a pose, `changed` would throw
    // away the feet and faces of the sample.
    if (input.Text() == text) return;
    text = input.Text();
    changed();
  });
  return row;
}

// Whoever has another body needs other feet, and no face or pose that came with the game: what is missing is
// seen as the picture that there is.
static void ForgetSample(CharacterGifData& singer, std::size_t animation) {
  const auto isOfGame = [](const std::string& url) { return !url.empty() && !LatePicture::IsAddress(url); };
  bool wasSample = animation == 0;
  if (LatePicture::IsAddress(singer.animations[animation].url))
    for (GifAnimation& pose : singer.animations)
      if (isOfGame(pose.url)) {
        pose.url.clear();
        wasSample = true;
      }
  if (!wasSample) return;
  singer.footPosition.clear();
  // Faces that the player has chosen are addresses, and stay.
  for (auto* face : {&singer.health_icon_url, &singer.health_icon_die_url})
    if (isOfGame(*face)) face->clear();
}

void CharacterBuilderView::AddPicture(std::size_t animation) {
  GifAnimation& pose = Data().animations[animation];
  // The index is captured and the data looked up when typing ends, because ForgetSample has to see
  // all poses and not just this one.
  Object& row = AddRow(pose.name, pose.url, [this, animation] {
    ForgetSample(Data(), animation);
    Changed();
  });
  row.Find("Row")->Get<Button>()->onTap.Add(*this, [this, animation] { ShowAnimation(int(animation)); });
  Object& pick = *row.Find("Row/Pick");
  pick.Get<Button>()->onTap.Add(*this, [this, animation] { Run(PickPicture(animation)); });
  // Comes after the lookup by "Row/Pick"; from here on that path no longer finds the button.
  pick.name = "Pick " + pose.name;  // by which scripts find it
  Object& numbers = *row.Find("Numbers");
  AddNumber(numbers, "Speed", pose.speed);
  AddNumber(numbers, "Scale", pose.scale);
  AddNumber(numbers, "X Offset", pose.xOffset);
  AddNumber(numbers, "Y Offset", pose.yOffset);
  // Keeps the part with the numbers, not the whole row: ShowAnimation hides just that part, and
  // ShowFaults goes to its parent to reach the rest.
  poseRows.push_back(numbers);
}

// Takes a pointer to a member and not a reference, since the same field may have to be set in
// another copy of the singer, when Give brings the picture.
void CharacterBuilderView::AddIcon(const char* title, std::string CharacterGifData::*address) {
  Object& row = AddRow(title, Data().*address, [this] { Changed(); });
  row.Find("Row/Pick")->Get<Button>()->onTap.Add(*this, [this, address] { Run(PickIcon(address)); });
}

void CharacterBuilderView::AddToggle(const char* title, bool& value) {
  Object& row = Object::Copy(*prefabToggle, transformInputFieldHolder.Get());
  row.name = title;
  row.Find("Title")->Get<Label>()->SetText(Translated(title));
  Switch& toggle = *row.InChildren<Switch>();
  // Set before anybody listens, so that filling in the value is not taken for a change by the
  // player.
  toggle.Set(value, false);
  toggle.onChange.Add(*this, [this, &value](bool on) {
    value = on;
    Changed();
  });
}

// What is no number leaves the value as it was. `take` puts another one into its place.
template <class Number, class Take>
void CharacterBuilderView::AddNumber(Object& line, const char* title, Number value, Take take) {
  Object& cell = Object::Copy(*prefabInlineInputFieldText, &line);
  cell.name = title;
  cell.Find("Title")->Get<Label>()->SetText(Translated(title));
  InputField& input = *cell.InChildren<InputField>(true);
  input.Set(fmt::format("{}", value), false);
  // `now` lives in the listener and holds the last number accepted, to which the field returns.
  input.onEnd.Add(*this, [this, &input, take, now = value]() mutable {
    const auto typed = ReadNumber<Number>(input.Text());
    // Infinity and NaN are refused like any other text that is no number. With 1.5 in place, "abc"
    // turns back into "1.5"; "1.50" is the same number and is merely written anew, without a
    // refresh.
    const bool isOther = typed && std::isfinite(double(*typed)) && *typed != now;
    if (isOther) take(now = *typed);
    input.Set(fmt::format("{}", now), false);
    if (isOther) Changed();
  });
}

template <class Number>
void CharacterBuilderView::AddNumber(Object& line, const char* title, Number& value) {
  AddNumber(line, title, value, [&value](Number typed) { value = typed; });
}

// Missing ones show as 0, and are there as soon as one of them has been typed.
template <class Number>
void CharacterBuilderView::AddNumbers(const char* title, std::vector<Number>& values,
                                      std::initializer_list<const char*> titles) {
  AddHead(title);
  Object& line = Object::Copy(*prefabLine, transformInputFieldHolder.Get());
  for (std::size_t place = 0, count = titles.size(); const char* each : titles) {
    // Holds the vector and not one of its elements, because resizing may move them. If both foot
    // positions are missing and Y is typed as 3, the vector becomes 0, 3. Longer vectors keep
    // their length.
    auto take = [&values, place, count](Number typed) {
      values.resize(std::max(values.size(), count));
      values[place] = typed;
    };
    // Must be called before `place` moves on; `take` has already copied its value, so each field
    // writes to its own place.
    AddNumber(line, each, place < values.size() ? values[place] : Number(), take);
    ++place;
  }
}

// ==== pictures of this device ====

// The address of the copy. Empty: there is none, and the player knows why.
static Answer<std::string> Pick(FileDialog dialog, PictureKind kind) {
  auto tell = [](const char* why) { ToastTranslated(why); };
  if (!FileDialog::IsAvailable()) {
    tell("Files cannot be picked on this device. Type the address of a picture instead.");
    co_return "";
  }
  const FileDialog::Files files = co_await dialog.Ask();
  // Closing the dialogue without a choice gives no message, since the player did that on purpose.
  // Of several files the first is taken.
  if (files.empty()) co_return "";
  const GifPictures::Fault fault = co_await GifPictures::Copy(files.front(), kind);
  if (!fault.empty()) tell(fault.c_str());
  co_return fault.empty() ? GalleryUtils::AddressOf(files.front()) : "";
}

// Take writes the name of the singer back into the field. Without the typed name in this copy, a
// picture would undo a name that has not been saved yet.
CharacterGifData CharacterBuilderView::Named() const {
  CharacterGifData singer = Data();
  singer.id = inputFieldId->Text();
  return singer;
}

// It belongs to the singer for whom the dialogue was opened, whoever is on the screen by now.
void CharacterBuilderView::Give(int asked, const std::string& id,
                                const std::function<void(CharacterGifData&)>& picture) {
  // The singer on the screen is changed there and left for the player to save. Any other one is
  // loaded by its id and saved at once, because nobody would do it later.
  auto singer = asked == opened ? Named() : CharacterGifData::LoadById(id);
  if (!singer) return;  // it was left without being saved
  picture(*singer);
  if (asked == opened) return Take(std::move(*singer));
  const char* outcome = singer->Save()
                            ? "Character saved: {0}"
                            : "There is no room for it. Is the disk full? Make some room and try again.";
  ToastTranslated(outcome, id);
}

// As large as singers are, so that it hides neither notes nor others. The player can change it.
static Answer<float> ScaleFor(std::string address) {
  constexpr float largest = 400;
  const auto loaded = co_await GifPictures::Load({address});
  const auto found = loaded.find(address);
  // A picture that cannot be loaded keeps the scale 1, so that it can still be entered.
  if (found == loaded.end() || !found->second.picture) co_return 1;
  const Vec2 size = found->second.picture->first->size;
  // Rounded down to two digits, so that the longer side stays within 400. A picture of 1300 by 900
  // gets 0.3 and is 390 wide; one of 300 by 200 stays at 1, as nothing is made larger.
  co_return std::min(1.f, std::floor(100 * largest / std::max(size.x, size.y)) / 100);
}

Routine CharacterBuilderView::PickPicture(std::size_t animation) {
  // Number and id are noted before the first wait; afterwards another singer may be on the screen.
  const int asked = opened;
  const std::string id = Data().id;
  const std::string address =
      co_await Pick({Translated("Choose an animated picture"), "image/gif"}, PictureKind::animated);
  if (address.empty()) co_return;
  const float scale = co_await ScaleFor(address);
  // Set before Give, because the refresh that follows shows the pose at this index.
  if (asked == opened) animationIndex = int(animation);
  Give(asked, id, [&](CharacterGifData& singer) {
    // The description may have been replaced by a text with fewer poses while the dialogue was
    // open.
    if (animation >= singer.animations.size()) return;
    GifAnimation& pose = singer.animations[animation];
    // Choosing the same picture again keeps the scale that the player may have set by hand.
    if (std::exchange(pose.url, address) != address) pose.scale = scale;
    ForgetSample(singer, animation);
  });
}

Routine CharacterBuilderView::PickIcon(std::string CharacterGifData::*address) {
  const int asked = opened;
  const std::string id = Data().id;
  const std::string picked = co_await Pick({Translated("Choose a picture"), "image/png"}, PictureKind::still);
  if (!picked.empty()) Give(asked, id, [&](CharacterGifData& singer) { singer.*address = picked; });
}

void CharacterBuilderView::ShowFaults() {
  // Goes through all rows at each refresh, so that a message also disappears when its pose has no
  // fault any more. Faults are found by the name of the pose.
  for (std::size_t animation = 0; animation < poseRows.size(); ++animation) {
    const auto fault = character->Faults().find(Data().animations[animation].name);
    const Ref<Object> told = poseRows[animation]->Parent()->Find("Fault");
    told->SetActive(fault != character->Faults().end());
    if (told->IsActive()) told->Get<Label>()->SetText(Translated(fault->second));
  }
}

}  // namespace quorvel
