/*
 * Builds two court pages with athletes who sway as if waiting for a serve. AddAthlete makes a
 * figure from its look, places it and adds a component that, at each step, turns the bones toward
 * a table of directions and then moves the whole figure to ground height. The night page runs the
 * figures page first and then changes the light and sky it finds in the scene, so that order
 * matters.
 */
#include <cmath>

#include "engine/loop/Clock.h"
#include "engine/render/Light.h"
#include "engine/scene/Scenes.h"
#include "gallery/GalleryPages.h"
#include "gallery/GalleryParts.h"
#include "tracked_players/body/Athlete.h"
#include "tracked_players/skeleton/SkeletonPlayerController.h"
#include "venues/TennisCourtTemplate.h"

namespace orlax {

namespace {

// Searches depth first. A reference cannot be null, so the start object itself is returned when
// nothing is found. That is why the loop compares the result with the child: a different object
// means a hit further down.
SceneObject& FindBelow(SceneObject& p_object, const std::string& p_name) {
  if (SceneObject* found = p_object.FindChild(p_name)) return *found;
  for (int i = 0; i < p_object.ChildCount(); ++i) {
    SceneObject& child = p_object.Child(i);
    if (&FindBelow(child, p_name) != &child) return FindBelow(child, p_name);
  }
  return p_object;
}

/// Waits for the serve: knees bent, the racket in front, the weight from one foot to the other.
class Practice final : public Component {
 public:
  // The phase is added to the clock's angle, so that figures with 0, 1.7 and 3.4 do not sway in
  // step.
  explicit Practice(float p_phase) : _phase(p_phase) {}

  void OnWake() override {
    SceneObject& racket = FindBelow(Object(), "Racket");
    // The racket gets its new parent first, because the local position and rotation below are
    // meant relative to the hand.
    racket.SetParent(&FindBelow(Object(), "RightHand"));
    racket.SetLocalPosition({0.05f, 0.07f, 0.035f});
    racket.SetLocalRotation(Quaternion::LookRotation({-1, 0.45f, 0}, Vector3::Forward()));
    _feet[0] = FindBelow(Object(), "RightFoot");
    _feet[1] = FindBelow(Object(), "LeftFoot");
    // OnStep pairs these names with its directions by index, so both lists need the same length
    // and order. A bone that hangs from another one in the list has to come after it, because
    // turning the parent turns the child too.
    for (const char* name :
         {"Hips", "MidSpine", "UpperSpine", "Neck", "RightUpperArm", "RightForearm", "LeftUpperArm", "LeftForearm",
          "RightThigh", "RightShin", "RightFoot", "LeftThigh", "LeftShin", "LeftFoot"}) {
      SceneObject& bone = FindBelow(Object(), name);
      _bones.push_back({bone, bone.LocalRotation()});
    }
  }

  void OnStep() override {
    // At 2.2 radians a second one sway takes about 2.9 seconds, and the turn, at half that speed,
    // twice as long.
    const float time = static_cast<float>(Time::Now()) * 2.2f + _phase;
    const float sway = std::sin(time) * 0.08f, turn = std::sin(time * 0.5f) * 0.12f;
    // Where each bone points, in the order above: x to the right, y up, z to the front.
    const Vector3 ways[] = {{sway, 1, 0.26f},
                            {0, 1, 0.34f},
                            {turn, 1, 0.4f},
                            {0, 1, 0.05f},
                            {0.36f + turn, -0.8f, 0.46f},
                            {-0.42f + turn, 0.08f, 0.9f},
                            {-0.36f + turn, -0.8f, 0.5f},
                            {0.5f + turn, 0.16f, 0.85f},
                            {0.3f - sway, -0.9f, 0.42f},
                            {0.1f - sway, -0.95f, -0.34f},
                            {0.25f, -0.55f, 0.85f},
                            {-0.3f - sway, -0.9f, 0.42f},
                            {-0.1f - sway, -0.95f, -0.34f},
                            {-0.25f, -0.55f, 0.85f}};
    // The directions are given in the athlete's own space; this rotation brings them into the
    // world, whichever way the figure faces.
    const Quaternion body = Object().Rotation();
    for (std::size_t i = 0; i < _bones.size(); ++i) {
      SceneObject& bone = *_bones[i].object;
      // Going back to the rest pose first makes each step start from the same rotation. Otherwise
      // small twists would add up from step to step.
      bone.SetLocalRotation(_bones[i].rest);
      bone.SetRotation(Quaternion::FromTo(bone.Up(), body * ways[i]) * bone.Rotation());
    }
    // The lower foot stands on the ground.
    const float lowest = std::min(_feet[0]->Position().y, _feet[1]->Position().y);
    // The foot's origin is kept 0.1 above height zero. With the lowest foot at 0.25 the figure
    // moves by 0.1 - 0.25 = -0.15. This has to follow the loop, since the pose decides where the
    // feet are.
    constexpr float ankle = 0.1f;
    Object().SetPosition(Object().Position() + Vector3{0, ankle - lowest, 0});
  }

