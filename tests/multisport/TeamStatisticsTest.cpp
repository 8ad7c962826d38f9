#include <algorithm>

#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/render/Renderer.h"
#include "multisport/TeamStatisticsWorld.h"
#include "sample_match/Random.h"
#include "scenes/sports/SportVisualizations.h"

namespace orlax {
namespace {

class TeamStatisticsTest : public TeamStatisticsWorld {
 public:
  TeamStatisticsTest() {
    const char* home = "[{'ymin':0,'ymax':34,'pct':'42','count':'21'},{'ymin':34,'ymax':68,'pct':'58.5','count':'3'}]";
    const char* away =
        "[{'ymin':0,'ymax':22,'pct':'20','count':'4'},{'ymin':22,'ymax':45,'pct':'','count':'4'},"
        "{'ymin':45,'ymax':68,'pct':'0','count':'0'}]";
    const auto sides = [](std::string p_home, std::string p_away) { return "{'home':" + p_home + ",'away':" + p_away; };
    const std::string stats =
        ",'stats':{'timeSpent':{'home':{'duration':'150','pct':'54.3'},'away':{'duration':'210','pct':'45.7'}},"
        "'totalEntries':{'home':'24','away':'8'}}";
    Put("arVisus/attackingZone", "{'1000':{'label':'first','global':" + sides(home, away) +
                                     "}},'4000':{'label':'then'," + "'global':" + sides(away, home) + "}}}");
    Put("arVisus/attackingZonePeriod", "{'1000':[" + sides(home, away) + stats + "}," + sides(away, "[]") +
                                           ",'period':{'id':1,'name':'First'}}," + sides("[]", home) +
                                           ",'period':{'id':2,'name':'Second'}}]}");
  }

  /// All that a person could read off the picture.
  static std::string Seen(const SceneObject& p_root) {
    std::string seen;
    for (const auto& label : p_root.GetComponentsInTree<Label>()) {
      if (CanvasGroup::Over(label->Object()).alpha > 0 && !label->Text().empty()) seen += label->Text() + " | ";
    }
    for (const auto& mesh : p_root.GetComponentsInTree<MeshRenderer>()) {
      seen += mesh->Name();
      for (const char* name : {"_ScaleX", "_RevealX"}) {
        const auto* value = mesh->Values().Find(name);
        if (value) seen += " " + std::to_string(std::lround(value->value.x * 100));
      }
      const Vector3 place = mesh->Object().Position();
      seen += " at " + std::to_string(std::lround(place.x)) + "," + std::to_string(std::lround(place.z)) + " | ";
    }
    return seen;
  }
  void Answer() {
    database->holdsAnswers = false;
    for (const auto& answer : std::exchange(database->held, {})) answer();
  }
};

TEST_F(TeamStatisticsTest, WhoeverTapsQuicklySeesWhatHeChoseLast) {
  const std::vector<std::any> filters{
      {}, match::IdName{1, ""}, match::IdName{2, ""}, match::IdName{7, ""}, std::int64_t{500}, std::int64_t{2000}};
  constexpr float settled = 3;
  sample::Random random(11);
  for (const Sport sport : {Sport::Football, Sport::USFootball}) {
    for (const auto& [id, visuTemplate] : VisualizationsOf(sport).TeamVisuTemplates) {
      auto& visu = Open(visuTemplate);
      bool isHome = true;
      std::any filter;
      visu.ChangeTeamSelected(Team(isHome));
      for (int tap = 1; tap <= 60; ++tap) {
        const int kind = random.Below(4);
        if (kind == 0) visu.ChangeTeamSelected(Team(isHome = random.Happens(0.5f)));
        if (kind == 1) visu.OnDataReceived(filter = filters[random.Below(static_cast<int>(filters.size()))]);
        if (kind == 2) visu.Show();
        if (kind == 3) visu.Hide();
        if (random.Happens(0.3f)) {
          database->holdsAnswers = true;  // some answers come late, and then all at once
        } else {
          Answer();
        }
        Advance(0.05 + random.Below(7) * 0.1);
        if (tap % 10 != 0) continue;
        visu.Show();
        Answer();
        Advance(settled);
        auto& afresh = Open(visuTemplate);
        afresh.ChangeTeamSelected(Team(isHome));
        afresh.OnDataReceived(filter);
        afresh.Show();
        Advance(settled);
        ASSERT_EQ(Seen(visu.Object()), Seen(afresh.Object())) << id << " after " << tap << " taps";
        afresh.Release();
        afresh.Object().DestroyNow();
      }
      visu.Release();
      visu.Object().DestroyNow();
    }
  }
}

}  // namespace
}  // namespace orlax
