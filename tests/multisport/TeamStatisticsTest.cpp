/*
 * Runs the views of a team's statistics, alone or behind their menu, on documents written by the
 * tests, and compares what can be read off them. The fixture fills the database first; a test then
 * opens a view, picks a team, shows it and lets time pass with Advance before it looks. Most
 * comparisons go through Seen, which turns a tree of scene objects into one string, so that a view
 * with a long history can be held against a newly opened one. The database and the clock `now`
 * belong to the fixture, and changing either while a view is open is how late, failed or new data
 * is played.
 */
#include <gmock/gmock.h>

#include <map>

#include "engine/cameras/CameraBrain.h"
#include "engine/cameras/VirtualCamera.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/Screen.h"
#include "match_data/receivers/LineupsController.h"
#include "multisport/TeamStatisticsWorld.h"
#include "multisport/host/FilterRow.h"
#include "multisport/host/SportChoices.h"
#include "multisport/host/SportStatistics.h"
#include "multisport/pitches/FootballPitch.h"
#include "multisport/statistics/FootballShots.h"
#include "multisport/statistics/ShotPinControllerFootball.h"
#include "sample_match/Random.h"
#include "screens/sports/SportMenu.h"
#include "screens/sports/SportVisualizations.h"
#include "screens/sports/TeamStatisticsTemplates.h"
#include "ui_kit/controls/Accessibility.h"
#include "ui_kit/controls/CustomHoverButton.h"
#include "venues/pitches/SportPitches.h"

namespace orlax {
namespace {

using testing::FloatNear;
using testing::IsSupersetOf;
using testing::Pointwise;

// Fixture whose constructor writes the figures of both sports, whereas shots are left to PutShots.
// A test that doesn't call it has no events unless it sets that collection itself.
class TeamStatisticsTest : public TeamStatisticsWorld {
 public:
  // The outer keys are the times from which an entry counts. With the fixture's clock at 5000 the
  // entry '4000' applies, and a test that sets it to 1000 gets the one under '0'.
  TeamStatisticsTest() {
    // The teams have different numbers of lanes, two and three, so a view that switches teams must
    // add or drop some. The away lanes also hold an empty and a zero percentage.
    const char* home = "[{'ymin':0,'ymax':34,'pct':'42','count':'21'},{'ymin':34,'ymax':68,'pct':'58.5','count':'3'}]";
    const char* away =
        "[{'ymin':0,'ymax':22,'pct':'20','count':'4'},{'ymin':22,'ymax':45,'pct':'','count':'4'},"
        "{'ymin':45,'ymax':68,'pct':'0','count':'0'}]";
    // Leaves the object open on purpose: the caller adds further keys, such as the stats or a
    // period, and then the closing brace.
    const auto sides = [](std::string p_home, std::string p_away) { return "{'home':" + p_home + ",'away':" + p_away; };
    const std::string stats =
        ",'stats':{'timeSpent':{'home':{'duration':'150','pct':'54.3'},'away':{'duration':'210','pct':'45.7'}},"
        "'totalEntries':{'home':'24','away':'8'}}";
    // The second entry swaps the teams' lanes, so a view that picks the wrong time shows the other
    // team's numbers.
    Put("arVisus/attackingZone", "{'0':{'label':'first','global':" + sides(home, away) + "}},'4000':{'label':'then'," +
                                     "'global':" + sides(away, home) + "}}}");
    // The first element has no period and stands for the whole match; the others carry the
    // period's id by which a filter finds them. Each period has lanes for one team and an empty
    // list for the other, which covers a period without figures.
    Put("arVisus/attackingZonePeriod", "{'0':[" + sides(home, away) + stats + "}," + sides(away, "[]") +
                                           ",'period':{'id':1,'name':'First'}}," + sides("[]", home) +
                                           ",'period':{'id':2,'name':'Second'}}]}");
    const auto breaks = [](const char* p_over, const char* p_through) {
      return std::string("{'over':{'success':{'count':'") + p_over + "'}},'through':{'success':{'count':'" + p_through +
             "'}}}";
    };
    // The count 'x' is no number and stands in the first period's away figures, so choosing that
    // period makes the view read a malformed value.
    Put("arVisus/defensiveLineBreakPeriod", "{'0':[" + sides(breaks("5", "7"), breaks("0", "0")) + "}," +
                                                sides(breaks("0", "1"), breaks("3", "x")) +
                                                ",'period':{'id':1,'name':'First'}}]}");
    // The percentage is five times the count, so 14 gives '70'. It needn't agree with 14 of 19, as
    // the views are expected to show what they are told.
    const auto passes = [](int p_count) {
      const std::string depth = "{'total':'19','success':{'count':'" + std::to_string(p_count) + "','pct':'" +
                                std::to_string(p_count * 5) + "'}}";
      return "{'passShort':" + depth + ",'passDeep':" + depth + "}";
    };
    Put("arVisus/passingDepth", "{'0':{'global':" + sides(passes(14), passes(3)) +
                                    "}},'4000':{'global':" + sides(passes(15), passes(4)) + "}}}");
    // The away leader's id contains a slash and has no document of runs, so that team ends at "No
    // data yet", while h7 finds the two runs written below.
    Put("arVisus/leaders", "{'0':{'global':{'home':{'rushing':'h7'},'away':{'rushing':'a/9'}}}}");
    Put("arVisus/leaders/rushing/h7",
        "{'actions':[{'outcome':{'id':2},'tracking':[{'x':1,'y':2},{'x':9,'y':4}]},"
        "{'outcome':{'id':1},'tracking':[{'x':-8,'y':2},{'x':3,'y':-6},{'x':5,'y':1}]}]}");
  }

