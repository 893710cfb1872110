// What the whole program holds in memory now.
#pragma once
#include <unistd.h>

#include <fstream>

inline double MegabytesInUse() {
  long all = 0, resident = 0;
  std::ifstream("/proc/self/statm") >> all >> resident;
  return double(resident) * double(sysconf(_SC_PAGESIZE)) / (1 << 20);
}
