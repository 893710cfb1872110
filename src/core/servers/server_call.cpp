/*
 * Keeps one fate for each question name, shared by the questions of that name, so SetFate also
 * reaches those already made.
 */
#include "core/servers/server_call.h"

#include <map>

#include "core/debug_log.h"

namespace quorvel {

// Of every question that there is.
static std::map<std::string, Fate>& Fates() {
  static std::map<std::string, Fate> all;
  return all;
}

// std::map does not move its entries, so this pointer stays valid as others are added.
ServerQuestion::ServerQuestion(const ServerPart* server, const char* name)
    : server_(server), name_(name), fate_(&Fates()[name]) {}

bool ServerQuestion::SetFate(const std::string& name, Fate fate) {
  const auto known = Fates().find(name);
  if (known == Fates().end()) return false;
  known->second = fate;
  return true;
}

void ServerQuestion::Note() const {
  if (server_->standIn) DebugLog::Log(server_->standIn, ": ", name_, " called");
}

}  // namespace quorvel
