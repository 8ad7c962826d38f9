/*
 * Opens pages of the gallery at given screen sizes and uses them as a person would, by taps, drags
 * and typed text. Open has to come first, as it sets the screen and loads the scene that the other
 * helpers search. Touches go through the screen's own event, one frame for each, or through Hand,
 * which finds things by name; the results are read from the labels. Two tests go through sizes and
 * languages to check that texts stay on their cards.
 */
#include "engine/interface/Canvas.h"
#include "engine/interface/Hand.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "engine/interface/ScrollView.h"
#include "engine/interface/Toggle.h"
#include "engine/render/Screen.h"
#include "gallery/Gallery.h"
#include "support/TestWorld.h"
#include "ui_kit/controls/CustomHoverButton.h"
#include "ui_kit/translations/TranslationsApiManager.h"

namespace orlax {
namespace {

using Kind = WindowEvent::Kind;

/// Somebody who looks at the gallery and touches what there is to read.
class GalleryTest : public TestWorld {
 public:
  void Open(const std::string& p_page, int p_width, int p_height) {
    Screen::Current().SetSize(p_width, p_height);
    Scenes::Current().SetBuildList({{"gallery", &Gallery::Build}});
    const auto& pages = Gallery::Pages();
    const auto page = std::ranges::find(pages, p_page, &Gallery::Page::name);
    // A fatal assertion leaves only this helper, so the calling test goes on. It keeps the index
    // below from being taken from a page that doesn't exist.
    ASSERT_NE(page, pages.end());
    Gallery::Choose(static_cast<int>(page - pages.begin()));
    Scenes::Current().Load("gallery");
    Advance(0.1);
  }

  static std::vector<Ref<Label>> Labels() { return Scenes::Current().FindAll<Label>(); }
  // Compares the whole text. A missing one fails the test and gives an empty reference, so calling
  // this without using the result is a check in itself.
  static Ref<Label> Find(const std::string& p_text) {
    const auto labels = Labels();
    const auto found = std::ranges::find(labels, p_text, [](const Ref<Label>& p_label) { return p_label->Text(); });
    EXPECT_NE(found, labels.end()) << p_text;
    return found == labels.end() ? Ref<Label>() : *found;
  }
  static Vector2 MiddleOf(const Component& p_element) {
    // Corners 0 and 2 lie opposite each other, so their mean is the middle however the element is
    // turned or mirrored.
    const auto corners = p_element.Object().FindComponent<Rectangle>()->WorldCorners();
    return {(corners[0].x + corners[2].x) / 2, (corners[0].y + corners[2].y) / 2};
  }