  /// With one more that the picture comes to after a second, when asked for.
  void PutShots(bool p_withLateOne = false) {
    // Of the documents for team 1, five are expected to get a pin: goal, saved, blocked, wide and
    // unknown. The disallowed goal, the shootout kick, the one without coordinates and the damaged
    // one must be passed over without harming the rest.
    DataCollection shots;
    // What is given as p_rest lands inside 'shot', right behind the outcome, so it has to start
    // with a comma or be empty. The default place lies at 0.9 of the length, which is (0.9 - 0.5)
    // * 105 = 42 on the pitch.
    const auto add = [&](const char* p_id, const char* p_team, int p_type, int p_outcome, const std::string& p_rest,
                         const std::string& p_place = "{'x':0.9,'y':0.4}") {
      shots.Documents.emplace_back(
          p_id, Json(std::string("{'id':'") + p_id + "','teamId':'" + p_team +
                     "','type':{'id':" + std::to_string(p_type) + "},'minute':12," + "'coordinates':" + p_place +
                     ",'shot':{'outcome':{'id':" + std::to_string(p_outcome) + "}" + p_rest + "}}"));
    };
    const std::string place = ",'goalmouthPosition':{'x':0.2,'y':0.5}";
    add("goal", "1", 5, 0, place);
    add("saved", "1", 4, 3, place);
    add("blocked", "1", 4, 5, "");
    add("wide", "1", 4, 99, place, "{'x':0.4,'y':0.6}");
    add("unknown", "1", 4, 7, "");
    add("other", "2", 4, 1, place);
    add("takenBack", "1", 5, 0, place + ",'disallowedAfterReview':true");
    add("kick", "1", 5, 0, place);  // of a shootout
    // The period belongs beside 'shot', where p_rest can't reach, so the content is taken out,
    // extended and put back as a new document under the same id.
    Value kick = shots.Documents.back().Content();
    kick.Set("period", Json("{'id':5}"));
    shots.Documents.back() = DataDocument("kick", std::move(kick));
    shots.Documents.emplace_back("nowhere", Json("{'teamId':'1','type':{'id':4},'minute':5}"));
    // Has a list where the team's id belongs and a text where the type's object belongs; reading
    // it must not stop the documents around it.
    shots.Documents.emplace_back("damaged", Json("{'teamId':['1'],'type':'x'}"));
    if (p_withLateOne) {
      add("late", "1", 4, 1, place);
      Value shot = shots.Documents.back().Content();
      // Lies one second ahead of the fixture's clock at the time of the call, so the shot is due
      // once a test has moved `now` on by 1000.
      shot.Set("timestamp", Timestamp::FromMilliseconds(now + 1000));
      shots.Documents.back() = DataDocument("late", std::move(shot));
    }
    // Sets the whole collection, so a later call without the late shot takes that one away again.
    database->SetCollection(At("/events"), shots);
  }
  // Carries nothing but the id, which is enough for a view to find the shot among those it has
  // read.
  static match::FootBallMatchEvent Shot(const char* p_id) {
    match::FootBallMatchEvent shot;
    shot.id = p_id;
    return shot;
  }

  /// All that a person could read off the picture.
  static std::string Seen(const SceneObject& p_root) {
    // Joins labels, meshes, lines and pictures in this fixed order, so two trees in the same state
    // give equal strings. Labels that are empty or faded out completely are skipped, since
    // leftovers of an earlier choice may remain in the tree unseen.
    std::string seen;
    for (const auto& label : p_root.GetComponentsInTree<Label>()) {
      if (CanvasGroup::Over(label->Object()).alpha > 0 && !label->Text().empty()) seen += label->Text() + " | ";
    }
    for (const auto& mesh : p_root.GetComponentsInTree<MeshRenderer>()) {
      seen += mesh->Name();
      // Hundredths are kept for the two animated values, while places are rounded to whole units,
      // so tiny differences in timing or arithmetic rarely make two settled views differ.
      for (const char* name : {"_ScaleX", "_RevealX"}) {
        const auto* value = mesh->Values().Find(name);
        if (value) seen += " " + std::to_string(std::lround(value->value.x * 100));
      }
      const Vector3 place = mesh->Object().Position();
      seen += " at " + std::to_string(std::lround(place.x)) + "," + std::to_string(std::lround(place.z)) + " | ";
    }
    for (const auto& line : p_root.GetComponentsInTree<LineRenderer>()) {
      // A line without points shows nothing, and back() on an empty list would be undefined.
      if (line->PointCount() == 0) continue;
      const Vector3 end = line->Object().ToWorld(line->Points().back());
      seen += "line to " + std::to_string(std::lround(end.x)) + "," + std::to_string(std::lround(end.z)) + " | ";
    }
    for (const auto& picture : p_root.GetComponentsInTree<Picture>()) {
      const Color color = picture->GetColor();
      // Folds colour and visibility into one number: opaque white gives (1 + 1 + 1 + 1) * 20 = 80.
      // Different colours with the same sum look alike here, which is enough to notice a wrong
      // highlight or a half-finished fade.
      const float alpha = color.a * CanvasGroup::Over(picture->Object()).alpha;
      if (alpha > 0) seen += std::to_string(std::lround((color.r + color.g + color.b + alpha) * 20)) + " ";
    }
    return seen;
  }

