/*
 * Builds a small preview card and a full page for a player, and supplies the data that tells which
 * statistics and event icons a sport's page has. The templates create the scene objects and store
 * references to them in the views' fields. The page's controller also receives the templates for
 * its events, statistics, players and clubs. AddPlayerCards makes preview and page while their
 * screen is inactive, then activates it. PlayerPageOf touches no scene object: it returns settings
 * put together from the PlayerStat helpers and constants near the end.
 */
#include "screens/sports/PlayerCardsTemplate.h"

#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Mask.h"
#include "multisport/player/PlayerPageView.h"
#include "multisport/player/PlayerPreview.h"
#include "multisport/player/SlidingCard.h"
#include "screens/sports/TeamSignTemplate.h"
#include "ui_kit/controls/Accessibility.h"
#include "ui_kit/controls/ScrollViewHelper.h"
#include "ui_kit/kit/Kit.h"
#include "ui_kit/translations/MivoLocalizedBehaviour.h"

namespace orlax {

using namespace Kit;
using Direction = DragToHideController::DragDirection;

namespace {

/// A player's photo on the colour of his team, which goes over into the night.
void AddTeamGround(SceneObject& p_card, Ref<Picture>& p_ground) {
  // Get-or-add serves both callers: the preview's card already has a Picture from its ground,
  // while the page's head is made without one.
  p_ground = p_card.GetOrAddComponent<Picture>();
  p_ground->SetGradient(Gradient(Color::White(), Color::Hex(0x3a4460)));
}

// Both callers pass the height of the row, 100 in the page's head and 56 in the preview, so the
// photo fills it from top to bottom. Square corners let it sit flush with the row's edges.
Picture& AddPortrait(SceneObject& p_row, float p_size) {
  Picture& photo = Photo(p_row, p_size);
  photo.SetCornerRadius(0);
  return photo;
}

// --- The page

constexpr float s_pageWidth = 348, s_headHeight = 100;
constexpr float s_pageHeight = 400;  // upright; lying screens are lower

const Template<EventItem> s_event("Event", [](SceneObject& p_root, EventItem& p_view) {
  RowOn(p_root, {.ground = Ground::Raised, .align = Spot::MiddleCentre});
  SetSize(p_root, 30, 30);
  // Half of the side of 30, which makes the ground a circle.
  p_root.FindComponent<Picture>()->SetCornerRadius(15);
  p_view._eventItemRootCanvasGroup = p_root.AddComponent<CanvasGroup>();
  p_view._eventIconImage = Icon(p_root, Icons::Star, 16);
  SceneObject& count = Row(p_root, {.ground = Ground::Badge, .pad = {4, 0}, .height = 14});
  auto& ground = *count.FindComponent<Picture>();
  ground.SetColor(Paint::Ink);
  ground.SetCornerRadius(7);
  // Negative offsets push the badge 5 beyond the circle's upper right corner, so that it covers
  // less of the star.
  PlaceAt(count, Spot::UpperRight, {-5, -5});
  // A CanvasGroup apart from the root's lets the count fade or vanish while the icon stays.
  p_view._eventCountRootCanvasGroup = count.AddComponent<CanvasGroup>();
  p_view._eventCountText = Text(count, Type::Caps, Paint::Night);
});

const Template<PlayerStatItem> s_stat("Statistic", [](SceneObject& p_root, PlayerStatItem& p_view) {
  RowOn(p_root, {.height = 29});
  p_root.AddComponent<AccessibilityElement>();
  Label& name = Text(p_root, Type::Plain, Paint::Soft);
  // PlayerStat carries a text key in statName, not finished words, so this label needs a
  // localizing component where the value has a bare one.
  p_view._StatNameText = name.Object().AddComponent<MivoLocalizedRichText>();
  Space(p_root);
  p_view._StatValueText = Text(p_root, Type::Strong);
  auto& line = CreateElement<Picture>("Line", &p_root);
  line.SetColor(Paint::Raised);
  PlaceAt(line, Edge::Bottom);
  SetSize(line, 0, 1);
  p_view._Separator = line.Object();
});

const Template<PlayerItem> s_player("Player", [](SceneObject& p_root, PlayerItem& p_view) {
  RowOn(p_root, {.ground = Ground::Raised, .pad = {14, 0}, .height = 34});
  // Half of the height of 34, so the ends are round whatever the length of the name.
  p_root.FindComponent<Picture>()->SetCornerRadius(17);
  p_view._PlayerNameText = Text(p_root, Type::Plain);
  p_view._PlayerSelectionButton = OnTap(p_root, p_view, &PlayerItem::Click);
  ChoiceOn(p_root, *p_view._PlayerNameText);
});

// The order of creation is the order from left to right: photo, names, side column. Share gives
// the names the width that the other two leave.
void BuildHead(SceneObject& p_page, PlayerPageView& p_view) {
  SceneObject& head = Row(p_page, {.gap = 14, .height = s_headHeight});
  AddTeamGround(head, p_view._TeamColorImage);
  p_view._PlayerImage = AddPortrait(head, s_headHeight);
  SceneObject& names = Column(head, {.gap = 1});
  Share(names);
  names.AddComponent<AccessibilityElement>();
  p_view._PlayerForeNameText = Text(names, Type::Plain);
  p_view._PlayerLastNameText = Text(names, Type::Title);
  // Without wrapping a long surname stays on one line, and Shrink has to make it fit. With
  // wrapping it could break into a second line and push the infos down.
  p_view._PlayerLastNameText->SetWrap(false);
  Shrink(*p_view._PlayerLastNameText, 13);
  p_view._PlayerInfosText = Text(names, Type::Small);
  Shrink(*p_view._PlayerInfosText);
  SceneObject& side = Column(head, {.pad = {8, 8}, .gap = 12, .height = s_headHeight, .align = Spot::UpperCentre});
  OnTap(IconButton(side, Press::Quiet, Icons::Close, "Close_Btn"), p_view, &PlayerPageView::Close);
  auto& club = CreateElement<Picture>("Club", &side);
  // A crest that is not square keeps its proportions inside the 30 by 30 box.
  club.SetKeepsAspect(true);
  SetSize(club, 30, 30);
  p_view._ClubImage = club;
}

const Template<PlayerPageController> s_page("Player page", [](SceneObject& p_root, PlayerPageController& p_page) {
  p_page._EventItemTemplate = s_event;
  p_page._PlayerSecondaryStatItemTemplate = s_stat;
  p_page._PlayerItemTemplate = s_player;
  p_page._ClubItemTemplate = TeamSignTemplate;
  Cover(p_root);
  auto& view = p_root.AddComponent<PlayerPageView>();
  p_page.View = view;

  // Created before the card and therefore behind it: taps beside the card land here and close the
  // page, as the close button does.
  SceneObject& outside = CreateRectangle("Outside", &p_root).Object();
  Cover(outside);
  OnTap(outside, view, &PlayerPageView::Close);
  view._ClickOutsideButton = outside;

  SceneObject& card = Column(p_root, {.ground = Ground::Night, .width = s_pageWidth});
  card.FindComponent<Picture>()->SetColor(Color(Paint::Night).WithAlpha(0.98f));  // upright there are buttons behind it
  card.AddComponent<Mask>();
  SetSize(card, 0, s_pageHeight);
  Arrange(card, [&place = *card.FindComponent<Rectangle>()](bool p_isUpright) {
    // Read before PlaceAt, which sets a pivot of its own.
    const float side = place.Pivot().x;  // by which the card slides
    if (p_isUpright) {
      PlaceAt(place, Spot::LowerRight);  // the match stays in sight
    } else {
      PlaceAt(place, Edge::Right);
    }
    // Puts the saved x back and keeps the y of the new place. Without this, turning the phone
    // would throw a hidden or half-slid card back to the pivot of its placement. The first run
    // comes before the SlidingCard is added and just keeps the initial x.
    place.SetPivot({side, place.Pivot().y});
  });
  BuildHead(card, view);
  SceneObject& body = Column(card, {.pad = {14, 10}, .gap = 8});
  // The body takes the height that head and players' strip leave. Upright that is 400 - 100 - 56 =
  // 244, its own padding included.
  Share(body);
  view._EventItemsRoot = Row(body, {.gap = 12});
  view._PlayerStatTitleText = Text(body, Type::Caps, "Player_Page_Title", Paint::Soft);
  view._PlayerStatItemRoot = List(body);
  SceneObject& players = Strip(Row(card), {.ground = Ground::Card, .pad = {14, 11}, .gap = 6, .height = 56});
  view._ScrollViewPlayersRoot = players;
  // The items go into the object that Strip returns, but the helper belongs one level higher, on
  // its parent.
  view._ScrollViewHelper = players.Parent()->AddComponent<ScrollViewHelper>();
  constexpr float beyondMargin = -0.5f;  // of the screen
  view._Card = card.AddComponent<SlidingCard>(Direction::Right, 1, beyondMargin);
});

// --- The preview

const Template<PlayerPreviewController> s_preview("Preview", [](SceneObject& p_root, PlayerPreviewController& p_view) {
  Cover(p_root);
  auto& view = p_root.AddComponent<PlayerPreviewView>();
  p_view.View = view;
  constexpr float height = 56, shown = 1.454f;
  SceneObject& card = Row(p_root, {.ground = Ground::Night, .gap = 12, .width = 236, .height = height});
  card.AddComponent<Mask>();
  constexpr float top = 48;  // below the way out, clear of the score on every screen
  // The card comes to rest `shown` heights along its way, which is 0.454 of a height below the
  // place given here. That is 0.454 * 56 = 25.4, so a place at 48 - 25.4 = 22.6 brings its upper
  // edge to 48. The SlidingCard below must get the same `shown`, or the card rests elsewhere.
  PlaceAt(card, Spot::UpperRight, {0, top - (shown - 1) * height});
  AddTeamGround(card, view._TeamColorImage);
  view._PlayerImage = AddPortrait(card, height);
  SceneObject& names = Column(card, {.gap = 1});
  Share(names);
  view._PlayerNameText = Text(names, Type::Strong);
  view._PlayerPosText = Text(names, Type::Small);
  for (const Ref<Label>& text : {view._PlayerNameText, view._PlayerPosText}) Shrink(*text);
  CustomHoverButton& close = IconButton(card, Press::Quiet, Icons::Close, "Close_Btn");
  close.Object().SetName("Close");
  OnTap(close, view, &PlayerPreviewView::DoClose, UnselectionMethod::ClosePreview);
  view._CloseButtonUIRoot = close.Object();
  // Empty, and there for the layout alone: the row's gap of 12 and this width of 1 keep the close
  // button off the card's right edge.
  SetSize(CreateRectangle("End", &card), 1, 1);
  // The whole card opens the page. The close button is a child in front of it and takes its own
  // taps.
  OnTap(card, view, &PlayerPreviewView::OpenPage);
  view._Card = card.AddComponent<SlidingCard>(Direction::Up, shown, 0);
  // Only the preview sets this field of its SlidingCard; the page leaves it as it is.
  view._Card->_CanvasGroup = card.AddComponent<CanvasGroup>();
});

}  // namespace

PlayerCards& AddPlayerCards(SceneObject& p_screen, int p_order) {
  p_screen.SetActive(false);  // wakes when it is complete
  auto& cards = p_screen.AddComponent<PlayerCards>();
  // One order lower than the page: with p_order 20 the preview is drawn at 19 and the page at 20,
  // so an open page covers it.
  cards.Preview = s_preview(ScreenOn(SceneObject::Create("Player preview", &p_screen), p_order - 1));
  cards.Page = s_page(ScreenOn(SceneObject::Create("Player page", &p_screen), p_order));
  p_screen.SetActive(true);
  return cards;
}

// --- What it tells

namespace {

/// What every player of the sport has. The service may still lack it.
PlayerStat Figure(TextKey p_name, const char* p_field, const char* p_unit = "") {
  // The dash stands in for a value that did not come. A unit brings its own leading space, as in "
  // km".
  return {.databaseField = p_field, .statName = std::string(p_name.Key()), .defaultValue = "-", .statUnit = p_unit};
}
// Makes three fields from one prefix: "global.shot" becomes "global.shot.success",
// "global.shot.total" and "global.shot.pct". The prefix must not end in a dot.
PlayerStat Ratio(TextKey p_name, const std::string& p_field) {
  return {.databaseField = p_field + ".success",
          .statName = std::string(p_name.Key()),
          .defaultValue = "-",
          .type = StatType::Ratio,
          .databaseField2 = p_field + ".total",
          .defaultValue2 = "-",
          .databaseField3 = p_field + ".pct",
          .defaultValue3 = "-"};
}
/// What only some of them do.
PlayerStat Special(PlayerStat p_stat) {
  // Works on a copy, so a shared constant can be passed in. Only the first default is emptied; a
  // Ratio keeps the dashes of its second and third value.
  p_stat.defaultValue.clear();
  return p_stat;
}

// These are built at start-up, in an order that is not fixed between source files, so PlayerPageOf
// must not be called from a static initialiser elsewhere.
const PlayerStat s_minutes = Figure("Player_Stat_Minutes", "global.minutesPlayed"),
                 s_distance = Figure("Player_Stat_Distance", "global.distance", " km"),
                 s_speed = Figure("Player_Stat_Speed", "global.topSpeed", " km/h"),
                 s_assists = Figure("Player_Stat_Assists", "global.assists"),
                 s_shots = Ratio("Player_Stat_Shots", "global.shot"),
                 s_saves = Ratio("Player_Stat_Saves", "global.save");

// Must stay equal to the second field that Ratio builds for s_saves, "global.save" + ".total".
constexpr const char* s_shotsFaced = "global.save.total";  // by goalkeepers alone

PlayerPageController::InitInfos FootballPlayerPage() {
  static constexpr IconShape ball{
      "M2 12a10 10 0 1 0 20 0a10 10 0 1 0 -20 0ZM12 7L16.5 10.3L14.8 15.5L9.2 15.5L7.5 10.3ZM12 7L12 2M16.5 10.3L21.4 "
      "9M14.8 15.5L17.8 20M9.2 15.5L6.2 20M7.5 10.3L2.6 9"};
  static constexpr IconShape card{"M7 3h10v18h-10Z", true};
  static constexpr IconShape in{"M12 20L12 4M5 11L12 4L19 11"}, out{"M12 4L12 20M5 13L12 20L19 13"};
  // The numbers are the keys of EventIcons, so changing one moves an icon to another event. Inside
  // this function the enum hides the kit's own Type.
  enum Type { Goal = 5, YellowCard = 8, SecondYellowCard = 9, RedCard = 10, ComesIn = 11, GoesOut = 12 };
  const PlayerStat passes = Ratio("Player_Stat_Passes", "global.pass"),
                   duels = Ratio("Player_Stat_Duels", "global.duel");
  PlayerPageController::InitInfos infos;
  // Each group starts with the numbers it applies to. Group 0 has saves and names s_shotsFaced as
  // its third member; the group for 1 to 5 has shots, duels and speed, and leaves that member out.
  infos.Settings.playerPageStats = {{{0}, {s_minutes, s_saves, passes, s_distance}, s_shotsFaced},
                                    {{1, 2, 3, 4, 5}, {s_minutes, passes, s_shots, duels, s_distance, s_speed}}};
  infos.EventIcons = {{Goal, {ball, Paint::Ink}},
                      {YellowCard, {card, Color::Hex(0xffd23c)}},
                      {SecondYellowCard, {card, Color::Hex(0xff9d3d)}},
                      {RedCard, {card, Paint::Live}},
                      {ComesIn, {in, Color::Hex(0x6fd0b4)}},
                      {GoesOut, {out, Color::Hex(0xff8f6b)}}};
  return infos;
}

}  // namespace

PlayerPageController::InitInfos PlayerPageOf(Sport p_sport) {
  PlayerPageController::InitInfos infos;
  constexpr int goal = 5;
  // Without a default label the compiler can warn when a new sport has no case here.
  switch (p_sport) {
    case Sport::Football:
      return FootballPlayerPage();
    case Sport::Hockey: {
      const PlayerStat goals = Figure("Player_Stat_Goals", "global.goals");
      infos.Settings.playerPageStats = {{{0}, {s_minutes, s_saves}, s_shotsFaced},
                                        {{1, 2, 3, 4, 5}, {s_minutes, goals, s_assists, s_shots, s_speed}}};
      infos.EventIcons = {{goal, {Icons::Target, Paint::Ink}}};
      break;
    }
    case Sport::Basketball: {
      const PlayerStat points = Figure("Player_Stat_Points", "global.points"),
                       rebounds = Figure("Player_Stat_Rebounds", "global.rebounds");
      // A single group under 0, with no third member: there is no split by role as in football and
      // hockey.
      infos.Settings.playerPageStats = {{{0},
                                         {s_minutes, points, Ratio("Player_Stat_FieldGoals", "global.fieldGoal"),
                                          Ratio("Player_Stat_ThreePoints", "global.threePoint"), rebounds, s_assists}}};
      break;
    }
    case Sport::USFootball:
      // What depends on a player's role goes through Special, since a kicker, say, may have no
      // receptions. Minutes, distance and speed concern everybody and keep their dash.
      infos.Settings.playerPageStats = {{{0},
                                         {s_minutes, Special(Ratio("Player_Stat_Passes", "global.passing")),
                                          Special(Figure("Player_Stat_PassingYards", "global.passing.yards")),
                                          Special(Figure("Player_Stat_RushingYards", "global.rushing.yards")),
                                          Special(Figure("Player_Stat_Receptions", "global.receiving.receptions")),
                                          Special(Figure("Player_Stat_ReceivingYards", "global.receiving.yards")),
                                          Special(Ratio("Player_Stat_Kicks", "global.kicking")), s_distance, s_speed}}};
      break;
    case Sport::Tennis:
      // The infos go back just as they were constructed, with no statistics or icons added.
      break;
  }
  return infos;
}

}  // namespace orlax
