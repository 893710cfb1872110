#include "web.h"

#include <curl/curl.h>

#include <algorithm>
#include <mutex>
#include <utility>

namespace engine {

// One request on its way, and what libcurl has to find alive until it is over.
struct WebClient::Running {
  WebRequest request;
  std::weak_ptr<WebTransfer> follower;
  CURL* handle = nullptr;
  curl_slist* headers = nullptr;
  curl_mime* form = nullptr;
  std::string body;
  Headers answered;
  std::size_t taken = 0;  // in this frame
  bool waits = false, tooLarge = false;

  ~Running() {
    curl_easy_cleanup(handle);
    curl_slist_free_all(headers);
    curl_mime_free(form);
  }
  void AddHeader(const std::string& line) { headers = curl_slist_append(headers, line.c_str()); }
};

namespace {

std::string Lower(std::string_view text) {
  std::string lower(text);
  std::ranges::transform(lower, lower.begin(), [](unsigned char c) { return char(std::tolower(c)); });
  return lower;
}

std::string_view Trimmed(std::string_view text) {
  auto from = text.find_first_not_of(" \t\r\n");
  return from == text.npos ? "" : text.substr(from, text.find_last_not_of(" \t\r\n") - from + 1);
}

// A few compressed bytes may unpack to gigabytes. So each answer takes its share of a frame and then waits
// for the next one.
template <class Running>
std::size_t ReceiveBody(const char* data, std::size_t, std::size_t size, Running* running) {
  if (running->body.size() + size > running->request.maxBytes) {
    running->tooLarge = true;
    return 0;
  }
  constexpr std::size_t share = 4 << 20;
  running->waits = running->taken >= share;
  if (running->waits) return CURL_WRITEFUNC_PAUSE;
  running->taken += size;
  if (running->body.empty()) {  // room at once for what was announced, so that no frame copies megabytes
    curl_off_t announced = 0;
    curl_easy_getinfo(running->handle, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &announced);
    running->body.reserve(std::clamp<curl_off_t>(announced, 0, curl_off_t(running->request.maxBytes)));
  }
  // One that is packed turns out longer than announced. Memory that is not written yet costs nothing.
  constexpr std::size_t quicklyMoved = 4 << 20;
  if (running->body.size() > quicklyMoved && running->body.size() + size > running->body.capacity())
    running->body.reserve(running->request.maxBytes);
  running->body.append(data, size);
  return size;
}

template <class Running>
std::size_t ReceiveHeader(const char* data, std::size_t, std::size_t size, Running* running) {
  std::string_view line(data, size);
  if (line.starts_with("HTTP/")) running->answered.clear();  // of an address that led on
  if (auto colon = line.find(':'); colon != line.npos)
    running->answered[Lower(line.substr(0, colon))] = Trimmed(line.substr(colon + 1));
  return size;
}

bool HasHeader(const Headers& headers, std::string_view name) {
  return std::ranges::any_of(headers, [&](auto& header) { return Lower(header.first) == name; });
}

// A line break inside a header would smuggle in others.
bool IsClean(const Headers& headers) {
  return std::ranges::none_of(headers, [](auto& header) {
    return (header.first + header.second).find_first_of("\r\n") != std::string::npos;
  });
}

}  // namespace

WebClient::WebClient() {
  static std::once_flag once;
  std::call_once(once, [] { curl_global_init(CURL_GLOBAL_DEFAULT); });
  multi_ = curl_multi_init();
  curl_multi_setopt(multi_, CURLMOPT_MAX_TOTAL_CONNECTIONS, 8L);
  the_ = this;
}

WebClient::~WebClient() {
  for (auto& running : running_) curl_multi_remove_handle(multi_, running->handle);
  running_.clear();
  curl_multi_cleanup(multi_);
  if (the_ == this) the_ = nullptr;
}

std::shared_ptr<WebTransfer> WebClient::Send(WebRequest request) {
  auto transfer = std::make_shared<WebTransfer>();
  if (!IsClean(request.headers)) {
    transfer->outcome = Outcome::dataError;
    transfer->error = "a header contains a line break";
    return transfer;
  }
  auto& running = *running_.emplace_back(std::make_unique<Running>());
  running.request = std::move(request);
  running.follower = transfer;
  running.handle = curl_easy_init();

  const WebRequest& asked = running.request;
  auto set = [&](CURLoption option, auto value) { curl_easy_setopt(running.handle, option, value); };
  set(CURLOPT_URL, asked.url.c_str());
  set(CURLOPT_PROTOCOLS_STR, "http,https");  // a redirect must not open a local file
  set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
  set(CURLOPT_FOLLOWLOCATION, 1L);
  set(CURLOPT_MAXREDIRS, 10L);
  set(CURLOPT_NOSIGNAL, 1L);
  set(CURLOPT_ACCEPT_ENCODING, "");
  set(CURLOPT_CONNECTTIMEOUT, 15L);
  set(CURLOPT_LOW_SPEED_LIMIT, 1L);  // a connection that has died silently ends some day
  set(CURLOPT_LOW_SPEED_TIME, 60L);
  set(CURLOPT_TIMEOUT_MS, long(asked.timeout * 1000));
  set(CURLOPT_WRITEDATA, &running);
  set(CURLOPT_WRITEFUNCTION, &ReceiveBody<Running>);
  set(CURLOPT_HEADERDATA, &running);
  set(CURLOPT_HEADERFUNCTION, &ReceiveHeader<Running>);

  for (auto& [name, value] : asked.headers)
    running.AddHeader(value.empty() ? name + ";" : name + ": " + value);
  if (!asked.parts.empty()) {
    running.form = curl_mime_init(running.handle);
    for (auto& part : asked.parts) {
      curl_mimepart* added = curl_mime_addpart(running.form);
      curl_mime_name(added, part.name.c_str());
      curl_mime_data(added, part.content.data(), part.content.size());
      if (!part.fileName.empty()) curl_mime_filename(added, part.fileName.c_str());
      if (!part.type.empty()) curl_mime_type(added, part.type.c_str());
    }
    set(CURLOPT_MIMEPOST, running.form);
  } else if (!asked.body.empty() || (asked.method != "GET" && asked.method != "HEAD")) {
    set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(asked.body.size()));
    set(CURLOPT_POSTFIELDS, asked.body.c_str());
    if (!HasHeader(asked.headers, "content-type"))
      running.AddHeader("Content-Type:");  // else curl calls it a form
    running.AddHeader("Expect:");
  }
  set(CURLOPT_HTTPHEADER, running.headers);
  if (asked.method == "HEAD") set(CURLOPT_NOBODY, 1L);
  set(CURLOPT_CUSTOMREQUEST, asked.method.c_str());
  curl_multi_add_handle(multi_, running.handle);
  return transfer;
}

