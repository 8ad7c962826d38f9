#include "screens/CourtMarks.h"

#include <algorithm>
#include <cmath>

#include "engine/interface/CanvasGroup.h"
#include "engine/loop/Clock.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/text/Font.h"
#include "tennis_experience/marks/PersistentImportantPoint.h"
#include "tennis_experience/marks/PersistentPin.h"
#include "ui_kit/controls/LayoutGroupsHelper.h"
#include "ui_kit/kit/Kit.h"
#include "ui_kit/kit/ScreenFrame.h"
#include "venues/CourtWriting.h"

namespace orlax {

using namespace Kit;

namespace {

// --- Pins. One unit of theirs is two of the screen.

constexpr float s_unit = 2;
constexpr float s_pinHeight = 2.5f;  // clears the player's head
constexpr float s_row = 17;          // from one sign beside the net to the next

/// Holds a sign above its pin, or beside the net post on the reader's right while the pin is hidden.
class SignPlace final : public CameraFollower {
 public:
  SignPlace(SceneObject& p_pin, Rectangle& p_board, float p_row) : _pin(p_pin), _board(p_board), _row(p_row) {}

 private:
  void FollowCamera(const Camera& p_camera) override {
    Object().SetRotation(p_camera.Object().Rotation());
    const SceneObject& root = *Object().Parent();
    const bool stands = _pin->IsActiveSelf();
    if (stands) {
      Object().SetPosition(root.Position() + Vector3{0, s_pinHeight, 0});
    } else {
      constexpr float besidePost = 6.95f, height = 1.5f;
      const float side = p_camera.Object().Right().z < 0 ? -1.0f : 1.0f;
      Object().SetPosition(root.Position() + Vector3{0, height, side * besidePost});
    }
    _board->SetPivot(stands ? Vector2{0.5f, 0} : Vector2{0, 0.5f});
    _board->SetAnchoredPosition({ShiftIntoPicture(p_camera), stands ? 0 : _row});
  }

  /// Long words would run out of the picture.
  float ShiftIntoPicture(const Camera& p_camera) const {
    constexpr float margin = ScreenFrame::Margin / s_unit;
    const float units = 1 / (ScreenFrame::PixelsOfAUnit() * s_unit);
    const float left = p_camera.WorldToScreen(Object().Position()).x * units - _board->Pivot().x * _board->Width();
    const float room = static_cast<float>(p_camera.PixelWidth()) * units - _board->Width() - margin;
    return std::clamp(left, margin, std::max(margin, room)) - left;
  }

