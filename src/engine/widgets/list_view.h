// A scroll view for long lists: only the rows that show exist, and they are used again and again.
#pragma once
#include <vector>

#include "engine/widgets/scroll_view.h"

namespace engine {

// Rows stand below each other, or beside each other if the view scrolls sideways.
class ListView : public ScrollView {
 public:
  // What the list shows. Rows may differ in size and in kind; rows of one kind share their cells.
  struct Source {
    virtual ~Source() = default;
    virtual int Count() = 0;
    virtual float Size(int row) = 0;
    virtual int Kind(int /*row*/) { return 0; }
    virtual void Build(Object& cell,
                       int kind) = 0;  // once for each new cell, an empty rectangle as wide as the list
    virtual void Bind(Object& cell, int row) = 0;  // fills it for a row
  };

  float spacing = 0, before = 0, after = 0;  // between the rows, and at both ends

  // A source that is itself a component may go before the list does; any other must stay.
  template <class T>
  void SetSource(T* source) {
    source_ = source;
    keptBy_ = nullptr;
    if constexpr (std::is_base_of_v<Entity, T>) keptBy_ = source;
    hasKeeper_ = bool(keptBy_);
    Reload(false);
  }
  // After the number, sizes or kinds of rows have changed. If it keeps its position, the rows slide to where
  // they stand now.
  void Reload(bool keepPosition);
  // Rows have moved after a tap, and another one may have come under the finger: a second tap does not mean
  // it.
  void IgnoreSecondTap();
  void Refresh();  // after only their content has changed
  void JumpTo(int row);
  void Reveal(int row);  // moves no further than the row needs to show whole
  // Where the content lies while this row stands at its place in the view: 0 begins it, 0.5 is its middle.
  //   MoveTo(list->content, list->PlaceFor(7, 0.5f), 0.3f);
  Vec2 PlaceFor(int row, float part) const;
  Vec2 PlaceToShow(int row) const;  // the same for `Reveal`
  int First() const;                // of the rows that show; -1 without any
  int Last() const;
  Ref<Object> Cell(int row) const;  // none while it does not show

 private:
  struct Shown {
    int row, kind;
    Ref<Object> object;
  };
  void LateFrame() override;
  Source* Current() const { return hasKeeper_ && !keptBy_ ? nullptr : source_; }
  Axis Along() const { return vertical ? Axis::y : Axis::x; }
  void MakeContent();
  void GoTo(Vec2 place);
  Vec2 PlaceAfter(float passed) const;  // of the content, so much of which lies before the view
  int RowAt(float place) const;
  float Passed() const;  // how much of the content lies before the view
  void ShowRows();
  void ShowRow(int row);
  Object& Take(int row, int kind);
  void Place(Object& cell, int row);
  void Settle();

  Source* source_ = nullptr;
  Ref<Entity> keptBy_;
  bool hasKeeper_ = false;
  std::vector<float> starts_;  // of each row, and behind the last one
  std::vector<float> formerStarts_;
  float stillToSlide_ = 0;  // of the way from there, from 1 to 0
  std::vector<Shown> shown_, spare_;

  FIELDS(ListView, ScrollView, spacing, before, after)
};

}  // namespace engine
