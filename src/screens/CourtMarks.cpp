/*
 * Builds what marks a point on the tennis court: pins with signs for shots, spots where the ball
 * bounced, and words laid on the ground for match, set and break point. These are templates, and
 * AddCourtMarks hands them to the components that use them, one set for live play and one for a
 * replayed point. A shot's sign is split between components: SignPlace hangs it up,
 * LeavesPlayersInSight reports the players it should not cover, and SignLife times what it tells.
 * SignLife follows the pin's Shown and Landed events, and expects parts and colours to be set
 * before Shown.
 */
#include "screens/CourtMarks.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <utility>

#include "engine/interface/CanvasGroup.h"
#include "engine/loop/Clock.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/text/Font.h"
#include "tennis_experience/marks/PersistentImportantPoint.h"
#include "tennis_experience/marks/PersistentPin.h"
#include "tracked_players/TrackingPlayer.h"
#include "tracked_players/TrackingPlayersController.h"
#include "ui_kit/controls/Accessibility.h"
#include "ui_kit/controls/LayoutGroupsHelper.h"
#include "ui_kit/in_scene/SignRoom.h"
#include "ui_kit/kit/Kit.h"
#include "ui_kit/kit/ScreenFrame.h"
#include "ui_kit/translations/MivoLocalization.h"
#include "venues/CourtWriting.h"

namespace orlax {

using namespace Kit;

namespace {

// --- Pins. One unit of theirs is two of the screen.

constexpr float s_unit = 2;
// The two signs are moved half of this up and down, to 8.5 and -8.5. A board is 13 high, so 4
// units stay free between them.
constexpr float s_row = 17;  // from one sign beside the net to the next

constexpr float s_stick = 2.2f;  // over the heads of the players

/// Hangs a sign on its pin. Live signs have none: both would stand in the middle of the court, so they hang beside the
/// net, across from the umpire, and on a picture without room there beyond the far end of the court.
class SignPlace final : public CameraFollower {
 public:
  SignPlace(SceneObject& p_court, SceneObject& p_pin, Rectangle& p_board, float p_row)
      : _court(p_court), _pin(p_pin), _board(p_board), _row(p_row) {}

 private:
  // Turned like the camera, the sign lies flat to the picture from wherever it is seen. With an
  // active pin it rests on the top of the stick with the middle of its lower edge, and the row is
  // left out.
  void FollowCamera(const Camera& p_camera) override {
    Object().SetRotation(p_camera.Object().Rotation());
    if (_pin->IsActiveSelf()) return Stand(_pin->ToWorld({0, s_stick, 0}), {0.5f, 0}, 0);
    const Vector3 net = _court->Position();
    const Vector3 besidePost = net + Vector3{0, 1.2f, -7.3f};
    const float width = static_cast<float>(p_camera.PixelWidth()), post = p_camera.WorldToScreen(besidePost).x;
    const bool isRight = post > 0.4f * width;  // from above, the net leads to the lower edge
    constexpr float enough = 160;              // units. Whatever they say, both signs of a point stand together
    // The sign reaches from the post outwards, so what counts is the room between the post and
    // that edge of the picture. With the post at 700 of 1000 pixels the right side has 300; at 1.5
    // pixels a unit 240 are needed, and the sign hangs there. With the post at 800 only 200 are
    // left, and it goes to the far end.
    if ((isRight ? width - post : post) >= enough * ScreenFrame::PixelsOfAUnit()) {
      return Stand(besidePost, {isRight ? 0.0f : 1.0f, 0.5f}, _row);
    }
    // The court is long in x. A camera at x = -29.8 therefore gets the sign 19 metres beyond the
    // net on the positive side, opposite to where it stands.
    const float farEnd = p_camera.Object().Position().x < 0 ? 1.0f : -1.0f;
    Stand(net + Vector3{farEnd * 19, 3, 0}, {0.5f, 0.5f}, _row);
  }

  // The pivot is the point of the board that lies on the place: {0, 0.5} lets the board reach to
  // the right of it, {1, 0.5} to the left, and {0.5, 0} upwards. The place is given in the world
  // but the row in units of the canvas, so the row scales with the sign and not with the court.
  void Stand(Vector3 p_place, Vector2 p_pivot, float p_row) {
    Object().SetPosition(p_place);
    _board->SetPivot(p_pivot);
    _board->SetAnchoredPosition({0, p_row});
  }

  Ref<SceneObject> _court, _pin;
  Ref<Rectangle> _board;
  float _row;
};

/// Moves a sign aside for whoever it would hide. It makes room for where somebody is, give or take a step, so that it
/// rests while he shuffles his feet.
class LeavesPlayersInSight final : public KeepsClear {
 public:
  using KeepsClear::KeepsClear;

