/*
 * Sends each line to the console, if its level is high enough, and to the registered listeners
 * whatever its level. One mutex guards both the list and the count of repeated lines, so that
 * lines from several threads come one after another. A listener is registered from its constructor
 * to its destructor. The functions at the end turn types and exceptions into text for such lines.
 */
#include "engine/core/Log.h"

#include <cxxabi.h>

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <memory>
#include <mutex>

#include "engine/core/Event.h"

namespace orlax {

namespace Log {

namespace {

std::atomic<LogLevel> s_consoleLevel = LogLevel::Info;

// Written to from any thread, also before main() and after it.
struct Listeners {
  // Recursive, because a listener may itself log or make another listener while `Write` holds the
  // lock on its thread.
  std::recursive_mutex mutex;
  std::vector<Listener*> all;
  std::string printed;  // the last line on the console
  int repeats = 0;      // how often it came again since
};
Listeners& AllListeners() {
  // Made at first use, so static objects can log in whatever order they are built and destroyed.
  static auto* listeners = new Listeners();  // never destroyed
  return *listeners;
}

/// Terminals obey control characters, and an address or a name from outside may hold some.
std::string Harmless(std::string p_line) {
  // With a sign, the bytes of UTF-8 letters would be negative, count as below a space and turn
  // into question marks.
  const auto isControl = [](unsigned char p_byte) {  // a char has no sign on arm64
    return (p_byte < ' ' && p_byte != '\n' && p_byte != '\t') || p_byte == 0x7F;
  };
  std::ranges::replace_if(p_line, isControl, '?');
  return p_line;
}

/// What fails in every frame is told once.
void Print(const LogLine& p_line, Listeners& p_listeners) {
  static constexpr const char* names[] = {"info", "warning", "error"};
  std::string line = Harmless(std::string(names[static_cast<int>(p_line.level)]) + ": " + p_line.text);
  // Only neighbours are compared: the same line five times is printed once, and "(4 more like it)"
  // follows when a different one comes. Two lines that alternate are both printed each time.
  if (line == p_listeners.printed) {
    ++p_listeners.repeats;
    return;
  }
  if (p_listeners.repeats > 0) std::fprintf(stderr, "(%d more like it)\n", p_listeners.repeats);
  std::fprintf(stderr, "%s\n", line.c_str());
  p_listeners.printed = std::move(line);
  p_listeners.repeats = 0;
}

}  // namespace

void Write(const LogLine& p_line) {
  auto& listeners = AllListeners();
  const std::scoped_lock lock(listeners.mutex);
  if (p_line.level >= s_consoleLevel) Print(p_line, listeners);
  // Goes by index, since a listener added during a call may move the vector's storage. The new one
  // gets this line too.
  for (std::size_t i = 0; i < listeners.all.size(); ++i) listeners.all[i]->_function(p_line);
}

void Info(std::string_view p_text, const Ref<const Referable>& p_object) {
  Write({LogLevel::Info, std::string(p_text), p_object});
}
void Warning(std::string_view p_text, const Ref<const Referable>& p_object) {
  Write({LogLevel::Warning, std::string(p_text), p_object});
}
void Error(std::string_view p_text, const Ref<const Referable>& p_object) {
  Write({LogLevel::Error, std::string(p_text), p_object});
}

void Exception(std::string_view p_where, const std::exception_ptr& p_failure, const Ref<const Referable>& p_object) {
  Error(std::string(p_where) + ": " + MessageOf(p_failure), p_object);
}

void SetConsoleLevel(LogLevel p_level) {
  s_consoleLevel = p_level;
}

Listener::Listener(std::function<void(const LogLine&)> p_function) : _function(std::move(p_function)) {
  auto& listeners = AllListeners();
  const std::scoped_lock lock(listeners.mutex);
  listeners.all.push_back(this);
}

// Waits for a line that another thread is writing, so the function isn't destroyed while it runs
// there.
Listener::~Listener() {
  auto& listeners = AllListeners();
  const std::scoped_lock lock(listeners.mutex);
  std::erase(listeners.all, this);
}

}  // namespace Log

std::string ClassNameOf(const std::type_info& p_type) {
  int status = 0;
  // The demangled name is allocated with malloc, hence `free`. On failure it is null, and the raw
  // name serves instead.
  const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(p_type.name(), nullptr, nullptr, &status),
                                                    std::free);
  std::string text = status == 0 ? name.get() : p_type.name();
  const auto end = text.find('<');  // what is in front of template parameters
  // Searches only in front of the first '<', so that a "::" inside the parameters doesn't cut the
  // name: "a::B<c::D>" becomes "B<c::D>".
  const auto colon = text.rfind("::", end == std::string::npos ? end : end - 1);
  return colon == std::string::npos ? text : text.substr(colon + 2);
}

std::string MessageOf(const std::exception_ptr& p_failure) {
  try {
    // Throwing it again is how the handlers below learn its type.
    if (p_failure) std::rethrow_exception(p_failure);
    return "no failure";
  } catch (const std::exception& failure) {
    return failure.what();
  } catch (...) {
    return "an unknown failure";
  }
}

void detail::LogFailedListener(const Referable* p_owner, const std::exception_ptr& p_failure) {
  const std::string where = p_owner ? "A listener of " + ClassNameOf(*p_owner) + " failed" : "A listener failed";
  Log::Exception(where, p_failure, p_owner);
}

}  // namespace orlax
