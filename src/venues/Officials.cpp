/*
 * Seated officials change their posture with the frames of the match. `Official` listens for
 * frames and keeps a wanted posture, which `OnLateStep` approaches in a few moves, drawing the
 * body anew for each. `LineJudge` picks between two fixed postures by whether the ball is in play,
 * while `Umpire` takes over the joints of a tracked referee who sits at this seat. Both only call
 * `MoveTo`; meshes are left to the base class.
 */
#include "venues/Officials.h"

#include <algorithm>
#include <utility>

#include "engine/loop/Clock.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"
#include "tracked_players/TrackingPlayersController.h"
#include "tracked_players/body/Detail.h"
#include "tracked_players/body/Sitter.h"
#include "tracked_players/skeleton/Joints.h"
#include "venues/MeshSketch.h"

namespace orlax {

using athlete::Fineness;
using athlete::FinenessOf;
using athlete::Posture;
using athlete::Sitter;
using athlete::Sitting;

namespace {

/// Takes the seat as soon as workers have grown the body. What it does comes with the frames of the match.
class Official : public Component {
 public:
  Official(const AthleteLook& p_look, std::shared_ptr<Material> p_material)
      : _look(p_look),
        _material(std::move(p_material)),
        _wanted(Posture::Of(Sitting::HandsOnKnees, p_look.build)),
        _posture(_wanted) {}

  void OnStart() override {
    Sitter::Prepare(_look);
    for (const char* id : {Instances::Match, Instances::Rally}) {
      const auto players = Builder<TrackingPlayersController>::GetInstance(id);
      if (players) players->TrackingFrameReceivedEvent.Add(*this, &Official::OnFrame);
    }
  }

  void OnLateStep() override {
    if (!_renderer) {
      if (!Sitter::IsReady(_look)) return;
      // One move is left whatever came before, so the first drawing happens in this very step and
      // goes straight to the wanted posture.
      _renderer = AddMesh(Object(), "Body", std::make_shared<Mesh>(), _material);
      _renderer->shadowMesh = std::make_shared<Mesh>();
      _remaining = 1;
    }
    // The old fineness goes into the choice of the new one, and is kept to tell below whether the
    // body must be drawn again without a move.
    const Fineness before = std::exchange(_fineness, FinenessOf(Object(), _fineness));
    if (Time::Now() >= _nextMove && _remaining > 0) {
      constexpr double pause = 1.0 / 15;  // each move draws a part of the picture anew
      _nextMove = Time::Now() + pause;
      // Dividing by the moves still left makes even steps: with 8 they are 1/8, then 1/7 of the
      // rest, and so on. The last is 1 and lands exactly on the wanted posture.
      _posture = Lerp(_posture, _wanted, 1 / static_cast<float>(_remaining--));
    } else if (_fineness == before) {
      return;
    }
    // The shadow makes do with `Far` even when the body is `Near`. Otherwise both are alike and
    // share one mesh, which saves a second drawing.
    Show(*_renderer->shadowMesh, std::max(_fineness, Fineness::Far));
    if (_fineness != Fineness::Near) {
      _renderer->mesh = _renderer->shadowMesh;
    } else {
      // A mesh of its own is needed first, or the near body would overwrite the shadow's.
      if (_renderer->mesh == _renderer->shadowMesh) _renderer->mesh = std::make_shared<Mesh>();
      Show(*_renderer->mesh, Fineness::Near);
    }
  }

 protected:
  virtual void OnFrame(const TrackingFrame& p_frame) = 0;

  // May come in the middle of a movement; the next steps then start from wherever the body is.
  void MoveTo(const Posture& p_posture, int p_moves) {
    _wanted = p_posture;
    _remaining = p_moves;
  }
  const AthleteLook& Look() const { return _look; }

 private:
  void Show(Mesh& p_mesh, Fineness p_fineness) const {
    athlete::Surface body = Sitter(_look, Color::Hex(0xd8d2c2)).Sit(_posture, p_fineness);
    p_mesh.positions = std::move(body.positions);
    p_mesh.normals = std::move(body.normals);
    p_mesh.uvs = std::move(body.uvs);  // as all others have them, or drivers would make a program for officials
    p_mesh.colors = std::move(body.colors);
    p_mesh.Indices() = std::move(body.indices);
    p_mesh.ComputeBounds();
    p_mesh.Changed();
  }

