/*
 * Puts together the older timeline out of kit elements and connects each part to the controllers
 * that fill and run it. The templates at file scope are recipes: AddOlderTimeline calls
 * s_timeline, which builds the strip, hands the card templates to the view for later use and makes
 * the filter popup at once. The Build functions each add one section to a given parent and store
 * what they make in the fields of the view. The order in which they are called is the order of the
 * sections from left to right. Scores, names and cards share the measures below, so that they line
 * up.
 */
#include "screens/OlderTimelineTemplate.h"

#include "engine/interface/Mask.h"
#include "engine/interface/ScrollView.h"
#include "engine/loop/Clock.h"
#include "timeline/older/OldTimelineController.h"
#include "timeline/older/PointsReception.h"
#include "timeline/older/TimelineControllerUI.h"
#include "timeline/older/TimelineFiltersControllerUI.h"
#include "ui_kit/kit/Kit.h"

namespace orlax {

using namespace Kit;

namespace {

// A card is exactly two rows high, 2 * 25 = 50, one for each contestant. The rows of the players
// use s_row as well, so that each name stands level with its score. Change the card's height and
// the row together.
constexpr float s_height = 88, s_cardHeight = 50, s_row = 25;
constexpr IconShape s_filter{"M4 6L20 6M7 12L17 12M10 18L14 18"};

// --- Cards

/// Room for a word above, and the card below it.
Picture& BuildCard(SceneObject& p_root, TimelinePointController& p_card, float p_width, Paint p_ground) {
  ColumnOn(p_root, {.gap = 2, .width = p_width, .align = Spot::LowerCentre});
  p_card._TextGameResult = Text(p_root, Type::Caps, Paint::Soft);
  p_card._StatusParent = Badge(p_root);
  SceneObject& capsule = Column(p_root, {.ground = Ground::Row, .align = Spot::MiddleCentre});
  SetSize(capsule, p_width, s_cardHeight);
  // The ground option above is what gives the capsule this Picture, so the option has to stay even
  // though its colour is replaced here. The picture is also returned, for the game card to hang
  // its photo on.
  Picture& ground = *capsule.GetComponent<Picture>();
  ground.SetColor(p_ground);
  p_card._BackgroundCapsule = ground;
  // Goes over the addresses of the fields, because each label is stored as it is made. The first
  // contestant comes on top, as in the list of players.
  for (Ref<Label>* score : {&p_card._ScoreContestant1, &p_card._ScoreContestant2}) {
    *score = Text(capsule, Type::Strong);
    SetSize(*score, 0, s_row);
  }
  Picture& line = Contour(capsule);
  // The line round the card can be drawn in part, clockwise, and stays hidden until the object is
  // made active.
  line.SetFillMethod(FillMethod::Clockwise);
  line.Object().SetActive(false);
  p_card._InnerBorder = line;
  return ground;
}

// The width comes from the controller, so that its own reckoning and the card can't drift apart.
const Template<TimelinePointController> s_point("Point card", [](SceneObject& p_root, TimelinePointController& p_card) {
  BuildCard(p_root, p_card, TimelinePointController::Width, Paint::Raised);
});

const Template<TimelinePointController> s_game("Game card", [](SceneObject& p_root, TimelinePointController& p_card) {
  Picture& ground = BuildCard(p_root, p_card, 54, Paint::Ink);
  // The circle is 20 wide and the photo in it 16, which leaves a ring of (20 - 16) / 2 = 2 in the
  // circle's colour.
  Picture& circle = Photo(ground, 20);
  PlaceAt(circle, Spot::MiddleLeft, {3, 0});
  p_card._ColorCircle = circle;
  Picture& photo = Photo(circle, 16);
  PlaceAt(photo, Spot::MiddleCentre);
  p_card._BackgroundOrPlayerPic = photo;
});

// Returns the label of the number, not the box. The label has to stay a direct child of the box,
// since s_timeline goes one parent up from it to make the whole box a button.
Label& SetBox(Element p_parent) {
  SceneObject& box = Column(p_parent, {.ground = Ground::Card, .align = Spot::MiddleCentre});
  SetSize(box, 34, s_cardHeight);
  Text(box, Type::Caps, Paint::Soft).SetText("SET");
  return Text(box, Type::Score);
}

const Template<SetSeparatorController> s_set("Set card", [](SceneObject& p_root, SetSeparatorController& p_card) {
  ColumnOn(p_root, {.pad = {6, 0}, .align = Spot::LowerCentre});
  p_card._SetNumberText = SetBox(p_root);
});

/// The ball behind the latest point, which hasn't come to rest.
class TimelineBallMovement final : public Component {
 public:
  // The sine swings the ball between 5 below and 5 above its place, once in 2π / 4 = 1.57 seconds.
  // The height is worked out anew from the clock in each step and not added up, so uneven steps
  // don't make it drift.
  void OnStep() override {
    constexpr float Frequency = 4, Magnitude = 5;
    const float height = std::sin(static_cast<float>(Time::RealSinceStart()) * Frequency);
    // Moves the child and not the object itself, whose position belongs to the row it stands in.
    // The ball therefore has to be the first child, as BuildEnd makes it.
    Object().Child(0).FindComponent<Rectangle>()->SetAnchoredPosition({0, Magnitude * height});
  }
};

// --- The strip

void BuildPlayers(SceneObject& p_panel, TimelineControllerUI& p_view) {
  // The width is that of one row: photo 20, gap 6 and name 66 make 92. Long names shrink to fit,
  // from size 13 down to 8.
  SceneObject& players = Column(p_panel, {.width = 92});
  const auto player = [&](Ref<Picture>& p_photo, Ref<Label>& p_name) {
    SceneObject& row = Row(players, {.gap = 6, .height = s_row});
    p_photo = Photo(row, 20);
    p_name = Text(row, Type::Plain);
    p_name->SetAutoSize(8, 13);
    SetSize(p_name, 66, 0);
  };
  player(p_view._ContestantAImg, p_view._ContestantAName);
  player(p_view._ContestantBImg, p_view._ContestantBName);
}

// The end of the strip has two parts, the moving ball and the box of the winner. Both are made
// here and stored apart, so that the view can show either.
void BuildEnd(SceneObject& p_cards, TimelineControllerUI& p_view) {
  SceneObject& end = Row(p_cards, {.height = s_cardHeight});
  end.SetName("End");
  p_view._EndPartRoot = end;
  // An outer place that takes part in the row, and the ball inside it, free to move. Without it
  // the movement would work against the layout.
  SceneObject& place = CreateRectangle("Ball", &end).Object();
  SetSize(place, 32, s_cardHeight);
  Picture& ball = CreateElement<Picture>("Ball", &place);
  ball.GetRectangle().SetSize({12, 12});
  ball.SetCornerRadius(6);
  ball.SetColor(Paint::Accent);
  place.AddComponent<TimelineBallMovement>();
  p_view._EndTimelineTennisBall = place;

  SceneObject& won = Row(end, {.ground = Ground::KeyPoint, .pad = {8, 0}, .gap = 8});
  SetSize(won, 0, s_cardHeight);
  p_view._MatchWon = won;
  p_view._WinnerImg = Photo(won, 34);
  Text(won, Type::Strong).SetText("Match won");
  // Covers the whole box instead of standing beside the photo, and is itself the button, so a tap
  // anywhere in the box counts.
  Picture& video = CreateElement<Picture>("Video", &won);
  Cover(video);
  p_view._VideoImage = video;
  p_view._VideoButton = ButtonOn(video);
}

// Adds three groups to the panel: the filters, the controls of a replay and the way back to live.
// Each is stored by itself, so that the view can show one without the others.
void BuildButtons(SceneObject& p_panel, TimelineControllerUI& p_view) {
  SceneObject& filters = Row(p_panel, {.gap = 6});
  p_view._FiltersBtnsRoot = filters;
  CustomHoverButton& open = IconButton(filters, Press::Quiet, s_filter, "Timeline_Filters");
  open.Object().SetName("Filters");
  p_view._OpenFiltersBtn = open;
  Label& count = Text(open, Type::Caps, Paint::OnAccent);
  PlaceAt(count, Spot::UpperRight, {6, 4});
  // The count and the button to clear start hidden, as no filter is chosen at first.
  count.Object().SetActive(false);
  p_view._FiltersCount = count;
  SceneObject& clear = Row(filters, {.ground = Ground::Raised, .pad = {12, 0}, .height = 40});
  clear.SetName("Clear filters");
  clear.GetComponent<Picture>()->SetCornerRadius(20);
  clear.SetActive(false);
  Text(clear, Type::Strong).SetText("Clear");
  p_view._ClearFiltersBtn = ButtonOn(clear);

  SceneObject& replay = Row(p_panel, {.gap = 6});
  p_view._ReplayBtnsRoot = replay;
  SceneObject& pause = Row(replay, {.ground = Ground::Accent, .align = Spot::MiddleCentre});
  pause.SetName("Pause");
  SetSize(pause, 40, 40);
  pause.GetComponent<Picture>()->SetCornerRadius(20);
  // Both icons are in the one button and are stored apart, so that the view can switch between
  // them without changing the button.
  p_view._PauseIcon = Icon(pause, Icons::Pause, 16, Paint::OnAccent).Object();
  p_view._PlayIcon = Icon(pause, Icons::Play, 16, Paint::OnAccent).Object();
  p_view._PauseButton = ButtonOn(pause);
  p_view._EndReplayButton = IconButton(replay, Press::Quiet, Icons::Close, "Replay_Stop");
  p_view._EndReplayButton->Object().SetName("End replay");
  p_view._BackToLiveBtn = TextButton(p_panel, Press::Quiet, "Replay_Back_Live");
  p_view._BackToLiveBtn->Object().SetName("Back to live");
}

// --- The filters

void BuildFilters(SceneObject& p_room, TimelineFiltersControllerUI& p_view) {
  using Page = TimelineFiltersControllerUI::Page;
  SceneObject& head = Row(p_room, {.gap = 6, .height = 28});
  SceneObject& back = Row(head);
  back.SetName("Back to filters");
  Icon(back, Icons::ChevronLeft, 16);
  OnTap(back, p_view, &TimelineFiltersControllerUI::BackToMainPage);
  p_view._BackToMainPage = back;
  p_view._PageTitle = Text(head, Type::Strong);
  Space(head);
  SceneObject& close = Row(head);
  close.SetName("Close filters");
  Icon(close, Icons::Close, 16);
  OnTap(close, p_view, &TimelineFiltersControllerUI::ShowHideFiltersPopup, false);

  // The popup has two pages in the same room: the main one with a row for each kind of filter, and
  // one list of choices that all kinds share. The head above and the buttons below belong to both.
  SceneObject& main = Column(p_room, {.gap = 6});
  p_view._MainPage = main;
  // The index of a name is cast to Page below, so the names have to follow the order of that enum,
  // and there must be at least as many as Pages.
  constexpr const char* names[] = {"Player", "Set", "Points"};
  for (int i = 0; i < TimelineFiltersControllerUI::Pages; ++i) {
    SceneObject& row = Row(main, {.ground = Ground::Row, .pad = {12, 0}, .gap = 6, .height = 34});
    Text(row, Type::Plain).SetText(names[i]);
    Space(row);
    p_view._SelectedTexts[static_cast<std::size_t>(i)] = Text(row, Type::Plain);
    Icon(row, Icons::ChevronRight, 12, Paint::Soft);
    OnTap(row, p_view, &TimelineFiltersControllerUI::OpenSpecificFiltersPopup, static_cast<Page>(i));
  }
  SceneObject& choices = Column(p_room, {.gap = 4});
  p_view._SpecificFiltersPage = choices;
  // A fixed number of rows is made once, and a row only knows its index, which it passes to
  // Choose. What it stands for is up to the controller, which gets button, text and check mark of
  // each row in _Choices.
  for (int i = 0; i < TimelineFiltersControllerUI::Rows; ++i) {
    SceneObject& row = Row(choices, {.ground = Ground::Row, .pad = {12, 0}, .height = 30});
    Label& text = Text(row, Type::Plain);
    Space(row);
    SceneObject& check = Icon(row, Icons::Check, 14, Paint::Accent).Object();
    CustomHoverButton& button = OnTap(row, p_view, &TimelineFiltersControllerUI::Choose, i);
    button.entries = {{.targetGraphicToColor = row.GetComponent<Picture>(),
                       .normalColor = Paint::Raised,
                       .selectedColor = Paint::KeyPoint}};
    p_view._Choices[static_cast<std::size_t>(i)] = {button, text, check};
  }
  SceneObject& buttons = Row(p_room, {.gap = 8});
  p_view._ButtonsParent = buttons;
  // The last argument is a method of the controller without parameters, so that both buttons come
  // from the same lines and differ only in words, colours and what they do.
  const auto button = [&](const char* p_text, Ground p_ground, Paint p_ink,
                          void (TimelineFiltersControllerUI::*p_do)()) {
    SceneObject& object = Row(buttons, {.ground = p_ground, .height = 36, .align = Spot::MiddleCentre});
    object.GetComponent<Picture>()->SetCornerRadius(18);
    Share(object);
    Text(object, Type::Strong, p_ink).SetText(p_text);
    OnTap(object, p_view, p_do);
  };
  button("Clear all", Ground::Raised, Paint::Ink, &TimelineFiltersControllerUI::ClearAllFilters);
  button("Apply", Ground::Accent, Paint::OnAccent, &TimelineFiltersControllerUI::OnApplyFilters);
}

const Template<TimelineFiltersControllerUI> s_filters("Filter popup", [](SceneObject& p_root,
                                                                         TimelineFiltersControllerUI& p_view) {
  ColumnOn(p_root, {.ground = Ground::Night, .pad = 12, .gap = 8, .width = 260});
  // Makes the ground take touches, so that a tap between the rows doesn't reach what lies behind
  // the popup. The panel of the strip does the same.
  p_root.GetComponent<Picture>()->SetTouchTarget(true);
  PlaceAt(p_root, Spot::LowerRight);
  BuildFilters(p_root, p_view);
});

const Template<OldTimelineController> s_timeline("Older timeline", [](SceneObject& p_root,
                                                                      OldTimelineController& p_timeline) {
  Cover(p_root);
  p_timeline._RootCanvasGroup = p_root.AddComponent<CanvasGroup>();
  p_timeline._PointsReception = p_root.AddComponent<PointsReception>();
  auto& view = p_root.AddComponent<TimelineControllerUI>();
  p_timeline._TimelineControllerUI = view;

  Rectangle& bottom = CreateRectangle("Bottom", &p_root);
  PlaceAt(bottom, Edge::Bottom);
  ColumnOn(bottom, {.align = Spot::LowerRight});
  bottom.Object().FindComponent<LinearGroup>()->SetStretchesChildren(true, false);
  view._BottomRootParent = bottom;
  SceneObject& tab = Row(bottom, {.align = Spot::MiddleRight});
  SceneObject& expand = Row(tab, {.ground = Ground::Night, .align = Spot::MiddleCentre});
  expand.SetName("Open or close the strip");
  SetSize(expand, 52, 22);
  view._ExpandIcon = Icon(expand, Icons::ChevronDown, 14).Object();
  view._OpenCloseTimelineBtn = ButtonOn(expand);

  SceneObject& panel = Row(bottom, {.ground = Ground::Night, .pad = {12, 0}, .gap = 8, .height = s_height});
  panel.GetComponent<Picture>()->SetTouchTarget(true);
  view._TimelineCanvasGroup = panel.AddComponent<CanvasGroup>();
  BuildPlayers(panel, view);
  Label& set = SetBox(panel);
  view._StickedSetValue = set;
  // The parent of the number is the box made by SetBox, so the whole box can be tapped and not
  // just the digits.
  view._StickedSetButton = ButtonOn(*set.Object().Parent());
  SceneObject& cards = Strip(panel, {.gap = 3, .height = s_height, .align = Spot::MiddleLeft});
  view._Parent = cards;
  // Strip returns the content that scrolls. The scroll view and the mask are on its parent, which
  // is why both are fetched from there.
  view._ScrollRect = cards.Parent()->GetComponent<ScrollView>();
  cards.Parent()->GetComponent<Mask>()->SetFade({12, 0});
  view._PointsPartRoot = cards.AddComponent<CanvasGroup>();
  view._PointTemplate = s_point;
  view._SeparatorTemplate = s_game;
  view._SetSeparatorTemplate = s_set;
  BuildEnd(cards, view);
  // Belongs to the parent of the cards and not to the cards, so it neither scrolls with them nor
  // fades with their canvas group.
  SceneObject& loading = Row(*cards.Parent(), {.align = Spot::MiddleCentre});
  Cover(loading);
  Text(loading, Type::Small, Paint::Soft).SetText("…");
  view._LoadingPointsPart = loading;
  BuildButtons(panel, view);
  // Hangs on the root and not on the panel, so the popup doesn't fade with the strip's canvas
  // group. It is made last, after the strip.
  view._Filters = s_filters(p_root);
});

}  // namespace

OldTimelineController& AddOlderTimeline(SceneObject& p_room) {
  return s_timeline(p_room);
}

}  // namespace orlax
