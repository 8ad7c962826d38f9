#pragma once

#include <utility>
#include <vector>

#include "engine/render/CameraFollower.h"
#include "engine/scene/SceneObject.h"
#include "ui_kit/in_scene/SignRoom.h"

namespace orlax {

/// Keeps elements of a screen canvas over their places on the court, as the camera moves. All can be read from
/// everywhere: they have one size, and make room for each other and for the panels.
class CourtLabels final : public CameraFollower {
 public:
  struct Option {
    /// Takes its place before all others, which make room.
    bool isFirst = false;
    /// Where there is no room, it may stand anywhere between its place and so far from there.
    Vector3 along = {};
    /// Names the person below it, and isn't there while his chest is behind a panel or beyond the picture's edge, or
    /// while a panel above him leaves it no place but before his face.
    bool isName = false;
  };
  /// The element has its pivot at the place, and must not be part of a layout.
  void Add(SceneObject& p_element, Vector3 p_place, const Option& p_option);
  void Add(SceneObject& p_element, Vector3 p_place) { Add(p_element, p_place, {}); }
  void Move(const SceneObject& p_element, Vector3 p_place);
  /// Until the next call, labels leave the heads of those free who stand at these places.
  void KeepHeadsFree(std::vector<Vector3> p_feet) { _feet = std::move(p_feet); }

  void OnDisable() override;

 private:
  struct Entry {
    Ref<SceneObject> element;
    Vector3 place;
    Option option;
    Vector3 onScreen;
    SignRoom::Way way;
    bool isNobodySeen = false;  // whom it names
    bool isOverFace = false;
  };
  void FollowCamera(const Camera& p_camera) override;
  Rect FindPlace(const Camera& p_camera, const Entry& p_label, Vector2 p_size, Vector2 p_pivot) const;

  std::vector<Entry> _labels;
  std::vector<Vector3> _feet;
  SignRoom _room{*this};
};

}  // namespace orlax
