/*
 * Builds gallery pages for the interface: text, a long list, controls, masks and boards that stand
 * in the scene. The flat pages begin with AddPage, which makes a canvas and returns a content area
 * of 1600 by 800 units; cards, panels, labels and buttons are put into it by small helpers and
 * mostly laid by hand with Place. The boards page puts canvases of world size on a court instead
 * and sets up its own camera. The helpers return references to what they create, and several
 * listeners keep such references, so they rely on those elements staying alive.
 */
#include "engine/animation/Animated.h"
#include "engine/animation/Tween.h"
#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Dropdown.h"
#include "engine/interface/Fitters.h"
#include "engine/interface/InputField.h"
#include "engine/interface/Label.h"
#include "engine/interface/LayoutGroups.h"
#include "engine/interface/Mask.h"
#include "engine/interface/Picture.h"
#include "engine/interface/ScrollView.h"
#include "engine/interface/Scrollbar.h"
#include "engine/interface/Slider.h"
#include "engine/interface/Toggle.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "engine/text/Font.h"
#include "engine/text/RichText.h"
#include "scenes/GalleryPages.h"
#include "scenes/TennisCourtTemplate.h"

namespace orlax {

namespace {

constexpr Color Ink = Color::Hex(0xf4f7fb);
constexpr Color SoftInk = Color::Hex(0x9fb0c8);
constexpr Color PanelColor = Color::Hex(0x131c2c);
constexpr Color RaisedColor = Color::Hex(0x22304a);
constexpr Color Accent = Color::Hex(0xc9f24d);  // a tennis ball's
constexpr Color Blue = Color::Hex(0x3d7bff);

/// Places by the upper left corner, as a designer does.
void Place(Rectangle& p_element, float p_x, float p_y, float p_width, float p_height) {
  // With anchor and pivot both in the upper left corner, the position is the way from the parent's
  // corner to the element's. The interface counts y upwards, hence the minus: a place of 28, 22 is
  // stored as 28, -22. Code that moves such an element later has to give the negative y itself.
  p_element.SetAnchors({0, 1});
  p_element.SetPivot({0, 1});
  p_element.SetSize({p_width, p_height});
  p_element.SetAnchoredPosition({p_x, -p_y});
}

Label& AddText(SceneObject& p_parent, const std::string& p_text, float p_size, const Color& p_color = Ink,
               std::string_view p_font = Fonts::Medium) {
  auto& label = CreateElement<Label>("Text", &p_parent);
  label.SetFont(p_font);
  label.SetFontSize(p_size);
  label.SetColor(p_color);
  label.SetText(p_text);
  return label;
}

Picture& AddPanel(SceneObject& p_parent, const Color& p_color = PanelColor, float p_radius = 20) {
  auto& picture = CreateElement<Picture>("Panel", &p_parent);
  picture.SetColor(p_color);
  picture.SetCornerRadius(p_radius);
  return picture;
}

Picture& AddCard(SceneObject& p_page, const std::string& p_title, float p_x, float p_y, float p_width, float p_height) {
  Picture& card = AddPanel(p_page);
  Place(card.GetRectangle(), p_x, p_y, p_width, p_height);
  card.SetBorder(1, Color::White().WithAlpha(0.07f));
  Label& title = AddText(card.Object(), p_title, 18, SoftInk, Fonts::SemiBold);
  // The title takes the card's height from 22 to 46, so content has to start below that; the pages
  // here begin at 54 or lower.
  Place(title.GetRectangle(), 28, 22, p_width - 56, 24);
  return card;
}

Button& AddButton(SceneObject& p_parent, const std::string& p_text, const Color& p_color, const Color& p_ink) {
  Picture& picture = AddPanel(p_parent, p_color, 12);
  auto& button = picture.Object().AddComponent<Button>();
  Label& label = AddText(picture.Object(), p_text, 20, p_ink, Fonts::SemiBold);
  // The label fills the button less 20 at either side, so it follows when the caller places the
  // button afterwards.
  label.GetRectangle().Fill(20, 0, 20, 0);
  label.SetAlignment(TextAlignment::Centre());
  label.SetWrap(false);
  return button;
}

/// An element of 1600 x 800 units that is wholly seen on any screen.
SceneObject& AddPage() {
  auto& canvas = SceneObject::Create("Page").AddComponent<Canvas>();
  auto& scaler = canvas.Object().AddComponent<CanvasScaler>();
  // Larger than the content by 100 units each way, which leaves a margin around the page.
  constexpr Vector2 Room{1700, 900};
  scaler.SetReferenceResolution(Room);
  const auto fit = [&scaler, Room] {
    const Screen& screen = Screen::Current();
    // Compares the two aspect ratios by multiplying crosswise. The side that is scarcer decides
    // the scale: 1920 x 1080 gives 1728000 against 1836000, so it is not wide, the width is
    // matched and 1080 pixels are about 956 units, enough for the 900. On a wider screen the
    // height is matched and there is width to spare.
    const bool isWide = static_cast<float>(screen.Width()) * Room.y > static_cast<float>(screen.Height()) * Room.x;
    scaler.SetMatchHeight(isWide ? 1 : 0);
  };
  // The listener holds a reference to the scaler, so the scaler is also named as the one it
  // belongs to. The direct call afterwards sets the first value, without waiting for a change of
  // the screen.
  Screen::Current().Changed.Add(scaler, fit);
  fit();
  auto& background = CreateElement<Picture>("Background", &canvas.Object());
  // Fills the canvas and not the page, so the margin is coloured as well.
  background.GetRectangle().Fill();
  background.SetGradient(Gradient(Color::Hex(0x070c16), Color::Hex(0x101a2c)), 90);
  Rectangle& page = CreateRectangle("Content", &canvas.Object());
  page.SetSize({1600, 800});
  return page.Object();
}

}  // namespace

void BuildTextPage() {
  SceneObject& page = AddPage();
  SceneObject& scripts = AddCard(page, "Four scripts, three sizes", 0, 0, 1060, 470).Object();
  struct Sample {
    const char* name;
    bool rightToLeft;
  };
  const Sample samples[] = {
      {"Garbiñe Muguruza", false}, {"Дарья Касаткина", false}, {"أنس جابر", true}, {"郑钦文", false}};
  // Rows are 96 apart and 80 high: the fourth starts at 354 and ends at 434, inside the card's
  // 470.
  float y = 66;
  for (const Sample& sample : samples) {
    float x = 28;
    const struct {
      float size, width;
      // The widths and gaps of 10 put the columns at 28, 558 and 838, and the last ends at 1018 of
      // 1060.
      std::string_view font;
    } columns[] = {{52, 520, Fonts::DisplayBold}, {26, 270, Fonts::Medium}, {13, 180, Fonts::Medium}};
    for (const auto& column : columns) {
      Label& label = AddText(scripts, sample.name, column.size, Ink, column.font);
      Place(label.GetRectangle(), x, y, column.width, 80);
      label.SetRightToLeft(sample.rightToLeft);
      // All scripts ask for the left column, also the one that is set from right to left.
      label.SetAlignment({TextRow::Middle, TextColumn::Left});
      label.SetWrap(false);
      x += column.width + 10;
    }
    y += 96;
  }

  SceneObject& tags = AddCard(page, "Tags", 1090, 0, 510, 220).Object();
  auto& speed = CreateElement<Label>("Speed", &tags);
  Place(speed.GetRectangle(), 28, 54, 454, 100);
  speed.SetFont(Fonts::DisplayBlack);
  speed.SetFontSize(80);
  speed.SetColor(Ink);
  // Tags nest and close in reverse order. The unit is set at about a third of the number's 80.
  speed.SetRichText("214<size=26.5><color=#9fb0c8> km/h</color></size>");
  auto& names = CreateElement<Label>("Names", &tags);
  Place(names.GetRectangle(), 28, 164, 454, 30);
  names.SetFontSize(20);
  names.SetColor(Ink);
  // Escape turns the tag inside the name into plain text. Without it the name would change its own
  // size, which is what this sample puts to the test.
  names.SetRichText("<color=#c9f24d>Ace</color> by <b>" + RichText::Escape("<size=99>Alcaraz") +
                    "</b>, <i>second set</i>");

  SceneObject& sizes = AddCard(page, "Sizes that fit", 1090, 250, 510, 220).Object();
  y = 58;
  for (const char* word : {"ACE", "CHANGEOVER", "MEDICAL TIME-OUT"}) {
    Picture& box = AddPanel(sizes, RaisedColor, 8);
    Place(box.GetRectangle(), 28, y, 220, 42);
    Label& label = AddText(box.Object(), word, 20, Accent, Fonts::ExtraBold);
    label.GetRectangle().Fill(12, 4, 12, 4);
    // Inside the margins there are 196 by 34 units. As wrapping is off, each word has to fit on
    // one line, and the size between 6 and 60 is found for it: the longer the word, the smaller
    // the letters.
    label.SetAutoSize(6, 60);
    label.SetWrap(false);
    label.SetAlignment(TextAlignment::Centre());
    y += 50;
  }
  Label& cut = AddText(sizes, "Stefanos Tsitsipas and Thanasi Kokkinakis", 20);
  Place(cut.GetRectangle(), 272, 66, 210, 26);
  TextFormat format = cut.Format();
  // Without wrapping the name cannot escape to a second line, so the 210 units are too few and the
  // ellipsis has something to cut.
  format.wrap = false;
  format.overflow = TextOverflow::Ellipsis;
  cut.SetFormat(format);

  SceneObject& paragraph = AddCard(page, "Lines", 0, 500, 780, 300).Object();
  Label& story =
      AddText(paragraph,
              "The second set turned on one long game: eleven minutes, seven deuces, and a backhand down the "
              "line that nobody on the court had expected.\n6-4, 3-6, 7-6.",
              22, Ink, Fonts::Regular);
  Place(story.GetRectangle(), 28, 62, 420, 210);
  // Starts again from the story's own format, so that nothing of the ellipsis sample above gets
  // in.
  format = story.Format();
  format.lineSpacing = 20;
  format.paragraphSpacing = 40;
  story.SetFormat(format);

  Label& arabic = AddText(paragraph, "حُسمت المجموعة الثانية في شوط واحد طويل استمر 11 دقيقة. النتيجة 6-4.", 22, Ink,
                          Fonts::Regular);
  Place(arabic.GetRectangle(), 490, 62, 262, 210);
  // Goes on with the story's format, so the Arabic paragraph gets the same line and paragraph
  // spacing; only the side and the direction differ. Changes to the story's format above therefore
  // reach this label too.
  format.alignment.column = TextColumn::Right;
  format.rightToLeft = true;
  arabic.SetFormat(format);

  SceneObject& small = AddCard(page, "Small print", 810, 500, 790, 300).Object();
  y = 62;
  for (const float size : {10.0f, 11.0f, 12.0f, 14.0f, 16.0f, 18.0f}) {
    Label& label =
        AddText(small, std::to_string(static_cast<int>(size)) + "  First serve 68 %  ·  Winners 31  ·  Aces 12", size);
    // The height and the step grow with the letters: size 10 takes 13 units and moves on by 27,
    // size 18 takes 23.4. The six lines end above 252 of the card's 300.
    Place(label.GetRectangle(), 28, y, 730, size * 1.3f);
    label.SetWrap(false);
    Label& other = AddText(small, "第一发球 68 %  ·  制胜分 31", size);
    Place(other.GetRectangle(), 480, y, 282, size * 1.3f);
    other.SetWrap(false);
    y += size * 1.3f + 14;
  }
}

void BuildListPage() {
  Picture& frame = AddCard(AddPage(), "A thousand rows", 0, 0, 1600, 800);
  Picture& view = AddPanel(frame.Object(), Color::Hex(0x0e1624), 14);
  // The distances are left, top, right and bottom; 62 at the top leaves the card's title free.
  view.GetRectangle().Fill(28, 62, 28, 28);
  // Lets the view itself be touched, so that the list can be dragged anywhere in it, while the
  // mask cuts off the rows outside.
  view.SetTouchTarget(true);
  view.Object().AddComponent<Mask>();
  auto& scroll = view.Object().AddComponent<ScrollView>();

  Rectangle& content = CreateRectangle("Content", &view.Object());
  // Stretched over the view's width and held at its upper edge. With the pivot at the top as well,
  // the content grows downwards when the fitter changes its height.
  content.SetAnchors({0, 1}, {1, 1});
  content.SetPivot({0.5f, 1});
  content.SetSizeDelta({0, 0});
  content.SetAnchoredPosition({});
  auto& group = content.Object().AddComponent<VerticalGroup>();
  // Rows get the full width but keep their own height of 64, so the fitter makes the content 64000
  // units high for a thousand rows.
  group.SetStretchesChildren(true, false);
  content.Object().AddComponent<SizeFitter>().SetVerticalFit(SizeFit::Preferred);
  scroll.SetContent(content);

  // Names and flags both have ten entries, and the rows take them by i % 10. Change the two lists
  // and the divisor together.
  constexpr const char* Names[] = {"Carlos Alcaraz", "Jannik Sinner",        "Iga Świątek", "郑钦文",
                                   "أنس جابر",       "Daniil Medvedev",      "Coco Gauff",  "大坂なおみ",
                                   "Novak Djokovic", "Félix Auger-Aliassime"};
  constexpr unsigned Flags[] = {0xe0403a, 0x2fa866, 0xf0f2f5, 0xde2f2f, 0xd8324a,
                                0x4a6fd8, 0x3f5fb8, 0xf5f5f5, 0xc23a52, 0xe35050};
  for (int i = 0; i < 1000; ++i) {
    // Odd rows get a clear panel, not none, so all rows are built alike.
    Picture& row = AddPanel(content.Object(), Color::White().WithAlpha(i % 2 == 0 ? 0.035f : 0.0f), 0);
    row.Object().AddComponent<LayoutElement>().SetPreferredHeight(64);
    Label& rank = AddText(row.Object(), std::to_string(i + 1), 22, SoftInk, Fonts::SemiBold);
    Place(rank.GetRectangle(), 24, 0, 80, 64);
    rank.SetAlignment({TextRow::Middle, TextColumn::Right});
    Picture& flag = AddPanel(row.Object(), Color::Hex(Flags[i % 10]), 4);
    Place(flag.GetRectangle(), 136, 21, 32, 22);
    Label& name = AddText(row.Object(), Names[i % 10], 24, Ink, Fonts::Medium);
    Place(name.GetRectangle(), 196, 0, 700, 64);
    name.SetAlignment({TextRow::Middle, TextColumn::Left});
    // Falls by 9 a row, from 9850 to 859 in the last one, so it stays positive.
    Label& points = AddText(row.Object(), std::to_string(9850 - i * 9), 24, i < 3 ? Accent : Ink, Fonts::SemiBold);
    // Held at the row's right edge, 48 units in, since the width of a row comes from the layout.
    // The columns on the left can use fixed places.
    points.GetRectangle().SetAnchors({1, 0}, {1, 1});
    points.GetRectangle().SetPivot({1, 0.5f});
    points.GetRectangle().SetSizeDelta({200, 0});
    points.GetRectangle().SetAnchoredPosition({-48, 0});
    points.SetAlignment({TextRow::Middle, TextColumn::Right});
  }

  // A child of the view and not of the content, so it stands still while the rows move. It is 24
  // units shorter than the view and stays 10 away from the right edge.
  Picture& bar = AddPanel(view.Object(), Color::White().WithAlpha(0.06f), 4);
  bar.GetRectangle().SetAnchors({1, 0}, {1, 1});
  bar.GetRectangle().SetPivot({1, 0.5f});
  bar.GetRectangle().SetSizeDelta({8, -24});
  bar.GetRectangle().SetAnchoredPosition({-10, 0});
  auto& scrollbar = bar.Object().AddComponent<Scrollbar>();
  Picture& handle = AddPanel(bar.Object(), SoftInk, 4);
  // No size beyond what the anchors span, so the handle has no extra length at its ends.
  handle.GetRectangle().SetSizeDelta({0, 0});
  scrollbar.SetHandle(handle.GetRectangle());
  scroll.SetScrollbar(Axis::Vertical, scrollbar);
}

void BuildControlsPage() {
  SceneObject& page = AddPage();
  SceneObject& buttons = AddCard(page, "Buttons", 0, 0, 780, 380).Object();
  const struct {
    const char* text;
    Color color, ink;
    bool usable;
  } looks[] = {{"Watch live", Accent, Color::Hex(0x10180a), true},
               {"Replay the point", Blue, Ink, true},
               {"Statistics", RaisedColor, Ink, true},
               {"Not yet", RaisedColor, Ink, false}};
  for (int i = 0; i < 4; ++i) {
    Button& button = AddButton(buttons, looks[i].text, looks[i].color, looks[i].ink);
    // Two columns and two rows: i = 3 gives 400, 146. Steps of 372 and 80 leave gaps of 20.
    Place(*button.GetComponent<Rectangle>(), 28 + static_cast<float>(i % 2) * 372, 66 + static_cast<float>(i / 2) * 80,
          352, 60);
    button.SetInteractable(looks[i].usable);
  }
  float x = 28;
  for (const auto& [text, isOn] : {std::pair{"Sound", true}, {"Captions", false}, {"Ball trail", true}}) {
    Picture& box = AddPanel(buttons, RaisedColor, 17);
    Place(box.GetRectangle(), x, 262, 64, 34);
    auto& toggle = box.Object().AddComponent<Toggle>();
    Picture& on = AddPanel(box.Object(), Accent, 17);
    on.GetRectangle().Fill();
    toggle.SetCheckmark(on);
    // The state is set silently and the knob is placed to match by hand, since the listener that
    // moves it is added only afterwards.
    toggle.SetOnWithoutNotify(isOn);
    Picture& knob = AddPanel(box.Object(), Ink, 13);
    Place(knob.GetRectangle(), isOn ? 34.0f : 4.0f, 4, 26, 26);
    knob.SetShadow(6, Color::Black().WithAlpha(0.4f), {0, -2});
    toggle.Changed.Add(knob, [&knob](bool p_on) {
      // 34 is the 64 of the box less the knob's 26 and a margin of 4. Place turned the knob's y of
      // 4 into -4, so the tween has to name -4 or the knob would also move up.
      Tween::To(knob.GetRectangle(), Animated::AnchoredPosition, {p_on ? 34.0f : 4.0f, -4}, 0.15f).With(Ease::OutCubic);
    });
    Label& label = AddText(buttons, text, 20);
    Place(label.GetRectangle(), x + 78, 262, 160, 34);
    label.SetAlignment({TextRow::Middle, TextColumn::Left});
    x += 246;
  }

  SceneObject& values = AddCard(page, "Values", 810, 0, 790, 380).Object();
  Picture& track = AddPanel(values, RaisedColor, 5);
  Place(track.GetRectangle(), 28, 100, 560, 10);
  auto& slider = track.Object().AddComponent<Slider>();
  Picture& fill = AddPanel(track.Object(), Accent, 5);
  fill.GetRectangle().Fill();
  slider.SetFill(fill.GetRectangle());
  Picture& knob = AddPanel(track.Object(), Ink, 16);
  knob.GetRectangle().SetSize({32, 32});
  knob.SetShadow(12, Color::Black().WithAlpha(0.5f), {0, -3});
  slider.SetTargetGraphic(knob);
  slider.SetHandle(knob.GetRectangle());
  Label& value = AddText(values, "", 34, Ink, Fonts::DisplayBold);
  Place(value.GetRectangle(), 620, 82, 142, 44);
  value.SetAlignment({TextRow::Middle, TextColumn::Right});
  // Added before the range and the value are set, so that setting 62 also writes the label, which
  // starts empty.
  slider.Changed.Add(value, [&value](float p_value) { value.SetText(std::to_string(RoundToInt(p_value)) + " %"); });
  // The range comes first, so that 62 is measured against 0 to 100.
  slider.SetRange(0, 100);
  slider.SetValue(62);

  Picture& dropdownBox = AddPanel(values, RaisedColor, 12);
  Place(dropdownBox.GetRectangle(), 28, 170, 352, 56);
  auto& dropdown = dropdownBox.Object().AddComponent<Dropdown>();
  Label& caption = AddText(dropdownBox.Object(), "", 20);
  caption.GetRectangle().Fill(20, 0, 20, 0);
  caption.SetAlignment({TextRow::Middle, TextColumn::Left});
  dropdown.SetCaption(caption);
  // Only a sign at the right edge; the dropdown is not told about it.
  Label& arrow = AddText(dropdownBox.Object(), "▾", 20, SoftInk);
  arrow.GetRectangle().Fill(0, 0, 20, 0);
  arrow.SetAlignment({TextRow::Middle, TextColumn::Right});
  dropdown.SetOptions({"First set", "Second set", "Third set", "Whole match"});

  Picture& fieldBox = AddPanel(values, Color::Hex(0x0e1624), 12);
  fieldBox.SetBorder(1.5f, RaisedColor);
  Place(fieldBox.GetRectangle(), 400, 170, 362, 56);
  auto& field = fieldBox.Object().AddComponent<InputField>();
  Label& hint = AddText(fieldBox.Object(), "Search a player", 20, SoftInk);
  Label& typed = AddText(fieldBox.Object(), "", 20);
  // Both labels get the same frame, so typed text appears exactly where the hint stood.
  for (Label* label : {&hint, &typed}) {
    label->GetRectangle().Fill(20, 0, 20, 0);
    label->SetAlignment({TextRow::Middle, TextColumn::Left});
  }
  field.SetLabel(typed);
  field.SetPlaceholder(hint);

  // Four colours with their positions, and a single alpha of 1 for the whole length. The two bars
  // below share it, one complete and one filled up to 0.62.
  const Gradient heat({{Color::Hex(0x2b6bff), 0},
                       {Color::Hex(0x30d5a0), 0.45f},
                       {Color::Hex(0xffd34d), 0.7f},
                       {Color::Hex(0xff4d4d), 1}},
                      {{1, 0}});
  Picture& gradient = AddPanel(values, Color::White(), 14);
  Place(gradient.GetRectangle(), 28, 276, 734, 28);
  gradient.SetGradient(heat);
  Picture& part = AddPanel(values, Color::White(), 7);
  Place(part.GetRectangle(), 28, 326, 734, 14);
  part.SetGradient(heat);
  part.SetFillMethod(FillMethod::LeftToRight);
  part.SetFillAmount(0.62f);

  SceneObject& pictures = AddCard(page, "Pictures", 0, 410, 1600, 390).Object();
  // Five pictures of 220 in steps of 315: the last runs from 1320 to 1540, which leaves the same
  // 60 at both ends of the card.
  x = 60;
  for (int i = 0; i < 5; ++i) {
    Picture& picture = AddPanel(pictures, Color::White(), 28);
    Place(picture.GetRectangle(), x, 96, 220, 220);
    if (i == 0) picture.SetShadow(60, Accent.WithAlpha(0.55f));
    if (i == 0) picture.SetColor(Accent);
    if (i == 1) picture.SetGradient(Gradient(Blue, Color::Hex(0x8a4dff)), 45);
    if (i == 2) {
      picture.SetColor(PanelColor);
      // 110 is half of the side, so a corner with this radius takes up its whole quarter.
      picture.SetCornerRadii({110, 0, 110, 0});
      picture.SetBorder(6, Accent);
    }
    if (i == 3) {
      picture.SetColor(RaisedColor);
      picture.SetCornerRadius(110);
      // A ring made of two discs: the accent disc is filled clockwise to 0.72, and a smaller one
      // on top hides its middle. That one is 220 - 36 = 184 wide, so the radius of 92 makes it
      // round and leaves 18 of the ring. It has to be added after the accent disc to cover it.
      Picture& turn = AddPanel(picture.Object(), Accent, 110);
      turn.GetRectangle().Fill();
      turn.SetFillMethod(FillMethod::Clockwise);
      turn.SetFillAmount(0.72f);
      Picture& middle = AddPanel(picture.Object(), PanelColor, 92);
      middle.GetRectangle().Fill(18, 18, 18, 18);
      Label& label = AddText(middle.Object(), "72", 64, Ink, Fonts::DisplayBold);
      label.GetRectangle().Fill();
      label.SetAlignment(TextAlignment::Centre());
    }
    if (i == 4) {
      picture.SetColor(Blue);
      picture.SetShadow(50, Color::Black().WithAlpha(0.7f), {0, -16});
      picture.Object().SetLocalEulerAngles({0, 0, -9});
    }
    x += 315;
  }
}

void BuildMaskPage() {
  SceneObject& page = AddPage();
  const auto fillWithStripes = [](SceneObject& p_window) {
    for (int i = 0; i < 9; ++i) {
      Picture& stripe = AddPanel(p_window, i % 2 ? Blue : Accent, 0);
      // The nine stripes start left of the window and above it and reach beyond its right and
      // lower edge, so that the tilted bars still cross it and the mask has something to cut on
      // each side.
      Place(stripe.GetRectangle(), -60 + static_cast<float>(i) * 70, -80, 40, 560);
      stripe.Object().SetLocalEulerAngles({0, 0, -20});
    }
  };
  // Radii for the four corners of a window of 300 by 300; 180 is more than half of its side.
  const std::array<float, 4> shapes[] = {{0, 0, 0, 0}, {60, 60, 60, 60}, {180, 180, 180, 180}, {120, 0, 120, 0}};
  for (int i = 0; i < 4; ++i) {
    // Cards of 385 in steps of 405, so the fourth ends at 1215 + 385 = 1600, the width of the
    // page.
    SceneObject& card = AddCard(page,
                                i == 0   ? "Square"
                                : i == 1 ? "Round corners"
                                : i == 2 ? "Circle"
                                         : "Leaf",
                                static_cast<float>(i) * 405, 0, 385, 385)
                            .Object();
    Picture& window = AddPanel(card, RaisedColor);
    window.SetCornerRadii(shapes[i]);
    Place(window.GetRectangle(), 42, 62, 300, 300);
    // Goes on the window, whose rounded shape then clips the stripes that are put into it as
    // children.
    window.Object().AddComponent<Mask>();
    fillWithStripes(window.Object());
  }
  SceneObject& hole = AddCard(page, "Cut out", 0, 415, 790, 385).Object();
  Label& behind = AddText(hole, "Behind the cover", 60, Accent, Fonts::DisplayBold);
  Place(behind.GetRectangle(), 28, 62, 734, 290);
  behind.SetAlignment(TextAlignment::Centre());
  Picture& shape = AddPanel(hole, Color::White(), 70);
  Place(shape.GetRectangle(), 300, 130, 380, 140);
  // The shape serves only as the mask and is not drawn itself, or its white would hide the text
  // behind.
  shape.Object().AddComponent<Mask>().SetShowsPicture(false);
  Picture& cover = AddPanel(shape.Object(), Color::Hex(0x05080f, 0.85f), 0);
  // Relative to the shape, which stands at 300, 130: on the card this is 28, 62, exactly the area
  // of the text behind.
  Place(cover.GetRectangle(), -272, -68, 734, 290);
  // Turns the mask around: the cover is drawn outside the shape and left out inside, so the text
  // shows clearly through the hole. The cover must remain a child of the shape for this.
  cover.SetCutOut(true);

  SceneObject& fade = AddCard(page, "Groups fade as one", 810, 415, 790, 385).Object();
  for (int i = 0; i < 4; ++i) {
    Picture& chip = AddPanel(fade, Blue, 16);
    Place(chip.GetRectangle(), 28 + static_cast<float>(i) * 186, 130, 170, 140);
    // One alpha for the chip and the label in it: 1, 0.72, 0.44 and 0.16. The number in the label
    // is worked out separately, as 100 - i * 28, so both steps must change together.
    chip.Object().AddComponent<CanvasGroup>().SetAlpha(1 - static_cast<float>(i) * 0.28f);
    Label& label = AddText(chip.Object(), std::to_string(100 - i * 28) + " %", 34, Ink, Fonts::Bold);
    label.GetRectangle().Fill();
    label.SetAlignment(TextAlignment::Centre());
  }
}

void BuildBoardsPage() {
  TennisPitchTemplates()->Templates.front().PitchTemplate.Make();
  SceneObject& stage = SceneObject::Create("Stage");  // its z runs along the court
  stage.SetLocalPosition({-5, 0, 0});
  // After this quarter turn the stage's z lies along the world's x. Everything below is placed on
  // the stage, relative to it.
  stage.SetLocalEulerAngles({0, 90, 0});
  SceneObject& camera = SceneObject::Create("Camera", &stage);
  camera.SetTag("MainCamera");
  camera.SetLocalPosition({-2.6f, 2.5f, -8.5f});
  // LookAt wants a point in the world, so the stage's point is converted. Position and stage have
  // to be set before, since both enter into the direction.
  camera.LookAt(stage.ToWorld({0.2f, 1.25f, 0}));
  camera.AddComponent<Camera>().fieldOfView = 40;

  SceneObject& board = SceneObject::Create("Scoreboard", &stage);
  // 640 by 240 units become 4.16 by 1.56 m. With its middle at 1.7 the board's lower edge hangs
  // 0.92 m above the ground.
  board.SetLocalScale({0.0065f, 0.0065f, 0.0065f});
  board.SetLocalPosition({0, 1.7f, 1});
  board.AddComponent<Canvas>(CanvasSpace::World).GetRectangle().SetSize({640, 240});
  Picture& panel = AddPanel(board, Color::Hex(0x0b1220, 0.92f), 18);
  panel.GetRectangle().Fill();
  panel.SetBorder(2, Color::White().WithAlpha(0.12f));
  const struct {
    const char* name;
    const char* sets;
    const char* points;
  } players[] = {{"ALCARAZ", "6  3  5", "40"}, {"SINNER", "4  6  4", "30"}};
  for (int i = 0; i < 2; ++i) {
    // The rows start at 20 and 124 and are 96 high, which leaves 20 free at the bottom too.
    const float y = 20 + static_cast<float>(i) * 104;
    Label& name = AddText(panel.Object(), players[i].name, 52, Ink, Fonts::DisplayBold);
    Place(name.GetRectangle(), 32, y, 300, 96);
    Label& sets = AddText(panel.Object(), players[i].sets, 44, SoftInk, Fonts::SemiBold);
    Place(sets.GetRectangle(), 320, y, 180, 96);
    Picture& box = AddPanel(panel.Object(), Accent, 12);
    Place(box.GetRectangle(), 516, y + 8, 96, 80);
    Label& points = AddText(box.Object(), players[i].points, 54, Color::Hex(0x10180a), Fonts::DisplayBlack);
    points.GetRectangle().Fill();
    points.SetAlignment(TextAlignment::Centre());
    for (Label* label : {&name, &sets}) label->SetAlignment({TextRow::Middle, TextColumn::Left});
  }

  SceneObject& ground = SceneObject::Create("Ground text", &stage);
  ground.AddComponent<Canvas>(CanvasSpace::World).GetRectangle().SetSize({500, 100});
  ground.SetLocalScale({0.013f, 0.013f, 0.013f});
  // Lies flat, facing up. The 0.02 below lifts it off the court, as two surfaces at one height
  // would flicker.
  ground.SetLocalEulerAngles({90, 0, 0});
  ground.SetLocalPosition({0.5f, 0.02f, -2.6f});
  Label& shout = AddText(ground, "CHANGEOVER", 80, Color::White().WithAlpha(0.9f), Fonts::DisplayBlack);
  shout.GetRectangle().Fill();
  shout.SetAlignment(TextAlignment::Centre());
  shout.SetWrap(false);

  float x = -4;
  for (const char* name : {"Garbiñe", "郑钦文"}) {
    SceneObject& tag = SceneObject::Create("Name", &stage);
    tag.AddComponent<Canvas>(CanvasSpace::World).GetRectangle().SetSize({150, 44});
    tag.SetLocalScale({0.01f, 0.01f, 0.01f});
    tag.SetLocalPosition({x, 2.15f, 1.5f});
    Label& label = AddText(tag, name, 30, Ink, Fonts::Bold);
    label.GetRectangle().Fill();
    label.SetAlignment(TextAlignment::Centre());
    label.SetOutline(0.08f, Color::Hex(0x0b1220));
    SceneObject& figure = SceneObject::Create("Figure", &stage);
    // The capsule is 1.85 high and placed by its middle, so 0.925 lets it stand on the ground. The
    // tag shares x and z with it; its lower edge, at 2.15 - 0.22 = 1.93, clears the top.
    figure.SetLocalPosition({x, 0.925f, 1.5f});
    figure.AddComponent<MeshRenderer>().mesh = Shapes::Capsule(0.28f, 1.85f);
    x += 8.2f;
  }
}

}  // namespace orlax
