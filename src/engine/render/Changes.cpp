/*
 * Compares the things of two frames and lists the places that have to be drawn anew. Find walks
 * through both lists in step and pairs things by renderer, drawable and submesh; Compare then
 * picks the smallest change that covers the difference of a pair. The result is overwritten by the
 * next call, and its repainted pointers lead into the caller's entries, which must stay where they
 * are as long as these are used.
 */
#include "engine/render/Changes.h"

#include <algorithm>

#include "engine/render/Painter.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

const std::vector<Changes::Change>& Changes::Find(const std::vector<Entry>& p_entries) {
  _changes.clear();
  std::swap(_things, _before);
  _things.clear();
  std::size_t next = 0;  // of those before
  for (const Entry& entry : p_entries) {
    const Renderer& renderer = *entry.renderer;
    const int layer = renderer.Object().Layer();
    const bool castsShadow = renderer.castsShadow && entry.item.material->state.queue == Queue::Opaque;
    _things.push_back({renderer.InstanceId(),
                       entry.item.drawable->InstanceId(),
                       entry.item.submesh,
                       Painter::PlaceOf(entry.item) + static_cast<std::uint64_t>(renderer.order),
                       Painter::LookOf(entry.item),
                       Painter::CanBeRepainted(*entry.item.material),
                       entry.item.drawable->Version(),
                       {entry.item.bounds, layer, castsShadow}});
    const Thing& thing = _things.back();
    // Both lists have the same order, which also decides who is drawn first.
    const auto start = _before.begin() + static_cast<std::ptrdiff_t>(next);
    // Searches only behind the last match. With A B C before and A C D now, C is found past B, so
    // B is reported as gone and D as new. Things that swap places count as gone and new, which
    // covers a changed order of drawing.
    const auto found = std::find_if(start, _before.end(), [&](const Thing& p_old) { return p_old.IsSameAs(thing); });
    if (found == _before.end()) {
      _changes.push_back(thing.whole);
      continue;
    }
    for (auto gone = start; gone != found; ++gone) _changes.push_back(gone->whole);
    Compare(*found, thing, entry);
    next = static_cast<std::size_t>(found - _before.begin()) + 1;
  }
  // What is left was behind the last match and is gone.
  for (; next < _before.size(); ++next) _changes.push_back(_before[next].whole);
  return _changes;
}

void Changes::Compare(const Thing& p_before, const Thing& p_now, const Entry& p_entry) {
  const Change &before = p_before.whole, &now = p_now.whole;
  const bool isThere =
      p_before.place == p_now.place && before.layer == now.layer && before.castsShadow == now.castsShadow;
  const bool isWhole = p_before.version == p_now.version && before.bounds == now.bounds;
  const bool looksSame = p_before.look == p_now.look;
  // Nothing moved and the shape is the same, so only the look can differ. Both the old and the new
  // material must allow repainting; otherwise the whole place is reported below.
  if (isThere && isWhole) {
    if (looksSame) return;
    if (p_before.canBeRepainted && p_now.canBeRepainted) {
      _changes.push_back(now);
      _changes.back().repainted = &p_entry;
      return;
    }
  }
  const DrawItem& item = p_entry.item;
  // Parts help only if the content alone has changed; without a list of them the whole thing
  // counts.
  const auto parts = isThere && looksSame ? item.drawable->ChangedSince(p_before.version) : std::nullopt;
  if (parts) {
    for (const Bounds& part : *parts) {
      // Must be left out, since a change without extents would mean everywhere.
      if (part.extents == Vector3()) continue;  // nothing that is seen
      _changes.push_back({item.transform.Box(part), now.layer, now.castsShadow});
    }
    return;
  }
  _changes.push_back(before);
  // A thing that only looks different has equal records, and one of them is enough.
  if (before != now) _changes.push_back(now);
}

}  // namespace orlax
