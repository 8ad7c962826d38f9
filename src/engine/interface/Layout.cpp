/*
 * Collects the elements whose wishes changed and lays them out in the frame's layout phase, or at
 * once on demand. A mark sets flags on an element and up through those above it, and queues the
 * controllers concerned. The pass takes the queue from the top of the tree down; axis by axis, it
 * measures children before parents and applies parents before children. When an element then asks
 * for something else, the group around it is queued for the next round. The flags in `_layout`
 * connect these steps.
 */
#include "engine/interface/Layout.h"

#include <algorithm>
#include <exception>

#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"
#include "engine/interface/LayoutPass.h"
#include "engine/loop/FrameLoop.h"

namespace orlax {

namespace {

struct JoinedPass : LayoutPass {
  JoinedPass() { FrameLoop::Current().During(FramePhase::Layout).Add(Callback<>(&Layout::UpdateAll)); }
};

ProcessWide<JoinedPass> s_pass;

/// Elements can be marked forever by listeners that disagree; the next frame goes on.
constexpr int MostRounds = 8;

int DepthOf(const Rectangle& p_element) {
  int depth = 0;
  for (const SceneObject* object = p_element.Object().Parent(); object; object = object->Parent()) ++depth;
  return depth;
}

std::array<float, 6> WishesOf(const Rectangle& p_element) {
  const LayoutSize width = LayoutSizeOf(p_element, Axis::Horizontal);
  const LayoutSize height = LayoutSizeOf(p_element, Axis::Vertical);
  return {width.minimum, width.preferred, width.flexible, height.minimum, height.preferred, height.flexible};
}

template <class F>
void ForEachChild(const Rectangle& p_element, F p_visit) {
  const SceneObject& object = p_element.Object();
  for (int i = 0; i < object.ChildCount(); ++i) {
    if (!object.Child(i).IsActiveSelf()) continue;
    if (Rectangle* child = object.Child(i).FindComponent<Rectangle>()) p_visit(*child);
  }
}

}  // namespace

bool LayoutPass::HasGroup(const Rectangle& p_element) {
  return std::ranges::any_of(p_element.Parts(), [](const Rectangle::Part& p_part) {
    return p_part.controller && p_part.component->IsEnabled() && !p_part.controller->SizesItself();
  });
}

void LayoutPass::Enqueue(Rectangle& p_element) {
  if (p_element._layout.queued) return;
  p_element._layout.queued = true;
  _queue.emplace_back(p_element);
}

// `changed` leads a pass down to this element, since Measure and Apply turn back at a branch
// without it. `renewed` is set only outside of placing; if it is set after Measure cleared it,
// Apply keeps the element marked.
void LayoutPass::NoteChange(Rectangle& p_element) {
  LayoutState& own = p_element._layout;
  own.changed[0] = own.changed[1] = true;
  own.renewed |= !s_isPlacing;
  Rectangle* parent = p_element.Parent();
  for (const Rectangle* above = parent; above; above = above->Parent()) {
    LayoutState& state = above->_layout;
    // The climb can end early because a mark is carried to everything above: an ancestor with
    // these flags has passed them on already.
    if (state.changed[0] && state.changed[1] && (s_isPlacing || state.renewed)) break;
    state.changed[0] = state.changed[1] = true;
    state.renewed |= !s_isPlacing;
  }
  // While the layout itself places elements, the flags are enough to guide the running pass.
  // Queueing here would make each pass order another one.
  if (s_isPlacing) return;
  const bool hasController = std::ranges::any_of(p_element.Parts(), &Rectangle::Part::controller);
  if (hasController) s_pass->Enqueue(p_element);
  if (parent && HasGroup(*parent)) s_pass->Enqueue(*parent);
}

// Children go first, because a group adds up their wishes in its own MeasureLayout.
void LayoutPass::Measure(Rectangle& p_element, Axis p_axis, bool p_all) {
  if (!p_all && !p_element._layout.changed[static_cast<int>(p_axis)]) return;
  // Cleared before the first axis only, so that news arriving at any later step of the pass is
  // still seen at the end of Apply.
  if (p_axis == Axis::Horizontal) p_element._layout.renewed = false;
  ForEachChild(p_element, [&](Rectangle& p_child) { Measure(p_child, p_axis, p_all); });
  for (const Rectangle::Part& part : p_element.Parts()) {
    if (part.element && part.component->IsEnabled()) part.element->MeasureLayout(p_axis);
  }
}

// Parents go first, because a child divides the room that its parent has just given it. On one
// object, controllers that size the element itself run before those that place children, which
// need the final size.
void LayoutPass::Apply(Rectangle& p_element, Axis p_axis, bool p_all) {
  LayoutState& state = p_element._layout;
  if (!p_all && !state.changed[static_cast<int>(p_axis)]) return;
  const auto apply = [&](bool p_itself) {
    for (const Rectangle::Part& part : p_element.Parts()) {
      if (!part.controller || !part.component->IsEnabled() || part.controller->SizesItself() != p_itself) continue;
      part.controller->ApplyLayout(p_axis);
    }
  };
  apply(true);
  apply(false);
  ForEachChild(p_element, [&](Rectangle& p_child) { Apply(p_child, p_axis, p_all); });
  // Who was told of a new size may have changed something that is behind us already.
  state.changed[static_cast<int>(p_axis)] = state.renewed;
  if (p_axis == Axis::Horizontal) return;
  state.changed[0] = state.renewed;  // new heights don't change widths
  if (HasGroup(p_element)) state.wishes = WishesOf(p_element);
}

void LayoutPass::Rebuild(Rectangle& p_root, bool p_all) {
  const Vector2 size = p_root.Size();
  const auto before = p_root._layout.wishes;
  {
    const Placing placing;
    for (const Axis axis : {Axis::Horizontal, Axis::Vertical}) {
      Measure(p_root, axis, p_all);
      Apply(p_root, axis, p_all);
    }
  }
  // Only when the element asks for something else now, the group around it has work, too.
  const auto& wishes = p_root._layout.wishes = WishesOf(p_root);
  // The size counts besides the wishes: a fitter may have resized the element, and a group that
  // doesn't size its children goes by their present size.
  const bool isSame = wishes == before && size.x == p_root.Width() && size.y == p_root.Height();
  Rectangle* parent = isSame ? nullptr : p_root.Parent();
  if (!parent || !HasGroup(*parent)) return;
  // The pass has usually just cleared these flags, and without them a pass from the parent would
  // skip this element.
  p_root._layout.changed[0] = p_root._layout.changed[1] = true;
  // Queued directly, because NoteChange queues nothing while an outer Placing lives.
  Enqueue(*parent);
  NoteChange(*parent);
}

void LayoutPass::RunQueue() {
  for (int round = 0; round < MostRounds && !_queue.empty(); ++round) {
    std::vector<std::pair<int, Ref<Rectangle>>> work;
    // The queue is emptied before the work starts, so what Rebuild adds waits for the next round.
    // What is left after the last round stays queued for the next call.
    for (const Ref<Rectangle>& element : std::exchange(_queue, {})) {
      if (!element) continue;
      element->_layout.queued = false;
      if (element->Object().IsActive()) work.emplace_back(DepthOf(*element), element);
    }
    // Lowest depth first: when a group at depth 2 and its child at depth 3 are both queued, the
    // group's pass normally clears the child's flags, and the child is not laid out twice.
    std::ranges::stable_sort(work, {}, &std::pair<int, Ref<Rectangle>>::first);
    for (const auto& [depth, element] : work) {
      if (!element) continue;
      const LayoutState& state = element->_layout;
      if (state.changed[0] || state.changed[1]) Rebuild(*element, false);
    }
  }
}

void Layout::Mark(Rectangle& p_element) {
  LayoutPass::NoteChange(p_element);
}

void Layout::RebuildNow(Rectangle& p_element) {
  s_pass->Rebuild(p_element, true);
}

void Layout::UpdateAll() {
  // A call from within a running pass returns at once; the outer call goes on with the queue.
  if (s_pass->isRunning) return;
  s_pass->isRunning = true;
  try {
    s_pass->RunQueue();
  } catch (...) {
    Log::Exception("Layout.UpdateAll", std::current_exception());
  }
  s_pass->isRunning = false;
}

// Minimum, preferred and flexible are chosen separately. With a minimum of 120 at priority 1 and a
// preferred size of 80 at priority 0, both count, and the result is 120, 120 and 0, as preferred
// is never below minimum.
LayoutSize LayoutSizeOf(const Rectangle& p_element, Axis p_axis) {
  struct Best {
    float value = 0;
    int priority = -1;
    void Take(float p_value, int p_priority) {
      // A negative value is no wish, so it doesn't hide one of lower priority.
      if (p_value < 0 || p_priority < priority) return;
      value = p_priority > priority ? p_value : std::max(value, p_value);
      priority = p_priority;
    }
  };
  Best minimum, preferred, flexible;
  for (const Rectangle::Part& part : p_element.Parts()) {
    if (!part.element || !part.component->IsEnabled()) continue;
    const LayoutSize size = part.element->GetLayoutSize(p_axis);
    const int priority = part.element->LayoutPriority();
    minimum.Take(size.minimum, priority);
    preferred.Take(size.preferred, priority);
    flexible.Take(size.flexible, priority);
  }
  return {minimum.value, std::max(minimum.value, preferred.value), flexible.value};
}

void LayoutElement::Set(float& p_member, float p_value) {
  if (p_member == p_value) return;
  p_member = p_value;
  OnEnable();
}

void LayoutElement::SetIgnoresLayout(bool p_ignores) {
  if (_ignoresLayout == p_ignores) return;
  _ignoresLayout = p_ignores;
  OnEnable();
}

void LayoutElement::OnEnable() {
  if (auto* element = Object().FindComponent<Rectangle>()) Layout::Mark(*element);
}

void LayoutElement::OnDisable() {
  // Wishes that no longer count change the layout just as new ones do, so the same mark is needed.
  OnEnable();
}

}  // namespace orlax
