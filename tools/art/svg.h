// The text of a drawing: its elements with their lines, and what all drawings share, put into it.
#pragma once
#include <libxml/tree.h>

#include <memory>
#include <string>
#include <vector>

#include "surface.h"

namespace art {

class Element {
 public:
  Element(xmlNode* node, const std::string& file) : node_(node), file_(&file) {}

  std::vector<Element> Children() const;
  std::vector<Element> All() const;  // this one and everything in it
  std::vector<std::string> AttributeNames() const;

  bool Has(const std::string& attribute) const { return !Text(attribute).empty(); }
  std::string Text(const std::string& attribute) const;
  std::vector<double> Numbers(const std::string& attribute,
                              std::size_t count) const;  // none if it is missing
  double Number(const std::string& attribute, double otherwise) const;
  void Set(const std::string& attribute, const std::string& text);
  bool IsDrawn() const;
  void CheckWords() const;

  int Line() const { return int(xmlGetLineNo(node_)); }
  [[noreturn]] void Fail(const std::string& reason) const;

 private:
  xmlNode* node_;
  const std::string* file_;
};

class Svg {
 public:
  // `defs` is an SVG fragment with the filters and gradients that every drawing may use.
  Svg(std::string file, const std::string& defs);

  const std::string& File() const { return file_; }
  Element Root() const { return {xmlDocGetRootElement(doc_.get()), file_}; }

  // The text with this part of it (in pixels, `scale` for each unit) as its page.
  std::string Text(const Box& page, double scale) const;

 private:
  struct Free {
    void operator()(xmlDoc* doc) const { xmlFreeDoc(doc); }
  };
  using Doc = std::unique_ptr<xmlDoc, Free>;

  static Doc Parse(const std::string& file);
  void Share(const std::string& defs);
  void CheckNames() const;

  std::string file_;
  Doc doc_;
};

}  // namespace art
