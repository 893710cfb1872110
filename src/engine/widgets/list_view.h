// A scroll view for long lists: only the rows that show exist, and they are used again and again.
#pragma once
#include <vector>

#include "engine/widgets/scroll_view.h"

namespace engine {

// Rows stand below each other, or beside each other if the view scrolls sideways.
class ListView : public ScrollView {
 public:
  // What the list shows. Each row is a copy of a template, and these copies are its cells:
  //
  //   int Count() override { return int(places.size()); }
  //   const Object& Model(int) override { return *rowTemplate; }
  //   void Bind(Object& cell, int row) override { cell.Get<PlaceRow>()->Show(places[row]); }
  struct Source {
    virtual ~Source() = default;
    virtual int Count() = 0;
    virtual const Object& Model(int row) = 0;  // rows with the same template share their cells
    virtual void Bind(Object& cell, int row) = 0;
    virtual void Made(Object& /*cell*/) {}    // a new one, which shows nothing yet
    virtual float Size(int row, Axis along);  // as long as its template, unless a row says otherwise
    // So many like it stand beside each other, in a list that goes down.
    virtual int Columns(int /*row*/) { return 1; }
  };

  float spacing = 0, before = 0, after = 0;  // between the rows (and columns), and at both ends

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
  int First() const;                // of the rows that show
  int Last() const;                 // before the first one if nothing shows
  Ref<Object> Cell(int row) const;  // none while it does not show

 private:
  struct Shown {
    int row;
    Ref<const Object> model;
    Ref<Object> cell;  // in a place of its own, which is as long as the row
  };
  struct Line {  // of rows that stand beside each other
    float start = 0;
    int first = 0, columns = 1;
  };
  using Lines = std::vector<Line>;  // with an empty one behind all rows
  void LateFrame() override;
  Source* Current() const { return hasKeeper_ && !keptBy_ ? nullptr : source_; }
  Axis Along() const { return vertical ? Axis::y : Axis::x; }
  void MakeContent();
  void ArrangeLines();
  void GoTo(Vec2 place);
  Vec2 PlaceAfter(float passed) const;  // of the content, so much of which lies before the view
  int RowCount() const { return lines_.back().first; }
  template <class T>
  static Lines::const_iterator NextLine(const Lines& lines, T behind, T Line::*beginning);
  float Passed() const;  // how much of the content lies before the view
  void ShowRows();
  void ShowRow(int row);
  Object& Take(int row, const Object& model);
  void Place(Object& cell, int row);
  void PlaceInColumn(Object& cell, int column, int columns);
  void Settle();

  Source* source_ = nullptr;
  Ref<Entity> keptBy_;
  bool hasKeeper_ = false;
  Lines lines_ = Lines(1), formerLines_ = Lines(1);
  float stillToSlide_ = 0;  // of the way from there, from 1 to 0
  std::vector<Shown> shown_, spare_;

  FIELDS(ListView, ScrollView, spacing, before, after)
};

}  // namespace engine
