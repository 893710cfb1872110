// The clock of the servers. Nobody has to wait until an event is over:
//
//   server.clock.Pass(std::chrono::hours(1));       in a test
//   curl -d 3600 ADDRESS/clock                      from outside
#pragma once
#include <atomic>

#include "core/date_time.h"
#include "http.h"

namespace backend {

class Clock {
 public:
  quorvel::DateTime Now() const;
  std::int64_t Seconds() const;  // since 1970
  double Running() const;        // seconds that nobody can turn back
  void Pass(quorvel::Ticks time) { passed_ += time.count(); }
  Reply Command(const Request& request);  // the requests to /clock, which tell the time

 private:
  std::atomic<quorvel::Ticks::rep> passed_ = 0;
};

}  // namespace backend
