#include "memory.h"

#include "engine/objects/background.h"

#ifdef __linux__
#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

#include <cstdint>
#include <cstdlib>
#endif

namespace engine {

#ifdef __GLIBC__
static constexpr std::uintptr_t largePage = 2 << 20;
static std::uintptr_t NextPage(std::uintptr_t at) { return (at + largePage - 1) / largePage * largePage; }

// The heap grows once by as much as a song with its stage and singers needs. That is address space only: what
// nobody touches takes no memory.
void PrepareMemory() {
  constexpr int room = 512 << 20, largestPicture = 32 << 20;
  mallopt(M_ARENA_MAX, 1);                    // also for what other threads decode
  mallopt(M_MMAP_THRESHOLD, largestPicture);  // smaller ones live on the heap, too
  mallopt(M_TRIM_THRESHOLD, 2 * room);
  mallopt(M_TOP_PAD, room);
  auto begin = reinterpret_cast<std::uintptr_t>(sbrk(0));
  void* volatile first = std::malloc(largestPicture / 2);  // volatile: else the compiler leaves it out
  std::free(first);
  auto end = reinterpret_cast<std::uintptr_t>(sbrk(0));
  mallopt(M_TOP_PAD, 1 << 20);

  begin = NextPage(begin);
  if (begin < end) madvise(reinterpret_cast<void*>(begin), end - begin, MADV_HUGEPAGE);
}
void ReturnMemory() {
  World::Post([] { Workers::Do([] { malloc_trim(0); }); });
}
// Whole pages only, so that malloc finds what it notes beside them.
void GiveBack(std::vector<std::uint8_t> bytes) {
  const auto first = reinterpret_cast<std::uintptr_t>(bytes.data());
  const std::uintptr_t begin = NextPage(first), end = (first + bytes.size()) / largePage * largePage;
  if (begin < end) madvise(reinterpret_cast<void*>(begin), end - begin, MADV_DONTNEED);
}
#else
void PrepareMemory() {}
void ReturnMemory() {}
void GiveBack(std::vector<std::uint8_t>) {}
#endif

}  // namespace engine
