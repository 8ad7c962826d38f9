/*
 * Builds a page of working controls and, below their cards, specimens of what a picture can do.
 * The functions fill a card or specimens and connect what they made: a control's event runs a
 * lambda that changes labels or pictures of the same card, so the cards share no state. The
 * lambdas hold references to scene objects, which must exist as long as the events can come. Where
 * a label starts empty, its first text comes from such an event or an opening call, so the order
 * of connecting and setting values matters.
 */
#include <string>

#include "engine/animation/Tween.h"
#include "engine/interface/Button.h"
#include "engine/interface/Dropdown.h"
#include "engine/interface/Fitters.h"
#include "engine/interface/InputField.h"
#include "engine/interface/Slider.h"
#include "engine/interface/Toggle.h"
#include "gallery/GalleryPages.h"
#include "gallery/GalleryParts.h"

namespace orlax {

using namespace Gallery;

namespace {

void AddButtons(SceneObject& p_cards) {
  SceneObject& card = AddCard(p_cards, "Buttons", 285);
  // Gives the button back, so that the caller can listen to it or switch it off.
  const auto add = [](SceneObject& p_row, const char* p_text, const Color& p_color, const Color& p_ink) -> Button& {
    Picture& picture = AddPanel(p_row, p_color, 14);
    SetSize(picture, 0, 48);
    Share(picture);
    AddCaption(picture, p_text, 16, p_ink);
    return picture.Object().AddComponent<Button>();
  };
  Button& watch = add(card, "Watch live", Paint::Accent, Paint::OnAccent);
  add(card, "Replay the point", Paint::SetPoint, Paint::Ink);
  SceneObject& pair = Row(card, {.gap = 12});
  add(pair, "Statistics", Paint::Raised, Paint::Ink);
  add(pair, "Not yet", Paint::Raised, Paint::Soft.WithAlpha(0.5f)).SetInteractable(false);
  Label& count = AddText(card, "Not pressed yet", 14, Paint::Soft);
  count.SetAlignment(TextAlignment::Centre());
  // The count lives inside the listener, hence mutable, and starts at 0 with each new page. The
  // first click makes it 1 and says "Pressed once", the next "Pressed 2 times".
  watch.Clicked.Add(count, [&count, times = 0]() mutable {
    count.SetText(++times == 1 ? "Pressed once" : "Pressed " + std::to_string(times) + " times");
  });
}

void AddSwitch(SceneObject& p_card, const char* p_text, bool p_isOn) {
  SceneObject& row = Row(p_card, {.gap = 12});
  AddText(row, p_text, 17).SetWrap(false);
  Space(row);
  Picture& box = AddPanel(row, Paint::Raised, 16);
  SetSize(box, 56, 32);
  auto& toggle = box.Object().AddComponent<Toggle>();
  Picture& on = AddPanel(box.Object(), Paint::Accent, 16);
  on.GetRectangle().Fill();
  toggle.SetCheckmark(on);
  // Sets the start without an event; the knob is therefore placed by hand below, and doesn't slide
  // when the page opens.
  toggle.SetOnWithoutNotify(p_isOn);
  Picture& knob = AddPanel(box.Object(), Color::White(), 13);
  knob.GetRectangle().SetSize({26, 26});
  knob.SetShadow(6, Color::Black().WithAlpha(0.4f), {0, -2});
  // The box is 56 wide and the knob 26: at 12 from the middle the knob reaches 25 of 28, which
  // leaves 3 at the side, as much as above and below it. The listener must use the same 12.
  knob.GetRectangle().SetAnchoredPosition({p_isOn ? 12.0f : -12.0f, 0});
  toggle.Changed.Add(knob, [&knob](bool p_on) {
    Tween::To(knob.GetRectangle(), Animated::AnchoredPosition, {p_on ? 12.0f : -12.0f, 0}, 0.15f).With(Ease::OutCubic);
  });
}

const Gradient& Heat() {
  // Each colour stands with its place from 0 to 1. The single key at the end keeps the whole
  // gradient opaque.
  static const Gradient heat({{Color::Hex(0x2b6bff), 0},
                              {Color::Hex(0x30d5a0), 0.45f},
                              {Color::Hex(0xffd34d), 0.7f},
                              {Color::Hex(0xff4d4d), 1}},
                             {{1, 0}});
  return heat;
}

void AddSpeed(SceneObject& p_cards) {
  SceneObject& card = AddCard(p_cards, "Ball speed", 285);
  Label& value = AddText(card, "", 52, Paint::Ink, Fonts::DisplayBold);
  Picture& room = AddPanel(card, Color::Clear());
  SetSize(room, 0, 32);
  Picture& track = AddPanel(room.Object(), Paint::Raised, 4);
  // Anchored to the middle line of the room and as wide as it, so the height of 8 comes from the
  // size delta alone.
  track.GetRectangle().SetAnchors({0, 0.5f}, {1, 0.5f});
  track.GetRectangle().SetSizeDelta({0, 8});
  Picture& fill = AddPanel(track.Object(), Paint::Accent, 4);
  fill.GetRectangle().Fill();
  Picture& knob = AddPanel(track.Object(), Color::White(), 14);
  knob.GetRectangle().SetSize({28, 28});
  knob.SetShadow(12, Color::Black().WithAlpha(0.5f), {0, -3});
  // The whole height takes touches: the track is too thin for a finger.
  auto& slider = room.Object().AddComponent<Slider>();
  slider.SetFill(fill.GetRectangle());
  slider.SetHandle(knob.GetRectangle());
  slider.SetWholeNumbers(true);

  Picture& heat = AddPanel(card, Color::White(), 7);
  SetSize(heat, 0, 14);
  heat.SetGradient(Heat());
  AddText(card, "The colours grow with the speed", 14, Paint::Soft);
  // Connected before the range and the value are set, because the label is empty until this runs.
  slider.Changed.Add(value, [&value, &heat, &slider](float p_value) {
    value.SetRichText(std::to_string(RoundToInt(p_value)) + "<size=20><color=#9fb0c8> km/h</color></size>");
    // The picture wants a share and not a speed: 186 between 60 and 240 is 126 of 180, so 0.7 is
    // filled.
    heat.SetFillAmount(slider.NormalizedValue());
  });
  // The range goes first, so that 186 is already inside it when it is set.
  slider.SetRange(60, 240);
  slider.SetValue(186);
}

void AddChoices(SceneObject& p_cards) {
  SceneObject& card = AddCard(p_cards, "Choose and search", 285);
  Picture& box = AddPanel(card, Paint::Raised, 14);
  SetSize(box, 0, 48);
  auto& dropdown = box.Object().AddComponent<Dropdown>();
  Label& chosen = AddText(box.Object(), "", 16);
  // The 40 at the right keep a long option clear of the arrow.
  chosen.GetRectangle().Fill(16, 0, 40, 0);
  chosen.SetAlignment({TextRow::Middle, TextColumn::Left});
  dropdown.SetCaption(chosen);
  Label& arrow = AddText(box.Object(), "▼", 11, Paint::Soft);
  arrow.GetRectangle().Fill(0, 0, 18, 0);
  arrow.SetAlignment({TextRow::Middle, TextColumn::Right});
  dropdown.SetOptions({"Whole match", "First set", "Second set", "Third set"});

  Picture& frame = AddPanel(card, Paint::Night, 14);
  frame.SetBorder(1.5f, Paint::Raised);
  SetSize(frame, 0, 48);
  auto& field = frame.Object().AddComponent<InputField>();
  Label& hint = AddText(frame.Object(), "Search a player", 16, Paint::Soft);
  Label& typed = AddText(frame.Object(), "", 16);
  // Both get the same room, so that typed text appears just where the hint was.
  for (Label* label : {&hint, &typed}) {
    label->GetRectangle().Fill(16, 0, 16, 0);
    label->SetAlignment({TextRow::Middle, TextColumn::Left});
  }
  field.SetLabel(typed);
  field.SetPlaceholder(hint);
  Label& result = AddText(card, "Points of the whole match", 14, Paint::Soft);
  // Reads both controls afresh, so either event can call it and its own argument is dropped.
  // "Rinaldi" with "First set" gives "Points of Rinaldi, First set"; an empty field gives "Points,
  // First set". The options must be set before, for the dropdown's value is used as an index into
  // them.
  const auto tell = [&result, &dropdown, &field] {
    const std::string part = dropdown.Options()[static_cast<std::size_t>(dropdown.Value())];
    result.SetText((field.Text().empty() ? "Points" : "Points of " + field.Text()) + ", " + part);
  };
  tell();
  dropdown.Changed.Add(result, [tell](int) { tell(); });
  field.Changed.Add(result, [tell](const std::string&) { tell(); });
}

/// One picture in each way that there is.
void AddPictures(SceneObject& p_cards) {
  const auto add = [&](const char* p_name) -> Picture& {
    Rectangle& middle = CreateRectangle("Middle", &AddSpecimen(p_cards, p_name, {205, 150}));
    // Leaves 12 percent free at each side, so the picture gets 76 percent of the specimen's width
    // and height at most.
    middle.SetAnchors({0.12f, 0.12f}, {0.88f, 0.88f});
    middle.SetSizeDelta({});
    Picture& picture = AddPanel(middle.Object(), Color::White(), 36);
    picture.Object().AddComponent<AspectFitter>();
    return picture;
  };
  constexpr float Whole = 500;  // a radius beyond any side: a disc
  Picture& ball = add("Glow");
  ball.SetCornerRadius(Whole);
  ball.SetGradient(Gradient(Color::Hex(0xa9d32c), Color::Hex(0xe4ff7a)), 60);
  ball.SetShadow(56, Paint::Accent.WithAlpha(0.5f));

  Picture& ring = add("Filled by a share");
  ring.SetCornerRadius(Whole);
  ring.SetColor(Paint::Raised);
  Picture& turn = AddPanel(ring.Object(), Paint::Accent, Whole);
  turn.GetRectangle().Fill();
  turn.SetFillMethod(FillMethod::Clockwise);
  // Lies over the filled disc and hides all but a rim of 14, which makes the ring.
  Picture& middle = AddPanel(ring.Object(), Paint::Card, Whole);
  middle.GetRectangle().Fill(14, 14, 14, 14);
  Label& share = AddCaption(middle, "", 40, Paint::Ink, Fonts::DisplayBold);
  // Sets the rim and the number from one share, so they can't drift apart while the tween runs:
  // 0.72 fills 72 percent and reads "72 %".
  const auto grow = [&turn, &share](float p_share) {
    turn.SetFillAmount(p_share);
    share.SetRichText(std::to_string(RoundToInt(p_share * 100)) + "<size=18> %</size>");
  };
  Tween::Run(turn, 0.0f, 0.72f, 0.8f, grow).With(Ease::OutCubic);

  Picture& leaf = add("Corners of their own");
  // Large and zero radii alternate: two corners are fully round and two stay sharp.
  leaf.SetCornerRadii({Whole, 0, Whole, 0});
  leaf.SetGradient(Gradient(Paint::SetPoint, Paint::MatchPoint), 45);
  leaf.SetBorder(4, Color::White().WithAlpha(0.9f));

  Picture& tile = add("Turned");
  tile.SetGradient(Gradient(Paint::Live, Color::Hex(0xffb35c)), 90);
  tile.SetShadow(40, Color::Black().WithAlpha(0.7f), {0, -12});
  tile.Object().SetLocalEulerAngles({0, 0, -9});
  // A square turned by 9 degrees needs about 1.14 times its side; at 0.85 that is 0.97, so it
  // stays within the room of the unturned one.
  tile.Object().SetLocalScale({0.85f, 0.85f, 1});
}

}  // namespace

void BuildControlsPage() {
  SceneObject& page = AddScrollingPage();
  SceneObject& cards = AddCards(page, false);
  AddButtons(cards);
  // The card is made here, since AddSwitch adds just one row to a card that it is given.
  SceneObject& switches = AddCard(cards, "Switches", 285);
  AddSwitch(switches, "Sound", true);
  AddSwitch(switches, "Captions", false);
  AddSwitch(switches, "Ball trail", true);
  AddSwitch(switches, "Players' names", true);
  AddSpeed(cards);
  AddChoices(cards);
  AddPictures(AddCards(page, true));
}

}  // namespace orlax
