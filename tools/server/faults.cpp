#include "faults.h"

#include <algorithm>
#include <cstdlib>
#include <sstream>

namespace backend {

namespace {

struct Word {
  const char* word;
  Fault fault;
  const char* meaning;
};
constexpr Word words[] = {
    {"404", Fault::notFound, "there is no such thing"},
    {"503", Fault::unavailable, "the server has too much to do"},
    {"stall", Fault::stall, "no answer ever comes; after the seconds behind the path the connection breaks"},
    {"slow", Fault::slow, "the answer takes 20 seconds, or as many as stand behind the path"},
    {"cut", Fault::cut, "the connection breaks in the middle of the answer"},
    {"empty", Fault::empty, "the answer holds nothing"},
    {"length", Fault::length, "the answer claims to be whole after half of it"},
    {"redirect", Fault::redirect, "leads to the server behind the path, or to this one by another name"},
    {"page", Fault::page, "a network wants its visitors to log in and answers itself"},
};

}  // namespace

void Faults::Set(const std::string& path, Fault fault, const std::string& more) {
  std::lock_guard lock(lock_);
  chosen_[path] = {fault, more};
}

void Faults::Clear() {
  std::lock_guard lock(lock_);
  chosen_.clear();
}

std::optional<Faults::Chosen> Faults::Find(const std::string& path) const {
  std::lock_guard lock(lock_);
  std::optional<Chosen> found;
  for (auto& [beginning, chosen] : chosen_)  // the longest one comes last
    if (path.starts_with(beginning)) found = chosen;
  return found;
}

Reply Faults::Answer(const Request& request, const std::function<Reply(const Request&)>& answer) const {
  const auto chosen = Find(request.path);
  // "127.0.0.1:4711" is "localhost:4711", too, but nobody who asks can know that.
  const std::string host = request.Header("host"), otherName = "localhost";
  if (!chosen || (chosen->fault == Fault::redirect && host.starts_with(otherName))) return answer(request);

  switch (chosen->fault) {
    case Fault::notFound: return {.status = 404, .body = "not found"};
    case Fault::unavailable: return {.status = 503, .body = "<html>try again later</html>"};
    case Fault::page: return {.body = "<html>Welcome to our network! Please log in.</html>"};
    case Fault::redirect: {
      const std::string other = "http://" + otherName + host.substr(std::min(host.find(':'), host.size()));
      return {.status = 307,
              .headers = {{"Location", (chosen->more.empty() ? other : chosen->more) + request.target}}};
    }
    default: break;
  }
  Reply reply = answer(request);
  switch (chosen->fault) {
    case Fault::empty: reply.body.clear(); break;
    case Fault::stall:
      reply.way = Way::never;
      reply.seconds = std::strtod(chosen->more.c_str(), nullptr);
      break;
    case Fault::cut: reply.way = Way::cutOff; break;
    case Fault::length: reply.way = Way::shortened; break;
    default:
      reply.way = Way::slowly;
      reply.seconds = chosen->more.empty() ? 20 : std::strtod(chosen->more.c_str(), nullptr);
  }
  return reply;
}

std::string Faults::Told() const {
  std::lock_guard lock(lock_);
  std::string told = chosen_.empty() ? "All is well.\n" : "";
  for (auto& [path, chosen] : chosen_) {
    auto& word = *std::ranges::find(words, chosen.fault, &Word::fault);
    told += path + ": " + word.meaning + " " + chosen.more + "\n";
  }
  told += "\nPOST one of these, a path and perhaps more; DELETE ends them all:\n";
  for (auto& word : words) told += std::string(word.word) + ": " + word.meaning + "\n";
  return told;
}

Reply Faults::Command(const Request& request) {
  if (request.method == "DELETE") Clear();
  if (request.method == "POST") {
    std::istringstream command(request.body);
    std::string name, path, more;
    command >> name >> path >> more;
    auto word = std::ranges::find_if(words, [&](auto& one) { return one.word == name; });
    if (word == std::end(words) || !path.starts_with('/')) return {.status = 400, .body = Told()};
    Set(path, word->fault, more);
  }
  return {.body = Told()};
}

}  // namespace backend
