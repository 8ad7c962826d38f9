/*
 * Tests the functions that build interfaces in code: rows, columns, lists, folds and texts, and
 * how they react to language, notch and screen size. The fixture sets up a screen of 812 by 375
 * units with safe margins, makes the translations and then the root that the tests build on. Tests
 * place elements with PlaceAt and compare what OnScreen says they cover. OnScreen brings the
 * layout up to date first, so a change of size or language can be checked without running a frame.
 */
#include <cmath>

#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/ScrollView.h"
#include "engine/render/Screen.h"
#include "support/TestWorld.h"
#include "ui_kit/kit/Fold.h"
#include "ui_kit/kit/Kit.h"
#include "ui_kit/translations/MivoLocalization.h"
#include "ui_kit/translations/TranslationsTemplate.h"

namespace orlax {
namespace {

using namespace Kit;

/// What an element covers on the screen, in units.
Rect OnScreen(Element p_element) {
  Layout::UpdateAll();
  const auto corners = p_element.Object().FindComponent<Rectangle>()->WorldCorners();
  // On a mirrored canvas corner 0 is at the right, so the two are sorted. std::minmax returns
  // references here, which is fine as long as corners is a named local.
  const auto [left, right] = std::minmax(corners[0].x, corners[2].x);
  const float unit = Canvas::Of(p_element.Object())->ScaleFactor();
  // Rounded to hundredths of a unit, so that whole rectangles can be compared with EXPECT_EQ.
  const auto units = [&](float p_pixels) { return std::round(p_pixels / unit * 100) / 100; };
  return {units(left), units(corners[0].y), units(right - left), units(corners[2].y - corners[0].y)};
}

class KitTest : public TestWorld {
 public:
  KitTest() {
    Screen::Current().SetSize(1624, 750);  // two pixels a unit
    // In units: 44 at the left and right, and 21 at the bottom.
    Screen::Current().SetSafeMargins(88 / 1624.0f, 42 / 750.0f, 88 / 1624.0f, 0);
    TranslationsTemplate.Make();
    screen = ScreenOn(SceneObject::Create("Screen"), 1);
  }
  void UseLanguage(const std::string& p_language) {
    // The language is set before the event is raised, so that listeners already find the new one.
    MivoLocalization::SetCurrentLanguage(p_language);
    MivoLocalization::OnLocalizationChanged().Raise();
  }

