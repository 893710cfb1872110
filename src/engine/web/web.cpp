#include "web.h"

#include <curl/curl.h>

#include <algorithm>
#include <mutex>
#include <utility>

#include "engine/objects/read_text.h"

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
  int redirects = 0;
  bool waits = false, tooLarge = false;

  Running(WebRequest asked, std::weak_ptr<WebTransfer> by)
      : request(std::move(asked)), follower(std::move(by)) {}
  ~Running() { End(); }
  void Begin();
  void End();

 private:
  template <class T>
  void Set(CURLoption option, T value) {
    curl_easy_setopt(handle, option, value);
  }
  void AddHeader(const std::string& line) { headers = curl_slist_append(headers, line.c_str()); }
  void AddBody();
  void AddForm();
};

namespace {

std::string Lower(std::string_view text) {
  std::string lower(text);
  std::ranges::transform(lower, lower.begin(), [](unsigned char c) { return char(std::tolower(c)); });
  return lower;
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
  if (line.starts_with("HTTP/")) running->answered.clear();  // of a first answer that only said: go on
  if (auto colon = line.find(':'); colon != line.npos)
    running->answered.emplace_back(Lower(line.substr(0, colon)), Trimmed(line.substr(colon + 1)));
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

std::string SchemeOf(std::string_view url) { return Lower(url.substr(0, url.find("://"))); }
std::string OriginOf(std::string_view url) {
  return Lower(url.substr(0, url.find_first_of("/?#", url.find("://") + 3)));
}

}  // namespace

void WebClient::Running::Begin() {
  handle = curl_easy_init();
  Set(CURLOPT_URL, request.url.c_str());
  Set(CURLOPT_PROTOCOLS_STR, "http,https");  // nobody opens a local file by a redirect
  Set(CURLOPT_NOSIGNAL, 1L);
  Set(CURLOPT_QUICK_EXIT, 1L);  // whoever lets go does not wait for name servers that say nothing
  Set(CURLOPT_ACCEPT_ENCODING, "");
  Set(CURLOPT_CONNECTTIMEOUT, 15L);
  Set(CURLOPT_LOW_SPEED_LIMIT, 1L);  // a connection that has died silently ends some day
  Set(CURLOPT_LOW_SPEED_TIME, std::max(1L, long(request.patience)));
  Set(CURLOPT_TIMEOUT_MS, long(request.timeout * 1000));
  Set(CURLOPT_WRITEDATA, this);
  Set(CURLOPT_WRITEFUNCTION, &ReceiveBody<Running>);
  Set(CURLOPT_HEADERDATA, this);
  Set(CURLOPT_HEADERFUNCTION, &ReceiveHeader<Running>);

  for (auto& [name, value] : request.headers) AddHeader(value.empty() ? name + ";" : name + ": " + value);
  if (!request.parts.empty())
    AddForm();
  else if (!request.body.empty() || (request.method != "GET" && request.method != "HEAD"))
    AddBody();
  Set(CURLOPT_HTTPHEADER, headers);
  if (request.method == "HEAD") Set(CURLOPT_NOBODY, 1L);
  Set(CURLOPT_CUSTOMREQUEST, request.method.c_str());
}

void WebClient::Running::AddForm() {
  form = curl_mime_init(handle);
  for (auto& part : request.parts) {
    curl_mimepart* added = curl_mime_addpart(form);
    curl_mime_name(added, part.name.c_str());
    curl_mime_data(added, part.content.data(), part.content.size());
    if (!part.fileName.empty()) curl_mime_filename(added, part.fileName.c_str());
    if (!part.type.empty()) curl_mime_type(added, part.type.c_str());
  }
  Set(CURLOPT_MIMEPOST, form);
}

void WebClient::Running::AddBody() {
  Set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
  Set(CURLOPT_POSTFIELDS, request.body.c_str());
  if (!HasHeader(request.headers, "content-type")) AddHeader("Content-Type:");  // else curl calls it a form
  AddHeader("Expect:");
}

void WebClient::Running::End() {
  curl_easy_cleanup(handle);
  curl_slist_free_all(headers);
  curl_mime_free(form);
  handle = nullptr;
  headers = nullptr;
  form = nullptr;
}

WebClient::WebClient() {
  static std::once_flag once;
  std::call_once(once, [] { curl_global_init(CURL_GLOBAL_DEFAULT); });
  multi_ = curl_multi_init();
  // Far more than anybody asks at once, so that stalled pictures hold up nothing else. Whoever wants hundreds
  // of files asks for a few at a time.
  curl_multi_setopt(multi_, CURLMOPT_MAX_TOTAL_CONNECTIONS, 64L);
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
  auto& running = *running_.emplace_back(std::make_unique<Running>(std::move(request), transfer));
  running.Begin();
  curl_multi_add_handle(multi_, running.handle);
  return transfer;
}

// False: it stays with this answer.
bool WebClient::FollowRedirect(Running& running) {
  char* next = nullptr;
  curl_easy_getinfo(running.handle, CURLINFO_REDIRECT_URL, &next);
  long status = 0;
  curl_easy_getinfo(running.handle, CURLINFO_RESPONSE_CODE, &status);
  constexpr int most = 10;
  if (!next || running.redirects == most) return false;

  WebRequest& request = running.request;
  const std::string url = next;
  const bool repeats = status == 307 || status == 308 || (status != 303 && request.method != "POST");
  const bool isElsewhere = OriginOf(url) != OriginOf(request.url);
  const bool hasBody = !request.body.empty() || !request.parts.empty();
  if (isElsewhere && repeats && hasBody) return false;
  if (SchemeOf(request.url) == "https" && SchemeOf(url) != "https") return false;

  double took = 0;
  curl_easy_getinfo(running.handle, CURLINFO_TOTAL_TIME, &took);
  if (request.timeout > 0) request.timeout = std::max(0.001, request.timeout - took);
  if (isElsewhere) request.headers.clear();
  if (!repeats && request.method != "HEAD") {  // what was sent has arrived, and its answer lies there
    request.method = "GET";
    request.body.clear();
    request.parts.clear();
  }
  request.url = url;
  ++running.redirects;
  curl_multi_remove_handle(multi_, running.handle);
  running.End();
  running.body.clear();
  running.answered.clear();
  running.Begin();
  curl_multi_add_handle(multi_, running.handle);
  return true;
}

void WebClient::Finish(Running& running, int result) {
  auto transfer = running.follower.lock();
  if (!transfer) return;
  long status = 0;
  curl_easy_getinfo(running.handle, CURLINFO_RESPONSE_CODE, &status);
  transfer->status = int(status);
  long sent = 0;
  curl_easy_getinfo(running.handle, CURLINFO_REQUEST_SIZE, &sent);
  transfer->isSent = sent > 0 || running.redirects > 0;
  transfer->headers = std::move(running.answered);
  transfer->body = std::move(running.body);
  char* leadsOn = nullptr;  // to where it may not be followed
  curl_easy_getinfo(running.handle, CURLINFO_REDIRECT_URL, &leadsOn);
  const bool refused =
      running.tooLarge || leadsOn || result == CURLE_UNSUPPORTED_PROTOCOL || result == CURLE_URL_MALFORMAT;
  if (running.tooLarge)
    transfer->error = "the answer is larger than allowed";
  else if (result != CURLE_OK)
    transfer->error = curl_easy_strerror(CURLcode(result));
  else if (leadsOn)
    transfer->error = "the address leads on to one that is not allowed";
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
    const CURLcode result = message->data.result;
    if (result != CURLE_OK || !FollowRedirect(**running)) Finish(**running, result);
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

std::string WebTransfer::Header(std::string_view name) const {
  auto found = std::ranges::find(headers, name, [](auto& header) { return header.first; });
  return found == headers.end() ? "" : found->second;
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

static bool IsSecret(std::string_view name) {
  const std::string lower = Lower(name);
  constexpr std::string_view secrets[] = {"token",      "secret", "password", "signature",
                                          "credential", "key-id", "backup"};
  return std::ranges::any_of(secrets, [&](auto secret) { return lower.find(secret) != lower.npos; });
}

std::string WithoutSecrets(std::string_view url) {
  const auto query = std::min(url.find('?'), url.size());
  std::string shown(url.substr(0, query));
  const auto host = shown.find("://");
  const auto login = shown.substr(0, shown.find('/', host == shown.npos ? 0 : host + 3)).rfind('@');
  if (host != shown.npos && login != shown.npos) shown.erase(host + 3, login - host - 2);

  for (auto from = query; from < url.size();) {
    const auto end = std::min(url.find('&', from + 1), url.size());
    const std::string_view pair = url.substr(from, end - from);  // "?name=value", "&name=value"
    const auto value = std::min(pair.find('='), pair.size());
    shown +=
        IsSecret(pair.substr(0, value)) ? std::string(pair.substr(0, value)) + "=..." : std::string(pair);
    from = end;
  }
  return shown;
}

}  // namespace engine