 private:
  struct Bone {
    Ref<SceneObject> object;
    Quaternion rest;
  };
  std::vector<Bone> _bones;
  Ref<SceneObject> _feet[2];
  float _phase;
};

}  // namespace

// The place is relative to the parent and the turn is in degrees about the upright axis. Practice
// is added last, because it looks up the racket and the bones by name when it wakes.
SceneObject& AddAthlete(const AthleteLook& p_look, SceneObject* p_parent, Vector3 p_place, float p_turn,
                        float p_phase) {
  SceneObject& athlete = AthleteTemplate(p_look).Make(p_parent).Object();
  athlete.SetLocalPosition(p_place);
  athlete.SetLocalEulerAngles({0, p_turn, 0});
  athlete.AddComponent<Practice>(p_phase);
  return athlete;
}

void BuildFiguresPage() {
  TennisPitchTemplates()->Templates.front().PitchTemplate.Make();
  Gallery::AddCamera(nullptr, {{-17.5f, 2.3f, -3.4f}, {-8.6f, 0.95f, 0.2f}, 30, 26});

  AthleteLook woman;
  woman.build = AthleteBuild::Woman;
  woman.headwear = AthleteHeadwear::Cap;
  woman.shirt = Color::Hex(0xe86a4a);
  woman.shorts = Color::Hex(0xf4f4f0);
  AddAthlete({}, nullptr, {-10.5f, 0, -1.2f}, 60, 0);
  AddAthlete(woman, nullptr, {-9.6f, 0, 1.4f}, -110, 1.7f);
  AddAthlete({}, nullptr, {11.5f, 0, 1}, -90, 3.4f);
}

void BuildNightPage() {
  BuildFiguresPage();
  // Looked up before the lamps are made, so that the search cannot find one of them instead of the
  // light that is already there.
  const Ref<Light> above = Scenes::Current().Find<Light>(true);
  above->Object().SetEulerAngles({74, 20, 0});
  above->color = Color::Hex(0xe4eeff);
  above->intensity = 1.7f;
  above->shadowSoftness = 2;
  const Ref<Sky> sky = Scenes::Current().Find<Sky>(true);
  sky->top = Color::Hex(0x0a1020);
  sky->horizon = Color::Hex(0x3a4660);
  sky->ground = Color::Hex(0x2a3344);
  sky->intensity = 2;
  for (const float x : {-14.0f, 14.0f}) {
    for (const float z : {-13.0f, 13.0f}) {
      SceneObject& lamp = SceneObject::Create("Lamp");
      lamp.SetPosition({x, 17, z});
      auto& light = lamp.AddComponent<Light>();
      light.kind = Light::Kind::Lamp;
      light.color = Color::Hex(0xf4f8ff);
      light.intensity = 1.6f;
    }
  }
}

}  // namespace orlax
