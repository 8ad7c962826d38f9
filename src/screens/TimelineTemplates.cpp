/*
 * Builds the timeline panel and the templates for what fills it later. AddTimeline makes the root
 * with its opening button, the header and a view for each set; the views get the templates for
 * games, tie-breaks and ends of sets, and the first two pass on those for points and key moments.
 * No card or point row is made here: the controllers hold the templates for that. The builders
 * store the parts that change in the controllers' fields and bind taps to their methods. Children
 * stand in the order in which they are made, unless their group is reversed.
 */
#include "screens/TimelineTemplates.h"

#include "engine/interface/Mask.h"
#include "engine/interface/ScrollView.h"
#include "screens/ScoreTemplate.h"
#include "timeline/GameCardController.h"
#include "timeline/PointController.h"
#include "timeline/TimelineController.h"
#include "timeline/TimelineSetSelectorController.h"
#include "timeline/TimelineSetView.h"
#include "timeline/TimelineView.h"
#include "timeline/ToggleController.h"
#include "ui_kit/controls/Accessibility.h"
#include "ui_kit/kit/AttentionRing.h"
#include "ui_kit/kit/Kit.h"

namespace orlax {

using namespace Kit;

namespace {

constexpr float s_beyondEdge = 4;  // of the room for all screens
constexpr float s_photo = 26;
constexpr float s_close = 40;
constexpr float s_headHeight = 52;
constexpr float s_cardSide = 96;  // of a card's head, beside the score; both alike, so that scores stand in a line
constexpr float s_rowSide = 66;   // the same in a row

// --- Rows and cards

/// Three bars that move while a point is played again.
class PlayingBars final : public Component {
 public:
  // Kills what still moves and starts again from 0.3, so that no two tweens pull at one bar. The
  // durations differ, so the bars fall out of step. Each child takes the duration at its own
  // index: there must be no more than three, as s_point makes them.
  void OnEnable() override {
    constexpr float seconds[] = {0.45f, 0.32f, 0.55f};
    for (int i = 0; i < Object().ChildCount(); ++i) {
      SceneObject& bar = Object().Child(i);
      Tween::KillAllOf(bar);
      bar.SetLocalScale({1, 0.3f, 1});
      Tween::To(bar, Animated::LocalScale, Vector3::One(), seconds[i]).With(Ease::InOutSine).BackAndForth();
    }
  }
  void OnDisable() override {
    for (int i = 0; i < Object().ChildCount(); ++i) Tween::KillAllOf(Object().Child(i));
  }
};

Picture& Dot(Element p_parent) {
  Picture& dot = Photo(p_parent, 6);
  dot.SetColor(Paint::Accent);
  return dot;
}

/// A side's points, beside the dash.
Label& Figure(Element p_parent, TextColumn p_column) {
  constexpr float widest = 22;  // "AD"
  Label& figure = Text(p_parent, Type::Strong);
  figure.SetAlignment({TextRow::Middle, p_column});
  // A fixed width, so that the dash keeps its place whether the figure has one character or two.
  SetSize(figure, widest, 0);
  return figure;
}

/// Of several words on as many lines: the score beside it keeps its place.
BadgeView& NarrowBadge(Element p_parent) {
  BadgeView& badge = Badge(p_parent);
  Label& text = *badge.Object().GetComponentInTree<Label>(true);
  text.SetWrap(true);
  text.SetAlignment({TextRow::Middle, TextColumn::Centre});
  return badge;
}

// Both ends are 66 wide whatever badges they hold, and both figures 22, so texts of different
// length do not move the dash. A tap anywhere on the row goes to the controller.
const Template<PointController> s_point("Point", [](SceneObject& p_row, PointController& p_view) {
  RowOn(p_row,
        {.ground = Ground::Row, .pad = {10, 0}, .gap = 5, .height = GameCardController::RowHeight, .keepsSides = true});
  p_row.AddComponent<Mask>();
  p_view._Background = p_row.GetComponent<Picture>();
  p_view._CanvasGroup = p_row.AddComponent<CanvasGroup>();
  // Made before the badges and figures, so that it lies behind them. RowHeight - 8 leaves 4 free
  // above and below.
  Picture& field = CreateElement<Picture>("Chance", &p_row);
  field.SetCornerRadius(6);
  PlaceAt(field, Spot::MiddleLeft);
  SetSize(field, 126, GameCardController::RowHeight - 8);
  p_view._Gradient = field;

  SceneObject& first = Row(p_row, {.gap = 4, .width = s_rowSide});
  p_view._ServerBadgeController = NarrowBadge(first);
  p_view._KeyPointIcon = Icon(first, Icons::Star, 12, Paint::Accent).Object();
  p_view._ServerServingIcon = Dot(p_row);
  p_view._ServerScore = Figure(p_row, TextColumn::Right);
  p_view._Dash = Text(p_row, Type::Strong, Paint::Soft);
  p_view._Dash->SetText("–");
  p_view._ReceiverScore = Figure(p_row, TextColumn::Left);
  p_view._ReceiverServingIcon = Dot(p_row);
  SceneObject& last = Row(p_row, {.gap = 4, .width = s_rowSide, .align = Spot::MiddleRight});
  p_view._ReceiverBadgeController = NarrowBadge(last);
  // Keeps its 12 by 12 even while the icon in it is hidden, so that the badge beside it does not
  // move.
  SceneObject& sign = Row(last);
  SetSize(sign, 12, 12);
  p_view._NotPlayingRoot = Icon(sign, Icons::Play, 12, Paint::Soft).Object();

  // Contour and bars hang on one object, so that one switch shows both and sets the bars going
  // through OnEnable.
  Picture& line = Contour(p_row);
  p_view._PlayingRoot = line.Object();
  SceneObject& bars = Row(line, {.gap = 2});
  PlaceAt(bars, Spot::MiddleRight, {10, 0});
  for (int i = 0; i < 3; ++i) {
    Picture& bar = CreateElement<Picture>("Bar", &bars);
    bar.SetColor(Paint::Accent);
    // With the pivot at the foot the bars grow upward, from 12 * 0.3 = 3.6 to 12, and not from
    // their middle.
    bar.GetRectangle().SetPivot({0.5f, 0});
    SetSize(bar, 2, 12);
  }
  bars.AddComponent<PlayingBars>();
  OnTap(p_row, p_view, &PointController::OnClick);
});

const Template<KeyMomentView> s_keyMoment("Key moment", [](SceneObject& p_moment, KeyMomentView& p_view) {
  ColumnOn(p_moment, {.pad = {0, 2}});
  SceneObject& head = Row(p_moment, {.gap = 4});
  Icon(head, Icons::Star, 11, Paint::Accent);
  Label& title = Text(head, Type::Small, "Timeline_KeyMoment_Title");
  Shrink(title, 8.6f);
  Share(title);
  p_view._Score = Text(head, Type::Small);
  p_view._Desc = Text(p_moment, Type::Note, Paint::Soft);
});

/// A tie-break has a column for each side.
void BuildPoints(SceneObject& p_card, GameCardController& p_view, bool p_isTieBreak = false) {
  SceneObject& moments = Row(p_card, {.gap = 12, .align = Spot::UpperLeft, .keepsSides = p_isTieBreak});
  moments.SetActive(false);
  p_view._KeyMomentsCG = moments.AddComponent<CanvasGroup>();
  p_view._KeyMomentsRoot = moments;
  SceneObject& left = Column(moments, {.gap = 2});
  // In an ordinary game both names stand for one column. The loop then sets the same values on it
  // twice, and both entries of _KeyMomentsColumns are the same object, so moments of either side
  // end up in one list.
  SceneObject& right = p_isTieBreak ? Column(moments, {.gap = 2}) : left;
  for (SceneObject* column : {&left, &right}) {
    Share(*column);
    column->GetComponent<LayoutElement>()->SetPreferredWidth(0);  // both alike, whatever is written in them
  }
  p_view._KeyMomentsColumns = {left, right};
  p_view._KeyMomentTemplate = s_keyMoment;

  // A window over the rows: its height can be set through _PointsRoom while the rows hang from its
  // top at their full height, and the mask cuts off what reaches beyond.
  Rectangle& window = CreateRectangle("Points", &p_card);
  window.Object().AddComponent<Mask>();
  p_view._PointsRoom = window.Object().AddComponent<LayoutElement>();
  SceneObject& rows = Column(window, {.gap = GameCardController::RowGap});
  // The row added last stands on top.
  rows.FindComponent<LinearGroup>()->SetReversed(true);
  PlaceAt(rows, Edge::Top);
  p_view._PointsRoot = rows;
  p_view._PointTemplate = s_point;
}

/// An abbreviation that is the same in all languages.
Ref<SceneObject> Chance(Element p_parent, const char* p_text, Paint p_ground) {
  SceneObject& badge = Row(p_parent, {.ground = Ground::Badge, .pad = {6, 2}});
  badge.SetName("Badge");
  badge.GetComponent<Picture>()->SetColor(p_ground);
  Text(badge, Type::Caps, Paint::OnAccent).SetText(p_text);
  return badge;
}

/// What a tap opens and closes: a row, which it gives back, and the game's badges below.
SceneObject& BuildHead(SceneObject& p_card, GameCardController& p_view) {
  ColumnOn(p_card, {.ground = Ground::Card, .pad = 8, .gap = 8});
  SceneObject& head = Column(p_card, {.gap = 6});
  head.SetName("Game head");
  p_view._Head = head;
  // On the head alone and not on the card, since the point rows below have taps of their own.
  OnTap(head, p_view, &GameCardController::OnExpandBtnClicked);
  SceneObject& row = Row(head, {.gap = 4, .height = s_headHeight, .keepsSides = true});
  SceneObject& badges = Row(head, {.gap = 4, .align = Spot::MiddleCentre});
  p_view._BadgesRoot = badges;
  BadgeView& inProgress = Badge(badges);
  inProgress.Show("Timeline_Game_In_Progress", Paint::Live, Paint::Ink);
  p_view._GameInProgress = inProgress.Object();
  p_view._BreakPointBadge = Chance(badges, "BP", Paint::BreakPoint);
  p_view._SetPointBadge = Chance(badges, "SP", Paint::SetPoint);
  p_view._MatchPointBadge = Chance(badges, "MP", Paint::MatchPoint);
  return row;
}

// To be called between the two sides of the row, since the order of making decides the place. The
// sides have fixed widths, and the score takes what they leave.
void BuildScore(SceneObject& p_row, GameCardController& p_view) {
  SceneObject& middle = Column(p_row, {.align = Spot::MiddleCentre});
  Share(middle);
  p_view._ScoreSeparatorText = Text(middle, Type::Score);
  Shrink(*p_view._ScoreSeparatorText, 12);  // some sets have no tie-break
  p_view._Arrow = Icon(middle, Icons::ChevronDown, 12, Paint::Soft);
}

/// One photo, or two that overlap.
SidePhotos Photos(SceneObject& p_room) {
  // Both photos are made, for a single player too. The gap of p_room decides about the overlap:
  // with -8 they take 26 + 26 - 8 = 44, with 0 they just touch.
  SidePhotos photos;
  photos._First = Photo(p_room, s_photo);
  photos._Partner = Photo(p_room, s_photo);
  return photos;
}

/// A name on one line, or on several of smaller letters.
Label& Name(Element p_parent, float p_width, float p_height) {
  Label& name = Text(p_parent, Type::Body);
  name.SetAutoSize(8.6f, 13);  // small rather than broken inside a family's name
  SetSize(name, p_width, p_height);
  name.GetComponent<LayoutElement>()->SetFlexibleWidth(1);  // a photo may give it more room
  return name;
}

const Template<GameCardControllerClassic> s_game("Game", [](SceneObject& p_card, GameCardControllerClassic& p_view) {
  SceneObject& row = BuildHead(p_card, p_view);
  constexpr float gap = 4;
  SceneObject& player = Row(row, {.gap = gap, .width = s_cardSide});
  p_view._PlayerObj = player;
  p_view._PlayerIcon = Photo(player, s_photo);
  SceneObject& texts = Column(player);
  Share(texts);
  p_view._PlayerTexts = texts;
  Text(texts, Type::Caps, "Timeline_Card_Service", Paint::Soft);
  // 96 - 26 - 4 = 66 wide and 52 - 12 = 40 high, which leaves 12 for the caption above.
  p_view._PlayerName = Name(texts, s_cardSide - s_photo - gap, s_headHeight - 12);
  BuildScore(row, p_view);
  SceneObject& stats = Row(row, {.width = s_cardSide});
  p_view._StatsRoot = stats;
  SceneObject& lines = Column(stats, {.align = Spot::MiddleLeft});
  p_view._StatsCanvasGroup = lines.AddComponent<CanvasGroup>();
  // Gives back the label for the value; the caption above it stays as it is. Without the written
  // return type the lambda would return the Label by value.
  const auto figure = [&](TextKey p_name) -> Label& {
    SceneObject& place = Column(lines);
    Shrink(Text(place, Type::Caps, p_name, Paint::Soft), 8.6f);
    return Text(place, Type::Small);
  };
  p_view._FastestServe = figure("Timeline_Stat_FastestServe");
  p_view._GameDuration = figure("Timeline_Stat_GameDuration");
  BuildPoints(p_card, p_view);
});

const Template<GameCardControllerTiebreak> s_tieBreak("Tie-break", [](SceneObject& p_card,
                                                                      GameCardControllerTiebreak& p_view) {
  SceneObject& row = BuildHead(p_card, p_view);
  constexpr float gap = 4;
  const auto side = [&](GameCardControllerTiebreak::Side& p_side, bool p_isLeft) {
    SceneObject& player = Row(row, {.gap = gap, .width = s_cardSide});
    // Called before the name on the left and after it on the right, so that the photos stand at
    // the outer ends. The gap is 52 - 2 * 26 = 0: two photos fill the height of the head.
    const auto photos = [&] { return Photos(Column(player, {.gap = s_headHeight - 2 * s_photo})); };
    if (p_isLeft) p_side._Photos = photos();
    p_side._Name = Name(player, s_cardSide - s_photo - gap, s_headHeight);
    if (!p_isLeft) p_side._Photos = photos();
    p_side._Name->SetAlignment({TextRow::Middle, p_isLeft ? TextColumn::Left : TextColumn::Right});
  };
  side(p_view._SideA, true);
  BuildScore(row, p_view);
  side(p_view._SideB, false);
  // A line of its own below the head, with a figure at both ends and the caption between them,
  // held apart by the two spaces.
  SceneObject& stats = Row(p_card, {.gap = 6, .height = 14, .keepsSides = true});
  p_view._StatsLine = stats;
  stats.AddComponent<AccessibilityElement>();
  p_view._StatsCanvasGroup = stats.AddComponent<CanvasGroup>();
  p_view._SideA._ServePointsWon = Text(stats, Type::Small);
  Space(stats);
  Text(stats, Type::Small, "Timeline_Stat_ServePointWon", Paint::Soft);
  Space(stats);
  p_view._SideB._ServePointsWon = Text(stats, Type::Small);
  BuildPoints(p_card, p_view, true);
});

const Template<EndOfSetCard> s_endOfSet("End of set", [](SceneObject& p_card, EndOfSetCard& p_view) {
  RowOn(p_card, {.ground = Ground::KeyPoint, .pad = 8, .gap = 8, .height = 42});
  p_card.AddComponent<AccessibilityElement>();
  p_view._Photos = Photos(Row(p_card, {.gap = -8}));
  p_view._SetWinnerText = Name(p_card, 0, 30);
  Share(p_view._SetWinnerText);
  p_view._ScoreSeparatorText = Text(p_card, Type::Score);
});

// --- The panel

/// A title and a sentence in the middle, where points would be.
SceneObject& Notice(Element p_parent, TextKey p_title, TextKey p_text, Ref<Label>* p_description = nullptr) {
  SceneObject& notice = Column(p_parent, {.pad = {24, 0}, .gap = 6, .align = Spot::MiddleCentre});
  Cover(notice);
  Text(notice, Type::Strong, p_title);
  Label& text = Text(notice, Type::Note, p_text, Paint::Soft);
  // The 64 are the notice's own padding, 2 * 24, and that of the panel's column, 2 * 8.
  SetSize(text, TimelineWidth - 64, 0);
  // Null where the text stays as it is; a caller that changes it later gets the label.
  if (p_description) *p_description = text;
  return notice;
}

// p_number counts from 1 and becomes the set's id as text. The notice for a set that is switched
// off lies on the root beside the list, not in it, so that one can take the other's place.
TimelineSetView& SetView(Element p_parent, int p_number) {
  Rectangle& root = CreateRectangle("Set view", &p_parent.Object());
  Cover(root);
  auto& view = root.Object().AddComponent<TimelineSetView>();
  view.SetId = std::to_string(p_number);
  SceneObject& active = Column(root);
  Cover(active);
  SceneObject& cards = List(active, {.gap = 8});
  cards.FindComponent<LinearGroup>()->SetReversed(true);
  SceneObject& empty = Row(cards, {.height = 2 * s_headHeight, .align = Spot::MiddleCentre});
  Text(empty, Type::Note, "Timeline_No_Key_Points", Paint::Soft);
  empty.SetActive(false);
  view._NoKeyPoints = empty;
  view._ActivatedRoot = active;
  view._Content = cards;
  view._ScrollRect = cards.Parent()->GetComponent<ScrollView>();
  view._GameCardTemplate = s_game;
  view._TiebreakGameCardTemplate = s_tieBreak;
  view._EndOfSetTemplate = s_endOfSet;
  view._DeactivatedRoot = Notice(root, "Timeline_Set_Deactivated_Title", "Timeline_Set_Deactivated_Desc");
  view._DeactivatedRoot->SetActive(false);
  return view;
}

void BuildHeader(SceneObject& p_header, TimelineController& p_timeline, TimelineView& p_view) {
  SceneObject& sets = Row(p_header, {.gap = 2});
  auto& selector = sets.AddComponent<TimelineSetSelectorController>();
  p_timeline._TimelineSetSelectorController = selector;
  // The button at index i shows i + 1, the number that SetView gets for the same set: index 0
  // belongs to the id "1". _Buttons needs room for as many entries as Sets.
  for (int i = 0; i < TimelineSetSelectorController::Sets; ++i) {
    SceneObject& button = Row(sets, {.ground = Ground::Raised, .align = Spot::MiddleCentre});
    const std::string number = std::to_string(i + 1);
    button.SetName("Set" + number);
    button.AddComponent<AccessibilityElement>("ThreeDStats_Filter_Set");
    SetSize(button, 30, 36);
    Label& text = Text(button, Type::Strong);
    text.SetText(number);
    selector._Buttons[static_cast<std::size_t>(i)] = ChoiceOn(button, text, Paint::Raised, Paint::KeyPoint);
  }
  Space(p_header);
  SceneObject& keyPoints = Column(p_header, {.pad = {2, 0}, .gap = 2, .height = 36, .align = Spot::MiddleCentre});
  keyPoints.SetName("Key points");
  keyPoints.AddComponent<AccessibilityElement>("Postmatch_Key_Points_Button");
  p_view._KeyPointsToggleParent = keyPoints;
  SceneObject& inOrder = Row(keyPoints, {.gap = 4});
  Icon(inOrder, Icons::Star, 14, Paint::Soft);
  SceneObject& ground = Row(inOrder, {.ground = Ground::Raised});
  SetSize(ground, 34, 18);
  auto& toggle = keyPoints.AddComponent<ToggleController>();
  toggle._Ground = ground.GetComponent<Picture>();
  toggle._Ground->SetCornerRadius(9);
  Picture& place = CreateElement<Picture>("Knob", &ground);
  Cover(place);
  place.SetCornerRadius(9);
  place.SetBorder(3, Paint::Clear);
  toggle._Circle = place;
  Label& caption = Text(keyPoints, Type::Caps, "Postmatch_Key_Points_Button", Paint::Soft);
  // Hidden at first; the same text already names the toggle for accessibility.
  caption.Object().SetActive(false);
  p_view._KeyPointsToggleText = caption;
  OnTap(keyPoints, toggle, &ToggleController::OnClick);
  p_view._KeyPointsToggle = toggle;
}

/// Stays when the operator switches the rest off: nothing else leads out.
CustomHoverButton& AddClose(SceneObject& p_panel) {
  SceneObject& close = Row(p_panel, {.align = Spot::MiddleCentre});
  close.SetName("Close timeline");
  close.AddComponent<AccessibilityElement>("Close_Btn");
  PlaceAt(close, Spot::UpperRight, {8, 4});
  SetSize(close, s_close, 44);
  Icon(close, Icons::Close, 18);
  return ButtonOn(close);
}

const Template<TimelineController> s_timeline("Timeline root", [](SceneObject& p_root, TimelineController& p_timeline) {
  Cover(p_root);
  p_timeline._TimelineInfosReception = p_root.AddComponent<TimelineInfosReception>();
  auto& view = p_root.AddComponent<TimelineView>();
  p_timeline._View = view;

  // The button first, so that the panel lies over it.
  Rectangle& place = CreateRectangle("Open", &p_root);
  view._OpenCloseBtnsCanvasGroup = place.Object().AddComponent<CanvasGroup>();
  RowOn(place, {});
  PlaceAt(place, Spot::LowerCentre);
  CustomHoverButton& open = TextButton(place, Press::Main, "MainView_Timeline_Button", Icons::List);
  open.Object().SetName("Timeline");
  view._OpenTimelineBtn = open;
  Rectangle& ring = CreateRectangle("Attention", &open.Object());
  Cover(ring);
  view._OpenTimelineBtnAnimator = ring.Object().AddComponent<AttentionRing>();

  Rectangle& frame = CreateRectangle("Panel", &p_root);
  // Fixed to the right edge over the whole height. With a pivot of 1 and a position of 4 it
  // reaches 4 past the room.
  frame.SetAnchors({1, 0}, {1, 1});
  frame.SetAnchoredPosition({s_beyondEdge, 0});
  Arrange(frame, [&frame](bool p_isUpright) {
    // What is added to the room's height. On a wide screen that is 8, so 4 at each end. Upright,
    // if ScoreEndUpright were 100, it would be 8 - 112 = -104, and the panel is that much shorter
    // than the room.
    const float taller =
        2 * s_beyondEdge - (p_isUpright ? ScoreEndUpright + 12 : 0);  // the score stands above it, where there is room
    frame.SetSizeDelta({TimelineWidth, taller});
    // The lower edge lies below the room by pivot times difference: 8 * (4 / 8) and -104 * (4 /
    // -104) both give 4. The difference must not be 0, since it divides.
    frame.SetPivot({1, s_beyondEdge / taller});  // so that its lower edge stays
  });
  Rectangle& background = CreateRectangle("Background", &frame.Object());
  Cover(background);
  Picture& ground = GroundOn(background, Ground::Night);
  ground.SetColor(Color(Paint::Night).WithAlpha(1));  // signs on the court would be read through the sets
  ground.SetTouchTarget(true);                        // nobody turns the court through it
  view._Background = background.Object();
  // A sibling of the background, so that fading the content's canvas group leaves the ground as it
  // is.
  Rectangle& panel = CreateRectangle("Content", &frame.Object());
  Cover(panel);
  view._ParentRoot = panel;
  view._ParentCanvasGroup = panel.Object().AddComponent<CanvasGroup>();

  SceneObject& active = Column(panel, {.pad = {8, 2, 8, 8}, .gap = 2});
  Cover(active);
  view._ActivatedRoot = active;
  // 40 here and 8 from the column leave 48 free on the right, just what the close button takes
  // with 8 from the edge and 40 of width.
  SceneObject& header = Row(active, {.pad = {0, 0, s_close, 0}, .height = 48});
  BuildHeader(header, p_timeline, view);
  Rectangle& content = CreateRectangle("Content", &active);
  Share(content);
  view._SetViewRoot = CreateRectangle("Sets", &content.Object()).Object();
  Cover(view._SetViewRoot);
  // All views are made at once, with the same constant and in the same order as the selector's
  // buttons, so that the two lists match.
  for (int i = 1; i <= TimelineSetSelectorController::Sets; ++i) {
    view._SetViewObjects.emplace_back(SetView(view._SetViewRoot, i));
  }
  // Waiting dots and placeholder are made after the sets and so lie over them. Neither is hidden
  // here; the view gets both.
  SceneObject& loading = Row(content, {.gap = 6, .align = Spot::MiddleCentre});
  Cover(loading);
  WaitingDots(loading, 6, Paint::Accent);
  view._Loading = loading;
  view._Placeholder =
      Notice(content, "Timeline_Placeholder_Title", "Timeline_Placeholder_Desc_Set", &view._PlaceholderTextDesc);
  SceneObject& off = Notice(panel, "Timeline_Deactivated_Title", "Timeline_Deactivated_Desc");
  off.SetActive(false);
  view._DeactivatedRoot = off;
  // On the frame and not on the panel, so that hiding the panel leaves it. Made last, it lies over
  // the rest.
  view._CloseTimelineBtn = AddClose(frame.Object());
});

}  // namespace

// The templates are private to this file, so this is the way to them from outside. The new
// timeline covers p_room.
TimelineController& AddTimeline(SceneObject& p_room) {
  return s_timeline(p_room);
}

}  // namespace orlax
