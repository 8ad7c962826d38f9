/*
 * Builds what is shown while play rests: a band of text on the court, two cards for the players
 * and a small card for the broadcaster. The first two are templates that fill a root object and
 * hand their parts to a controller; the broadcaster's card is built straight into its room.
 * AddBreaks gives all three to one controller. The band is a filmed label: a camera far below
 * draws the text into a texture, which is repeated along a flat field on the court.
 */
#include "screens/CourtBreaks.h"

#include "engine/animation/Animator.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Mask.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/text/Font.h"
#include "tennis_experience/PlayerLooks.h"
#include "tennis_experience/breaks/BroadcastTimeoutController.h"
#include "tennis_experience/breaks/PrePostMatchBreakController.h"
#include "tennis_experience/breaks/TimeoutsController.h"
#include "tennis_experience/writing/FieldAnimTextAutoFit.h"
#include "ui_kit/AnimatorHelper.h"
#include "ui_kit/controls/Accessibility.h"
#include "ui_kit/controls/ImageLoaderHelper.h"
#include "ui_kit/kit/Kit.h"
#include "ui_kit/translations/MivoLocalization.h"
#include "venues/CourtWriting.h"

namespace orlax {

using namespace Kit;

namespace {

// --- The band on the court

constexpr float s_bandLength = 10.97f;  // from one doubles line to the other
// Shorter than the band, which thus shows 10.97 / 9.4, or about 1.17, repeats at once.
constexpr float s_repeat = 9.4f;        // metres of a text with its gap, so that it can be read whole
constexpr Vector2 s_film{1040, 180};    // units that the camera sees: one text, its gap, and the highest letters

void BuildBand(SceneObject& p_root, TimeoutsController& p_view) {
  constexpr float fromNet = 8.9f;
  p_root.AddComponent<ReadFromCamera>(fromNet);

  // Filmed far below the court, where nothing else is.
  SceneObject& studio = SceneObject::Create("Studio", &p_root);
  studio.SetLocalPosition({0, -1000, 0});
  auto& canvas = SceneObject::Create("Canvas", &studio).AddComponent<Canvas>(CanvasSpace::World);
  canvas.GetRectangle().SetSize(s_film);
  Label& text = Text(canvas, Type::Plain);
  Cover(text);
  text.SetFont(Fonts::DisplayBlack);
  SetWordsApart(text);
  auto& camera = SceneObject::Create("Camera", &studio).AddComponent<Camera>();
  camera.Object().SetLocalPosition({0, 0, -10});
  // Sees only the layer that the whole studio is given further down, so nothing else gets into the
  // film.
  camera.layers = 1u << FilmedLabel::Layer;
  camera.background = Camera::Background::Color;
  camera.backgroundColor = Color::Clear();
  // The texture has to repeat, since the band shows more than one length of it and the text
  // scrolls.
  camera.target =
      std::make_shared<RenderTexture>(static_cast<int>(s_film.x), static_cast<int>(s_film.y), PixelFormat::Color8,
                                      TextureOptions{TextureWrap::Repeat, TextureFilter::Linear});
  camera.SetEnabled(false);

  auto& field = SceneObject::Create("Field", &p_root).AddComponent<MeshRenderer>();
  field.mesh = Shapes::Quad();
  field.castsShadow = false;
  LayOnCourt(field.Object());
  Arrange(field, [&field](bool p_isUpright) {
    // Converts the film's height at the same scale as its length, so letters keep their
    // proportions: 180 * 9.4 / 1040 is about 1.63 m, before the stretch for the viewing angle.
    field.Object().SetLocalScale({s_bandLength, s_film.y * (s_repeat / s_film.x) * StretchOnCourt(p_isUpright), 1});
  });
  field.SetMaterial(Material::Create("CourtText"));
  field.OwnMaterial().SetTexture("_MainTex", camera.target);
  field.OwnMaterial().SetFloat("_End_Fade", 0.1f);
  // The words exist on the court only as a picture, so the label is named here as their source.
  field.Object().AddComponent<AccessibilityElement>()._LabelOverride = text;

  auto& filmed = p_root.AddComponent<FilmedLabel>();
  filmed.Text = text;
  filmed.Film = camera;
  filmed.Field = Ref<Renderer>(field);
  // Their middles lie on the film's edges, at -520 and 520, so each is cut in half. Where one
  // repeat meets the next, the halves join into a whole ball between the texts.
  for (const float side : {-0.5f, 0.5f}) {  // half a ball at each end of the film
    auto& ball = CreateElement<Picture>("Ball", &canvas.Object());
    ball.SetColor(Paint::Accent);
    ball.SetCornerRadius(s_film.y);
    ball.GetRectangle().SetAnchoredPosition({side * s_film.x, 0});
    filmed.Balls.push_back(ball.GetRectangle());
  }
  // Comes after the balls have been added, as it reaches only what is in the tree by now.
  studio.SetLayerOfTree(FilmedLabel::Layer);

  // All texts take the same length of the court, and their letters the height that belongs to it.
  auto& fit = p_root.AddComponent<FieldAnimTextAutoFit>();
  fit.text = text;
  fit.textCamera = camera;
  fit.cubeRenderer = Ref<Renderer>(field);
  fit.displayText = "";
  // An orthographic size is half the height seen, here 90 of the film's 180 units.
  fit.fixedOrthoSize = s_film.y / 2;
  fit.maxFontSize = s_film.y;
  // The number of repeats along the band. All three are equal, so the text keeps its scale
  // whichever is used.
  fit.referenceTilingA = fit.referenceTilingB = fit.referenceScrollTiling = s_bandLength / s_repeat;
  fit.referenceScrollSpeed = MivoLocalization::CurrentLanguageIsRTL() ? -0.11f : 0.11f;  // read from its start
  p_view._Text = text;
  p_view._AnimTxt = fit;
}

// --- The players' cards

constexpr Vector2 s_card{4.1f, 5.4f};
constexpr float s_metre = 100;  // units of a canvas on the court

PlayerCardBreakController& AddPlayerCard(SceneObject& p_parent, float p_side, const Color& p_color) {
  SceneObject& card = SceneObject::Create("Card", &p_parent);
  card.SetLocalPosition({p_side * 2.75f, 0, 0});
  // Seen from higher up on upright screens, where faces would look pressed.
  Arrange(card, [&card](bool p_isUpright) { card.SetLocalEulerAngles({p_isUpright ? 42.0f : 8.0f, 0, 0}); });
  auto& view = card.AddComponent<PlayerCardBreakController>();
  // The controller has a colour for each contestant, but a card belongs to one side, so both get
  // that side's colour.
  view._ContestantA_Color = view._ContestantB_Color = p_color;
  view._LoserBorderColor = Paint::Soft;

  constexpr float thick = 0.12f;
  auto& body = SceneObject::Create("Body", &card).AddComponent<MeshRenderer>();
  body.mesh = Shapes::Box({s_card.x, s_card.y, thick});
  // Raised by half its height, so that the card's origin is at its foot. The card tilts about that
  // edge and rises from there.
  body.Object().SetLocalPosition({0, s_card.y / 2, 0});
  const auto painted = [](const Color& p_paint) {
    auto material = Material::Create("Lit");
    material->SetColor("_Color", p_paint);
    material->SetFloat("_Roughness", 0.8f);
    return material;
  };
  view._DefaultCardMaterial = painted(p_color);
  view._LoserCardMaterial = painted(Paint::Raised);
  view._CardBackgroundMesh = Ref<Renderer>(body);

  auto& canvas = SceneObject::Create("Face", &card).AddComponent<Canvas>(CanvasSpace::World);
  canvas.Object().SetLocalScale(Vector3::One() / s_metre);
  // A centimetre in front of the box; in the same plane the two surfaces would flicker through
  // each other.
  canvas.Object().SetLocalPosition({0, s_card.y / 2, -thick / 2 - 0.01f});
  canvas.GetRectangle().SetSize(s_card * s_metre);
  canvas.Object().AddComponent<AccessibilityElement>()._TabIndex = p_side < 0 ? 0 : 1;  // from the left
  constexpr float plate = 100, strip = 14;
  // What the name plate leaves of the face: 410 by 440 units out of 410 by 540.
  const Vector2 portrait{s_card.x * s_metre, s_card.y * s_metre - plate};
  SceneObject& photos = Row(canvas);
  Cover(photos, {0, 0, 0, plate});
  // Pictures keep the full portrait size however narrow their window becomes, and the mask cuts
  // off the rest.
  for (auto* photo : {&view._PlayerImage, &view._PartnerImage}) {
    // A pair is cut at the sides rather than made thin.
    Rectangle& window = CreateRectangle("Photo", &photos);
    window.Object().AddComponent<Mask>();
    Share(window);
    SetSize(window, 0, portrait.y);
    *photo = CreateElement<Picture>("Picture", &window.Object());
    (*photo)->GetRectangle().SetSize(portrait);
  }
  auto& ground = CreateElement<Picture>("Plate", &canvas.Object());
  ground.SetColor(Paint::Night.WithAlpha(1));
  PlaceAt(ground, Edge::Bottom);
  SetSize(ground, 0, plate);
  Label& name = Text(ground, Type::Plain);
  // Stays 14 units above the bottom, where the coloured strip runs.
  Cover(name, {20, 0, 20, strip});
  name.SetFont(Fonts::DisplayBold);
  name.SetWrap(true);
  name.SetAutoSize(16, 44);
  name.SetAlignment({TextRow::Middle, TextColumn::Centre});
  view._PlayerNameText = name;
  auto& color = CreateElement<Picture>("Colour", &canvas.Object());
  PlaceAt(color, Edge::Bottom);
  SetSize(color, 0, strip);
  view._PlayerColorImage = color;
  auto& border = CreateElement<Picture>("Border", &canvas.Object());
  Cover(border);
  border.SetColor(Color::Clear());
  border.SetBorder(strip, p_color);
  view._CardBorder = border.Object();
  return view;
}

void BuildCards(SceneObject& p_root, PrePostMatchBreakController& p_view) {
  // A card is 5.4 m high from its foot, so lowering it by 6 sinks it wholly below the court.
  constexpr float fromNet = 6.3f, below = -6;
  p_root.AddComponent<ReadFromCamera>(fromNet);
  SceneObject& cards = SceneObject::Create("Cards", &p_root);
  p_view._PlayerACard = AddPlayerCard(cards, -1, SideAColor);
  p_view._PlayerBCard = AddPlayerCard(cards, 1, SideBColor);
  // Hidden until the reveal state switches them on.
  cards.SetActive(false);

  auto& animator = p_root.AddComponent<Animator>();
  const auto move = [&p_view](float p_to, Ease p_ease) {
    Sequence both;
    float delay = 0;
    for (const auto& card : {p_view._PlayerACard, p_view._PlayerBCard}) {
      // Read when the animation starts, so only the height changes and each card keeps its own x
      // and z.
      const Vector3 place = card->Object().LocalPosition();
      auto way = Tween::To(card->Object(), Animated::LocalPosition, {place.x, p_to, place.z}, 0.7f);
      // Rising cards always start from below. Sinking ones start from wherever they are, even when
      // a reveal was not finished.
      if (p_to == 0) way.From({place.x, below, place.z});
      both.Insert(delay, way.With(p_ease));
      // The second card follows 0.15 s after the first, so both together take 0.85 s.
      delay += 0.15f;
    }
    return both;
  };
  animator.AddState("PlayerCards_Reveal", [&cards, move]() -> Tween {
    // Must be active before the cards move, or the rise would not be seen.
    cards.SetActive(true);
    return move(0, Ease::OutCubic);
  });
  animator.AddState("PlayerCards_Hide", [&cards, move]() -> Tween {
    // Switched off only at the end of the sequence, when both cards are down. The helper is
    // captured by copy because it is local to this function, while the states outlive it.
    return move(below, Ease::InCubic).Call(cards, [&cards] { cards.SetActive(false); });
  });
  p_view._AnimatorHelper = p_root.AddComponent<AnimatorHelper>();
}

}  // namespace

const Template<TimeoutsController> TimeoutBand("TimeoutBand", BuildBand);
const Template<PrePostMatchBreakController> PlayerCards("PlayerCards", BuildCards);

// --- The broadcaster

BroadcastTimeoutController& AddBroadcasterCard(SceneObject& p_room) {
  auto& view = p_room.AddComponent<BroadcastTimeoutController>();
  constexpr float aboveButtons = 56;
  Rectangle& room = CreateRectangle("Room", &p_room);
  // Upright screens keep 52 units free at the bottom; the card's own distance from the corner adds
  // to that.
  Arrange(room, [&room](bool p_isUpright) { Cover(room, {0, 0, 0, p_isUpright ? 52.0f : 0.0f}); });
  SceneObject& card = Row(room, {.ground = Ground::Card, .pad = {10, 0, 6, 0}, .gap = 10, .height = 54});
  card.SetName("Broadcaster");
  PlaceAt(card, Spot::LowerRight, {0, aboveButtons});  // the angles have the other corner
  // Cuts off what leaves the card, such as the bar while it passes the ends of its way.
  card.AddComponent<Mask>();
  view._Rt = card.GetComponent<Rectangle>();
  view._BgCanvasGroup = card.AddComponent<CanvasGroup>();

  auto& tint = CreateElement<Picture>("Tint", &card);
  Cover(tint);
  // White throughout, with an opacity that falls from 0.7 to 0.25 at six tenths and to nothing at
  // the end.
  tint.SetGradient(Gradient({{Color::White(), 0}}, {{0.7f, 0}, {0.25f, 0.6f}, {0, 1}}));
  view._BackgroundBlur = tint;

  auto& logo = CreateElement<Picture>("Logo", &card);
  SetSize(logo, 64, 32);
  logo.SetCornerRadius(4);
  view._BroadcasterLogo = logo;
  view._BroadcasterPlaceHolder = ImageLoaderHelper::GetHiddenPlaceholder();
  SceneObject& words = Column(card, {.gap = 2, .align = Spot::MiddleLeft});
  view._Title = Text(words, Type::Strong);
  Shrink(*view._Title);
  view._TapToWatchTxt = Text(words, Type::Small, Paint::Soft);
  view._CloseButton = IconButton(card, Press::Bare, Icons::Close, "Close_Btn");
  view._CloseButton->Object().SetName("Close");
  // The whole card is a button as well, apart from the one that closes it.
  view._BgButton = ButtonOn(card);

  // A track three units high along the lower edge. The controller gets both the track and the bar,
  // so that it can move one within the other.
  Rectangle& way = CreateRectangle("Way", &card);
  PlaceAt(way, Edge::Bottom);
  SetSize(way, 0, 3);
  auto& bar = CreateElement<Picture>("Bar", &way.Object());
  bar.GetRectangle().SetSize({140, 3});
  view.LoopingBarGradient =
      Gradient({{Color::White(), 0}, {Color::White(), 0.5f}, {Color::White(), 1}}, {{0, 0}, {1, 0.5f}, {0, 1}});
  view._LoopingBar = bar;
  view._BarRt = bar.GetRectangle();
  view._BarParentRt = way;
  return view;
}

// The cards and the band are passed on as templates, still to be built, but the broadcaster's card
// must exist already.
BreaksController& AddBreaks(SceneObject& p_object, BroadcastTimeoutController& p_card) {
  auto& breaks = p_object.AddComponent<BreaksController>();
  breaks._PrePostMatchControllerTemplate = PlayerCards;
  breaks._TimeoutControllerTemplate = TimeoutBand;
  breaks._BroadcastTimeoutController = p_card;
  return breaks;
}

}  // namespace orlax
