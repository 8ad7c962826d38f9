#pragma once

#include <cstdlib>
#include <new>

// Counts what the thread that measures takes from the heap. For one source file of a program.

static thread_local long s_allocations;

void* operator new(std::size_t p_size) {
  ++s_allocations;
  if (void* memory = std::malloc(p_size)) return memory;
  throw std::bad_alloc();
}
void operator delete(void* p_memory) noexcept {
  std::free(p_memory);
}
void operator delete(void* p_memory, std::size_t) noexcept {
  std::free(p_memory);
}