 private:
  // Either session may have no controller, and is then passed over. Players that aren't visible
  // take no room.
  void TakeMore(SignRoom& p_room, const Camera& p_camera) override {
    for (const char* session : {Instances::Match, Instances::Rally}) {
      const auto players = Builder<TrackingPlayersController>::GetInstance(session);
      if (!players) continue;
      for (const auto& player : players->PlayersOnPitch) {
        if (player->IsVisible()) TakePlayer(p_room, p_camera, *player);
      }
    }
  }

  void TakePlayer(SignRoom& p_room, const Camera& p_camera, const TrackingPlayer& p_player) {
    constexpr float step = 0.4f, reach = 0.35f, height = 1.85f;  // metres
    const Vector3 feet = p_player.Object().Position();
    // The spot is where the player was last taken to be. It starts at his feet and follows once he
    // is more than 0.4 away: after a drift of 0.3 it stays, after 0.5 it jumps to him. It has to
    // be a reference into the map, or the new place would be forgotten by the next call. The
    // pointer serves as a key and is not followed.
    Vector3& spot = _spots.try_emplace(&p_player, feet).first->second;
    if (Distance(spot, feet) > step) spot = feet;
    // The player may be up to 0.4 away from his spot and still reach 0.35 to the side, so the
    // margin is the sum, 0.75. It is laid along the camera's right and then projected, which makes
    // it smaller for players farther away.
    const Vector3 aside = p_camera.Object().Right() * (step + reach);
    const Vector3 low = p_camera.WorldToScreen(spot), high = p_camera.WorldToScreen(spot + Vector3::Up() * height);
    if (low.z <= 0 || high.z <= 0) return;  // beside the camera
    const float around = std::abs(p_camera.WorldToScreen(spot + aside).x - low.x);
    // Feet and head can come in either order on the screen, depending on the camera, so the
    // rectangle is spanned by the smaller and larger of both.
    const Vector2 from{std::min(low.x, high.x) - around, std::min(low.y, high.y) - around / 2};
    const Vector2 to{std::max(low.x, high.x) + around, std::max(low.y, high.y) + around / 2};
    p_room.Take({from.x, from.y, to.x - from.x, to.y - from.y});
  }

  std::map<const TrackingPlayer*, Vector3> _spots;
};

/// Lets a sign come up with a little spring, and keeps what becomes of the shot back until the ball has landed. A sign
/// that tells nothing else comes up then.
class SignLife final : public Component {
 public:
  explicit SignLife(ShotPinController& p_pin) : _pin(p_pin) {}

  void OnWake() override {
    _pin->Shown.Add(*this, &SignLife::OnShown);
    _pin->Landed.Add(*this, &SignLife::OnLanded);
  }
  void OnEnable() override { ComeUp(); }
  // Clearing the flag makes OnLanded do nothing, so neither a late landing nor the timer can tell
  // anything on a sign that is switched off.
  void OnDisable() override {
    Tween::KillAllOf(Object());
    _isToldLater = false;
  }

 private:
  // Scale and alpha run side by side. Only the fade is kept, because OnShown has to stop it for a
  // sign that is still empty; the spring may go on unseen.
  void ComeUp() {
    Tween::To(*this, Animated::LocalScale, Vector3::One(), 0.3f).From(Vector3::One() * 0.6f).With(Ease::OutBack);
    _fade = Tween::To(*Object().FindComponent<CanvasGroup>(), Animated::Alpha, 1, 0.15f).From(0);
  }

  void OnShown() {
    Object().GetComponent<LinearGroup>()->SetReversed(MivoLocalization::CurrentLanguageIsRTL());
    // The badge's colours are noted before Tell(0) paints it white with black letters. The other
    // way round, those would be remembered, and the badge would never come to its own.
    _ground = _pin->ImagePart3->GetColor();
    _ink = _pin->TextPart3->GetColor();
    _isToldLater = true;
    // With the second and third part off, only Part4 is left, and that is kept back: an empty
    // board would come up. The board is made transparent instead, and its fade is stopped first,
    // or it would raise the alpha again.
    _isEmptyUntilThen = !_pin->Part2->IsActiveSelf() && !_pin->Part3->IsActiveSelf();
    if (_isEmptyUntilThen) {
      _fade.Kill();
      Object().FindComponent<CanvasGroup>()->SetAlpha(0);
    }
    GiveRoom(false);
    // A telling that still runs for the shot before would write over Tell(0).
    _telling.Kill();
    Tell(0);
    // If no landing is reported, the sign tells the rest after 2 seconds by itself.
    constexpr float longestFlight = 2;
    _next = Sequence().Wait(longestFlight).Call(*this, [this] { OnLanded(); });
  }

