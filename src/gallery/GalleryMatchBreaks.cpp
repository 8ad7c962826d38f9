/*
 * Plays the breaks of a match between two teams in front of a pitch, over and over. The component
 * first fills a model with two sample clubs and puts it into the shared match controllers, then
 * builds the break animations and the wait screen. From there it drives the breaks by changing the
 * period in the shared controller, and calls the wait screen directly. The data has to be in place
 * before the screens are built.
 */
#include <memory>

#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "engine/loop/Waits.h"
#include "foundation/RoutineManager.h"
#include "foundation/picture/ImageLoader.h"
#include "gallery/GalleryPages.h"
#include "gallery/GalleryParts.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "multisport/breaks/HalftimeBreakAnimation.h"
#include "sample_match/Pictures.h"
#include "sample_match/teams/TeamSheet.h"
#include "screens/sports/MatchBreaks.h"
#include "screens/sports/WaitScreen.h"
#include "ui_kit/controls/ImageLoaderHelper.h"
#include "ui_kit/translations/TranslationsTemplate.h"
#include "venues/pitches/SportPitches.h"

namespace orlax {

namespace {

using Period = match::MatchInfosModel;

// Hands out the address of its own member, so the pointer is good only while this object lives,
// and later changes to infos show through it.
class TwoTeams final : public ITwoTeamsMatchInfosController {
 public:
  const match::TwoTeamsMatchInfosModel* GetMatchInfos() const override { return &infos; }
  match::TwoTeamsMatchInfosModel infos;
};

/// Each break for some seconds, and the screen between highlights.
class MatchPauses final : public Component {
 public:
  void OnStart() override {
    const auto& clubs = sample::TeamSheetOf(sample::TeamSport::Football).clubs;
    const auto teams = std::make_shared<TwoTeams>();
    auto& names = TwoTeamsStaticMatchInfosController::Current();
    // The tuples hold addresses, so that the loop writes into the models and not into copies. The
    // sheet must have at least two clubs. A colour that can't be read becomes white.
    for (const auto& [team, color, club] : {std::tuple(&teams->infos.home, &names.Home.team, &clubs[0]),
                                            std::tuple(&teams->infos.away, &names.Away.team, &clubs[1])}) {
      team->id = club->id;
      team->shortName = club->shortName;
      *color = Color::FromHtml(club->color).value_or(Color::White());
    }
    // Has to follow the loop, which fills in the id. Home as the winner agrees with the score of 3
    // to 1 below.
    teams->infos.winner = teams->infos.home.id;
    teams->infos.kickoff.timestamp = Timestamp::FromMilliseconds(1'750'099'500'000);
    names.SetChildModelController(teams);
    TwoTeamsMatchInfosController::Current().SetChildModelController(teams);
    TwoTeamsMatchInfosController::Current().ScoreHome.SetValue(3);
    TwoTeamsMatchInfosController::Current().ScoreAway.SetValue(1);
    Play();
  }

 private:
  /// There is no service here that has them.
  static void ShowCrests(SceneObject& p_screen) {
    const auto& clubs = sample::TeamSheetOf(sample::TeamSport::Football).clubs;
    // Crests take the clubs in turn: the first gets club 0, the second club 1, the third club 0
    // again. This counts on the tree listing home before away in each pair.
    std::size_t side = 0;
    for (const auto& picture : p_screen.GetComponentsInTree<Picture>(true)) {
      if (picture->Name() != "Crest") continue;
      // The loader goes at once, so that it can't put another picture over the one set below.
      picture->GetComponent<ImageLoaderHelper>()->DestroyNow();
      // The side moves on even when no file is found, so one missing crest doesn't swap the clubs
      // of those after it.
      const auto file = sample::DrawPicture("clubs/" + std::string(clubs[side++ % 2].id) + "-logo-medium.png");
      if (file)
        picture->SetTexture(Texture::Decode({reinterpret_cast<const std::uint8_t*>(file->data()), file->size()}));
    }
  }

  static void ShowClock(const BreakAnimations& p_breaks) {
    // Counts on the first animation in the list being the half-time one.
    const auto halfTime = p_breaks._BreakAnimations.front().Animation.As<HalftimeBreakAnimation>();
    halfTime->_TimerRoot->SetActive(true);
    halfTime->_Timer->SetText("10:30");
  }

  Task<> Play() {
    co_await Until([] { return TranslationsApiManager::AreTranslationsReady(true, true); });
    const auto infos = std::make_shared<BreakAnimationsInitInfos>();
    // The list serves twice: it tells the animations which periods have a break, and it gives the
    // order in which the loop below plays them.
    infos->animatedPeriodId = {Period::PERIOD_ID_PRE_GAME, Period::PERIOD_ID_HALF_TIME,
                               Period::PERIOD_ID_BEFORE_OVERTIME, Period::PERIOD_ID_BEFORE_PENALTY_SHOOTOUT,
                               Period::PERIOD_ID_FULL_TIME};
    auto& period = TwoTeamsMatchInfosController::Current().PeriodId;
    BreakAnimations& breaks = AddMatchBreaks(Object());
    breaks.Init(infos);
    ShowCrests(breaks.Object());
    HighlightAnimationController& wait = HighlightWaitScreen(Object());
    wait.Init();
    ShowCrests(wait.Object());
    while (true) {
      // Five breaks of 5 seconds and then 5 seconds of wait screen make a round of 30.
      for (const int id : infos->animatedPeriodId) {
        period.SetValue(id);
        if (id == Period::PERIOD_ID_HALF_TIME) ShowClock(breaks);
        co_await Seconds(5);
      }
      // This period isn't in the list above, so no break is asked for while the wait screen shows.
      period.SetValue(Period::PERIOD_ID_SECOND_PERIOD);
      wait.ShowWaitScreen();
      co_await Seconds(2.5f);
      wait.ShowSelectNextHighlightText();
      co_await Seconds(2.5f);
      wait.HideSelectNextHighlightText();
      wait.HideWaitScreen();
    }
  }
};

}  // namespace

void BuildMatchBreaksPage() {
  // The services are added before the component that shows the screens, so they are there when it
  // starts.
  SceneObject& services = SceneObject::Create("Services");
  services.AddComponent<ImageLoader>();
  services.AddComponent<RoutineManager>();
  const auto pitches = SportPitchTemplates();
  pitches->Templates.front().PitchTemplate.Make();
  Gallery::AddCamera(nullptr, {{0, 17, -58}, {0, 0, 0}, 21});
  SceneObject::Create("Pauses").AddComponent<MatchPauses>();
}

}  // namespace orlax
