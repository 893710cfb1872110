#include "http.h"

#include <poll.h>
#include <sys/socket.h>

#include <algorithm>
#include <charconv>
#include <sstream>

#include "engine/web/web.h"

namespace backend {

static constexpr std::size_t longestHead = 64 << 10, longestBody = 32 << 20;

std::string Request::Header(const std::string& name) const {
  auto found = headers.find(name);
  return found == headers.end() ? "" : found->second;
}

std::string Request::Query(const std::string& name) const {
  auto found = std::ranges::find(query, name, [](auto& entry) { return entry.first; });
  return found == query.end() ? "" : found->second;
}

// --b\r\nContent-Disposition: form-data; name="avatar"; filename="a.jpg"\r\n\r\nCONTENT\r\n--b--
std::string Request::Part(const std::string& name) const {
  const std::string type = Header("content-type"), mark = "boundary=";
  const auto at = type.find(mark);
  if (at == type.npos) return {};
  const std::string border = "\r\n--" + type.substr(at + mark.size());
  const auto named = body.find("; name=\"" + name + "\"");
  const auto begin = body.find("\r\n\r\n", named);
  const auto end = body.find(border, begin);
  return end == body.npos ? "" : body.substr(begin + 4, end - begin - 4);
}

// "GET /maps/tilt?new=1 HTTP/1.1", then a line for each header.
static std::optional<Request> ReadHead(const std::string& head) {
  Request request;
  std::istringstream lines(head);
  std::string version, line;
  lines >> request.method >> request.target >> version;
  const std::string& target = request.target;
  if (!target.starts_with('/') || !version.starts_with("HTTP/1.")) return {};

  const auto mark = std::min(target.find('?'), target.size());
  request.path = engine::UnescapeUrl(target.substr(0, mark));
  std::istringstream query(target.substr(std::min(mark + 1, target.size())));
  while (std::getline(query, line, '&')) {
    const auto sign = std::min(line.find('='), line.size());
    request.query.emplace_back(line.substr(0, sign),
                               engine::UnescapeUrl(line.substr(std::min(sign + 1, line.size()))));
  }

  std::getline(lines, line);
  while (std::getline(lines, line) && line != "\r") {
    const auto colon = line.find(':');
    if (colon == line.npos) return {};
    std::string name = line.substr(0, colon);
    std::ranges::transform(name, name.begin(), [](unsigned char c) { return char(std::tolower(c)); });
    line.erase(line.find_last_not_of(" \t\r") + 1);
    request.headers[name] = line.substr(std::min(line.find_first_not_of(" \t", colon + 1), line.size()));
  }
  return request;
}

// None when it is no number, or the body comes in pieces of unknown length.
static std::optional<std::size_t> LengthOf(const Request& request) {
  if (request.headers.contains("transfer-encoding")) return {};
  const std::string text = request.Header("content-length");
  std::size_t length = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), length);
  if (error != std::errc() && !text.empty()) return {};
  return end == text.data() + text.size() ? std::optional(length) : std::nullopt;
}

bool Connection::Receive() {
  char bytes[16 << 10];
  const ssize_t size = recv(socket_, bytes, sizeof bytes, 0);
  if (size > 0) received_.append(bytes, std::size_t(size));
  return size > 0;
}

std::optional<Request> Connection::Refuse(int status) {
  Write({}, {.status = status});
  return {};
}

std::optional<Request> Connection::Read() {
  std::size_t end;
  while ((end = received_.find("\r\n\r\n")) == received_.npos)
    if (received_.size() > longestHead || !Receive()) return {};
  auto request = ReadHead(received_.substr(0, end + 4));
  received_.erase(0, end + 4);
  if (!request) return Refuse(400);

  const auto length = LengthOf(*request);
  if (!length) return Refuse(411);
  if (*length > longestBody) return Refuse(413);
  if (request->headers.contains("expect") && !Send("HTTP/1.1 100 Continue\r\n\r\n")) return {};
  while (received_.size() < *length)
    if (!Receive()) return {};
  request->body = received_.substr(0, *length);
  received_.erase(0, *length);
  return request;
}

bool Connection::Send(std::string_view bytes) {
  while (!bytes.empty()) {
    const ssize_t size = send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL);
    if (size <= 0) return false;
    bytes.remove_prefix(std::size_t(size));
  }
  return true;
}

bool Connection::IsLeftWithin(double seconds) {
  pollfd gone{socket_, POLLRDHUP, 0};
  return poll(&gone, 1, int(seconds * 1000)) != 0;
}

bool Connection::SendSlowly(std::string_view bytes, double seconds) {
  constexpr int pieces = 20;
  const std::size_t size = bytes.size() / pieces + 1;
  for (int piece = 0; piece < pieces; ++piece) {
    if (IsLeftWithin(seconds / pieces)) return false;
    if (!Send(bytes.substr(std::min(piece * size, bytes.size()), size))) return false;
  }
  return true;
}

static std::string HeadOf(const Reply& reply) {
  std::string head = "HTTP/1.1 " + std::to_string(reply.status) + " \r\n";
  for (auto& [name, value] : reply.headers) head += name + ": " + value + "\r\n";
  const std::size_t length = reply.way == Way::shortened ? reply.body.size() / 2 : reply.body.size();
  return head + "Content-Length: " + std::to_string(length) + "\r\n\r\n";
}

bool Connection::Write(const Request& request, const Reply& reply) {
  if (reply.way == Way::never) {
    IsLeftWithin(reply.seconds > 0 ? reply.seconds : -1);
    return false;
  }
  if (!Send(HeadOf(reply))) return false;
  if (request.method == "HEAD") return true;
  const std::string_view body = reply.body;
  switch (reply.way) {
    case Way::slowly: return SendSlowly(body, reply.seconds);
    case Way::cutOff: return Send(body.substr(0, body.size() / 2)) && false;
    case Way::shortened: return Send(body) && false;
    default: return Send(body);
  }
}

}  // namespace backend