  // The event and the timer both lead here, and the exchange lets only the first of them through.
  // Room is made before Part4 fades in, so the board already has its full width during those 0.2
  // seconds.
  void OnLanded() {
    if (!std::exchange(_isToldLater, false)) return;
    GiveRoom(true);
    if (_isEmptyUntilThen) ComeUp();
    _telling = Tween::Run(*this, 0, 1, 0.2f, [this](float p_share) { Tell(p_share); });
    _next.Kill();
  }

  // Part4 stays active and is merely left out of the layout, so the board is narrower while it is
  // kept back. The helper has to refresh after the change.
  void GiveRoom(bool p_isTold) {
    _pin->Part4->GetOrAddComponent<LayoutElement>().SetIgnoresLayout(!p_isTold);
    _pin->LayoutGroupsHelper->Refresh();
  }
  // From 0, nothing told, to 1, all told. At 0.5 the badge is midway between white and its colour,
  // its letters are still black, and Part4 is half transparent.
  void Tell(float p_share) {
    _pin->ImagePart3->SetColor(Lerp(_pin->WhiteColor, _ground, p_share));
    _pin->TextPart3->SetColor(p_share < 1 ? Color::Black() : _ink);  // white letters would get lost on the way to red
    _pin->Part4->FindComponent<CanvasGroup>()->SetAlpha(p_share);
  }

  Ref<ShotPinController> _pin;
  Color _ground, _ink;  // of the badge, once all is told
  Tween _next, _telling, _fade;
  bool _isToldLater = false, _isEmptyUntilThen = false;
};

/// A stick where the shot was played, with a head that carries the sign.
void BuildPin(SceneObject& p_pin) {
  constexpr float width = 0.025f, head = 0.09f;
  const auto add = [&p_pin](const char* p_name, std::shared_ptr<Mesh> p_mesh, float p_height) {
    auto& part = SceneObject::Create(p_name, &p_pin).AddComponent<MeshRenderer>();
    part.mesh = std::move(p_mesh);
    part.castsShadow = false;
    part.SetMaterial(Material::Create("Unlit"));
    part.OwnMaterial().SetColor("_Color", Paint::Accent);
    part.Object().SetLocalPosition({0, p_height, 0});
  };
  // Raised by half its length, 1.1 of 2.2, the stick reaches from the foot of the pin to its head.
  add("Stick", Shapes::Box({width, s_stick, width}), s_stick / 2);
  add("Head", Shapes::Sphere(head, 20), s_stick);
}

Template<ShotPinController> MakePin(const char* p_name, float p_row, int p_rank) {
  // The sign is nested so that its movements don't overwrite each other: the canvas is put into
  // the world and keeps its size, the place without a size carries LeavesPlayersInSight, and the
  // board in it takes the pivot, the row and the spring. The root needs a parent, whose position
  // SignPlace uses as the middle of the net.
  return {p_name, [p_row, p_rank](SceneObject& p_root, ShotPinController& p_view) {
            p_view.RedColor = Paint::Live;
            p_view.WhiteColor = Color::White();
            SceneObject& pin = SceneObject::Create("Pin", &p_root);
            BuildPin(pin);
            p_view.PinRoot = pin;

            auto& canvas = SceneObject::Create("Sign", &p_root).AddComponent<Canvas>(CanvasSpace::World);
            canvas.SetInFront(true);
            canvas.Object().AddComponent<SteadySize>(&ScreenFrame::PixelsOfAUnit, s_unit);
            Rectangle& place = CreateRectangle("Place", &canvas.Object());
            place.SetSize({0, 0});
            SceneObject& board =
                Row(place, {.ground = Ground::Night, .pad = {5, 0}, .gap = 4, .height = 13, .align = Spot::MiddleLeft});
            PlaceAt(board, Spot::MiddleCentre);
            board.FindComponent<Picture>()->SetCornerRadius(4);
            // SignLife looks this group up to fade the whole sign, and another one on Part4 for
            // what is kept back. Without either, it would have nothing to set the alpha of.
            board.AddComponent<CanvasGroup>();
            board.AddComponent<AccessibilityElement>();
            board.AddComponent<SignLife>(p_view);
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
            p_view.Part4->AddComponent<CanvasGroup>();
            auto& area = *board.FindComponent<Rectangle>();
            canvas.Object().AddComponent<SignPlace>(*p_root.Parent(), pin, area, p_row);
            place.Object().AddComponent<LeavesPlayersInSight>(area, p_rank);
          }};
}

// --- Where the ball has bounced

constexpr float s_metre = 100;  // units of what lies on the court

/// Grows with the distance, though less, and drops in.
class MarkSize final : public CameraFollower {
 public:
  void OnEnable() override {
    // Noted before the base class is enabled, so that the drop is already counted from now when
    // the camera is first followed.
    _since = Time::Now();
    CameraFollower::OnEnable();
  }

