// What is there for some weeks only: its record has a startTime, which belongs to it, and an endTime, which
// no longer does. An empty one leaves that side open.
#pragma once
#include <algorithm>
#include <iterator>
#include <vector>

#include "core/time/time_helper.h"

namespace quorvel {

template <class T>
std::vector<T> OpenNow(const std::vector<T>& all) {
  auto isOpen = [now = TimeHelper::GetNow()](const T& each) {
    const auto start = DateTime::Parse(each.startTime), end = DateTime::Parse(each.endTime);
    return (!start || *start <= now) && (!end || *end > now);
  };
  std::vector<T> open;
  std::ranges::copy_if(all, std::back_inserter(open), isOpen);
  return open;
}

// For whoever writes it. What is no time would leave that side open.
template <class T>
std::string FaultOfWindow(const T& record) {
  for (auto& time : {record.startTime, record.endTime})
    if (!time.empty() && !DateTime::Parse(time))
      return time + " is no time: one looks like 2027-01-31 18:00:00";
  return "";
}

}  // namespace quorvel