  Ref<SceneObject> _pin;
  Ref<Rectangle> _board;
  float _row;
};

/// Comes up with a little spring.
class SignAppears final : public Component {
 public:
  void OnEnable() override {
    Tween::To(*this, Animated::LocalScale, Vector3::One(), 0.3f).From(Vector3::One() * 0.6f).With(Ease::OutBack);
    Tween::To(*Object().FindComponent<CanvasGroup>(), Animated::Alpha, 1, 0.15f).From(0);
  }
  void OnDisable() override { Tween::KillAllOf(Object()); }
};

void AddStick(SceneObject& p_pin) {
  const auto add = [&](std::shared_ptr<Mesh> p_mesh, const Color& p_color, float p_height) {
    auto& part = SceneObject::Create("Part", &p_pin).AddComponent<MeshRenderer>();
    part.mesh = std::move(p_mesh);
    part.castsShadow = false;
    part.SetMaterial(Material::Create("Unlit"));
    part.OwnMaterial().SetColor("_Color", p_color);
    part.Object().SetLocalPosition({0, p_height, 0});
  };
  constexpr float scale = 1.3f;  // pins are shown so much larger, but their stick has its length in metres
  add(Shapes::Cylinder(0.024f, s_pinHeight / scale, 12), Color::White(), s_pinHeight / scale / 2);
  add(Shapes::Sphere(0.1f, 20), Paint::Accent, 0.05f);
}

Template<ShotPinController> MakePin(const char* p_name, float p_row) {
  return {p_name, [p_row](SceneObject& p_root, ShotPinController& p_view) {
            p_view.RedColor = Paint::Live;
            p_view.WhiteColor = Color::White();
            SceneObject& pin = SceneObject::Create("Pin", &p_root);
            AddStick(pin);
            p_view.PinRoot = pin;

            auto& canvas = SceneObject::Create("Sign", &p_root).AddComponent<Canvas>(CanvasSpace::World);
            canvas.SetInFront(true);
            canvas.Object().AddComponent<SteadySize>(&ScreenFrame::PixelsOfAUnit, s_unit);
            SceneObject& board = Row(
                canvas, {.ground = Ground::Night, .pad = {5, 0}, .gap = 4, .height = 13, .align = Spot::MiddleLeft});
            PlaceAt(board, Spot::MiddleCentre);
            board.FindComponent<Picture>()->SetCornerRadius(4);
            board.AddComponent<CanvasGroup>();
            board.AddComponent<SignAppears>();
            p_view.LayoutGroupsHelper = board.AddComponent<LayoutGroupsHelper>();
            const auto text = [](Element p_parent) {
              Label& label = Text(p_parent, Type::Plain);
              label.SetFontSize(6);
              return Ref<Label>(label);
            };
            p_view.TextPart2 = text(board);
            p_view.Part2 = p_view.TextPart2->Object();
            SceneObject& badge =
                Row(board, {.ground = Ground::Badge, .pad = {3, 0}, .height = 9.5f, .align = Spot::MiddleCentre});
            badge.FindComponent<Picture>()->SetCornerRadius(2.5f);
            p_view.Part3 = badge;
            p_view.ImagePart3 = badge.GetComponent<Picture>();
            p_view.TextPart3 = text(badge);
            p_view.TextPart3->SetFont(Fonts::Bold);
            p_view.TextPart4 = text(board);
            p_view.TextPart4->SetFont(Fonts::Bold);
            p_view.Part4 = p_view.TextPart4->Object();
            canvas.Object().AddComponent<SignPlace>(pin, *board.FindComponent<Rectangle>(), p_row);
          }};
}

// --- Where the ball has bounced

constexpr float s_metre = 100;  // units of what lies on the court

/// Grows with the distance, though less, and drops in.
class MarkSize final : public CameraFollower {
 public:
  void OnEnable() override {
    _since = Time::Now();
    CameraFollower::OnEnable();
  }

 private:
  void FollowCamera(const Camera& p_camera) override {
    constexpr float usual = 26;  // metres from where television stands to the middle of the court
    const float distance = Distance(p_camera.Object().Position(), Object().Position());
    const float drop = 1 + 1.2f * std::exp(-static_cast<float>(Time::Now() - _since) * 14);
    Object().SetLocalScale(Vector3::One() * (std::sqrt(distance / usual) * drop));
  }

