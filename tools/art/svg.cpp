#include "svg.h"

#include <libxml/parser.h>

#include <algorithm>
#include <map>
#include <optional>
#include <sstream>

#include "source_error.h"
#include "values.h"
#include "vocabulary.h"

namespace art {
namespace {

const xmlChar* Xml(const std::string& text) { return reinterpret_cast<const xmlChar*>(text.c_str()); }
std::string Plain(const xmlChar* text) { return text ? reinterpret_cast<const char*>(text) : ""; }

// The ids that an attribute refers to: "#name" as a whole, or "url(#name)" anywhere in it.
std::vector<std::string> References(const std::string& attribute, const std::string& text) {
  std::vector<std::string> ids;
  if (attribute == "href" && text.starts_with("#")) ids.push_back(text.substr(1));
  for (std::size_t at = text.find("url(#"); at != std::string::npos; at = text.find("url(#", at + 1))
    ids.push_back(text.substr(at + 5, text.find(')', at) - at - 5));
  return ids;
}

// An end that fits nothing, or a beginning whose own end is missing: then the next one is another's.
bool LacksEnd(const xmlError& error) {
  if (error.code != XML_ERR_TAG_NAME_MISMATCH || !error.str2) return false;
  const auto* reader = static_cast<const xmlParserCtxt*>(error.ctxt);
  const auto isOpen = [&](const xmlChar* name) { return Plain(name) == error.str2; };
  return std::any_of(reader->nameTab, reader->nameTab + reader->nameNr, isOpen);
}

int LineOf(const xmlError& error) { return LacksEnd(error) ? error.int1 : error.line; }

std::string Reason(const xmlError& error) {
  if (LacksEnd(error)) return "<" + std::string(error.str1) + "> has no end";
  if (error.code == XML_ERR_TAG_NAME_MISMATCH && error.str2)
    return "</" + std::string(error.str2) + "> ends nothing";
  const std::string reason = error.message ? error.message : "cannot be read";
  return reason.substr(0, reason.find('\n'));
}

}  // namespace

// ---- elements ----
std::vector<Element> Element::Children() const {
  std::vector<Element> children;
  for (xmlNode* child = node_->children; child; child = child->next)
    if (child->type == XML_ELEMENT_NODE) children.emplace_back(child, *file_);
  return children;
}

std::vector<Element> Element::All() const {
  std::vector<Element> all = {*this};
  for (const Element& child : Children())
    for (const Element& element : child.All()) all.push_back(element);
  return all;
}

std::vector<std::string> Element::AttributeNames() const {
  std::vector<std::string> names;
  for (xmlAttr* attribute = node_->properties; attribute; attribute = attribute->next)
    names.push_back(Plain(attribute->name));
  return names;
}

std::string Element::Text(const std::string& attribute) const {
  std::unique_ptr<xmlChar, decltype(xmlFree)> text(xmlGetProp(node_, Xml(attribute)), xmlFree);
  return Plain(text.get());
}

std::vector<double> Element::Numbers(const std::string& attribute, std::size_t count) const {
  std::string text = Text(attribute);
  if (text.empty()) return {};
  std::istringstream in(text);
  std::vector<double> numbers;
  for (double number; in >> number;) numbers.push_back(number);
  if (numbers.size() == count && in.eof()) return numbers;
  Fail(attribute + " should be " + std::to_string(count) + (count > 1 ? " numbers" : " number") + ", not \"" +
       text + "\"");
}

double Element::Number(const std::string& attribute, double otherwise) const {
  auto numbers = Numbers(attribute, 1);
  return numbers.empty() ? otherwise : numbers[0];
}

void Element::Set(const std::string& attribute, const std::string& text) {
  xmlSetProp(node_, Xml(attribute), Xml(text));
}

// What other programs note for themselves has a namespace of its own, and means nothing here.
bool Element::IsDrawn() const { return !node_->ns || Plain(node_->ns->href) == "http://www.w3.org/2000/svg"; }

void Element::CheckWords() const {
  if (!IsDrawn()) return;
  const auto check = [this](const std::string& fault) {
    if (!fault.empty()) Fail(fault);
  };
  const std::string name = Plain(node_->name);
  check(ElementFault(name));
  for (xmlAttr* attribute = node_->properties; attribute; attribute = attribute->next) {
    const std::string word = Plain(attribute->name);
    if (word == "href" ? name == "a" : attribute->ns != nullptr) continue;
    check(AttributeFault(word));
    check(ValueFault(word, Text(word)));
  }
}

void Element::Fail(const std::string& reason) const { throw SourceError(*file_, Line(), reason); }

// ---- the whole text ----
Svg::Svg(std::string file, const std::string& defs) : file_(std::move(file)), doc_(Parse(file_)) {
  Share(defs);
  CheckNames();
}

Svg::Doc Svg::Parse(const std::string& file) {
  std::optional<SourceError> first;  // all others come of it
  auto keep = [&](const xmlError& error) {
    if (!first && error.level >= XML_ERR_ERROR) first.emplace(file, LineOf(error), Reason(error));
  };
  xmlSetStructuredErrorFunc(
      &keep, [](void* keeper, auto* error) { (*static_cast<decltype(keep)*>(keeper))(*error); });
  Doc doc(xmlReadFile(file.c_str(), nullptr, XML_PARSE_NONET | XML_PARSE_BIG_LINES));
  xmlSetStructuredErrorFunc(nullptr, nullptr);
  if (first) throw *first;
  if (!doc || !xmlDocGetRootElement(doc.get())) throw SourceError(file, 0, "cannot be read");
  return doc;
}

void Svg::Share(const std::string& defs) {
  Doc shared = Parse(defs);
  xmlNode* root = xmlDocGetRootElement(doc_.get());
  xmlNode* copy = xmlDocCopyNode(xmlDocGetRootElement(shared.get()), doc_.get(), 1);
  if (root->children)
    xmlAddPrevSibling(root->children, copy);
  else
    xmlAddChild(root, copy);
}

// The renderer passes over a missing gradient or a doubled id in silence, so both are looked for here.
void Svg::CheckNames() const {
  std::map<std::string, int> lines;
  const std::vector<Element> all = Root().All();
  for (const Element& element : all) {
    element.CheckWords();
    std::string id = element.Text("id");
    if (id.empty()) continue;
    auto [first, isNew] = lines.emplace(id, element.Line());
    if (!isNew)
      element.Fail("the id \"" + id + "\" is taken already (line " + std::to_string(first->second) + ")");
  }
  for (const Element& element : all)
    for (const std::string& attribute : element.AttributeNames())
      for (const std::string& id : References(attribute, element.Text(attribute)))
        if (!lines.count(id)) element.Fail("nothing here has the id \"" + id + "\"");
}

std::string Svg::Text(const Box& page, double scale) const {
  std::ostringstream view;
  view.precision(12);
  view << page.x / scale << ' ' << page.y / scale << ' ' << page.width / scale << ' ' << page.height / scale;
  Doc copy(xmlCopyDoc(doc_.get(), 1));
  Element root(xmlDocGetRootElement(copy.get()), file_);
  root.Set("viewBox", view.str());
  root.Set("width", std::to_string(page.width));
  root.Set("height", std::to_string(page.height));

  xmlChar* text = nullptr;
  int length = 0;
  xmlDocDumpMemoryEnc(copy.get(), &text, &length, "UTF-8");
  std::string svg = Plain(text);
  xmlFree(text);
  return svg;
}

}  // namespace art
