/*
 * Holds the names that a drawing may use and tells whether an element or an attribute is among
 * them, with an empty string for yes. The two answers differ in strictness: an unknown element is
 * always a fault, while an unknown attribute is one only if DidYouMean finds a known name for it.
 * Both look through fixed lists, which also supply the suggestions, so a name added to a list is
 * accepted and can be suggested from then on. StyleFault in values.cpp asks AttributeFault about
 * the names inside a style as well, so these lists hold for both ways of writing a property.
 */
#include "vocabulary.h"

#include <algorithm>
#include <span>
#include <stdexcept>
#include <string_view>

#include "engine/objects/near_word.h"

namespace art {
namespace {

// Compared exactly, capitals included: "clipPath" is known and "clippath" is not. A name that is
// missing here makes ElementFault refuse the element, whatever it holds. The order has no effect
// on what is found; the parts of filters merely stand together at the end.
constexpr std::string_view elements[] = {"a",
                                         "circle",
                                         "clipPath",
                                         "defs",
                                         "desc",
                                         "ellipse",
                                         "filter",
                                         "g",
                                         "image",
                                         "line",
                                         "linearGradient",
                                         "marker",
                                         "mask",
                                         "metadata",
                                         "path",
                                         "pattern",
                                         "polygon",
                                         "polyline",
                                         "radialGradient",
                                         "rect",
                                         "stop",
                                         "style",
                                         "svg",
                                         "switch",
                                         "symbol",
                                         "text",
                                         "textPath",
                                         "title",
                                         "tspan",
                                         "use",
                                         "feBlend",
                                         "feColorMatrix",
                                         "feComponentTransfer",
                                         "feComposite",
                                         "feConvolveMatrix",
                                         "feDiffuseLighting",
                                         "feDisplacementMap",
                                         "feDistantLight",
                                         "feDropShadow",
                                         "feFlood",
                                         "feFuncA",
                                         "feFuncB",
                                         "feFuncG",
                                         "feFuncR",
                                         "feGaussianBlur",
                                         "feImage",
                                         "feMerge",
                                         "feMergeNode",
                                         "feMorphology",
                                         "feOffset",
                                         "fePointLight",
                                         "feSpecularLighting",
                                         "feSpotLight",
                                         "feTile",
                                         "feTurbulence"};

// The names for which ValueFault has a check of its own are all here, and one added there belongs
// here too, or it may be reported as a slip of a similar name. They stand without a namespace
// prefix: href is found, xlink:href is not, so a caller must pass the bare name. Unlike `styles`,
// this list is also offered for suggestions.
constexpr std::string_view attributes[] = {
    "class", "clip-path", "clip-rule", "clipPathUnits", "color", "cx", "cy", "d", "display", "dx", "dy",
    "fill", "fill-opacity", "fill-rule", "filter", "filterUnits", "font-family", "font-size", "font-style",
    "font-weight", "fr", "fx", "fy", "gradientTransform", "gradientUnits", "height", "href", "id", "lang",
    "letter-spacing", "mask", "maskContentUnits", "maskUnits", "offset", "opacity", "overflow", "paint-order",
    "patternContentUnits", "patternTransform", "patternUnits", "points", "preserveAspectRatio",
    "primitiveUnits", "r", "rotate", "rx", "ry", "space", "spreadMethod", "stop-color", "stop-opacity",
    "stroke", "stroke-dasharray", "stroke-dashoffset", "stroke-linecap", "stroke-linejoin",
    "stroke-miterlimit", "stroke-opacity", "stroke-width", "style", "text-anchor", "textLength", "transform",
    "vector-effect", "version", "viewBox", "visibility", "width", "x", "x1", "x2", "y", "y1", "y2",
    // of filters
    "amplitude", "azimuth", "baseFrequency", "bias", "color-interpolation", "color-interpolation-filters",
    "diffuseConstant", "divisor", "edgeMode", "elevation", "exponent", "flood-color", "flood-opacity", "in",
    "in2", "intercept", "k1", "k2", "k3", "k4", "kernelMatrix", "lighting-color", "mode", "numOctaves",
    "operator", "order", "radius", "result", "scale", "seed", "slope", "specularConstant", "specularExponent",
    "stdDeviation", "stitchTiles", "surfaceScale", "tableValues", "type", "values", "xChannelSelector",
    "yChannelSelector", "z"};

// What other programs write into each shape.
constexpr std::string_view styles[] = {"baseline-shift",
                                       "block-progression",
                                       "color-rendering",
                                       "direction",
                                       "dominant-baseline",
                                       "enable-background",
                                       "font",
                                       "font-feature-settings",
                                       "font-size-adjust",
                                       "font-stretch",
                                       "font-variant",
                                       "font-variant-alternates",
                                       "font-variant-caps",
                                       "font-variant-east-asian",
                                       "font-variant-ligatures",
                                       "font-variant-numeric",
                                       "font-variant-position",
                                       "font-variation-settings",
                                       "glyph-orientation-horizontal",
                                       "glyph-orientation-vertical",
                                       "image-rendering",
                                       "inline-size",
                                       "isolation",
                                       "line-height",
                                       "marker",
                                       "marker-end",
                                       "marker-mid",
                                       "marker-start",
                                       "mix-blend-mode",
                                       "pointer-events",
                                       "shape-inside",
                                       "shape-margin",
                                       "shape-padding",
                                       "shape-rendering",
                                       "shape-subtract",
                                       "solid-color",
                                       "solid-opacity",
                                       "text-align",
                                       "text-align-last",
                                       "text-decoration",
                                       "text-decoration-color",
                                       "text-decoration-line",
                                       "text-decoration-style",
                                       "text-indent",
                                       "text-orientation",
                                       "text-overflow",
                                       "text-rendering",
                                       "text-transform",
                                       "transform-origin",
                                       "unicode-bidi",
                                       "white-space",
                                       "word-spacing",
                                       "writing-mode"};

// Our own, which no other program writes (FORMATS.md).
constexpr std::string_view marks[] = {"data-border", "data-depth", "data-foot",   "data-glow",
                                      "data-icons",  "data-ink",   "data-mirror", "data-part",
                                      "data-pivot",  "data-scale", "data-slot",   "data-swing"};

// Looks for the whole name from front to back, with capitals kept apart. The span lets one
// function serve lists of different lengths. It is local to this source, like its namesake in
// values.cpp, so the two do not clash.
bool IsOneOf(std::span<const std::string_view> known, const std::string& name) {
  return std::ranges::find(known, name) != known.end();
}

}  // namespace

// Expects the bare name of the element, without brackets, and puts them on itself for the message.
// An empty answer means that the element is known; it says nothing of its attributes or of what is
// in it.
std::string ElementFault(const std::string& name) {
  if (IsOneOf(elements, name)) return "";
  // The suggestion is appended as it comes. It can be empty, and then the message ends after
  // "drawn"; the fault stands either way, so that no unknown element slips by just because no
  // known name is close to it.
  return "<" + name + "> is nothing that can be drawn" + engine::DidYouMean(name, elements);
}

// Speaks up only about likely slips of the pen. Names that resemble nothing known get an empty
// answer, just like good ones, so an empty string here does not prove that the name is in a list.
std::string AttributeFault(const std::string& name) {
  // The prefix picks the list: "data-ink" is sought in `marks`, "fill" in `attributes`. So a wrong
  // mark is compared with marks alone and a plain name is never answered with a mark. The two
  // arrays differ in type because they differ in length, so one side is turned into a span by hand
  // to give the choice a common type.
  const std::span<const std::string_view> known =
      name.starts_with("data-") ? std::span<const std::string_view>(marks) : attributes;
  // A name in `styles` is accepted like one in the chosen list, but DidYouMean gets only `known`,
  // so those names are never suggested. Good names must be sorted out before the call: "marker" is
  // in `styles` and not in `attributes`, and without this test it could be taken for a slip of
  // "mask" or another name.
  const std::string near =
      IsOneOf(known, name) || IsOneOf(styles, name) ? "" : engine::DidYouMean(name, known);
  // `near` is empty in two cases, a known name and an unknown one without a suggestion, and both
  // pass. Otherwise it becomes the end of the message, which is why it is worked out before the
  // message is begun.
  return near.empty() ? "" : "nothing reads \"" + name + "\"" + near;
}

}  // namespace art
