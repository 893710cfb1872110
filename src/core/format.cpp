#include "core/format.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <optional>

#include "engine/objects/read_text.h"

namespace quorvel {
namespace {

// ---- how a number looks ----
struct Style {
  std::size_t digits = 1;                      // before the point, filled up with zeros
  std::size_t decimals = 0, mostDecimals = 0;  // those between the two show only when they say something
  bool thousands = false;
};

constexpr std::size_t most = 20;  // styles may come from outside, too

std::optional<std::size_t> Count(std::string_view text) {
  const auto count = ReadNumber<std::size_t>(text);
  return count ? std::optional(std::min(*count, most)) : std::nullopt;
}

std::size_t Zeros(std::string_view text) {
  return std::min(std::size_t(std::ranges::count(text, '0')), most);
}

std::optional<Style> ReadStyle(std::string_view text) {
  if (text.empty()) return {};
  auto count = Count(text.substr(1));
  if (text[0] == 'D' && count) return Style{.digits = *count};
  if (text[0] == 'F' && count) return Style{.decimals = *count, .mostDecimals = *count};
  if (text.find_first_not_of("0#,.") != text.npos) return {};

  std::size_t point = std::min(text.find('.'), text.size());
  auto whole = text.substr(0, point), part = text.substr(std::min(point + 1, text.size()));
  return Style{.digits = Zeros(whole),
               .decimals = Zeros(part),
               .mostDecimals = std::min(part.size(), most),
               .thousands = whole.find(',') != whole.npos};
}

// ---- numbers as their digits ----
struct Digits {
  std::string whole, part;  // before and behind the point
};

Digits Split(std::string_view number) {
  std::size_t point = std::min(number.find('.'), number.size());
  return {std::string(number.substr(0, point)),
          std::string(number.substr(std::min(point + 1, number.size())))};
}

// Half goes up, as people do it: 0.125 becomes 0.13.
void Round(Digits& digits, std::size_t decimals) {
  if (digits.part.size() <= decimals) return;
  bool up = digits.part[decimals] >= '5';
  digits.part.resize(decimals);
  for (std::string* row : {&digits.part, &digits.whole})
    for (auto digit = row->rbegin(); up && digit != row->rend(); ++digit) {
      up = *digit == '9';
      *digit = up ? '0' : char(*digit + 1);
    }
  if (up) digits.whole.insert(0, "1");
}

void Fit(Digits& digits, const Style& style, const std::string& thousands) {
  Round(digits, style.mostDecimals);
  while (digits.part.size() > style.decimals && digits.part.back() == '0') digits.part.pop_back();
  if (digits.part.size() < style.decimals) digits.part.resize(style.decimals, '0');

  digits.whole.erase(0, std::min(digits.whole.find_first_not_of('0'), digits.whole.size()));
  if (digits.whole.size() < style.digits) digits.whole.insert(0, style.digits - digits.whole.size(), '0');
  if (!style.thousands) return;
  for (int at = int(digits.whole.size()) - 3; at > 0; at -= 3)
    digits.whole.insert(std::size_t(at), thousands);
}

template <class Number>
std::string Shortest(Number number) {
  char digits[400];  // the largest double has 309 of them
  return {digits, std::to_chars(digits, std::end(digits), number, std::chars_format::fixed).ptr};
}

// ---- placeholders ----
const Filling* Find(std::string_view name, const std::vector<Filling>& fillings) {
  if (name.empty()) return nullptr;
  for (auto& filling : fillings)
    if (filling.name == name) return &filling;
  auto place = Count(name);
  return place && *place < fillings.size() ? &fillings[*place] : nullptr;
}

}  // namespace

Filling::Filling(double number) : text(Shortest(number)), isNumber(std::isfinite(number)) {}
Filling::Filling(float number) : text(Shortest(number)), isNumber(std::isfinite(number)) {}

std::string Filling::Styled(std::string_view styleText, const NumberSigns& signs) const {
  if (!isNumber) return text;
  bool negative = text.starts_with('-');
  Digits digits = Split(std::string_view(text).substr(negative));
  auto style = ReadStyle(styleText);
  if (style) Fit(digits, *style, signs.thousands);
  std::string shown = digits.whole + (digits.part.empty() ? "" : signs.point) + digits.part;
  return negative && shown.find_first_of("123456789") != shown.npos ? "-" + shown : shown;
}

std::string FormatWith(std::string_view text, const std::vector<Filling>& fillings,
                       const NumberSigns& signs) {
  std::string filled;
  while (!text.empty()) {
    auto begin = std::min(text.find('{'), text.size());
    filled += text.substr(0, begin);
    text.remove_prefix(begin);

    auto end = text.find('}');
    if (end == text.npos) break;
    auto inside = text.substr(1, end - 1);
    auto colon = std::min(inside.find(':'), inside.size());
    if (auto* filling = Find(inside.substr(0, colon), fillings)) {
      filled += filling->Styled(inside.substr(std::min(colon + 1, inside.size())), signs);
      text.remove_prefix(end + 1);
    } else {
      filled += '{';
      text.remove_prefix(1);
    }
  }
  return filled += text;
}

}  // namespace quorvel
