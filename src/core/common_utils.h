// Small things that many screens share.
#pragma once
#include <string>
#include <string_view>

#include "core/asks.h"
#include "core/date_time.h"
#include "core/difficulty.h"
#include "engine/objects/object.h"

namespace quorvel {

// How a result has to stand to a limit. Players' goals are written with these numbers.
ENUM(CompareMode, EQUALS, LESS_THAN, MORE_THAN)

class CommonUtils {
 public:
  template <class Number>
  static bool Compare(CompareMode mode, Number a, Number b) {
    if (mode == CompareMode::MORE_THAN) return a > b;
    if (mode == CompareMode::LESS_THAN) return a < b;
    return a == b;
  }
  static std::string CompareModeSymbol(CompareMode mode, const std::string& color = "");  // color: "#FF0000"

  // ---- as the player's language writes it ----
  static inline Asks<std::string(const std::string& text)> Translate{"CommonUtils::Translate"};
  static std::string FormatCountdown(Ticks rest);  // "02:03:04", "01d - 02:03:04"
  static std::string FormatDateTime(DateTime time) { return time.Text(Translate("MM/dd/yyyy HH:mm:ss")); }
  static std::string ToOrdinal(int n);  // "1st"; throws below 1

  // ---- names of files and keys ----
  static std::string GetDifficultySuffix(Difficulty difficulty);  // of a song's bundle: "-hard"
  static std::string ToStorageKey(std::string_view text);         // its letters, digits, "_" and "."
  // Where a download is kept, in a folder of the player's data. Makes the folder; empty when that fails or an
  // address is none.
  static std::string MakeLocalPathForUrl(std::string_view url, std::string_view folder);

  // ---- objects of a screen ----
  static void RemoveAllChildren(Object& object);                       // at the end of the frame
  static void SetParentAsFirstSibling(Object& child, Object& parent);  // in its natural size
  template <class T>
  static void DestroyChildComponents(Object& object) {  // the objects below it that carry a T
    for (auto& each : object.AllInChildren<T>(true))
      if (each) each->Owner().DestroyNow();
  }
  static void SetImageAlpha(auto& image, float alpha) { image.color.a = alpha; }
  static void ClearButtonListeners(auto& button) {  // also what its template binds
    button.onTap.boundOn = false;
    button.onTap.Clear();
  }
};

}  // namespace quorvel
