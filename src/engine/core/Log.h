#pragma once

#include <exception>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Ref.h"

namespace orlax {

enum class LogLevel { Info, Warning, Error };

struct LogLine {
  LogLevel level;
  std::string text;
  Ref<const Referable> object;  // what the line speaks of, when that is a scene object
};

/// The application's log. Any thread may write; the lines go to the standard error stream and to every listener.
namespace Log {

void Info(std::string_view p_text, const Ref<const Referable>& p_object = {});
void Warning(std::string_view p_text, const Ref<const Referable>& p_object = {});
void Error(std::string_view p_text, const Ref<const Referable>& p_object = {});

/// A failure that ends here, with where it happened: "TimelineController.OnStep: <message>".
void Exception(std::string_view p_where, const std::exception_ptr& p_failure,
               const Ref<const Referable>& p_object = {});

/// The least level that reaches the standard error stream.
void SetConsoleLevel(LogLevel p_level);

/// Sees every line while it lives, on the thread that writes it.
class Listener {
 public:
  explicit Listener(std::function<void(const LogLine&)> p_function);
  Listener(const Listener&) = delete;
  Listener& operator=(const Listener&) = delete;
  ~Listener();

 private:
  std::function<void(const LogLine&)> _function;
  friend void Write(const LogLine& p_line);
};

}  // namespace Log

/// The short name of an object's concrete class, for log lines.
std::string ClassNameOf(const std::type_info& p_type);
template <class T>
std::string ClassNameOf(const T& p_object) {
  return ClassNameOf(typeid(p_object));
}

/// The message of any exception.
std::string MessageOf(const std::exception_ptr& p_failure);

}  // namespace orlax
