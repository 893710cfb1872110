// A text to type: a line, or several.
#pragma once
#include <functional>

#include "engine/draw/label.h"
#include "engine/widgets/back_key.h"
#include "engine/widgets/widget.h"

namespace engine {

// Shows where typing goes on, or that all is selected, and cuts off what does not fit. An InputField puts it
// on its label.
class TextCursor : public Visual {
 public:
  bool visible = false;
  LetterPlace at;
  float from = 0, to = 0;  // what is selected, along the label,
  int lines = 1;           // on all of these
  Vec2 shift;              // of the label, so that the cursor of a long text stays in sight
  Vec2 ShiftIn(const Rect& room) const;
  void Prepare(Painter& painter) override;
  void Draw(Painter& painter) override;

  FIELDS(TextCursor, Visual)
};

class InputField : public Widget {
 public:
  int limit = 0;          // letters; 0: any number
  std::string allowed;    // "0123456789"; empty: all letters
  bool secret = false;    // shows dots
  bool replaces = false;  // all is selected at first: what is typed or pasted takes its place
  bool wraps = false;     // a long text goes on below, in a label that begins at its top
  bool listens = false;   // whoever types writes into it, without touching it first
  std::function<std::string(std::string_view)> spelling;  // what to write for what is typed; none: the same
  Event<const std::string&> onChange;
  Event<> onRefused;                   // not all that was typed is allowed, or has room
  Event<const std::string&> onSubmit;  // with the enter key
  Event<> onEnd;                       // typing has ended, whatever the reason

  const std::string& Text() const { return text; }
  void Set(const std::string& to, bool tell = true);  // silently when code only fills in what is stored
  void SetText(const std::string& to) { Set(to); }

  static Ref<InputField> Current();  // the one that is typed into: the game's own keys should rest meanwhile
  void Edit();
  void EndEdit();

  bool Takes() const override { return true; }
  void Up(const Finger& finger, bool inside) override;

 private:
  void Enabled() override { Show(); }
  void Frame() override;
  void Disabled() override { EndEdit(); }

  bool IsMeant() const;
  void Take(const std::string& typed);
  void Strike(char stroke);
  void RepeatHeld();
  void TakeCommands();
  void Insert(const std::string& keys);
  void Erase(std::size_t from, std::size_t to);
  void Show();
  void ShowCursor();
  std::string Visible(std::size_t end) const;

  std::string text;
  Ref<Label> label;
  Ref<Object> hint;  // shows while there is no text

  std::size_t cursor_ = 0;  // in bytes, always between two letters
  bool allSelected_ = false;
  float heldFor_ = 0;  // a key that is held strikes again and again
  Ref<TextCursor> mark_;
  Ref<BackKey> back_;

  FIELDS(InputField, Widget, limit, allowed, secret, replaces, wraps, listens, text, label, hint, onChange,
         onRefused, onSubmit, onEnd)
};

}  // namespace engine