 private:
  void FollowCamera(const Camera& p_camera) override {
    constexpr float usual = 26;  // metres from where television stands to the middle of the court
    const float distance = Distance(p_camera.Object().Position(), Object().Position());
    // The drop starts at 2.2 times the size, is at about 1.3 after 0.1 seconds and practically
    // over after half a second. The root makes a mark at 52 metres 1.41 times as large instead of
    // twice.
    const float drop = 1 + 1.2f * std::exp(-static_cast<float>(Time::Now() - _since) * 14);
    Object().SetLocalScale(Vector3::One() * (std::sqrt(distance / usual) * drop));
  }

  double _since = 0;
};

// --- Match, set and break point

Template<Animator> MakePointSign(const char* p_name, TextKey p_key, Paint p_paint) {
  return {
      p_name, [p_key, p_paint](SceneObject& p_root, Animator& p_animator) {
        constexpr float width = 8.23f;  // between the singles lines
        constexpr float fromNet = 9;
        p_root.AddComponent<ReadFromCamera>(fromNet);
        auto& canvas = SceneObject::Create("Canvas", &p_root).AddComponent<Canvas>(CanvasSpace::World);
        LayOnCourt(canvas.Object());
        Arrange(canvas, [&canvas](bool p_isUpright) {
          // 100 units make a metre, so the 823 units of the canvas cover 8.23 metres. Only the
          // other direction is stretched, by an amount that depends on how the screen is held.
          canvas.Object().SetLocalScale({1 / s_metre, StretchOnCourt(p_isUpright) / s_metre, 1});
        });
        canvas.GetRectangle().SetSize({width * s_metre, 108});
        canvas.Object().AddComponent<AccessibilityElement>();
        auto& group = canvas.Object().AddComponent<CanvasGroup>();
        group.SetAlpha(0);
        auto& bar = CreateElement<Picture>("Bar", &canvas.Object());
        Cover(bar);
        bar.SetColor(p_paint);
        // The ends fade out: the bar is opaque from 12 to 88 percent of its width, which leaves
        // about 99 of 823 units on either side for the fade.
        bar.SetGradient(Gradient({{Color::White(), 0}}, {{0, 0}, {1, 0.12f}, {1, 0.88f}, {0, 1}}));
        Label& words = Text(canvas, Type::Plain, p_key, Paint::OnAccent);
        Cover(words, {70, 5, 70, 0});  // the farther half of the bar looks narrower
        words.SetFont(Fonts::DisplayBlack);
        SetWordsApart(words);
        words.SetAutoSize(40, 92);
        words.SetAlignment({TextRow::Midline, TextColumn::Centre});

        // The sign fades in while the bar grows from a tenth of its width. At 4.5 seconds the bar
        // fades and the words take on its colour, as their first one was chosen for standing on
        // the bar; after that the words remain alone. The state holds references, so the three
        // elements must live as long as it can be played.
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

const Template<ShotPinController> ServePin = MakePin("ServePin", s_row / 2, 1);
const Template<ShotPinController> LastShotPin = MakePin("LastShotPin", -s_row / 2, 2);

const Template<Canvas> BounceCanvas("Bounces", [](SceneObject&, Canvas& p_canvas) {
  p_canvas.SetSpace(CanvasSpace::World);
  p_canvas.Object().SetLocalScale(Vector3::One() / s_metre);
  // The canvas faces down onto the court, and its upper edge points along x, the length of the
  // court.
  p_canvas.Object().SetLocalRotation(Quaternion::LookRotation({0, -1, 0}, {1, 0, 0}));
});

const Template<PersistentReboundObject> BounceMark("Bounce", [](SceneObject& p_root, PersistentReboundObject& p_mark) {
  constexpr float size = 0.6f * s_metre;
  CreateElement<Picture>("Dot", &p_root).GetRectangle().SetSize({size * 0.3f, size * 0.3f});
  CreateElement<Picture>("Ring", &p_root).GetRectangle().SetSize({size, size});
  // Goes by the order of creation: child 0 is the dot, 18 units wide, and child 1 the ring of 60
  // with a border of 5.4. Another picture created before them would swap their looks.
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
  // Adds a new component with every call, so live play and the replayed point don't share their
  // bounces. The pins below are made the same way.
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
