/*
 * Finds places for signs on the screen where neither panels nor other signs cover them. Rooms
 * register themselves in a shared list, and the first to begin in a frame gathers the panels'
 * areas for the others too. Begin collects what is taken; Place then picks the free place with the
 * shortest way and lets the sign glide towards it. KeepsClear does this for a single sign: it
 * measures the sign on the screen, subtracts the shift it gave it before, and writes the new shift
 * back.
 */
#include "ui_kit/in_scene/SignRoom.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/core/ProcessWide.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/CanvasRenderer.h"
#include "engine/interface/Graphic.h"
#include "engine/loop/Clock.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "ui_kit/kit/ScreenFrame.h"

namespace orlax {

namespace {

constexpr float s_faintest = 0.05f;  // alpha that still counts as seen

/// Kept from frame to frame, so that none has to ask for memory.
struct Panels {
  std::int64_t frame = -1;
  std::vector<Rect> areas;
  std::vector<const Canvas*> ofSigns;
};
ProcessWide<std::vector<SignRoom*>> s_rooms;
ProcessWide<Panels> s_panels;  // looked up once in a frame

bool Holds(const Rect& p_area, const Rect& p_other) {
  return p_area.x <= p_other.x && p_area.y <= p_other.y && p_area.Max().x >= p_other.Max().x &&
         p_area.Max().y >= p_other.Max().y;
}

bool Overlap(const Rect& p_a, const Rect& p_b) {
  constexpr float touching = 1.5f;  // pixels that nobody sees
  return std::min(p_a.Max().x, p_b.Max().x) - std::max(p_a.x, p_b.x) > touching &&
         std::min(p_a.Max().y, p_b.Max().y) - std::max(p_a.y, p_b.y) > touching;
}

/// Around some corners, in the plane of the screen.
Rect Around(const std::array<Vector3, 4>& p_corners) {
  Vector2 low{p_corners[0].x, p_corners[0].y}, high = low;
  for (const Vector3& corner : p_corners) {
    low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
    high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

}  // namespace

SignRoom::SignRoom(Component& p_owner, int p_rank) : _owner(p_owner), _rank(p_rank) {
  s_rooms->push_back(this);
}

SignRoom::~SignRoom() {
  std::erase(*s_rooms, this);
}

// Must come before Place and IsHidden in a frame. The picture's size and the margin have to be set
// before AddPanels, which measures with both.
void SignRoom::Begin(const Camera& p_camera) {
  _picture = {0, 0, static_cast<float>(p_camera.PixelWidth()), static_cast<float>(p_camera.PixelHeight())};
  _safeArea = Screen::Current().SafeArea();
  _margin = ScreenFrame::Margin / 2 * ScreenFrame::PixelsOfAUnit();
  _signs.clear();
  _taken.clear();
  AddPanels();
  // Between rooms of equal rank, the one made later gives way to the one made earlier, so two
  // rooms don't dodge each other at once.
  bool isEarlier = true;
  for (const SignRoom* room : *s_rooms) {
    if (room == this) {
      isEarlier = false;
    } else if (room->_rank > _rank || (room->_rank == _rank && isEarlier)) {
      _taken.insert(_taken.end(), room->_signs.begin(), room->_signs.end());
    }
  }
}

/// Whatever is drawn over the picture and isn't a sign; of a panel, its ground stands for all that lies on it.
void SignRoom::AddPanels() {
  Panels& panels = *s_panels;
  if (panels.frame != Time::Frame()) {
    panels.frame = Time::Frame();
    panels.areas.clear();
    panels.ofSigns.clear();
    for (const SignRoom* room : *s_rooms) {
      const Ref<Component>& owner = room->_owner;                // goes shortly before its room does
      const bool isUsed = owner && owner->IsActiveAndEnabled();  // else its signs stand still, like any panel
      if (isUsed) panels.ofSigns.push_back(Canvas::Of(owner->Object()));
    }
    for (const Canvas* canvas : Canvas::All()) {
      CanvasRenderer& renderer = canvas->GetRenderer();
      if (!renderer.onScreen || std::ranges::count(panels.ofSigns, canvas) > 0) continue;
      for (const CanvasRenderer::Element& element : renderer.Elements()) {
        // An element inside a clip counts with the clip's whole area, since its own may reach far
        // beyond what is shown.
        const Rectangle& shape =
            element.clip < 0 ? *element.rectangle : *renderer.Clips()[static_cast<std::size_t>(element.clip)].rectangle;
        const Rect area = Around(shape.WorldCorners());
        // A veil over nearly the whole picture would leave no room: on 1920 by 1080, an area more
        // than 1728 wide and 648 high is passed over.
        const bool isVeil = area.width > 0.9f * _picture.width && area.height > 0.6f * _picture.height;
        const auto holds = [&](const Rect& p_panel) { return Holds(p_panel, area); };
        if (isVeil || area.width * area.height < 1 || std::ranges::any_of(panels.areas, holds)) continue;
        const float alpha = element.graphic->GetColor().a * CanvasGroup::Over(element.graphic->Object()).alpha;
        if (alpha > s_faintest) panels.areas.push_back(area);
      }
    }
  }
  // A sign that glides along with a moving picture is always a little late.
  const float air = _margin / 2;
  for (const Rect& area : panels.areas) {
    _taken.emplace_back(area.x - air, area.y - air, area.width + 2 * air, area.height + 2 * air);
  }
}

bool SignRoom::IsFree(const Rect& p_area) const {
  const auto overlaps = [&](const Rect& p_other) { return Overlap(p_area, p_other); };
  return std::ranges::none_of(_taken, overlaps) && std::ranges::none_of(_signs, overlaps);
}

// The picture shrinks by p_around while panels grow by it: with 10, a point 5 pixels inside the
// left edge is hidden, and so is one 5 pixels beside a panel.
bool SignRoom::IsHidden(Vector2 p_place, float p_around) const {
  const auto isWithin = [&](const Rect& p_area, float p_more) {
    return Rect(p_area.x - p_more, p_area.y - p_more, p_area.width + 2 * p_more, p_area.height + 2 * p_more)
        .Contains(p_place);
  };
  return !isWithin(_picture, -p_around) ||
         std::ranges::any_of(s_panels->areas, [&](const Rect& p_panel) { return isWithin(p_panel, p_around); });
}

// A sign out of sight isn't added to _signs, so it takes no room from others. What is stored is
// the place a sign is heading for, while the returned one may still be on the way there.
Rect SignRoom::Place(const Rect& p_wished, Way& p_way) {
  // Whoever stands behind a panel as large as the timeline's is out of sight, as beyond the edge.
  const auto panel = std::ranges::find_if(_taken, [&](const Rect& p_panel) {
    return p_panel.width * p_panel.height > 0.2f * _picture.width * _picture.height &&
           p_panel.Contains(p_wished.Centre());
  });
  const bool isSeen = _picture.Contains(p_wished.Centre()) && panel == _taken.end();
  const Rect place = isSeen ? FindPlace(p_wished, p_way) : panel != _taken.end() ? Behind(*panel, p_wished) : p_wished;
  if (isSeen) _signs.push_back(place);
  const Vector2 shift = place.Min() - p_wished.Min();
  constexpr float perSecond = 12;
  // The exponential makes the glide last equally long at different frame rates: at 60 a second it
  // covers 1 - exp(-0.2) = 18 percent of what is left per frame. A new sign takes the whole way at
  // once.
  const float share = std::exchange(p_way.isKnown, true) ? 1 - std::exp(-Time::Delta() * perSecond) : 1;
  p_way.shift = Lerp(p_way.shift, shift, share);
  if ((p_way.shift - shift).Length() < 0.5f) p_way.shift = shift;
  return {p_wished.x + p_way.shift.x, p_wished.y + p_way.shift.y, p_wished.width, p_wished.height};
}

/// Half a sign would stick out like something broken.
Rect SignRoom::Behind(const Rect& p_panel, const Rect& p_wished) const {
  // A panel 400 wide from 0 with a margin of 20 lets a sign 100 wide begin from 20 to 280. One too
  // large for the panel keeps its wished place.
  const auto clamp = [&](float p_from, float p_size, float p_least, float p_room) {
    const float least = p_least + _margin, most = p_least + p_room - _margin - p_size;
    return most < least ? p_from : std::clamp(p_from, least, most);
  };
  return {clamp(p_wished.x, p_wished.width, p_panel.x, p_panel.width),
          clamp(p_wished.y, p_wished.height, p_panel.y, p_panel.height), p_wished.width, p_wished.height};
}

/// Tries the places beside all that is taken. When none is free, the sign stays where it is wished. The way from where
/// it is counts too, or the signs of people who jump would change places all the time.
Rect SignRoom::FindPlace(const Rect& p_wished, const Way& p_way) {
  const Vector2 low = _safeArea.Min() + Vector2{_margin, _margin};
  // Not below low, since std::clamp needs its bounds in order; a sign larger than the safe area
  // then begins at the lower left.
  const Vector2 high{std::max(_safeArea.Max().x - p_wished.width - _margin, low.x),
                     std::max(_safeArea.Max().y - p_wished.height - _margin, low.y)};
  const Rect inside{std::clamp(p_wished.x, low.x, high.x), std::clamp(p_wished.y, low.y, high.y), p_wished.width,
                    p_wished.height};
  if (IsFree(inside)) return inside;
  const float gap = _margin / 4;
  // Columns are combined with rows, so a place may lie beside one area and above another. The
  // number of pairs grows with the square of the areas, which is why the loops skip whatever can't
  // beat the best so far.
  _columns.assign(1, inside.x);
  _rows.assign(1, inside.y);
  for (const auto* areas : {&_taken, &_signs}) {
    for (const Rect& area : *areas) {
      _columns.insert(_columns.end(), {area.x - inside.width - gap, area.Max().x + gap});
      _rows.insert(_rows.end(), {area.y - inside.height - gap, area.Max().y + gap});
    }
  }
  Rect best = inside;
  float nearest = std::numeric_limits<float>::max();
  for (const float x : _columns) {
    if (x < low.x || x > high.x || std::abs(x - p_wished.x) >= nearest) continue;
    for (const float y : _rows) {
      const Vector2 shift{x - p_wished.x, y - p_wished.y};
      // For a sign now 40 below its wish, a place 44 below costs 44 + 2 = 46, while one 40 above
      // costs 40 + 40 = 80.
      const float way = shift.Length() + (p_way.isKnown ? 0.5f * (shift - p_way.shift).Length() : 0);
      if (y < low.y || y > high.y || way >= nearest) continue;
      const Rect place{x, y, inside.width, inside.height};
      if (!IsFree(place)) continue;
      best = place;
      nearest = way;
    }
  }
  return best;
}

// --- In the scene

KeepsClear::KeepsClear(Rectangle& p_sign, int p_rank) : _sign(p_sign), _room(*this, p_rank) {}

void KeepsClear::OnEnable() {
  CameraFollower::OnEnable();
  _way = {};  // who comes doesn't glide
}

// Leaves the room so that others may use it, and undoes the shift.
void KeepsClear::OnDisable() {
  CameraFollower::OnDisable();
  _room.Leave();
  GetComponent<Rectangle>()->SetAnchoredPosition({});
}

void KeepsClear::FollowCamera(const Camera& p_camera) {
  std::array<Vector3, 4> corners = _sign->WorldCorners();
  const bool isInScene = !Canvas::Of(Object())->GetRenderer().onScreen;
  if (isInScene) {
    for (Vector3& corner : corners) corner = p_camera.WorldToScreen(corner);
  }
  const Rect shown = Around(corners);
  const bool isSeen =
      (!isInScene || corners[0].z > 0) && shown.width > 1 && CanvasGroup::Over(_sign->Object()).alpha > s_faintest;
  if (!isSeen) {
    _room.Leave();
    // When it comes back into sight, it takes its place without gliding.
    _way.isKnown = false;
    return;
  }
  auto& place = *GetComponent<Rectangle>();
  // A sign 100 units wide that shows 200 pixels wide gives 2 pixels a unit, so a shift of 30
  // pixels is 15 units.
  const float pixels = shown.width / _sign->Width();
  const bool isMirrored = corners[2].x < corners[0].x;  // then the screen counts from the right
  const Vector2 unit{isMirrored ? -pixels : pixels, pixels};
  // The corners already include the last shift. Without taking it off, the wished place would
  // follow the sign and the shift would add up.
  const Vector2 before{place.AnchoredPosition().x * unit.x, place.AnchoredPosition().y * unit.y};
  _room.Begin(p_camera);
  TakeMore(_room, p_camera);
  _room.Place({shown.x - before.x, shown.y - before.y, shown.width, shown.height}, _way);
  const Vector2 shift{_way.shift.x / unit.x, _way.shift.y / unit.y};
  if ((shift - place.AnchoredPosition()).Length() * pixels > 0.5f) place.SetAnchoredPosition(shift);
}

}  // namespace orlax