  void Send(Kind p_kind, Vector2 p_position, const std::string& p_text = {}) {
    WindowEvent event;
    event.kind = p_kind;
    event.position = p_position;
    event.finger = 1;
    event.text = p_text;
    Screen::Current().Received.Raise(event);
    // Each event gets its own frame, so that a finger's down and up aren't handled together.
    Frame();
  }
  void Tap(Vector2 p_position) {
    Send(Kind::FingerDown, p_position);
    Send(Kind::FingerUp, p_position);
    Advance(0.1);
  }
  void Tap(const std::string& p_text) {
    Hand::Tap(p_text);
    Advance(0.1);
  }
  void Drag(Vector2 p_from, Vector2 p_way) {
    Send(Kind::FingerDown, p_from);
    // Ten equal steps, one per frame: a way of 150 moves the finger by 15 each time. No time is
    // added after the release, so a caller who wants to see the list fly on has to advance.
    for (int i = 1; i <= 10; ++i) Send(Kind::FingerMoved, p_from + p_way * (static_cast<float>(i) / 10));
    Send(Kind::FingerUp, p_from + p_way);
  }
  /// Every text stays within what it stands on, and none is a key.
  static void ExpectTextsInTheirCards(const std::string& p_place) {
    for (const Ref<Label>& label : Labels()) {
      // Keys of translations contain underscores and proper texts don't, so an underscore on the
      // screen means that a translation wasn't found.
      EXPECT_EQ(label->Text().find('_'), std::string::npos) << "the key of a text: " << label->Text();
      const Picture* card = nullptr;
      // The card is the nearest picture above the label. The search starts at the parent, so a
      // picture on the label's own object doesn't count.
      for (const SceneObject* object = label->Object().Parent(); object && !card; object = object->Parent()) {
        card = object->FindComponent<Picture>();
      }
      if (!card || card->Object().FindComponent<ScrollView>()) continue;  // what moves may be longer than its window
      const Rect text = label->TextBounds();
      const auto place = [&](Vector2 p_point) {
        // Goes from the label's space through the world into the card's, so that scaling or
        // turning between the two is taken into account. The checks below allow half a unit for
        // rounding.
        return card->Object().ToLocal(label->Object().ToWorld({p_point.x, p_point.y, 0}));
      };
      const Rect room = card->GetRectangle().Area();
      const std::string name = label->Text() + " on " + p_place;
      EXPECT_GE(place(text.Min()).x, room.x - 0.5f) << name;
      EXPECT_LE(place(text.Max()).x, room.Max().x + 0.5f) << name;
      EXPECT_GE(place(text.Min()).y, room.y - 0.5f) << name;
      EXPECT_LE(place(text.Max()).y, room.Max().y + 0.5f) << name;
    }
  }
};

TEST_F(GalleryTest, ControlsDoWhatTheirNamesSay) {
  Open("Controls", 1280, 720);
  Tap("Watch live");
  Tap("Watch live");
  Find("Pressed 2 times");

  const Ref<Label> captions = Find("Captions");
  // The caption and its switch are separate children of one parent, so the switch is found by way
  // of the words beside it.
  const auto toggle = captions->Object().Parent()->GetComponentInTree<Toggle>();
  EXPECT_FALSE(toggle->IsOn());
  Tap(MiddleOf(*toggle));
  EXPECT_TRUE(toggle->IsOn());

  Tap("Whole match");
  // This entry can be tapped only once "Whole match" has opened its list.
  Tap("Second set");
  Tap("Search a player");
  // The name comes in two pieces, with a space at the end of the first and letters beyond ASCII,
  // so text must be added to what is there and nothing trimmed in between.
  Send(Kind::Text, {}, "Åsa ");
  Send(Kind::Text, {}, "Lövdal");
  Find("Points of Åsa Lövdal, Second set");

  Tap("List");
  Find("Anders Holmqvist");
}

TEST_F(GalleryTest, FingersAreUnderstood) {
  Open("Touch", 1280, 720);
  Tap("Tap here");
  Find("A short tap");
  // The second tap follows within a fraction of a second, which makes it a double tap and not
  // another short one.
  Tap("Tap here");
  Find("Two in a row");
  const Vector2 arrow = MiddleOf(*Find("↔"));
  Drag(arrow, {150, 0});
  Find("To the right");
  // Screen heights grow upwards, so a positive y is a way up.
  Drag(arrow, {0, 120});
  Find("Up");
}

TEST_F(GalleryTest, TheListScrollsAndItsRowsCanBeChosen) {
  Open("List", 1280, 720);
  Tap("Hana Nakamura");
  Find("Japan");
  const Ref<Label> third = Find("3");
  const float before = MiddleOf(*third).y;
  Drag(MiddleOf(*third), {0, 200});
  Advance(0.5);
  // The finger moved by 200; whatever the row has gained beyond that comes from the speed the list
  // kept after the release.
  EXPECT_GT(MiddleOf(*third).y, before + 200) << "it flies on";
  Find("Japan");  // who drags a list chooses nobody
}

TEST_F(GalleryTest, WhatCantBeReachedCantBeTapped) {
  Open("Controls", 1280, 720);
  for (const char* name : {"Not yet", "Second set", "No such thing"}) {  // switched off, hidden, absent
    // "Second set" exists but sits in a closed list. The tap on "Whole match" below opens it, and
    // the same name is then found.
    EXPECT_THROW(Hand::Find(name), ArgumentError) << name;
  }
  Tap("Whole match");
  EXPECT_NO_THROW(Hand::Find("Second set"));
}

/// What a designer would see first: a text that sticks out of its card, or a card out of the screen.
TEST_F(GalleryTest, TextsFitTheirCardsOnAllScreens) {
  const struct { int width, height; } sizes[] = {{1280, 720}, {1560, 720}, {720, 1560}, {1024, 768}};
  for (const auto& size : sizes) {
    for (const auto& [page, language] : {std::pair{"Text", "English"},
                                         {"List", "English"},
                                         {"Controls", "English"},
                                         {"Touch", "English"},
                                         {"Motion", "English"},
                                         {"Style", "French"},
                                         {"Style", "Arabic"},
                                         {"Screens", "English"},
                                         {"Screens", "French"},
                                         {"Screens", "Arabic"}}) {
      Open(page, size.width, size.height);
      using Translations = TranslationsApiManager;
      // The language changes while the page is open, so texts and layout have to follow without a
      // reload. Of the languages used here, only Arabic may mirror a canvas.
      Translations::UpdateCurrentLanguage(language, {Translations::FileLocationType::Relative_To_Streaming_Assets});
      Advance(0.1);
      EXPECT_EQ(std::ranges::any_of(Canvas::All(), &Canvas::IsMirrored), language == std::string("Arabic"));
      ExpectTextsInTheirCards(page + std::string(", ") + language + ", " + std::to_string(size.width));
    }
  }
  EXPECT_EQ(CountLog("", LogLevel::Warning), 0);
}

TEST_F(GalleryTest, APageHoldsInThreeLanguagesBesideANotch) {
  const struct { int width, height; } sizes[] = {{1624, 750}, {1024, 768}, {1920, 1080}};
  for (const auto& size : sizes) {
    for (const float notch : {0.06f, 0.0f}) {
      // The wide margin of 0.06 is the first value in one round and the third in the other, as
      // when a phone is turned the other way round. It is set before the page opens.
      Screen::Current().SetSafeMargins(notch, 0.03f, 0.06f - notch, 0);
      Open("Languages", size.width, size.height);
      for (const char* language : {"English", "Français", "العربية"}) {
        const std::string place = language + std::string(", ") + std::to_string(size.width);
        Tap(language);
        const auto width = static_cast<float>(size.width);
        const bool isMirrored = language == std::string("العربية");
        // The text "1" shows which way the page runs: in the right half for Arabic, in the left
        // half for the other two.
        EXPECT_EQ(MiddleOf(*Find("1")).x > width / 2, isMirrored) << place;
        ExpectTextsInTheirCards(place);
        for (const Hand::Target& target : Hand::Targets()) {
          const bool isOfPage = target.object->FindComponent<CustomHoverButton>() != nullptr;
          // Targets without this kind of button pass unchecked; for the others the point to tap
          // must lie inside the safe area.
          EXPECT_TRUE(!isOfPage || Screen::Current().SafeArea().Contains(target.place))
              << target.object->Name() << " at " << target.place.x << ", " << target.place.y << " on " << place;
        }
      }
    }
  }
  EXPECT_EQ(CountLog("", LogLevel::Warning), 0);
}

TEST_F(GalleryTest, ButtonsStayWhereTheyArePressed) {
  Open("Languages", 1624, 750);
  // The targets are gathered once, before the first tap. Buttons that would scroll away or turn
  // the page are skipped below, as the places of the rest would no longer hold.
  for (const Hand::Target& target : Hand::Targets()) {
    const auto* button = target.object->FindComponent<CustomHoverButton>();
    const bool isElsewhereAfterwards = button && (button->Object().GetComponentInParents<ScrollView>() ||
                                                  button->Name() == "Arabic");  // which turns the page round
    if (!button || isElsewhereAfterwards) continue;
    const Vector2 before = MiddleOf(*button);
    Tap(before);
    // Leaves time for the movement of the press to end. After that the scale has to be exactly one
    // again, not merely close to it.
    Advance(0.5);
    EXPECT_LT(Distance(MiddleOf(*button), before), 0.1f) << button->Name();
    EXPECT_EQ(button->Object().LocalScale(), Vector3::One()) << button->Name();
    if (target.object->Name() == "Statistics") Tap(before);  // closes its list
  }
}

}  // namespace
}  // namespace orlax