  Ref<SceneObject> screen;
};

struct Card final : Component {
  Ref<Label> name, score;
  Ref<Picture> photo;
  int chosen = 0;
  void Choose(int p_number) { chosen = p_number; }
};
const Template<Card> CardTemplate("Card", [](SceneObject& p_card, Card& p_view) {
  RowOn(p_card, {.ground = Ground::Card, .pad = {12, 0}, .gap = 8, .width = 300, .height = 44});
  p_view.photo = Photo(p_card, 26);
  p_view.name = Text(p_card, Type::Strong);
  // The name takes the width that the photo, the score, the gaps and the padding leave over.
  Share(p_view.name);
  p_view.score = Text(p_card, Type::Score);
  OnTap(p_card, p_view, &Card::Choose, 7);
});

TEST_F(KitTest, ARowGivesEachItsRoom) {
  Card& card = CardTemplate(screen);
  card.score->SetText("6-4");
  PlaceAt(card, Spot::LowerRight, {10, 20});
  const Rect place = OnScreen(card);
  // From the right: 812, less 44 for the notch, 12 for the screen's margin, 10 for the offset and
  // 300 for the width, is 446. From below, 21 + 12 + 20 is 53.
  EXPECT_EQ(place, (Rect{812 - 44 - 12 - 10 - 300, 21 + 12 + 20, 300, 44})) << "within the safe area";
  // The photo is centred in the height: (44 - 26) / 2 = 9.
  EXPECT_EQ(OnScreen(card.photo), (Rect{place.x + 12, place.y + 9, 26, 26}));
  EXPECT_FLOAT_EQ(OnScreen(card.score).Max().x, place.Max().x - 12);
  EXPECT_FLOAT_EQ(OnScreen(card.name).x, place.x + 12 + 26 + 8);
  EXPECT_FLOAT_EQ(OnScreen(card.name).Max().x + 8, OnScreen(card.score).x);
  card.GetComponent<Button>()->Clicked.Raise();
  EXPECT_EQ(card.chosen, 7);
}

TEST_F(KitTest, AScreenIsTheMirrorImageWhereWritingRunsFromTheRight) {
  Card& card = CardTemplate(screen);
  PlaceAt(card, Spot::LowerLeft);
  SceneObject& players = Row(screen, {.width = 200, .height = 40, .keepsSides = true});
  PlaceAt(players, Spot::UpperCentre);
  Label& first = Text(players, Type::Strong, "Retry_Btn");
  const Rect cardBefore = OnScreen(card), photoBefore = OnScreen(card.photo), firstBefore = OnScreen(first);

  UseLanguage("Arabic");
  // The left edge becomes the distance from the right. The card at 44 + 12 = 56 goes to 812 - 56 -
  // 300 = 456.
  const auto mirrored = [](const Rect& p_place) {
    return Rect{812 - p_place.x - p_place.width, p_place.y, p_place.width, p_place.height};
  };
  // The notch stays where it is: 44 at the left, 44 at the right.
  EXPECT_EQ(OnScreen(card), mirrored(cardBefore));
  EXPECT_EQ(OnScreen(card.photo), mirrored(photoBefore));
  EXPECT_FLOAT_EQ(OnScreen(first).x, firstBefore.x) << "belongs to a player's side";
  UseLanguage("English");
  EXPECT_EQ(OnScreen(card), cardBefore);
}

TEST_F(KitTest, SidesAreKeptByWhoComesToAMirroredScreen) {
  UseLanguage("Arabic");
  SceneObject& label = Column(SceneObject::Create("Ground").AddComponent<Canvas>(CanvasSpace::World));
  SceneObject& speed = Row(label, {.keepsSides = true});
  Label& number = Text(speed, Type::Strong, "Retry_Btn");
  Label& unit = Text(speed, Type::Strong, "Retry_Btn");
  // The label was built on a canvas of its own and joins the mirrored screen afterwards. Its row
  // must keep its order then, and also when it is hidden and shown again.
  label.SetParent(&*screen);
  label.SetActive(false);
  label.SetActive(true);
  EXPECT_LT(OnScreen(number).x, OnScreen(unit).x);
}

TEST_F(KitTest, NothingStandsUnderTheNotchOnWhicheverSideItIs) {
  SceneObject& first = Row(screen, {.width = 40, .height = 40});
  PlaceAt(first, Spot::LowerLeft);
  SceneObject& last = Row(screen, {.width = 40, .height = 40});
  PlaceAt(last, Spot::LowerRight);
  for (const char* language : {"English", "Arabic"}) {
    UseLanguage(language);
    // Made a std::string to compare the letters; two char pointers would compare addresses.
    const bool isMirrored = language == std::string("Arabic");
    SceneObject& left = isMirrored ? last : first;
    SceneObject& right = isMirrored ? first : last;
    // The margins belong to the device and don't change sides with the language, so the element
    // that stands at the left now must give way, whichever it is.
    Screen::Current().SetSafeMargins(88 / 1624.0f, 0, 0, 0);
    EXPECT_FLOAT_EQ(OnScreen(left).x, 44 + 12) << language;
    EXPECT_FLOAT_EQ(OnScreen(right).Max().x, 812 - 12) << language;
    Screen::Current().SetSafeMargins(0, 0, 88 / 1624.0f, 0);
    EXPECT_FLOAT_EQ(OnScreen(left).x, 12) << language;
    EXPECT_FLOAT_EQ(OnScreen(right).Max().x, 812 - 44 - 12) << language;
  }
}

TEST_F(KitTest, ALargeScreenHasMoreRoomAndNotLargerButtons) {
  SceneObject& button = Row(screen, {.width = 44, .height = 44});
  PlaceAt(button, Spot::MiddleCentre);
  // The last number is the width in pixels of a button of 44 units. On the phone that is three
  // pixels a unit. Window and monitor share the density 96 and so get 66 pixels each, although one
  // has twice the pixels across; a density of 0 means that it isn't known.
  const struct {
    const char* device;
    int width, height;
    float density, pixels;
  } cases[] = {{"phone", 2436, 1125, 458, 132},     {"tablet", 2360, 1640, 264, 153},
               {"small window", 812, 375, 96, 44},  {"window", 1280, 720, 96, 66},
               {"monitor", 2560, 1440, 96, 66},     {"monitor with fine pixels", 3840, 2160, 192, 133},
               {"television", 3840, 2160, 80, 149}, {"nobody knows how large", 2560, 1440, 0, 166}};
  for (const auto& [device, width, height, density, pixels] : cases) {
    Screen::Current().SetSize(width, height);
    Screen::Current().SetDensity(density);
    EXPECT_NEAR(OnScreen(button).width * Canvas::Of(button)->ScaleFactor(), pixels, 1) << device;
  }
}

TEST_F(KitTest, ATextStaysWithinTheScreen) {
  const auto place = [&](Type p_type) -> Label& {
    SceneObject& panel = Column(screen, {.pad = 10, .align = Spot::MiddleCentre});
    PlaceAt(panel, Spot::MiddleCentre);
    Label& text = Text(panel, p_type);
    text.SetText("Holmqvist and van der Laan defeat Rinaldi");
    return text;
  };
  Label &broken = place(Type::Headline), &shrunk = place(Type::Score);
  Shrink(shrunk);
  // Measuring also updates the layout, which the line count and font size below rely on.
  const Rect wide = OnScreen(broken), large = OnScreen(shrunk);
  EXPECT_EQ(broken.LineCount(), 1);
  EXPECT_EQ(shrunk.FontSize(), shrunk.Format().maxSize);

  Screen::Current().SetSize(750, 1624);  // held upright
  Screen::Current().SetSafeMargins(0, 0, 0, 0);
  for (const Label* text : {&broken, &shrunk}) {
    const Rect room = OnScreen(*text);
    // Held upright, the screen is 375 units wide. 12 is the screen's margin and 10 the panel's
    // padding.
    EXPECT_GE(room.x, 12 + 10);
    EXPECT_LE(room.Max().x, 375 - 12 - 10);
    EXPECT_LE(text->TextBounds().width, room.width + 0.2f);
  }
  // The same text finds two ways to fit: one label breaks into lines, the other keeps one line and
  // gets smaller letters.
  EXPECT_GT(broken.LineCount(), 1);
  EXPECT_EQ(shrunk.LineCount(), 1);

  Screen::Current().SetSize(1624, 750);
  // Neither the break nor the smaller letters may stick once there is room again.
  EXPECT_EQ(OnScreen(broken).width, wide.width);
  EXPECT_EQ(OnScreen(shrunk).width, large.width);
}

TEST_F(KitTest, AListScrollsInTheRoomThatIsLeft) {
  SceneObject& panel = Column(screen, {.pad = 10, .gap = 6, .width = 200, .height = 300});
  PlaceAt(panel, Spot::MiddleCentre);
  Column(panel, {.height = 40});
  SceneObject& list = List(panel, {.gap = 4});
  for (int i = 0; i < 20; ++i) Row(list, {.height = 30});
  // The list's parent is the part that can be seen. Its height is what remains of 300 after twice
  // the padding of 10, the 40 of the column above and one gap of 6.
  EXPECT_EQ(OnScreen(*list.Parent()).Size(), (Vector2{180, 300 - 20 - 40 - 6}));
  // Twenty rows of 30 with 19 gaps of 4 between them, far more than the 234 that can be seen.
  EXPECT_EQ(OnScreen(list).Size(), (Vector2{180, 20 * 34 - 4}));
  EXPECT_FLOAT_EQ(OnScreen(list).Max().y, OnScreen(*list.Parent()).Max().y) << "starts at the top";
}

TEST_F(KitTest, AFoldMovesWhatStandsBelow) {
  SceneObject& panel = Column(screen, {.width = 200});
  PlaceAt(panel, Spot::UpperLeft);
  SceneObject& points = Column(panel);
  for (int i = 0; i < 4; ++i) Row(points, {.height = 30});
  SceneObject& below = Row(panel, {.height = 20});
  Fold& fold = FoldOn(points);
  const float open = OnScreen(below).y;
  fold.SetOpen(false);
  Advance(0.1);
  EXPECT_GT(OnScreen(below).y, open);
  // Four rows of 30 make 120, and y grows upwards, so what stands below rises by that much. After
  // 0.1 seconds it has to be somewhere in between.
  EXPECT_LT(OnScreen(below).y, open + 120);
  Advance(0.3);
  EXPECT_FLOAT_EQ(OnScreen(below).y, open + 120);
  fold.SetOpenAtOnce(true);
  // No time passes before this check, as SetOpenAtOnce skips the animation.
  EXPECT_FLOAT_EQ(OnScreen(below).y, open);
}

}  // namespace
}  // namespace orlax