void WebClient::Finish(Running& running, int result) {
  auto transfer = running.follower.lock();
  if (!transfer) return;
  long status = 0;
  curl_easy_getinfo(running.handle, CURLINFO_RESPONSE_CODE, &status);
  transfer->status = int(status);
  transfer->headers = std::move(running.answered);
  transfer->body = std::move(running.body);
  bool refused = running.tooLarge || result == CURLE_UNSUPPORTED_PROTOCOL || result == CURLE_URL_MALFORMAT;
  if (running.tooLarge)
    transfer->error = "the answer is larger than allowed";
  else if (result != CURLE_OK)
    transfer->error = curl_easy_strerror(CURLcode(result));
  else if (status >= 400)
    transfer->error = "the server answered " + std::to_string(status);
  transfer->outcome = refused              ? Outcome::dataError
                      : result != CURLE_OK ? Outcome::connectionError
                      : status >= 400      ? Outcome::httpError
                                           : Outcome::ok;
  if (transfer->outcome == Outcome::ok) transfer->progress = 1;
}

void WebClient::Frame() {
  if (running_.empty()) return;
  for (auto& running : running_) {
    running->taken = 0;
    if (std::exchange(running->waits, false)) curl_easy_pause(running->handle, CURLPAUSE_CONT);
  }
  int active = 0, waiting = 0;
  curl_multi_perform(multi_, &active);

  while (CURLMsg* message = curl_multi_info_read(multi_, &waiting)) {
    if (message->msg != CURLMSG_DONE) continue;
    auto running = std::ranges::find(running_, message->easy_handle, [](auto& r) { return r->handle; });
    Finish(**running, message->data.result);
  }
  std::erase_if(running_, [&](auto& running) {
    auto transfer = running->follower.lock();
    if (transfer && transfer->outcome == Outcome::running) {
      curl_off_t announced = 0;
      curl_easy_getinfo(running->handle, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &announced);
      if (announced > 0) transfer->progress = std::min(1.0, double(running->body.size()) / double(announced));
      return false;
    }
    curl_multi_remove_handle(multi_, running->handle);
    return true;
  });
}

std::string EscapeUrl(const std::string& text) {
  char* escaped = curl_easy_escape(nullptr, text.data(), int(text.size()));
  std::string result = escaped ? escaped : "";
  curl_free(escaped);
  return result;
}

std::string UnescapeUrl(const std::string& text) {
  int length = 0;
  char* plain = curl_easy_unescape(nullptr, text.data(), int(text.size()), &length);
  std::string result = plain ? std::string(plain, std::size_t(length)) : "";
  curl_free(plain);
  return result;
}

}  // namespace engine