  /// The root of what is shown on it.
  static Ref<SceneObject> MakePitch() {
    // Has to run before OpenMenu in the tests that look at the pitch, because the menu's views
    // appear under the root returned here. Both are built under the name "3D".
    const auto pitch = std::make_shared<PitchOptions>();
    pitch->Sport = Sport::Football;
    pitch->PitchSize = FieldSizeOf(Sport::Football);
    pitch->Templates = SportPitchTemplates();
    const auto made = Builder<IPitchController>::Build<FootballPitchController>("3D", pitch);
    made->SetActive(true);
    return made->VisualizationsRoot();
  }
  // The controller of the views is built before Init, which is given the same name "3D". A test
  // that opens several menus has to destroy that controller and the statistics object in between.
  static SportStatistics& OpenMenu(Sport p_sport = Sport::Football) {
    Builder<VisualizationsController>::Build("3D", std::make_shared<VisualizationsOptions>());
    SceneObject& screen = SceneObject::Create("Screen");
    auto& live = SceneObject::Create("Live", &screen).AddComponent<CanvasGroup>();
    SportStatistics& statistics = *AddSportStatistics(screen, live, p_sport);
    statistics.Init("3D");
    statistics.Open();
    return statistics;
  }

  // Holding is switched off and the list is moved out before the first answer runs, so an answer
  // that asks the database again can't change the list being walked through.
  void Answer() {
    database->holdsAnswers = false;
    for (const auto& answer : std::exchange(database->held, {})) answer();
  }
};

TEST_F(TeamStatisticsTest, WhoeverTapsQuicklySeesWhatHeChoseLast) {
  // Mixes filters of every kind a host may send, whatever the view: none, known periods, a period
  // 7 that no document has, plain numbers and shots. A view has to cope with those that aren't
  // meant for it.
  const std::vector<std::any> filters{{},
                                      match::IdName{1, ""},
                                      match::IdName{2, ""},
                                      match::IdName{7, ""},
                                      std::int64_t{-1},
                                      std::int64_t{2000},
                                      Shot("goal"),
                                      Shot("blocked")};
  constexpr float settled = 3;
  PutShots();
  // The fixed seed repeats the same taps on every run, so a failure that names a view and a number
  // of taps can be reproduced.
  sample::Random random(11);
  for (const Sport sport : {Sport::Football, Sport::USFootball}) {
    for (const auto& [id, visuTemplate] : VisualizationsOf(sport).TeamVisuTemplates) {
      auto& visu = Open(visuTemplate);
      bool isHome = true;
      std::any filter;
      visu.ChangeTeamSelected(Team(isHome));
      for (int tap = 1; tap <= 150; ++tap) {
        const int kind = random.Below(4);
        const bool hadHome = isHome;
        if (kind == 0) visu.ChangeTeamSelected(Team(isHome = random.Happens(0.5f)));
        if (kind == 1) visu.OnDataReceived(filter = filters[random.Below(static_cast<int>(filters.size()))]);
        if (kind == 2) visu.Show();
        if (kind == 3) visu.Hide();
        // Hiding the view or changing the team gives up a chosen shot, whereas a period or a
        // number stays chosen. The expected filter follows that rule: after "goal" and then Hide,
        // the fresh view is told of no filter.
        const bool endsShot = kind == 3 || isHome != hadHome;
        if (endsShot && filter.type() == typeid(match::FootBallMatchEvent)) filter.reset();
        // Once held, answers pile up until a later tap draws the other case, so several requests
        // may be open at the same time and end together.
        if (random.Happens(0.3f)) {
          database->holdsAnswers = true;  // some answers come late, and then all at once
        } else {
          Answer();
        }
        Advance(0.05 + random.Below(7) * 0.1);
        if (tap % 10 != 0) continue;
        // Shown first and answered afterwards, so that requests made by this Show are served as
        // well before the view settles.
        visu.Show();
        Answer();
        Advance(settled);
        // The fresh view gets just the final team and filter. If the tapped view shows anything
        // else, some earlier choice or late answer has left a trace.
        auto& afresh = Open(visuTemplate);
        afresh.ChangeTeamSelected(Team(isHome));
        afresh.Show();
        afresh.OnDataReceived(filter);
        Advance(settled);
        ASSERT_EQ(Seen(visu.Object()), Seen(afresh.Object())) << id << " after " << tap << " taps";
        // The fresh view is taken down before the tapping goes on, as the tapped one has to carry
        // on alone; the same pair of calls ends that one after its 150 taps.
        afresh.Release();
        afresh.Object().DestroyNow();
      }
      visu.Release();
      visu.Object().DestroyNow();
    }
  }
}

TEST_F(TeamStatisticsTest, AFailedReadLeavesWhatIsKnownAndAMissingDocumentIsTold) {
  constexpr float settled = 3;
  // A copy of what the constructor wrote, since the loop empties the database for each view and
  // needs it back.
  const auto documents = database->documents;
  for (const Sport sport : {Sport::Football, Sport::USFootball}) {
    for (const auto& [id, visuTemplate] : VisualizationsOf(sport).TeamVisuTemplates) {
      auto& visu = Open(visuTemplate);
      visu.ChangeTeamSelected(Team(true));
      // Hiding first makes Show start over and read again; on a view that is already shown the
      // changed database might go unnoticed.
      const auto show = [&] {
        visu.Hide();
        visu.Show();
        Advance(settled);
        return Seen(visu.Object());
      };
      database->documents.clear();
      show();
      EXPECT_TRUE(visu._Placeholder->IsActive()) << id;
      database->documents = documents;
      const std::string known = show();
      // From here on reads fail, which differs from a document that is missing: the view must keep
      // the figures it had, not fall back to the placeholder.
      database->error = "no connection";
      EXPECT_EQ(show(), known) << id;
      // The database is shared by the whole loop, so the error has to go before the next view is
      // opened.
      database->error.clear();
      visu.Release();
      visu.Object().DestroyNow();
    }
  }
}

TEST_F(TeamStatisticsTest, WhoeverWaitsForTheFirstFiguresSeesThem) {
  constexpr float settled = 3;
  const auto documents = database->documents;
  for (const Sport sport : {Sport::Football, Sport::USFootball}) {
    for (const auto& [id, visuTemplate] : VisualizationsOf(sport).TeamVisuTemplates) {
      if (id == "shots" || id == "teamFormation") continue;  // their collections are empty here
      database->documents.clear();
      auto& visu = Open(visuTemplate);
      visu.ChangeTeamSelected(Team(true));
      visu.Show();
      Advance(settled);
      EXPECT_TRUE(visu._Placeholder->IsActive()) << id;
      database->documents = documents;
      // The view is neither hidden nor shown again, so it can learn of the restored documents only
      // by listening while the placeholder stands. Each path is told, as the views read different
      // ones.
      for (const auto& [path, document] : documents) database->Tell(path);
      Advance(settled);
      EXPECT_FALSE(visu._Placeholder->IsActive()) << id;
      visu.Release();
      visu.Object().DestroyNow();
    }
  }
}

TEST_F(TeamStatisticsTest, EachTeamHasItsOwnFigures) {
  // The texts follow from the constructor's documents at time 5000. Shares are rounded, 54.3 to
  // 54% and 45.7 to 46%, and the passes come from the entry '4000', hence 15 of 19 and not 14.
  const struct {
    Sport sport;
    const char *id, *home, *away;
  } cases[] = {{Sport::Football, "attackingZonePeriod", "21 | 3 | ", "4 | 4 | 0 | "},
               {Sport::Football, "thirdEntries", "Harbour City | Final third entries | 54%",
                "Corvale | Final third entries | 46%"},
               {Sport::Football, "lineBreaks", "5 | Over | 7 | Through", "0 | Over | 0 | Through"},
               {Sport::USFootball, "passDepth", "15/19 | Short", "4/19 | Short"},
               {Sport::USFootball, "rushingLeaders", "line to 9,4 | line to 5,1", "No data yet"}};
  for (const auto& [sport, id, home, away] : cases) {
    const auto& all = VisualizationsOf(sport).TeamVisuTemplates;
    // The result of find is used unchecked, so every id in the table must be among the templates
    // of its sport.
    auto& visu = Open(std::ranges::find(all, id, &VisualizationsTemplatesAsset::VisuTemplates::VisuId)->VisuTemplate);
    visu.Show();
    // Both teams are shown by the same view one after the other, so figures of the home team that
    // stay behind can't pass for the away team's.
    for (const bool isHome : {true, false}) {
      visu.ChangeTeamSelected(Team(isHome));
      Advance(3);
      EXPECT_NE(Seen(visu.Object()).find(isHome ? home : away), std::string::npos) << id << ": " << Seen(visu.Object());
    }
    visu.Release();
    visu.Object().DestroyNow();
  }
}

TEST_F(TeamStatisticsTest, NumbersStandOnThePitchAsTheyAreTold) {
  // Replaces the passes as a whole, with a percentage that has decimals and no entry at '4000'.
  Put("arVisus/passingDepth",
      "{'0':{'global':{'home':{'passShort':{'total':'19','success':{'count':'14','pct':'73.68'}}}}}}");
  // Each number must appear with its decimals, neither rounded nor padded. The '<' belongs to the
  // text of the label, where markup follows the number directly.
  const std::pair<Template<VisualizationController>, const char*> cases[] = {{AttackingZonesTemplate(), "| 58.5 |"},
                                                                             {PassDepthTemplate(), "73.68<"}};
  // Before 4000, so the home team still has the lanes of the first entry, among them 58.5; later
  // it would have the away team's.
  now = 1000;
  for (const auto& [visuTemplate, expected] : cases) {
    auto& visu = Open(visuTemplate);
    visu.ChangeTeamSelected(Team(true));
    visu.Show();
    Advance(3);
    const std::string seen = Seen(visu.Object());
    EXPECT_NE(seen.find(expected), std::string::npos) << seen;
  }
}

TEST_F(TeamStatisticsTest, NumbersWithDecimalsKeepApartOnAPhoneThatIsHeldUpright) {
  std::string lanes;
  for (int i = 0; i < 5; ++i)
    lanes += (i > 0 ? "," : "") + std::string("{'ymin':") + std::to_string(i) + ",'pct':'28.04'}";
  Put("arVisus/attackingZone", "{'0':{'global':{'home':[" + lanes + "]}}}");
  auto& visu = Open(AttackingZonesTemplate());
  SceneObject& camera = SceneObject::Create("Camera");
  Camera::SetMain(camera.AddComponent<Camera>());
  camera.SetPosition({-75, 190, 0});  // behind a goal
  visu.ChangeTeamSelected(Team(true));
  visu.Show();
  Advance(1);
  int count = 0;
  for (const auto& number : visu.Object().GetComponentsInTree<Label>()) {
    if (number->Text() != "28.04") continue;
    ++count;
    // The text's width is measured in the label's own units, so its scale brings it to the pitch.
    // A fifth of the width is 68 / 5 = 13.6, and a number may take nine tenths of that, 12.24,
    // which leaves a gap to its neighbour.
    EXPECT_LT(number->TextBounds().width * number->Object().LocalScale().x, 68 / 5.0f * 0.9f);
  }
  // Without this count the loop would pass even if no label showed the number.
  EXPECT_EQ(count, 5);
}

TEST_F(TeamStatisticsTest, ArrowsOfEntriesGrowWhenTheyAppearAndDoSoForEachPeriod) {
  // Equal counts give the three arrows the same aim, so a difference in length halfway can only
  // come from the order in which they start. The closing brace is missing because the second use
  // adds a period.
  const char* lanes = "{'home':[{'ymin':0,'count':'6'},{'ymin':20,'count':'6'},{'ymin':40,'count':'6'}]";
  Put("arVisus/attackingZonePeriod", std::string("{'0':[") + lanes + "}," + lanes + ",'period':{'id':1}}]}");
  auto& visu = Open(ThirdEntriesTemplate());
  visu.ChangeTeamSelected(Team(true));
  visu.Show();
  // Round 0 looks at the first appearance without a filter, round 1 at the change to a period,
  // which has to start the growth anew.
  for (const int period : {0, 1}) {
    if (period > 0) visu.OnDataReceived(match::IdName{period, ""});
    Advance(0.5);
    std::vector<float> lengths;
    for (const auto& mesh : visu.Object().GetComponentsInTree<MeshRenderer>()) {
      const auto* length = mesh->Values().Find("_ScaleX");
      if (!length) continue;
      lengths.push_back(length->value.x);
      // An arrow still at its starting length of 9 must be hidden, and one that has begun to grow
      // must be visible; otherwise stubs would show before their turn.
      EXPECT_EQ(mesh->Values().Find("_RevealX")->value.x > 0, length->value.x > 9) << "in period " << period;
    }
    EXPECT_THAT(lengths, testing::ElementsAre(9, testing::Gt(9), 9)) << "the middle one comes first";
    // Lets the growth end, so the next round can find arrows at 9 only if they were set back.
    Advance(3);
  }
}

TEST_F(TeamStatisticsTest, ShotsAreCountedAndFlyToTheGoalWhenTapped) {
  PutShots();
  auto& visu = Open(FootballShotsTemplate());
  visu.ChangeTeamSelected(Team(true));
  visu.Show();
  Advance(1);
  const auto pins = visu.Object().GetComponentsInTree<ShotPinControllerFootball>();
  // Ends the test on a mismatch, because front() is used below and needs at least one pin.
  ASSERT_EQ(pins.size(), 5u);
  for (const auto& pin : pins) {
    // Along the length a place becomes (x - 0.5) * 105: 0.4 gives -10.5 for the wide shot, and 0.9
    // gives 42 for the others.
    const float place = pin->MatchEvent().id == "wide" ? -10.5f : 42;
    EXPECT_NEAR(pin->Object().LocalPosition().x, place, 0.01f) << pin->MatchEvent().id;
  }
  EXPECT_THAT(AccessibilityManager::ReadScreen(),
              IsSupersetOf({"12', GOAL, button", "12', On target, button", "12', Blocked, button"}));
  pins.front()->OnClickAction();
  // At 0.8 seconds the camera is still on its way, so the icon has its full size and the details
  // are hidden; after 3 seconds in total they must be fully visible.
  Advance(0.8);
  EXPECT_EQ(pins.front()->_IconGroup->Object().LocalScale(), Vector3::One()) << "the picture flies there first";
  EXPECT_EQ(pins.front()->_EventInfosCanvasGroup->Alpha(), 0);
  Advance(2.2);
  EXPECT_EQ(pins.front()->_EventInfosCanvasGroup->Alpha(), 1);
  const std::string seen = Seen(visu.Object());
  // The parts needn't add up to the total: 1 missed and 3 on target make 4 of the 5 shots.
  EXPECT_NE(seen.find("1 | Missed | 3 | On target | 5 | Total"), std::string::npos) << seen;
  // The reference is kept for the rest of the test, so later shots must be drawn with this same
  // line and not with a new one.
  const auto& flight = *visu.Object().GetComponentInTree<LineRenderer>();
  ASSERT_GT(flight.PointCount(), 1);
  EXPECT_NEAR(flight.Points().back().x, 52.5f, 0.01f) << "home attacks to the right";
  // The goalmouth place 0.2 lies 0.3 from the middle, and with a goal 7.32 wide that is 2.196 to
  // the side.
  EXPECT_NEAR(flight.Points().back().z, 0.3f * 7.32f, 0.01f) << "left, as the player sees it";
  // The priority 20 tells the camera of a chosen shot from the others; at the end, after the
  // change of team, it must no longer be the chosen one.
  EXPECT_EQ(VirtualCamera::Chosen()->priority, 20);

  visu.OnDataReceived(Shot("wide"));
  Advance(3);
  EXPECT_NEAR(flight.Points().back().x, 52.5f, 0.01f) << "also from his own half nobody aims at his own goal";

  // The blocked one came to no goal.
  visu.OnDataReceived(Shot("blocked"));
  Advance(3);
  EXPECT_EQ(flight.PointCount(), 0);
  visu.ChangeTeamSelected(Team(false));
  Advance(3);
  EXPECT_EQ(Seen(visu.Object()).find("Total"), std::string::npos);
  EXPECT_NE(VirtualCamera::Chosen()->priority, 20);
}

TEST_F(TeamStatisticsTest, AShotNamesItsPlayerThoughTheLineupsComeLater) {
  LineupsCoreController::Init({}, &LineupsCoreController::ReadPlayerAs<match::FootballLineup>);
  // Sets a collection of one document and lets a second pass, so that open views have taken it in
  // before the next check.
  const auto put = [this](const char* p_collection, const char* p_document) {
    DataCollection documents;
    documents.Documents.emplace_back("1", Json(p_document));
    database->SetCollection(At(p_collection), documents);
    Advance(1);
  };
  put("/events", "{'teamId':'1','playerId':'9','type':{'id':5},'minute':12,'coordinates':{'x':0.9,'y':0.4}}");
  auto& visu = Open(FootballShotsTemplate());
  visu.ChangeTeamSelected(Team(true));
  visu.Show();
  Advance(1);
  EXPECT_THAT(AccessibilityManager::ReadScreen(), testing::Contains("12', GOAL, button"));
  // The shot was read with nothing but the player's id 9. The name arrives in another collection,
  // so the pin has to be described anew although its own event hasn't changed.
  put("/players", "{'id':'9','teamId':'1','shirtName':'Kessler'}");
  EXPECT_THAT(AccessibilityManager::ReadScreen(), testing::Contains("Kessler, 12', GOAL, button"));
}

TEST_F(TeamStatisticsTest, NoShotLiesOutsideThePicture) {
  SceneObject& eye = SceneObject::Create("Camera");
  auto& camera = eye.AddComponent<Camera>();
  eye.AddComponent<CameraBrain>().leastAspect = 16.0f / 9;  // as over a match
  auto& visu = Open(FootballShotsTemplate());
  visu.ChangeTeamSelected(Team(true));
  visu.Show();
  // Once wide and once upright, with the same view kept open, so the camera has to adapt to the
  // new shape as well as to the new shots.
  for (const Vector2 size : {Vector2{844, 390}, {390, 844}}) {
    Screen::Current().SetSize(static_cast<int>(size.x), static_cast<int>(size.y));
    for (const char* x : {"0.95", "0.68", "0.62", "0.52", "0.2"}) {
      DataCollection shots;
      // The second shot at 0.9 keeps the first where it is: a lone shot at 0.2 would lie mostly in
      // its own half and be turned to 0.8, whereas one of two is no majority.
      for (const std::string place : {x, "0.9"}) {
        shots.Documents.emplace_back(place,
                                     Json("{'teamId':'1','minute':12,'coordinates':{'x':" + place + ",'y':0.4}}"));
      }
      database->SetCollection(At("/events"), shots);
      Advance(3);
      const auto pin = visu.Object().GetComponentInTree<ShotPinControllerFootball>();
      // Divided by the height, so a pin in the picture gives a value between 0 and 1 for either
      // shape of screen.
      const float place = camera.WorldToScreen(pin->Object().Position()).y / size.y;
      EXPECT_GT(place, 0) << x << " at a width of " << size.x;
      EXPECT_LT(place, 1) << x << " at a width of " << size.x;
    }
  }
}

TEST_F(TeamStatisticsTest, AChosenShotStaysInThePictureWhenThePhoneIsTurned) {
  SceneObject& eye = SceneObject::Create("Camera");
  auto& camera = eye.AddComponent<Camera>();
  eye.AddComponent<CameraBrain>();
  PutShots();
  auto& visu = Open(FootballShotsTemplate());
  visu.ChangeTeamSelected(Team(true));
  visu.Show();
  Advance(1);
  visu.OnDataReceived(Shot("goal"));
  // Taken once and used for both shapes, so turning the phone must leave the pins in place. The
  // first pin belongs to the goal, as that is the first document.
  const auto pin = visu.Object().GetComponentInTree<ShotPinControllerFootball>();
  for (const auto& [width, height] : {std::pair{844, 390}, std::pair{390, 844}}) {
    Screen::Current().SetSize(width, height);
    Advance(3);
    const Vector3 place = camera.WorldToScreen(pin->Object().Position());
    // A positive depth means in front of the camera; a point behind it could also be projected to
    // the middle of the screen.
    EXPECT_GT(place.z, 0) << "at a width of " << width;
    // The shot may be off the middle by a tenth of the width: 422 give or take 84.4 when wide, 195
    // give or take 39 when upright.
    EXPECT_NEAR(place.x, width / 2.0f, width / 10.0f);
    EXPECT_GT(place.y, 0) << "at a width of " << width;
  }
}

/// Some services tell where on the pitch they were taken.
TEST_F(TeamStatisticsTest, ShotsFlyToTheGoalThatTheTeamAttackedInTheirPeriod) {
  // In a period the shots decide together: the goalkeeper's at 0.1 flies to 52.5 like the other
  // three of period 1, while both of period 2 go to -52.5. The two with period 0 go to different
  // goals, each to the nearer one.
  const struct {
    const char* id;
    int period;
    float x, goal;
  } cases[] = {{"header", 1, 0.95f, 52.5f},          {"volley", 1, 0.9f, 52.5f},
               {"free kick", 1, 0.8f, 52.5f},        {"goalkeeper's", 1, 0.1f, 52.5f},
               {"after the break", 2, 0.1f, -52.5f}, {"from the midfield", 2, 0.4f, -52.5f},
               {"of no period", 0, 0.9f, 52.5f},     {"nor this one", 0, 0.1f, -52.5f}};
  // Four of the eight lie in the own half and four beyond it. That is no majority, so the places
  // stay as told and only the direction of flight is put to the test.
  DataCollection shots;
  for (const auto& [id, period, x, goal] : cases) {
    Value shot = Json(
        "{'teamId':'1','type':{'id':4},'minute':12,'shot':{'outcome':{'id':3},"
        "'goalmouthPosition':{'x':0.5,'y':0.5}}}");
    shot.Set("period", Value::Map({{"id", period}}));
    shot.Set("coordinates", Value::Map({{"x", x}, {"y", 0.5f}}));
    shots.Documents.emplace_back(id, std::move(shot));
  }
  database->SetCollection(At("/events"), shots);
  auto& visu = Open(FootballShotsTemplate());
  visu.ChangeTeamSelected(Team(true));
  visu.Show();
  Advance(1);
  for (const auto& [id, period, x, goal] : cases) {
    visu.OnDataReceived(Shot(id));
    Advance(3);
    const auto& flight = *visu.Object().GetComponentInTree<LineRenderer>();
    ASSERT_GT(flight.PointCount(), 1) << id;
    EXPECT_NEAR(flight.Points().back().x, goal, 0.01f) << id;
  }
}

/// Some services tell where on the pitch they were taken.
TEST_F(TeamStatisticsTest, ATeamsShotsAreTurnedOnlyWhenMostLieInItsOwnHalf) {
  using Places = std::vector<float>;
  // Pairs of places told and places shown. One of three in the own half changes nothing, and
  // neither does one of two. With two of three, 0.1 and 0.2 become 0.9 and 0.8, while 0.7 stays,
  // being in the far half already.
  const std::pair<Places, Places> cases[] = {
      {{0.9f, 0.8f, 0.3f}, {0.9f, 0.8f, 0.3f}}, {{0.1f, 0.2f, 0.7f}, {0.9f, 0.8f, 0.7f}}, {{0.1f, 0.9f}, {0.1f, 0.9f}}};
  for (const auto& [told, shown] : cases) {
    DataCollection events;
    for (const float x : told) {
      events.Documents.emplace_back(std::to_string(events.Count()),
                                    Json("{'minute':5,'coordinates':{'x':" + std::to_string(x) + ",'y':0.4}}"));
    }
    Places places;
    // Compared one by one, so the shots must also come out in the order of their documents.
    for (const auto& shot : ShotsAmong(events)) places.push_back(shot.coordinates.x);
    EXPECT_THAT(places, Pointwise(FloatNear(0.001f), shown));
  }
}

TEST_F(TeamStatisticsTest, ALaterShotJoinsTheOthersAndDisturbsNobodyWhoLooksAtOne) {
  PutShots();
  auto& visu = Open(FootballShotsTemplate());
  visu.ChangeTeamSelected(Team(true));
  visu.Show();
  Advance(1);
  const auto countPins = [&] { return visu.Object().GetComponentsInTree<ShotPinControllerFootball>().size(); };
  visu.OnDataReceived(Shot("goal"));
  Advance(3);
  // A copy of the points, not a reference, or the comparison below would hold the line against
  // itself.
  const auto flight = visu.Object().GetComponentInTree<LineRenderer>()->Points();
  PutShots(true);
  Advance(0.1);
  EXPECT_EQ(countPins(), 5u) << "the picture isn't there yet";
  // Brings the clock to the timestamp of the late shot. The database isn't touched, so the view
  // must have kept the shot and look at the time again by itself.
  now += 1000;
  Advance(0.1);
  EXPECT_EQ(countPins(), 6u);
  EXPECT_EQ(visu.Object().GetComponentInTree<LineRenderer>()->Points(), flight);
  EXPECT_EQ(VirtualCamera::Chosen()->priority, 20);
  Advance(3);
  EXPECT_NE(Seen(visu.Object()).find("2 | Missed | 3 | On target | 6 | Total"), std::string::npos);

  // Withdraws the late shot while another is being looked at; its pin must go, but the camera
  // stays with the chosen one.
  PutShots();  // it was none
  Advance(3);
  EXPECT_EQ(countPins(), 5u);
  EXPECT_EQ(VirtualCamera::Chosen()->priority, 20);
}

TEST_F(TeamStatisticsTest, TheMenuLeadsToWhatWasTappedLast) {
  PutShots();
  const auto root = MakePitch();
  // Takes away the controller, the menu and whatever is left under the pitch's root, so the next
  // menu starts on an empty pitch and Seen can't pick up remains of this one.
  const auto close = [&](SportStatistics& p_statistics) {
    Builder<VisualizationsController>::Destroy("3D");
    p_statistics.Object().DestroyNow();
    while (root->ChildCount() > 0) root->Child(0).DestroyNow();
  };
  const char* ids[] = {"attackingZone", "attackingZonePeriod", "thirdEntries", "shots", "lineBreaks"};
  constexpr float settled = 3;
  sample::Random random(3);
  for (int round = 0; round < 6; ++round) {
    SportStatistics& statistics = OpenMenu();
    // Remembers the last filter for each statistic, because the menu is expected to bring it back
    // when one returns to that statistic.
    std::map<std::string, int> filters;
    for (int tap = 0; tap < 40; ++tap) {
      const int kind = random.Below(3);
      if (kind == 0) statistics.Choices->ChooseStatistic(ids[random.Below(5)]);
      if (kind == 1)
        statistics.Choices->ChoosePlayer(random.Happens(0.5f) ? PlayerSelected::PlayerA : PlayerSelected::PlayerB);
      const std::string shown = statistics.Choices->Statistic();
      // A filter is raised only while its group is on the screen, as nobody could tap it
      // otherwise.
      if (kind == 2 && statistics.Filters->Groups.front().Root->IsActive() && shown != "teamFormation") {
        statistics.Filters->Chosen.Raise(0, filters[shown] = random.Below(2));
      }
      if (random.Happens(0.3f)) {
        database->holdsAnswers = true;
      } else {
        Answer();
      }
      Advance(0.05 + random.Below(13) * 0.05);
    }
    // Six rounds with five ids let each statistic be the last one at least once, whatever the
    // random taps did.
    statistics.Choices->ChooseStatistic(ids[round % 5]);
    Answer();
    Advance(settled);
    // All that is needed later is read before close, which destroys the menu and the views.
    const std::string seen = Seen(*root);
    const std::string id = statistics.Choices->Statistic();
    const PlayerSelected team = statistics.Choices->Player();
    close(statistics);

    SportStatistics& afresh = OpenMenu();
    afresh.Choices->ChoosePlayer(team);
    afresh.Choices->ChooseStatistic(id);
    // The statistic has to settle before its filter is raised. Whether there is one is asked with
    // contains, since reading by index would add an entry of 0.
    Advance(settled);
    if (filters.contains(id)) afresh.Filters->Chosen.Raise(0, filters[id]);
    Advance(settled);
    EXPECT_EQ(seen, Seen(*root)) << id << ", " << NameOf(team) << ", filter " << filters[id];
    EXPECT_FALSE(seen.empty());
    close(afresh);
  }
}

TEST_F(TeamStatisticsTest, AChosenPeriodStaysWhenTheNextOneBegins) {
  // Holds two elements, the whole match and the first half, without the brackets of the list, so
  // the second half can be appended later.
  const std::string first = "{'home':[],'away':[]},{'home':[],'away':[],'period':{'id':1,'name':'First half'}}";
  Put("arVisus/attackingZonePeriod", "{'-10':[" + first + "]}");
  MakePitch();
  SportStatistics& statistics = OpenMenu();
  statistics.Choices->ChooseStatistic("attackingZonePeriod");
  Advance(1);
  // Refers to the menu's own list, so after the update the same variable shows the new buttons.
  // Index 0 is the whole match, 1 the first half and 2 the second.
  const auto& choices = statistics.Filters->Groups.front().Choices;
  statistics.Filters->Chosen.Raise(0, 1);
  EXPECT_TRUE(choices[1].Button->IsSelected());
  Put("arVisus/attackingZonePeriod",
      "{'-10':[" + first + "],'0':[" + first + ",{'home':[],'away':[],'period':{'id':2,'name':'Second half'}}]}");
  // Time for the new entry to arrive and the buttons to be laid out again; the new period must
  // appear without taking over the choice.
  Advance(6);
  EXPECT_TRUE(choices[2].Button->Object().IsActive());
  EXPECT_TRUE(choices[1].Button->IsSelected());
}

TEST_F(TeamStatisticsTest, LongNamesOfPeriodsLeaveRoomForBothTeams) {
  Screen::Current().SetSize(844, 390);  // a phone that is held sideways
  const char* names[] = {"First half", "Second half", "Extra time, first half", "Extra time, second half"};
  std::string periods = "{'home':[],'away':[]}";
  for (int i = 0; i < 4; ++i) {
    // With the whole match in front there are five choices, so the fourth period has index 4 in
    // the last check.
    periods += ",{'home':[],'away':[],'period':{'id':" + std::to_string(i + 1) + ",'name':'" + names[i] + "'}}";
  }
  Put("arVisus/attackingZonePeriod", "{'0':[" + periods + "]}");
  MakePitch();
  SportStatistics& statistics = OpenMenu();
  statistics.Choices->ChooseStatistic("attackingZonePeriod");
  Advance(3);
  // Tapped on the screen and not chosen by a call, so the check fails if the long names cover the
  // second team's button.
  Hand::Tap("PlayerB");
  Advance(0.1);
  EXPECT_EQ(statistics.Choices->Player(), PlayerSelected::PlayerB);
  const Vector2 from = Hand::Find("Second half");
  // Hand takes shares of the screen, hence the divisions. The drag goes left by 0.4 of the width,
  // about 338 of 844, to bring the last period into reach.
  Hand::Drag({from.x / 844, from.y / 390}, {from.x / 844 - 0.4f, from.y / 390});
  // Lets the list come to rest, so the tap below meets the button where it finally stands.
  Advance(1.5);
  Hand::Tap("Extra time, second half");
  Advance(0.1);
  EXPECT_TRUE(statistics.Filters->Groups.front().Choices[4].Button->IsSelected());
}

TEST_F(TeamStatisticsTest, RunsNameTheirPlayerThoughTheLineupsComeLater) {
  LineupsCoreController::Init({}, &LineupsCoreController::ReadPlayerAs<match::USFootballLineup>);
  MakePitch();
  SportStatistics& statistics = OpenMenu(Sport::USFootball);
  statistics.Choices->ChooseStatistic("rushingLeaders");
  // The runs are shown before any player is known; the collection set next must fill in the name
  // without another tap.
  Advance(1);
  DataCollection players;
  // The id must equal the 'h7' that the leaders' document names, as that is what ties the runs to
  // the player.
  players.Documents.emplace_back("h7", Json("{'id':'h7','teamId':'1','lastName':'Moretti','shirtNumber':7}"));
  database->SetCollection(At("/players"), players);
  Advance(0.1);
  EXPECT_EQ(statistics.Filters->Person->Text(), "7 | Moretti");
}

}  // namespace
}  // namespace orlax
