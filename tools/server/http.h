// A small HTTP/1.1, the server's side of it: what is asked, what is answered, and a connection that carries
// both.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace backend {

struct Request {
  std::string method, target;  // "/maps/tilt?new=1"
  std::string path;            // of it: "/maps/tilt"
  std::vector<std::pair<std::string, std::string>> query;
  std::map<std::string, std::string> headers;  // names in lower case
  std::string body;

  std::string Header(const std::string& name) const;
  std::string Query(const std::string& name) const;
  std::string Part(const std::string& name) const;  // of a form with files
};

// How an answer travels. The network of a player on a train does all of these.
enum class Way { whole, slowly, cutOff, shortened, never };

struct Reply {
  int status = 200;
  std::string body;
  std::vector<std::pair<std::string, std::string>> headers;
  Way way = Way::whole;
  double seconds = 0;  // that it takes on a slow way, or until the connection breaks without an answer
};

// One client. It asks for one thing after the other and may leave at any time.
class Connection {
 public:
  explicit Connection(int socket) : socket_(socket) {}
  std::optional<Request> Read();                           // none: it has gone, or makes no sense
  bool Write(const Request& request, const Reply& reply);  // false: this connection is over

 private:
  bool Receive();
  bool Send(std::string_view bytes);
  bool IsLeftWithin(double seconds);  // below 0: waits as long as the client does
  bool SendSlowly(std::string_view bytes, double seconds);
  std::optional<Request> Refuse(int status);

  int socket_;
  std::string received_;
};

}  // namespace backend