  // The order matters: `_wanted` is made from `_look`, and `_posture` from `_wanted`.
  AthleteLook _look;
  std::shared_ptr<Material> _material;
  Posture _wanted, _posture;
  int _remaining = 0;  // moves until it has the wanted one
  double _nextMove = 0;
  Ref<MeshRenderer> _renderer;
  Fineness _fineness = Fineness::Distant;
};

class LineJudge final : public Official {
 public:
  using Official::Official;

 private:
  void OnFrame(const TrackingFrame& p_frame) override {
    const bool isPlaying = p_frame.GetStructMetadata<bool>("ballAlive").value_or(false);
    // Acts only on a change. Calling `MoveTo` for each frame would set the moves back to 8 again
    // and again. At 15 moves a second, bending takes about half a second; a frame without the
    // entry counts as no play.
    if (isPlaying == std::exchange(_isBent, isPlaying)) return;
    MoveTo(Posture::Of(isPlaying ? Sitting::LeaningForward : Sitting::HandsOnKnees, Look().build), 8);
  }

  bool _isBent = false;
};

class Umpire final : public Official {
 public:
  using Official::Official;

 private:
  void OnFrame(const TrackingFrame& p_frame) override {
    const auto referee = std::ranges::find(p_frame.items, static_cast<int>(EntityType::Referee), &TrackingPacket::type);
    if (referee == p_frame.items.end()) return;
    const auto jointAt = [&](int p_joint) -> std::optional<Vector3> {
      const SkeletonJoint* joint = referee->skeleton.joints.TryGetValue(p_joint);
      if (!joint || !joint->position) return std::nullopt;
      // Brings the joint from the parent's space into that of the seat, so that place and turn of
      // the chair drop out.
      return Object().LocalRotation().Inverse() * (joint->ToVector3Simple() - Object().LocalPosition());
    };
    // Others are on the court too; this one sits here.
    constexpr float reach = 0.8f;
    const auto hips = jointAt(Joint::Hips);
    // Compared with where the hips of someone seated here would be. Without hips, or with hips
    // further off, the last posture stays.
    if (!hips || Distance(*hips, {0, Sitter::HipHeight, 0}) > reach) return;
    // Two moves only, as new joints may come with each frame and a longer way would lag behind
    // them.
    if (const auto posture = Posture::Of(jointAt)) MoveTo(*posture, 2);
  }
};

template <class Post>
void Seat(SceneObject& p_parent, const std::shared_ptr<Material>& p_material, Vector3 p_floor, float p_turn) {
  // The skin depends on the side of the field, so two officials facing each other across z = 0
  // don't look the same.
  AthleteLook look{.headwear = AthleteHeadwear::Cap, .skin = Color::Hex(p_floor.z < 0 ? 0x9a6b4c : 0xdcae90)};
  look.shirt = look.shorts = Color::Hex(0x24364d);
  look.trim = Color::Hex(0x3f5d80);
  look.shoes = Color::Hex(0xe8e6de);
  SceneObject& official = SceneObject::Create("Official", &p_parent);
  official.SetLocalPosition(p_floor);
  official.SetLocalEulerAngles({0, p_turn, 0});
  // Look and material go to the constructor that `Post` inherits from `Official`.
  official.AddComponent<Post>(look, p_material);
}

}  // namespace

void SeatLineJudge(SceneObject& p_parent, const std::shared_ptr<Material>& p_material, Vector3 p_floor, float p_turn) {
  Seat<LineJudge>(p_parent, p_material, p_floor, p_turn);
}

void SeatUmpire(SceneObject& p_parent, const std::shared_ptr<Material>& p_material, Vector3 p_floor, float p_turn) {
  Seat<Umpire>(p_parent, p_material, p_floor, p_turn);
}

}  // namespace orlax
