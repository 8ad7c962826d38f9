/*
 * Builds football, basketball and hockey pitches from the same templates and checks what they
 * show: the size of lines and goals, the swing of a net and the messages on the boards. Build
 * gives back an active controller; a case calls it and then reads the pitch data behind it, such
 * as labels, materials and the roots that are switched on. Colours are set at once, but messages
 * run in time, so Advance has to pass some seconds before their end, or the message that follows,
 * can be seen.
 */
#include "engine/interface/Label.h"
#include "engine/maths/ColorSight.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"
#include "foundation/picture/ImageLoader.h"
#include "multisport/TeamColors.h"
#include "multisport/pitches/BasketballPitch.h"
#include "multisport/pitches/FootballPitch.h"
#include "multisport/pitches/HockeyPitch.h"
#include "support/TestWorld.h"
#include "ui_kit/translations/MivoLocalization.h"
#include "ui_kit/translations/TranslationsTemplate.h"
#include "venues/pitches/SportPitches.h"

namespace orlax {
namespace {

class SportPitchesTest : public TestWorld {
 public:
  SportPitchesTest() { SceneObject::Create("Images").AddComponent<ImageLoader>(); }

  // T is the controller a case wants back and has to fit p_sport. Basketball asks for
  // PitchController, since its case needs only the pitch data.
  template <class T>
  static T& Build(Sport p_sport, Vector2 p_size) {
    const auto options = std::make_shared<PitchOptions>();
    options->Sport = p_sport;
    options->PitchSize = p_size;
    options->Templates = SportPitchTemplates();
    const auto pitch = Builder<IPitchController>::Build<T>("3D", options);
    pitch->SetActive(true);
    return *pitch;
  }
};

TEST_F(SportPitchesTest, FootballTakesTheSizeOfTheRealPitch) {
  FootballPitchController& pitch = Build<FootballPitchController>(Sport::Football, {100, 64});
  FootballPitchData& data = *pitch.GetPitchData().As<FootballPitchData>();
  const auto [left, right] = data.GetGoalTransforms();
  // Half of the length asked for, 100 / 2 = 50, less 0.07. The corners below stand at the full 50
  // and 32.
  EXPECT_FLOAT_EQ(left->LocalPosition().x, -49.93f);
  EXPECT_FLOAT_EQ(right->LocalPosition().x, 49.93f);
  EXPECT_FLOAT_EQ(data._MarksRenderer->SharedMaterial()->GetFloat("_Playable_Area_Width"), 64);
  EXPECT_EQ(pitch.CalculateRatioScalePitch(), Vector3::One());  // players stand within the lines
  for (const auto& corner : data.GetCorners()) {
    EXPECT_EQ(std::abs(corner->LocalPosition().x), 50);
    EXPECT_EQ(std::abs(corner->LocalPosition().z), 32);
  }
  // The whole surface counts as seen, though the shader stretches a small one.
  EXPECT_GT(data._PitchRenderer->WorldBounds().Size().x, 110);
  EXPECT_GT(data._MarksRenderer->WorldBounds().Size().z, 70);
}

TEST_F(SportPitchesTest, FootballsBoardsTellOfAGoal) {
  FootballPitchController& pitch = Build<FootballPitchController>(Sport::Football, {105, 68});
  const FootballPitchData& data = *pitch.GetPitchData().As<FootballPitchData>();
  const auto light = [&] { return data._Border->BorderMaterial->GetFloat("_Show_Anim"); };
  const Label& word = *data._GoalAnimTexts.front();
  pitch.ShowGoalBorder(Color::Hex(0x203060));
  const Color onDark = word.GetColor();
  Advance(1);
  EXPECT_EQ(light(), 1);
  pitch.ShowGoalBorder(Color::Hex(0xff8000));
  EXPECT_EQ(word.GetColor(), onDark) << "orange isn't too bright for them";
  pitch.ShowGoalBorder(Color::White());  // the next one, while the boards still tell of the first
  EXPECT_NE(word.GetColor(), onDark);
  // The white goal came 1 s after the first. The boards are lit 5.8 s after the first but dark 5.8
  // s after the white one, so a goal lasts less than that and a new one starts the time again.
  Advance(4.8);
  EXPECT_EQ(light(), 1);
  Advance(1);
  EXPECT_EQ(light(), 0);
  EXPECT_FALSE(data._GoalAnimRoot->IsActive());
}

TEST_F(SportPitchesTest, TheNetSwingsWhenTheBallGoesThroughIt) {
  const PitchData& court = *Build<PitchController>(Sport::Basketball, {28, 15}).GetPitchData();
  const SceneObject& rim = *court.GetGoalTransforms().second;
  StanchionController& basket = *rim.GetComponentInTree<StanchionController>();
  SceneObject& ball = SceneObject::Create("Ball");
  basket.SetBallToNet(ball);
  // The ball starts 1 m above the rim and falls 0.05 m a frame, to 1.95 m below it in the last of
  // 60 steps. The smallest height scale of the net is kept: 0.8 gives a result of 0.2, and 0 means
  // that the net wasn't pulled.
  const auto swing = [&](Vector3 p_from) {  // how far the net is pulled while the ball falls from there
    float least = 1;
    for (int i = 0; i < 60; ++i) {
      ball.SetPosition(rim.Position() + p_from - Vector3{0, static_cast<float>(i) * 0.05f, 0});
      Frame();
      least = std::min(least, basket._Net->LocalScale().y);
    }
    return 1 - least;
  };
  EXPECT_EQ(swing({0.5f, 1, 0}), 0);  // beside it
  const float pulled = swing({0.05f, 1, 0});
  EXPECT_GT(pulled, 0.1f);
  EXPECT_LT(pulled, 0.7f);
  Advance(3);
  EXPECT_EQ(basket._Net->LocalScale(), Vector3::One());
}

TEST_F(SportPitchesTest, ARinkKeepsItsSize) {
  PitchData& rink = *Build<HockeyPitchController>(Sport::Hockey, {61, 30}).GetPitchData();
  rink.SetFieldSize({10, 10});
  EXPECT_EQ(CountLog(PitchData::LogCannotSetSizeError, LogLevel::Error), 1);
  // Neither the 61 given to Build nor the 10 by 10 asked for afterwards changes the rink.
  EXPECT_EQ(rink.fieldSize, Vector2(60, 30));
  EXPECT_FALSE(rink.GetRotate180Root());
  EXPECT_EQ(CountLog("This transform is not available for the current pitch", LogLevel::Error), 1);
}

TEST_F(SportPitchesTest, ARinksBoardsCanBeReadInAnyTeamsColour) {
  HockeyPitchController& rink = Build<HockeyPitchController>(Sport::Hockey, {60, 30});
  const HockeyPitchData& data = *rink.GetPitchData().As<HockeyPitchData>();
  for (const unsigned hex : TeamColors) {
    const Color color = Color::Hex(hex);
    // Each colour starts on cleared boards. The labels are read below without a frame in between,
    // so the two calls have to colour them at once.
    rink.HideBorderAnim();
    rink.ShowShotSpeedBorder({color, "9", "Ek", "120 km/h"});
    rink.ShowGoalBorder(color, true);
    for (const auto* texts : {&data._GoalAnimTexts, &data._ShotSpeedAnimShotSpeedText, &data._ShotSpeedAnimNumberText,
                              &data._ShotSpeedAnimPlayerNameText, &data._ShotSpeedAnimShotSpeedValueText}) {
      EXPECT_GT(Contrast(texts->front()->GetColor(), color), 3) << std::hex << hex << " " << texts->front()->Text();
    }
  }
}

TEST_F(SportPitchesTest, ARinksBoardsTellOneThingAfterTheOther) {
  HockeyPitchController& rink = Build<HockeyPitchController>(Sport::Hockey, {60, 30});
  HockeyPitchData& data = *rink.GetPitchData().As<HockeyPitchData>();
  std::string told;
  SceneObject& host = SceneObject::Create("Host");
  rink.GoalAnimCompleted.Add(host, [&] { told += "goal "; });
  rink.BorderAnimCompleted.Add(host, [&] { told += "done "; });
  const auto shown = [&] {
    const bool isLit = data._Border->BorderMaterial->GetFloat("_Show_Anim") == 1;
    return std::string(isLit ? "lit" : "dark") + (data._GoalAnimRoot->IsActive() ? " goal" : "") +
           (data._ShotSpeedAnimRoot->IsActive() ? " shot" : "");
  };
  const auto shoot = [&](const char* p_speed) { rink.ShowShotSpeedBorder({Color::Black(), "9", "Ek", p_speed}); };
  Advance(0.1);
  EXPECT_EQ(shown(), "dark");
  rink.ShowGoalBorder(Color::Black(), true);
  shoot("100 km/h");
  shoot("120 km/h");  // while the goal is shown only the last one waits
  Advance(1);
  EXPECT_EQ(shown(), "lit goal");
  // Six seconds after the goal its message is over and the shot of 120 km/h has followed, which
  // replaced the waiting one of 100. There is no "done " yet, because the boards are still busy.
  Advance(5);
  EXPECT_EQ(told, "goal ");
  EXPECT_EQ(shown(), "lit shot");
  EXPECT_EQ(data._ShotSpeedAnimShotSpeedValueText.front()->Text(), "120 km/h");
  Advance(5);
  EXPECT_EQ(told, "goal done ");

  // The next shot comes while the last one still stands there.
  shoot("90 km/h");
  Advance(5.5);
  EXPECT_EQ(told, "goal done done ");
  rink.HideBorderAnim();
  Advance(1);
  EXPECT_EQ(shown(), "dark");
  EXPECT_FALSE(data._Border->_BorderCamera->IsEnabled());

  shoot("90 km/h");
  rink.ShowGoalBorder(Color::Black(), false);
  shoot("80 km/h");
  // Had the 80 km/h stayed in waiting, it would still be shown after 6 s, as the shot above was,
  // and the last "done " would be missing. The two goals in a row also report a single "goal ".
  rink.ShowGoalBorder(Color::Black(), true);  // a goal leaves no older shot waiting
  Advance(6);
  EXPECT_EQ(told, "goal done done goal done ");

  const Label &word = *data._GoalAnimTexts.front(), &name = *data._ShotSpeedAnimPlayerNameText.front();
  const Color onDark = word.GetColor();
  rink.ShowGoalBorder(Color::White(), true);
  EXPECT_NE(word.GetColor(), onDark);
  // Takes the goal off the boards first, as a shot has to wait while a goal is shown.
  rink.HideBorderAnim();
  rink.ShowShotSpeedBorder({Color::White(), "9", "Ek", "90 km/h"});
  EXPECT_NE(name.GetColor(), onDark);
}

TEST_F(SportPitchesTest, ARinksBoardsTellWhoHasShotBeforeHowFast) {
  TranslationsTemplate.Make();
  HockeyPitchController& rink = Build<HockeyPitchController>(Sport::Hockey, {60, 30});
  const HockeyPitchData& data = *rink.GetPitchData().As<HockeyPitchData>();
  // `onwards` turns the comparisons round for Arabic, which runs from right to left. With the
  // number at x = 5 and the name at x = 3, (3 - 5) * -1 = 2 is still above 0. The scrolling
  // changes its sign in the same way.
  for (const auto& [language, onwards] : {std::pair("English", 1), {"Arabic", -1}}) {
    MivoLocalization::SetCurrentLanguage(language);
    rink.ShowShotSpeedBorder({Color::Black(), "9", "Ek", "100"});
    Advance(1);
    const auto place = [](const std::vector<Ref<Label>>& p_texts) { return p_texts.front()->Object().Position().x; };
    const float number = place(data._ShotSpeedAnimNumberText), name = place(data._ShotSpeedAnimPlayerNameText),
                speed = place(data._ShotSpeedAnimShotSpeedValueText);
    EXPECT_GT((name - number) * onwards, 0) << language;
    EXPECT_GT((speed - name) * onwards, 0) << language;
    EXPECT_GT(data._Border->BorderMaterial->GetFloat("_Scroll_Speed") * onwards, 0) << language;
  }
}

}  // namespace
}  // namespace orlax
