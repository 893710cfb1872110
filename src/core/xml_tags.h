// The tags of a short XML text, such as the description of a picture sheet. What surrounds or follows them is
// passed over. Nothing is fetched or put in for an entity, whatever the text says.
#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace quorvel {

struct XmlTag {
  std::string name;
  std::map<std::string, std::string> attributes;
};

// In the order of the text, those inside others behind them. Throws with the place of a fault.
std::vector<XmlTag> ReadXmlTags(std::string_view text);

}  // namespace quorvel