  double _since = 0;
};

// --- Match, set and break point

Template<Animator> MakePointSign(const char* p_name, TextKey p_key, Paint p_paint) {
  return {
      p_name, [p_key, p_paint](SceneObject& p_root, Animator& p_animator) {
        constexpr float width = 8.23f;      // between the singles lines
        constexpr float stretched = 2.15f;  // along the court, which is seen flat
        constexpr float fromNet = 9;
        p_root.AddComponent<ReadFromCamera>(fromNet);
        auto& canvas = SceneObject::Create("Canvas", &p_root).AddComponent<Canvas>(CanvasSpace::World);
        LayOnCourt(canvas.Object());
        canvas.Object().SetLocalScale({1 / s_metre, stretched / s_metre, 1});
        canvas.GetRectangle().SetSize({width * s_metre, 108});
        auto& group = canvas.Object().AddComponent<CanvasGroup>();
        group.SetAlpha(0);
        auto& bar = CreateElement<Picture>("Bar", &canvas.Object());
        Cover(bar);
        bar.SetColor(p_paint);
        bar.SetGradient(Gradient({{Color::White(), 0}}, {{0, 0}, {1, 0.12f}, {1, 0.88f}, {0, 1}}));
        Label& words = Text(canvas, Type::Plain, p_key, Paint::OnAccent);
        Cover(words, {70, 5, 70, 0});  // the farther half of the bar looks narrower
        words.SetFont(Fonts::DisplayBlack);
        words.SetAutoSize(40, 92);
        words.SetAlignment({TextRow::Midline, TextColumn::Centre});

        p_animator.AddState("Show", [&group, &bar, &words, p_paint]() -> Tween {
          constexpr float barSeconds = 4.5f;
          return Sequence()
              .Append(Tween::To(group, Animated::Alpha, 1, 0.25f).From(0))
              .Join(Tween::To(bar, Animated::LocalScale, Vector3::One(), 0.5f).From({0.1f, 1, 1}).With(Ease::OutCubic))
              .Insert(barSeconds, Tween::To(bar, Animated::Alpha, 0, 0.4f))
              .Join(Tween::To(words, Animated::Color, p_paint, 0.4f));
        });
        p_animator.SetDefaultState("Show");
      }};
}

}  // namespace

const Template<ShotPinController> ServePin = MakePin("ServePin", s_row / 2);
const Template<ShotPinController> LastShotPin = MakePin("LastShotPin", -s_row / 2);

const Template<Canvas> BounceCanvas("Bounces", [](SceneObject&, Canvas& p_canvas) {
  p_canvas.SetSpace(CanvasSpace::World);
  p_canvas.Object().SetLocalScale(Vector3::One() / s_metre);
  p_canvas.Object().SetLocalRotation(Quaternion::LookRotation({0, -1, 0}, {1, 0, 0}));
});

const Template<PersistentReboundObject> BounceMark("Bounce", [](SceneObject& p_root, PersistentReboundObject& p_mark) {
  constexpr float size = 0.6f * s_metre;
  CreateElement<Picture>("Dot", &p_root).GetRectangle().SetSize({size * 0.3f, size * 0.3f});
  CreateElement<Picture>("Ring", &p_root).GetRectangle().SetSize({size, size});
  for (int i = 0; i < p_root.ChildCount(); ++i) {
    auto& picture = *p_root.Child(i).FindComponent<Picture>();
    picture.SetCornerRadius(size);
    picture.SetColor(i == 0 ? Color(Paint::Accent) : Paint::Accent.WithAlpha(0.25f));
    if (i == 1) picture.SetBorder(size * 0.09f, Paint::Accent);
  }
  p_mark.Group = p_root.AddComponent<CanvasGroup>();
  p_root.AddComponent<MarkSize>();
});

const Template<Animator> MatchPointSign = MakePointSign("MatchPoint", "Court_Match_Point", Paint::MatchPoint);
const Template<Animator> SetPointSign = MakePointSign("SetPoint", "Court_Set_Point", Paint::SetPoint);
const Template<Animator> BreakPointSign = MakePointSign("BreakPoint", "Court_Break_Point", Paint::BreakPoint);

KrondoPersistentController& AddCourtMarks(SceneObject& p_object) {
  auto& marks = p_object.AddComponent<KrondoPersistentController>();
  const auto addBounces = [&] {
    auto& bounces = p_object.AddComponent<PersistentRebound>();
    bounces.RootCanvasTemplate = BounceCanvas;
    bounces.ReboundTemplate = BounceMark;
    return Ref<PersistentRebound>(bounces);
  };
  const auto addPins = [&] {
    auto& pins = p_object.AddComponent<PersistentPin>();
    pins.ShotPinTemplate = ServePin;
    pins.ShotPinLastShotTemplate = LastShotPin;
    return Ref<PersistentPin>(pins);
  };
  const auto withSigns = [](PersistentImportantPoint& p_point) {
    p_point.AnimMatchPointTemplate = MatchPointSign;
    p_point.AnimSetPointTemplate = SetPointSign;
    p_point.AnimBreakPointTemplate = BreakPointSign;
    return Ref<PersistentImportantPoint>(p_point);
  };
  marks.TestPersistentReboundLive = addBounces();
  marks.TestPersistentReboundReplayPoint = addBounces();
  marks.PersistentPinLive = addPins();
  marks.PersistentPinReplayPoint = addPins();
  marks.PersistentImportantPointLive = withSigns(p_object.AddComponent<PersistentImportantPointLive>());
  marks.PersistentImportantPointReplayPoint = withSigns(p_object.AddComponent<PersistentImportantPointReplayPoint>());
  return marks;
}

}  // namespace orlax
