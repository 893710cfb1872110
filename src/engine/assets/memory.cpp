#include "memory.h"

#include "engine/objects/background.h"

#ifdef __GLIBC__
#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

#include <cstdint>
#endif

namespace engine {

#ifdef __GLIBC__
// Large pages (MADV_HUGEPAGE) would be no faster, and hold some 10 MB more.
void PrepareMemory() {
  mallopt(M_ARENA_MAX, 1);  // also for what other threads decode
  mallopt(M_MMAP_THRESHOLD, 32 << 20);
  mallopt(M_TRIM_THRESHOLD, 1 << 30);
}
void ReturnMemory() {
  World::Post([] { Workers::Do([] { malloc_trim(0); }); });
}
// Whole pages only, so that malloc finds what it notes beside them.
void GiveBack(std::vector<std::uint8_t> bytes) {
  const std::uintptr_t page = getpagesize(), first = reinterpret_cast<std::uintptr_t>(bytes.data());
  const std::uintptr_t begin = (first + page - 1) / page * page, end = (first + bytes.size()) / page * page;
  if (begin < end) madvise(reinterpret_cast<void*>(begin), end - begin, MADV_DONTNEED);
}
#else
void PrepareMemory() {}
void ReturnMemory() {}
void GiveBack(std::vector<std::uint8_t>) {}
#endif

}  // namespace engine
