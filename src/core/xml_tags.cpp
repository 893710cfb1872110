/*
 * Reads the opening tags of an XML text in one pass from left to right. Read moves the position
 * at_ to each "<", passes over comments, declarations and closing tags, and leaves the rest to
 * Tag, which takes a name and then attributes through Name and Value. A fault ends the reading
 * with a runtime_error, so no partial list is returned.
 */
#include "core/xml_tags.h"

#include <algorithm>
#include <stdexcept>

namespace quorvel {

namespace {

constexpr std::string_view space = " \t\r\n";

class Reader {
 public:
  explicit Reader(std::string_view text) : text_(text) {}

  std::vector<XmlTag> Read() {
    std::vector<XmlTag> tags;
    while (true) {
      TakeUntil("<");
      if (at_ == text_.size()) return tags;
      // Comments have to be tried before the check for "<!" below, which would refuse them.
      if (Passes("<!--", "-->") || Passes("<?", "?>") || Passes("</", ">")) continue;
      if (Starts("<!")) Fail("only tags and comments are read");
      ++at_;
      tags.push_back(Tag());
    }
  }

 private:
  [[noreturn]] void Fail(const std::string& why) const {
    const auto line = 1 + std::ranges::count(text_.substr(0, at_), '\n');
    throw std::runtime_error("XML, line " + std::to_string(line) + ": " + why);
  }

  bool Starts(std::string_view with) const { return text_.substr(at_).starts_with(with); }

  // Up to any of these letters, or to the end.
  std::string_view TakeUntil(std::string_view letters) {
    const std::size_t begin = at_;
    // When none of the letters follows, find_first_of gives npos; the minimum turns that into the
    // end of the text, so that at_ stays a valid position.
    at_ = std::min(text_.find_first_of(letters, at_), text_.size());
    return text_.substr(begin, at_ - begin);
  }
  void PassSpace() { at_ = std::min(text_.find_first_not_of(space, at_), text_.size()); }

  bool Passes(std::string_view begin, std::string_view end) {
    if (!Starts(begin)) return false;
    // The search begins behind the opening, so "<!-->" does not count as a comment that is already
    // closed.
    const std::size_t found = text_.find(end, at_ + begin.size());
    if (found == text_.npos) Fail("\"" + std::string(end) + "\" is missing");
    at_ = found + end.size();
    return true;
  }

  std::string Name() {
    const std::string name(TakeUntil(" \t\r\n=/<>\"'"));
    if (name.empty()) Fail("a name is missing");
    return name;
  }

  XmlTag Tag() {
    XmlTag tag{Name(), {}};
    // In a tag that is cut off, neither ending is found; Name then fails at the end of the text,
    // which also ends this loop.
    for (PassSpace(); !Starts(">") && !Starts("/>"); PassSpace()) {
      const std::string name = Name();
      PassSpace();
      if (!Starts("=")) Fail(name + " has no value");
      ++at_;
      PassSpace();
      // An attribute that is repeated keeps its last value.
      tag.attributes[name] = Value();
    }
    return tag;
  }

  std::string Value() {
    if (!Starts("\"") && !Starts("'")) Fail("a value stands in quotation marks");
    const std::string_view mark = text_.substr(at_++, 1);
    const std::string_view raw = TakeUntil(mark);
    if (at_ == text_.size()) Fail("a quotation mark is missing");
    ++at_;
    return Plain(raw);
  }

  std::string Plain(std::string_view raw) const {
    constexpr std::pair<std::string_view, char> signs[] = {
        {"&amp;", '&'}, {"&lt;", '<'}, {"&gt;", '>'}, {"&quot;", '"'}, {"&apos;", '\''}};
    std::string plain;
    while (!raw.empty()) {
      const auto sign = std::ranges::find_if(signs, [&](auto& each) { return raw.starts_with(each.first); });
      if (raw[0] == '&' && sign == std::end(signs)) Fail("an entity that is not known");
      // What an entity stands for is not read again: "&amp;lt;" becomes "&lt;" and not "<".
      plain += raw[0] == '&' ? sign->second : raw[0];
      raw.remove_prefix(raw[0] == '&' ? sign->first.size() : 1);
    }
    return plain;
  }

  std::string_view text_;
  std::size_t at_ = 0;
};

}  // namespace

std::vector<XmlTag> ReadXmlTags(std::string_view text) { return Reader(text).Read(); }

}  // namespace quorvel
