// Counts how often a test program takes memory, and how much it holds: the C library also counts what it only
// keeps at hand. Only one of its files may include this.
#pragma once
#include <malloc.h>

#include <atomic>
#include <cstdlib>
#include <new>

static std::size_t allocations = 0;
static std::atomic<std::size_t> bytesHeld = 0;

void* operator new(std::size_t size, const std::nothrow_t&) noexcept {
  ++allocations;
  void* memory = std::malloc(size);
  bytesHeld += malloc_usable_size(memory);
  return memory;
}
void* operator new(std::size_t size) {
  if (void* memory = operator new(size, std::nothrow)) return memory;
  throw std::bad_alloc();
}
void operator delete(void* memory) noexcept {
  bytesHeld -= malloc_usable_size(memory);
  std::free(memory);
}
void operator delete(void* memory, std::size_t) noexcept { operator delete(memory); }
void operator delete(void* memory, const std::nothrow_t&) noexcept { operator delete(memory); }
