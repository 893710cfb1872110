/*
 * Translates SDL's keys into the engine's own codes, and these into names and signs for the
 * player. Visible characters have the same code on both sides and skip the table; the other known
 * keys have a row in it. Searches take the first row that fits, so the order of rows matters where
 * a code occurs twice. Where a layout gives no usable letter, the place of the key on the keyboard
 * decides.
 */
#include "keys.h"

#include <SDL_keyboard.h>
#include <SDL_keycode.h>
#include <SDL_scancode.h>

#include <algorithm>
#include <iterator>

namespace engine {

namespace {
struct KeyRow {
  int code, windowKey;
  const char* name;
  // A row that gives no sign shows its name instead.
  const char* sign = name;
};
// Escape has two rows: both window keys lead to the same code, but its name comes from the first,
// so "Back" has to stay behind "Escape".
constexpr KeyRow keyTable[] = {
    {Key::backspace, SDLK_BACKSPACE, "Backspace", "⌫"},
    {Key::tab, SDLK_TAB, "Tab", "⇥"},
    {Key::enter, SDLK_RETURN, "Enter", "↵"},
    {19, SDLK_PAUSE, "Pause"},
    {Key::escape, SDLK_ESCAPE, "Escape"},
    {Key::escape, SDLK_AC_BACK, "Back"},  // a phone's back key
    {Key::space, SDLK_SPACE, "Space", "␣"},
    {Key::del, SDLK_DELETE, "Delete", "Del"},
    {Key::keypad0, SDLK_KP_0, "Keypad 0", "Num 0"},
    {257, SDLK_KP_1, "Keypad 1", "Num 1"},
    {258, SDLK_KP_2, "Keypad 2", "Num 2"},
    {259, SDLK_KP_3, "Keypad 3", "Num 3"},
    {260, SDLK_KP_4, "Keypad 4", "Num 4"},
    {261, SDLK_KP_5, "Keypad 5", "Num 5"},
    {262, SDLK_KP_6, "Keypad 6", "Num 6"},
    {263, SDLK_KP_7, "Keypad 7", "Num 7"},
    {264, SDLK_KP_8, "Keypad 8", "Num 8"},
    {265, SDLK_KP_9, "Keypad 9", "Num 9"},
    {266, SDLK_KP_PERIOD, "Keypad .", "Num ."},
    {267, SDLK_KP_DIVIDE, "Keypad /", "Num /"},
    {268, SDLK_KP_MULTIPLY, "Keypad *", "Num *"},
    {269, SDLK_KP_MINUS, "Keypad -", "Num -"},
    {270, SDLK_KP_PLUS, "Keypad +", "Num +"},
    {Key::keypadEnter, SDLK_KP_ENTER, "Keypad Enter", "Num ↵"},
    {272, SDLK_KP_EQUALS, "Keypad =", "Num ="},
    {Key::up, SDLK_UP, "Up arrow", "↑"},
    {Key::down, SDLK_DOWN, "Down arrow", "↓"},
    {Key::right, SDLK_RIGHT, "Right arrow", "→"},
    {Key::left, SDLK_LEFT, "Left arrow", "←"},
    {277, SDLK_INSERT, "Insert", "Ins"},
    {Key::home, SDLK_HOME, "Home"},
    {Key::end, SDLK_END, "End"},
    {280, SDLK_PAGEUP, "Page up", "Pg ↑"},
    {281, SDLK_PAGEDOWN, "Page down", "Pg ↓"},
    {Key::f1, SDLK_F1, "F1"},
    {283, SDLK_F2, "F2"},
    {284, SDLK_F3, "F3"},
    {285, SDLK_F4, "F4"},
    {286, SDLK_F5, "F5"},
    {287, SDLK_F6, "F6"},
    {288, SDLK_F7, "F7"},
    {289, SDLK_F8, "F8"},
    {290, SDLK_F9, "F9"},
    {291, SDLK_F10, "F10"},
    {292, SDLK_F11, "F11"},
    {293, SDLK_F12, "F12"},
    {300, SDLK_NUMLOCKCLEAR, "Num lock", "Num"},
    {301, SDLK_CAPSLOCK, "Caps lock", "⇪"},
    {302, SDLK_SCROLLLOCK, "Scroll lock", "Scroll"},
    {Key::rightShift, SDLK_RSHIFT, "Right shift", "⇧ R"},
    {Key::leftShift, SDLK_LSHIFT, "Left shift", "⇧ L"},
    {Key::rightControl, SDLK_RCTRL, "Right control", "Ctrl R"},
    {Key::leftControl, SDLK_LCTRL, "Left control", "Ctrl L"},
    {307, SDLK_RALT, "Right Alt", "Alt R"},
    {308, SDLK_LALT, "Left Alt", "Alt L"},
    {Key::rightCommand, SDLK_RGUI, "Right command", "⌘ R"},
    {Key::leftCommand, SDLK_LGUI, "Left command", "⌘ L"},
    {316, SDLK_PRINTSCREEN, "Print screen", "Print"},
    {319, SDLK_MENU, "Menu"},
};
// Space is left out because it would be invisible as a name; it has a row in the table.
bool IsCharacter(int key) { return key > ' ' && key < Key::del; }
}  // namespace

// 0 stands for a key that edits nothing, and Input then adds nothing to the typed text.
char StrokeOf(int key) {
  switch (key) {
    case Key::home: return Stroke::home;
    case Key::left: return Stroke::left;
    case Key::end: return Stroke::end;
    case Key::right: return Stroke::right;
    case Key::backspace: return Stroke::backspace;
    case Key::del: return Stroke::del;
    default: return 0;
  }
}

std::string KeyName(int key) {
  // Letters have the codes of small ones but are shown as capitals: 'a' gives "A". A code without
  // a row gives an empty name.
  if (IsCharacter(key)) return std::string(1, key >= 'a' && key <= 'z' ? char(key - 'a' + 'A') : char(key));
  auto row = std::ranges::find(keyTable, key, &KeyRow::code);
  return row == std::end(keyTable) ? "" : row->name;
}

std::string KeySign(int key) {
  auto row = std::ranges::find(keyTable, key, &KeyRow::code);
  // Characters have no row, so they end up with their name.
  return row == std::end(keyTable) ? KeyName(key) : row->sign;
}

int KeyOfWindow(int windowKey) {
  if (IsCharacter(windowKey)) return windowKey;
  auto row = std::ranges::find(keyTable, windowKey, &KeyRow::windowKey);
  // 0 means that the key is unknown, which the overload below relies on.
  return row == std::end(keyTable) ? 0 : row->code;
}

int KeyOfWindow(int windowKey, int place) {
  const bool isLetter = place >= SDL_SCANCODE_A && place <= SDL_SCANCODE_Z;
  const int key = KeyOfWindow(windowKey);
  // SDL numbers the places of A to Z in alphabetical order. On a Russian layout the key at the
  // place of A sends a Cyrillic letter, which is unknown here, and so becomes 'a'. A French one
  // sends 'q' there, which is kept.
  return key == 0 && isLetter ? 'a' + place - SDL_SCANCODE_A : key;
}

int KeyInPlaceOf(int letter) {
  // Takes a small letter from 'a' to 'z', meant as a place on the US layout. For 'w' a French
  // keyboard gives 'z', the key in the same spot, and a Russian one falls back to 'w' itself.
  const int place = SDL_SCANCODE_A + letter - 'a';
  return KeyOfWindow(SDL_GetKeyFromScancode(SDL_Scancode(place)), place);
}

}  // namespace engine
