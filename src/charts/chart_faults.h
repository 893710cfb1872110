// What is wrong with a chart while it is read. Developers see each fault; the log says in one line which file
// it was and what became of it.
#pragma once
#include <string>

namespace quorvel {

class ChartFaults {
 public:
  void Error(const std::string& what);                               // ends the reading, or a part of it
  void Warning(const std::string& what);                             // one thing is passed over
  void Report(const std::string& file, const std::string& outcome);  // and forgets them

 private:
  std::string first_;
  int count_ = 0;
};

}  // namespace quorvel
