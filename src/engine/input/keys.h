// Key codes as players' settings store them, and what each key is called on the screen.
#pragma once
#include <string>

namespace engine {

// Letters, digits and signs are their lower-case character codes.
namespace Key {
enum : int {
  backspace = 8,
  tab = 9,
  enter = 13,
  escape = 27,
  space = 32,
  del = 127,
  keypad0 = 256,
  keypadEnter = 271,
  up = 273,
  down = 274,
  right = 275,
  left = 276,
  home = 278,
  end = 279,
  f1 = 282,
  rightShift = 303,
  leftShift = 304,
  rightControl = 305,
  leftControl = 306,
  rightCommand = 309,
  leftCommand = 310
};
}

// Keys that edit a text, as signs among the letters that were typed.
namespace Stroke {
enum : char { home = 1, left = 2, end = 5, right = 6, backspace = 8, del = 127 };
}
char StrokeOf(int key);  // 0: it edits nothing

std::string KeyName(int key);  // "A", "Left arrow"; empty for an unknown one
std::string KeySign(int key);  // as it is printed on the key, in any language: "A", "←"

// The window library numbers some keys differently. 0: a key that we don't know.
int KeyOfWindow(int windowKey);
// Where letters are not Latin ones, a key is the Latin letter that stands in its place elsewhere.
int KeyOfWindow(int windowKey, int place);
// The key that stands on this keyboard where an English one has the letter: on a French one, Q for A.
int KeyInPlaceOf(int letter);

}  // namespace engine
