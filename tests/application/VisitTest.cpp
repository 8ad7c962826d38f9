#include <span>

#include "application/Application.h"
#include "engine/render/Screen.h"
#include "stats3d/VisuTopStat.h"
#include "ui_kit/translations/MivoLocalization.h"

namespace orlax {
namespace {

struct Device {
  const char* name;
  int width, height;
  float density;
  float left = 0, bottom = 0, right = 0, top = 0;  // that a notch or a system bar covers
};
constexpr Device s_devices[] = {{"a small phone", 568, 320, 163, 0, 0, 0, 0},
                                {"an upright phone with a notch", 375, 812, 153, 0, 34, 0, 44},
                                {"a television", 3840, 2160, 80, 0, 0, 0, 0}};

/// A short visit to the screens that people see most, with a score and names that need all the room there is. Whatever
/// is cut, covered, mirrored or out of reach on one of the devices, in one of the languages, fails it.
class VisitTest : public Application {
 public:
  /// With five sets and the longest names.
  void Open(SampleService::Options p_options) {
    const bool isOver = p_options.face == SampleService::Face::Finished;
    Serve(std::move(p_options));
    const std::string match = service->MatchPath(), live = match + "/matchInfo/live";
    for (const int side : {0, 1}) {
      const std::string contestant = side == 0 ? "contestantA" : "contestantB";
      Value::ValueList sets;
      for (int set = 0; set < 5; ++set) {
        const bool isWon = set % 2 == side && (set < 4 || isOver);
        sets.push_back(
            Value::Map({{"id", std::to_string(set + 1)}, {"games", isWon ? "7" : "6"}, {"isWinner", isWon}}));
      }
      const char* lastName = side == 0 ? "van der Westhuizen" : "Papadopoulou-Lindqvist";
      const std::string name = std::string(side == 0 ? "Maximiliaan " : "Anastasia ") + lastName;
      for (const std::string& document : {match, live}) {
        service->SetField(document, contestant + ".score.set", Value(sets));
        service->SetField(document, contestant + ".player1.name", Value(name));
        service->SetField(document, "current.set", Value("5"));
      }
      service->SetField(match + "/players/" + (side == 0 ? "1001" : "1002"), "lastName", Value(lastName));
    }
    clock.Advance(30);  // so far behind is what viewers see
    Launch(service->Url());
  }

  /// At the screen as it stands, on each device and in each language.
  void Look(const std::string& p_where, std::span<const Device> p_devices = s_devices) {
    for (const char* language : {"English", "French", "Arabic"}) {
      MivoLocalization::SetCurrentLanguage(language);
      for (const Device& device : p_devices) {
        Hold(device);
        Play(0.5);
        LookAround(p_where + " in " + language + " on " + device.name);
      }
    }
  }

  static void Hold(const Device& p_device) {
    const auto width = static_cast<float>(p_device.width), height = static_cast<float>(p_device.height);
    Screen& screen = Screen::Current();
    screen.SetDensity(p_device.density);
    screen.SetSafeMargins(p_device.left / width, p_device.bottom / height, p_device.right / width,
                          p_device.top / height);
    screen.SetSize(p_device.width, p_device.height);
  }
};

TEST_F(VisitTest, TheLiveMatch) {
  Open({.face = SampleService::Face::Live, .moment = SampleService::Moment::MatchPoint});
  ASSERT_TRUE(PlayUntil([&] { return IsPlaying(); }));
  Play(1);
  Look("the match");
  ASSERT_TRUE(Tap("Timeline"));
  ASSERT_TRUE(Tap("Set3", 1));
  Look("the game that is played");
  ASSERT_TRUE(Tap("Set1", 1));
  Look("a tie-break");
  ASSERT_TRUE(Tap("Point"));
  ASSERT_TRUE(Tap("Previous point"));
  Look("a replay");
  ASSERT_TRUE(Tap("MainView_3DStats_Button", 1));
  Look("the statistics");
  Hold(s_devices[1]);
  ASSERT_TRUE(Tap("Statistic"));
  Hold(s_devices[0]);  // turned while it is open
  Frame();
  Play(0.5);
  for (const auto& figures : Scenes::Current().FindAll<VisuTopStat>()) {
    const auto height = [&](int p_side) { return figures->Panels[p_side].Name->Object().Position().y; };
    EXPECT_NEAR(height(0), height(1), 1) << "a player's figure hasn't come along";
  }
  Look("their list", std::span(s_devices).first(1));  // upright it lies over a player's figures
}

TEST_F(VisitTest, TheSummary) {
  Open({.face = SampleService::Face::Finished});
  ASSERT_TRUE(PlayUntil([] { return CanTap("Postmatch_Key_Points_Button"); }));
  Play(1);
  Look("the summary");
}

}  // namespace
}  // namespace orlax
