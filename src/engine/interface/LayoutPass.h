#pragma once

#include <vector>

#include "engine/core/Ref.h"
#include "engine/interface/Layout.h"

namespace orlax {

/// Finds out what has to be laid out again, and does it. Elements remember whether they or anything below them changed,
/// so that a pass leaves out whole branches.
class LayoutPass {
 public:
  /// What an element asks for has changed.
  static void NoteChange(Rectangle& p_element);

  /// While one lives, sizes are set by the layout itself, and are no news to it. With false they are news again.
  class Placing {
   public:
    explicit Placing(bool p_isPlacing = true) : _before(std::exchange(s_isPlacing, p_isPlacing)) {}
    Placing(const Placing&) = delete;
    Placing& operator=(const Placing&) = delete;
    ~Placing() { s_isPlacing = _before; }

   private:
    bool _before;
  };

  /// One element with all below it, or only with what changed there.
  void Rebuild(Rectangle& p_root, bool p_all);
  void RunQueue();

  bool isRunning = false;

 private:
  static bool HasGroup(const Rectangle& p_element);
  void Enqueue(Rectangle& p_element);
  static void Measure(Rectangle& p_element, Axis p_axis, bool p_all);
  static void Apply(Rectangle& p_element, Axis p_axis, bool p_all);

  static inline bool s_isPlacing = false;
  std::vector<Ref<Rectangle>> _queue;
};

}  // namespace orlax
