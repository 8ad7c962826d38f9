#pragma once

#include <vector>

#include "engine/maths/Geometry.h"
#include "engine/render/CameraFollower.h"
#include "engine/scene/SceneObject.h"

namespace orlax {

class Rectangle;

/// Gives signs over the picture places where they can be read: clear of the panels on the screen, of each other, of
/// the picture's edge and of a notch. Who has signs asks for each of them in every frame:
///
///   SignRoom _room{*this};
///   SignRoom::Way _way;                              // kept with the sign, which glides to a new place
///
///   _room.Begin(p_camera);
///   const Rect place = _room.Place(wished, _way);    // the free one that is nearest; in pixels, from the lower left
///
/// The signs of a room with a higher rank take their places first, and the others make room. What a person can't see in
/// the picture, its sign doesn't come back for: it stays where it is wished, or wholly behind the panel that hides it.
class SignRoom {
 public:
  struct Way {
    Vector2 shift;  // from the wished place to the one where the sign is shown
    bool isKnown = false;
  };

  explicit SignRoom(Component& p_owner, int p_rank = 0);
  ~SignRoom();
  SignRoom(const SignRoom&) = delete;
  SignRoom& operator=(const SignRoom&) = delete;

  /// Looks who stands where now. Signs that aren't placed after it give their room away.
  void Begin(const Camera& p_camera);
  Rect Place(const Rect& p_wished, Way& p_way);
  /// No sign of this room may cover it in this frame.
  void Take(const Rect& p_area) { _taken.push_back(p_area); }
  bool IsFree(const Rect& p_area) const;
  /// Whether a person sees nothing of the scene there, in pixels: beyond the picture's edge, or less than `p_around`
  /// from it or from a panel.
  bool IsHidden(Vector2 p_place, float p_around = 0) const;
  void Leave() { _signs.clear(); }

 private:
  void AddPanels();
  Rect FindPlace(const Rect& p_wished, const Way& p_way);
  Rect Behind(const Rect& p_panel, const Rect& p_wished) const;

  Ref<Component> _owner;
  int _rank;
  std::vector<Rect> _signs;
  std::vector<Rect> _taken;            // by panels, other rooms' signs and whatever else
  std::vector<float> _columns, _rows;  // where a place may begin; kept, since each frame looks anew
  Rect _picture;
  Rect _safeArea;  // the part of the picture that no notch covers
  float _margin = 0;
};

/// Keeps a sign clear that lies over the picture, or stands in the scene on a canvas that faces the camera and has a
/// steady size. Sits on an element that holds nothing but the sign, or on the sign itself, and moves it.
class KeepsClear : public CameraFollower {
 public:
  explicit KeepsClear(Rectangle& p_sign, int p_rank = 0);

  void OnEnable() override;
  void OnDisable() override;

 private:
  /// Takes what else the sign mustn't cover in this frame.
  virtual void TakeMore(SignRoom&, const Camera&) {}
  void FollowCamera(const Camera& p_camera) final;

  Ref<Rectangle> _sign;
  SignRoom _room;
  SignRoom::Way _way;
};

}  // namespace orlax
