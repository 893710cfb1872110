#include "drawing.h"

#include <librsvg/rsvg.h>
#include <libxml/parser.h>

#include <cmath>
#include <filesystem>
#include <functional>
#include <map>
#include <set>
#include <sstream>

#include "source_error.h"

namespace art {
namespace {

struct Unref {
  void operator()(void* object) const { g_object_unref(object); }
};
using Handle = std::unique_ptr<RsvgHandle, Unref>;

[[noreturn]] void ThrowError(GError* error) {
  std::string message = error ? error->message : "the drawing cannot be rendered";
  g_clear_error(&error);
  throw std::runtime_error(message);
}

Handle Load(const std::string& svg) {
  GError* error = nullptr;
  std::unique_ptr<GInputStream, Unref> stream(
      g_memory_input_stream_new_from_data(svg.data(), gssize(svg.size()), nullptr));
  Handle handle(
      rsvg_handle_new_from_stream_sync(stream.get(), nullptr, RSVG_HANDLE_FLAG_UNLIMITED, nullptr, &error));
  if (!handle) ThrowError(error);
  return handle;
}

std::string Attribute(xmlNode* node, const char* name) {
  xmlChar* value = xmlGetProp(node, reinterpret_cast<const xmlChar*>(name));
  if (!value) return "";
  std::string text = reinterpret_cast<const char*>(value);
  xmlFree(value);
  return text;
}

void SetAttribute(xmlNode* node, const char* name, const std::string& value) {
  xmlSetProp(node, reinterpret_cast<const xmlChar*>(name), reinterpret_cast<const xmlChar*>(value.c_str()));
}

void ForEachElement(xmlNode* node, const std::function<void(xmlNode*)>& visit) {
  if (node->type != XML_ELEMENT_NODE) return;
  visit(node);
  for (xmlNode* child = node->children; child; child = child->next) ForEachElement(child, visit);
}

// The ids that an attribute's value refers to: "#name" as a whole, or "url(#name)" anywhere in it.
std::vector<std::string> References(const std::string& attribute, const std::string& value) {
  std::vector<std::string> names;
  if (attribute == "href" && value.starts_with("#")) names.push_back(value.substr(1));
  for (std::size_t at = value.find("url(#"); at != std::string::npos; at = value.find("url(#", at + 1))
    names.push_back(value.substr(at + 5, value.find(')', at) - at - 5));
  return names;
}

// Filters do not change where a part lies, but would make measuring it as slow as drawing it.
std::string WithoutFilters(std::string svg) {
  const std::string use = " filter=\"";
  for (std::size_t at = svg.find(use); at != std::string::npos; at = svg.find(use, at))
    svg.erase(at, svg.find('"', at + use.size()) + 1 - at);
  return svg;
}

// The box around a layer's shapes, in the pixels of the page.
Box Extent(RsvgHandle* shapes, const std::string& layer, const Box& page) {
  RsvgRectangle view{0, 0, double(page.width), double(page.height)}, ink{};
  GError* error = nullptr;
  if (!rsvg_handle_get_geometry_for_layer(shapes, ("#" + layer).c_str(), &view, &ink, nullptr, &error))
    ThrowError(error);
  int left = int(std::floor(ink.x)), top = int(std::floor(ink.y));
  return {left, top, int(std::ceil(ink.x + ink.width)) - left, int(std::ceil(ink.y + ink.height)) - top};
}

bool Touches(const Box& ink, const Surface& surface) {
  return ink.width > 0 && (ink.x == 0 || ink.y == 0 || ink.x + ink.width == surface.Width() ||
                           ink.y + ink.height == surface.Height());
}

}  // namespace

Drawing::Drawing(const std::string& path, const std::string& defs) : path(path), doc(Parse(path)) {
  Node root = xmlDocGetRootElement(doc.get());
  sheet.width = Number(root, "width", 0);
  sheet.height = Number(root, "height", 0);
  sheet.scale = Number(root, "data-scale", 1);
  if (sheet.width <= 0 || sheet.height <= 0 || sheet.scale <= 0)
    throw SourceError(path, int(xmlGetLineNo(root)), "the drawing needs a width and a height");
  sheet.foot = {sheet.width / 2, sheet.height};
  if (auto foot = Numbers(root, "data-foot", 2); !foot.empty()) sheet.foot = {foot[0], foot[1]};
  if (!defs.empty()) Share(defs);
  CheckNames();
}

Drawing::Doc Drawing::Parse(const std::string& path) {
  Doc doc(xmlReadFile(path.c_str(), nullptr,
                      XML_PARSE_NONET | XML_PARSE_NOERROR | XML_PARSE_NOWARNING | XML_PARSE_BIG_LINES));
  if (doc && xmlDocGetRootElement(doc.get())) return doc;
  const xmlError* error = xmlGetLastError();
  std::string reason = error && error->message ? error->message : "cannot be read";
  while (!reason.empty() && reason.back() == '\n') reason.pop_back();
  throw SourceError(path, error ? error->line : 0, reason);
}

void Drawing::Share(const std::string& defs) {
  Doc shared = Parse(defs);
  Node copy = xmlDocCopyNode(xmlDocGetRootElement(shared.get()), doc.get(), 1);
  Node root = xmlDocGetRootElement(doc.get());
  if (root->children)
    xmlAddPrevSibling(root->children, copy);
  else
    xmlAddChild(root, copy);
}

// The renderer passes over a missing gradient or a doubled id in silence, so both are looked for here.
void Drawing::CheckNames() const {
  std::map<std::string, long> lines;
  ForEachElement(xmlDocGetRootElement(doc.get()), [&](Node node) {
    std::string id = Attribute(node, "id");
    if (id.empty()) return;
    auto [known, added] = lines.emplace(id, xmlGetLineNo(node));
    if (!added)
      throw SourceError(
          path, int(xmlGetLineNo(node)),
          "the id \"" + id + "\" is taken already (line " + std::to_string(known->second) + ")");
  });
  ForEachElement(xmlDocGetRootElement(doc.get()), [&](Node node) {
    for (xmlAttr* a = node->properties; a; a = a->next) {
      std::string name = reinterpret_cast<const char*>(a->name);
      for (const std::string& id : References(name, Attribute(node, name.c_str())))
        if (!lines.count(id))
          throw SourceError(path, int(xmlGetLineNo(node)), "nothing here has the id \"" + id + "\"");
    }
  });
}

Sheet Drawing::Render() {
  CollectParts(xmlDocGetRootElement(doc.get()), sheet.parts);
  CheckParents(sheet.parts);
  Box page{0, 0, int(std::lround(sheet.width * sheet.scale)), int(std::lround(sheet.height * sheet.scale))};
  Handle shapes = Load(WithoutFilters(Text(page)));
  for (Part& part : sheet.parts) RenderPart(part, Extent(shapes.get(), part.name, page));
  if (!sheet.parts.empty()) return std::move(sheet);

  Part whole;
  whole.name = std::filesystem::path(path).stem().string();
  whole.parent = "root";
  whole.pivot = {sheet.width / 2, sheet.height / 2};
  whole.picture = RenderWindow(nullptr, {0, 0, int(std::lround(sheet.width * sheet.scale)),
                                         int(std::lround(sheet.height * sheet.scale))});
  sheet.parts.push_back(std::move(whole));
  return std::move(sheet);
}

void Drawing::CollectParts(Node node, std::vector<Part>& parts) const {
  if (node->type != XML_ELEMENT_NODE) return;
  bool isPart = !Attribute(node, "data-part").empty();
  if (isPart) parts.push_back(Describe(node));
  std::size_t before = parts.size();
  for (Node child = node->children; child; child = child->next) CollectParts(child, parts);
  if (isPart && parts.size() > before)
    throw SourceError(path, parts[before].line,
                      "the part \"" + parts[before].name + "\" lies inside the part \"" +
                          parts[before - 1].name + "\": put it beside and name that as its data-part");
}

Part Drawing::Describe(Node node) const {
  Part part;
  part.name = Attribute(node, "id");
  part.line = int(xmlGetLineNo(node));
  if (part.name.empty()) throw SourceError(path, part.line, "a part needs an id");
  part.parent = Attribute(node, "data-part");
  part.slot = Attribute(node, "data-slot");
  part.glow = !Attribute(node, "data-glow").empty();

  if (auto pivot = Numbers(node, "data-pivot", 2); !pivot.empty()) part.pivot = {pivot[0], pivot[1]};
  if (auto depth = Numbers(node, "data-depth", 1); !depth.empty()) part.depth = depth[0];
  if (auto b = Numbers(node, "data-border", 4); !b.empty()) part.border = {b[0], b[1], b[2], b[3]};
  if (auto swing = Numbers(node, "data-swing", 2); !swing.empty()) part.swing = {swing[0], swing[1]};

  bool isOutline = part.slot.empty() && !part.glow && part.parent != "none";
  double common = isOutline ? Number(xmlDocGetRootElement(doc.get()), "data-ink", 0) : 0;
  part.ink = Number(node, "data-ink", common);
  return part;
}

std::vector<double> Drawing::Numbers(Node node, const char* attribute, std::size_t count) const {
  std::string text = Attribute(node, attribute);
  if (text.empty()) return {};
  std::istringstream in(text);
  std::vector<double> numbers;
  for (double number; in >> number;) numbers.push_back(number);
  if (numbers.size() != count || !in.eof())
    throw SourceError(path, int(xmlGetLineNo(node)),
                      std::string(attribute) + " should be " + std::to_string(count) + " number" +
                          (count > 1 ? "s" : "") + ", not \"" + text + "\"");
  return numbers;
}

double Drawing::Number(Node node, const char* attribute, double otherwise) const {
  auto numbers = Numbers(node, attribute, 1);
  return numbers.empty() ? otherwise : numbers[0];
}

void Drawing::CheckParents(const std::vector<Part>& parts) const {
  std::map<std::string, const Part*> named;
  for (const Part& part : parts) named[part.name] = &part;
  auto isOutside = [](const std::string& parent) { return parent == "root" || parent == "none"; };

  for (const Part& part : parts) {
    std::set<std::string> passed;
    for (const Part* at = &part; !isOutside(at->parent); at = named[at->parent]) {
      if (!named.count(at->parent))
        throw SourceError(
            path, at->line,
            "the part \"" + at->name + "\" hangs on \"" + at->parent + "\", which does not exist");
      if (!passed.insert(at->name).second)
        throw SourceError(path, at->line, "the part \"" + at->name + "\" hangs on itself");
    }
  }
}

// The renderer does not say how far a filter reaches, so the window grows until nothing touches its edge.
void Drawing::RenderPart(Part& part, const Box& shape) {
  std::string layer = "#" + part.name;
  for (int margin = 16;; margin *= 3) {
    Box window{shape.x - margin, shape.y - margin, shape.width + 2 * margin, shape.height + 2 * margin};
    Surface picture = RenderWindow(&layer, window);
    Box inked = picture.InkedBox();
    if (Touches(inked, picture) && margin < 200) continue;
    if (inked.width == 0) throw SourceError(path, part.line, "the part \"" + part.name + "\" shows nothing");
    part.picture = picture.Cut(inked);
    part.offsetX = window.x + inked.x;
    part.offsetY = window.y + inked.y;
    return;
  }
}

// The renderer gives every filter a picture as large as the page, so the page is cut down to the window:
// several times faster than rendering the whole drawing for each part.
Surface Drawing::RenderWindow(const std::string* layer, const Box& window) {
  Surface surface(window.width, window.height);
  RsvgRectangle page{0, 0, double(window.width), double(window.height)};
  Handle handle = Load(Text(window));
  Brush brush(surface);
  GError* error = nullptr;
  bool done = layer ? rsvg_handle_render_layer(handle.get(), brush, layer->c_str(), &page, &error)
                    : rsvg_handle_render_document(handle.get(), brush, &page, &error);
  if (!done) ThrowError(error);
  return surface;
}

// The source with `window` (in pixels) as its page.
std::string Drawing::Text(const Box& window) {
  Node root = xmlDocGetRootElement(doc.get());
  std::ostringstream view;
  view.precision(12);
  view << window.x / sheet.scale << ' ' << window.y / sheet.scale << ' ' << window.width / sheet.scale << ' '
       << window.height / sheet.scale;
  SetAttribute(root, "viewBox", view.str());
  SetAttribute(root, "width", std::to_string(window.width));
  SetAttribute(root, "height", std::to_string(window.height));

  xmlChar* text = nullptr;
  int length = 0;
  xmlDocDumpMemoryEnc(doc.get(), &text, &length, "UTF-8");
  std::string svg(reinterpret_cast<const char*>(text), std::size_t(length));
  xmlFree(text);
  return svg;
}

}  // namespace art
