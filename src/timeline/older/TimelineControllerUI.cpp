/*
 * Builds the older timeline's strip of cards and keeps it filtered, scrolled and in step with the
 * match and its replays. Points come in through InstantiateTemplate, which adds a card and, where
 * a game or set ends, separators. OnStep does the work that is spread over frames: it filters a
 * few cards at a time, hides the strip while it fills, and then scrolls. Other methods leave
 * requests for it in shared fields: _filtered for a new pass of the filter, _followsEnd for the
 * way to the end, _looksForReplay for the way to the replayed card.
 */
#include "timeline/older/TimelineControllerUI.h"

#include <algorithm>
#include <charconv>
#include <utility>

#include "app_shell/config/RemoteConfig.h"
#include "app_shell/host/OrlaxSDKManager.h"
#include "match_data/receivers/MatchInfosController.h"
#include "tennis_experience/KrondoSynchroController.h"
#include "timeline/older/PointsReception.h"
#include "timeline/older/TimelineFiltersControllerUI.h"
#include "ui_kit/controls/CustomHoverButton.h"
#include "ui_kit/controls/ImageLoaderHelper.h"
#include "ui_kit/controls/LayoutGroupsHelper.h"
#include "ui_kit/kit/Kit.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

namespace {

constexpr float s_way = 96;  // that it slides down
// Limits how many cards one frame filters, as switching them all at once would burden a long
// match.
constexpr std::size_t s_cardsPerFrame = 10;

/// The number within the match, 0 for an id that isn't one.
int NumberOf(const match::Point& p_point) {
  int number = 0;
  // A failed read leaves the number as it was, which is why it starts at 0.
  std::from_chars(p_point.id.data(), p_point.id.data() + p_point.id.size(), number);
  return number;
}

}  // namespace

void TimelineControllerUI::Init(const Ref<PointsReception>& p_reception) {
  // Until this is set, OnStep does nothing.
  _reception = p_reception;
  if (const auto* infos = TennisStaticMatchInfosController::TennisMatchInfos()) {
    const match::PlayerIdName &a = infos->contestantA.player1, &b = infos->contestantB.player1;
    Write(*_ContestantAName, a.name);
    Write(*_ContestantBName, b.name);
    ImageLoaderHelper::CreatePlayerImage(*_ContestantAImg, a.id);
    ImageLoaderHelper::CreatePlayerImage(*_ContestantBImg, b.id);
  }
  _Filters->Init({*this, &TimelineControllerUI::OnApplyFilters});
  const auto openFilters = [this] { _Filters->ShowHideFiltersPopup(true); };
  _OpenFiltersBtn->Clicked.Add(*this, openFilters);
  _StickedSetButton->Clicked.Add(*this, openFilters);
  _OpenCloseTimelineBtn->Clicked.Add(*this, [this] { Slide(!_isTimelineVisible); });
  _PauseButton->Clicked.Add(*this, &TimelineControllerUI::OnClickPlayPause);
  _ClearFiltersBtn->Clicked.Add(*this, [this] {
    _Filters->ClearAllFilters();
    _Filters->OnApplyFilters();
  });
  const auto goToLive = [] {
    if (const auto synchro = KrondoSynchroController::Instance()) synchro->GoToLive();
  };
  _EndReplayButton->Clicked.Add(*this, goToLive);
  _BackToLiveBtn->Clicked.Add(*this, [this, goToLive] {
    goToLive();
    _ScrollRect->SetNormalizedPosition(Axis::Horizontal, 1);
  });
  _VideoButton->Clicked.Add(*this, [] {
    const auto* infos = TennisMatchInfosController::TennisMatchInfos();
    const auto host = OrlaxSDKManager::Instance();
    if (infos && host) host->OnVideoClicked(infos->videoHighlights.videoId);
  });
  if (const auto synchro = KrondoSynchroController::Instance()) {
    synchro->SynchroModeChangedEvent.Add(*this, [this](SynchroMode) { ShowReplay(); });
    synchro->ReplayPointChangedEvent.Add(*this, [this](const auto&) { ShowReplay(); });
  }
  TennisMatchInfosController::OnMatchInfoChanged().Add(*this, [this](const auto&) { ShowEndOfMatch(); });
  _ScrollRect->Changed.Add(*this, [this](Vector2) { ShowStickedSet(); });

  // The events connected above tell of changes to come; what holds already is drawn once here.
  ShowEndOfMatch();
  ShowReplay();
  // The strip of a finished match is there at once; during play it waits behind its button.
  const auto* infos = TennisMatchInfosController::TennisMatchInfos();
  _isTimelineVisible = infos && infos->IsMatchOver();
  // Put in place without a tween, in the same end positions that Slide moves between.
  _BottomRootParent->SetAnchoredPosition({0, _isTimelineVisible ? 0 : -s_way});
  _TimelineCanvasGroup->SetAlpha(_isTimelineVisible ? 1 : 0);
  _ExpandIcon->SetLocalEulerAngles({0, 0, _isTimelineVisible ? 0.0f : 180.0f});
}

// --- Cards

void TimelineControllerUI::InstantiateTemplate(const match::Point& p_point) {
  auto& set = _points[p_point.set];
  const int number = NumberOf(p_point);
  // The point before is sought within the same set. Point 14 finds 13 if that was in this set; the
  // first point of a set finds none, and neither does one whose forerunner hasn't arrived.
  const auto before = set.find(number - 1);
  const match::Point* previous = before == set.end() ? nullptr : &before->second;
  TimelinePointController& card = _PointTemplate(_Parent);
  card.InitWithData(p_point, previous);
  Add({card.Object(), card, p_point.set});
  if (p_point.lastOfGame || p_point.lastOfSet || p_point.lastOfMatch) {
    // A separator is highlighted when it ends a set or the match, not just a game.
    AddSeparator(p_point, p_point.lastOfSet || p_point.lastOfMatch, previous);
  }
  // After the last set there is no next one to announce. The end of set 1 adds a separator that
  // reads "2".
  if (p_point.lastOfSet && !p_point.lastOfMatch) {
    SetSeparatorController& separator = _SetSeparatorTemplate(_Parent);
    separator._SetNumberText->SetText(std::to_string(p_point.set + 1));
    // The empty point marks a set separator; Passes and ShowStickedSet tell it from other cards by
    // that. It counts to the set that ended.
    Add({separator.Object(), {}, p_point.set});
  }
  // Stored under its number for the point that follows.
  set[number] = p_point;
}

void TimelineControllerUI::AddSeparator(const match::Point& p_point, bool p_isHighlighted,
                                        const match::Point* p_previous) {
  TimelinePointController& card = _SeparatorTemplate(_Parent);
  card.InitSeparator(p_point, p_isHighlighted, p_previous);
  Add({card.Object(), card, p_point.set});
}

void TimelineControllerUI::Add(Card p_card) {
  // Asked before the strip grows, and kept until the end of a run of new cards.
  _followsEnd = _followsEnd || IsAtEnd();
  p_card.object->SetActive(Passes(p_card));
  // New cards join the same parent, so the end part is moved behind them each time.
  _EndPartRoot->SetSiblingIndex(_Parent->ChildCount() - 1);
  _cards.push_back(std::move(p_card));
}

bool TimelineControllerUI::Passes(const Card& p_card) const {
  // Set separators divide sets, so they show only while no single set is chosen.
  return p_card.point ? p_card.point->Passes(_filters) : _filters.Set == FilterSetId::All;
}

void TimelineControllerUI::OnApplyFilters(const TimelineFilters& p_filters) {
  _filters = p_filters;
  // Starts the pass over from the first card; OnStep then works through the strip.
  _filtered = 0;
  const int active = p_filters.GetNbFiltersOn();
  _FiltersCount->SetText(std::to_string(active));
  _FiltersCount->Object().SetActive(active > 0);
  _ClearFiltersBtn->Object().SetActive(active > 0);
  _OpenFiltersBtn->SetSelectedManually(active > 0);
  ShowStickedSet();
}

void TimelineControllerUI::OnStep() {
  if (!_reception) return;
  const bool wasFiltering = _filtered < _cards.size();
  // New cards lengthen the list and are visited here too. After a change of filter with 35 cards,
  // three frames reach 30 and the fourth ends the pass at 35.
  for (std::size_t i = 0; i < s_cardsPerFrame && _filtered < _cards.size(); ++i, ++_filtered) {
    _cards[_filtered].object->SetActive(Passes(_cards[_filtered]));
  }
  // A single new card doesn't hide the others.
  const bool isFiltering = wasFiltering && _cards.size() > s_cardsPerFrame && _filtered < _cards.size();
  // Once it is filling, it remains so while there is no card at all, so the loading sign doesn't
  // give way to an empty strip.
  _isFilling = _reception->IsBusy() || isFiltering || (_isFilling && _cards.empty());
  _PointsPartRoot->SetAlpha(_isFilling ? 0.0f : 1.0f);
  _LoadingPointsPart->SetActive(_isFilling);
  // Cleared before the search, so each call of ShowReplay leads to one scroll at most and the user
  // can move the strip afterwards.
  if (std::exchange(_looksForReplay, false)) ShowReplayedCard();
  // The wish to follow the end survives the frames in which the strip fills, and is met when it
  // shows again.
  if (_isFilling || !_followsEnd) return;
  _followsEnd = false;
  // The new cards must count in the width before the end position means anything.
  RefreshLayout(*_ScrollRect->Content()->Object().Parent());
  _ScrollRect->SetNormalizedPosition(Axis::Horizontal, 1);
}

// --- The strip under a finger

bool TimelineControllerUI::IsAtEnd(float p_within) const {
  const float hidden = _ScrollRect->Content()->Width() - _ScrollRect->Object().FindComponent<Rectangle>()->Width();
  // The part hidden to the right: with 1000 units out of sight and a position of 0.95, 50 remain.
  // A strip that fits has nothing hidden and counts as at its end for any p_within above 0.
  return hidden * (1 - _ScrollRect->NormalizedPosition().x) < p_within;
}

void TimelineControllerUI::ShowStickedSet() {
  int set = 1;
  if (_filters.Set != FilterSetId::All) {
    // The filter's value serves directly as the set's number.
    set = static_cast<int>(_filters.Set);
  } else {
    const Rectangle& window = *_ScrollRect->Object().FindComponent<Rectangle>();
    const float left = window.Object().ToWorld({window.Area().x, 0, 0}).x;
    for (const Card& card : _cards) {
      // Cards lie in the order they were added, so the last separator beyond the left edge
      // decides. Once the one that closes set 1 has passed it, the strip shows set 2.
      if (!card.point && card.object->Position().x < left) set = card.set + 1;
    }
  }
  _StickedSetValue->SetText(std::to_string(set));
}

void TimelineControllerUI::Slide(bool p_in) {
  _isTimelineVisible = p_in;
  // The new slide sets out from wherever the old one was stopped, since its tweens name only where
  // they end and the icon starts at its present angle.
  _slide.Kill();
  constexpr float fade = 0.5f;
  const float seconds = p_in ? fade : 0.25f;
  const auto turn = [this](float p_angle) { _ExpandIcon->SetLocalEulerAngles({0, 0, p_angle}); };
  _slide = Sequence()
               .Join(Tween::To(*_BottomRootParent, Animated::AnchoredPosition, Vector2(0, p_in ? 0 : -s_way), seconds)
                         .With(p_in ? Ease::OutQuint : Ease::InQuint))
               .Join(Tween::To(*_TimelineCanvasGroup, Animated::Alpha, p_in ? 1.0f : 0.0f, fade))
               .Join(Tween::Run(*this, _ExpandIcon->LocalEulerAngles().z, p_in ? 0.0f : 180.0f, 0.25f, turn));
}

// --- The match and its replays

void TimelineControllerUI::ShowEndOfMatch() {
  const auto* infos = TennisMatchInfosController::TennisMatchInfos();
  const bool isOver = infos && infos->IsMatchOver();
  constexpr float near = 200;  // who looks at the last points sees who has won
  // Asked before the end part changes, and only when the result flips, so later news of a finished
  // match doesn't drag the strip along.
  if (isOver != _MatchWon->IsActiveSelf()) _followsEnd = _followsEnd || IsAtEnd(near);
  _EndTimelineTennisBall->SetActive(!isOver);
  _MatchWon->SetActive(isOver);
  if (!isOver) return;
  const match::VideoHighlights& video = infos->videoHighlights;
  // Needs a video id, no block for the platform, and the module switched on in the configuration.
  // Otherwise the winner's picture is shown.
  const bool hasVideo =
      !video.videoId.empty() && !video.disabledAndroid && RemoteConfig::Current().Modules.activateVideoOnAndroid;
  _VideoButton->Object().SetActive(hasVideo);
  Kit::SetSize(*_MatchWon, hasVideo ? 149 : 142, 0);
  const std::string shown = hasVideo ? video.thumbnailUrl : infos->GetContestant(infos->winner).id;
  // An empty text returns before the exchange and so leaves the remembered one alone. The same
  // picture isn't loaded again at each change of the match, but a video that arrives after the
  // winner's picture is.
  if (shown.empty() || std::exchange(_shownWinner, shown) == shown) return;
  if (hasVideo) {
    ImageLoaderHelper::CreateImage(*_VideoImage, shown);
  } else {
    ImageLoaderHelper::CreatePlayerImage(*_WinnerImg, shown);
  }
}

void TimelineControllerUI::ShowReplay() {
  const auto synchro = KrondoSynchroController::Instance();
  const bool isReplay = synchro && synchro->CurrentSynchroMode() == SynchroMode::ReplayPoint;
  _looksForReplay = isReplay;  // once the cards have heard of it
  // The replay buttons and the filter buttons take turns.
  _ReplayBtnsRoot->SetActive(isReplay);
  _FiltersBtnsRoot->SetActive(!isReplay);
  isReplay ? _BackToLiveBtn->EnableButton() : _BackToLiveBtn->DisableButton();
  const bool isPaused = synchro && synchro->IsReplayPaused();
  _PauseIcon->SetActive(!isPaused);
  _PlayIcon->SetActive(isPaused);
}

void TimelineControllerUI::ShowReplayedCard() {
  const auto isReplayed = [](const Card& p_card) { return p_card.point && p_card.point->IsReplayed(); };
  const auto card = std::ranges::find_if(_cards, isReplayed);
  if (card == _cards.end()) return;
  RefreshLayout(*_ScrollRect->Content()->Object().Parent());
  const Rectangle &cards = *_ScrollRect->Content(), &window = *_ScrollRect->Object().FindComponent<Rectangle>();
  const float place = cards.Object().ToLocal(card->object->Position()).x - cards.Area().x;
  const float hidden = cards.Width() - window.Width();
  // Brings the card to the middle where the strip allows it. With a window of 400 and 1600 hidden,
  // a card at 1000 gives (1000 - 200) / 1600 = 0.5; one at 100 would fall below 0 and is held at
  // the start.
  if (hidden > 0) _ScrollRect->SetNormalizedPosition(Axis::Horizontal, Clamp01((place - window.Width() / 2) / hidden));
}

void TimelineControllerUI::OnClickPlayPause() {
  const auto synchro = KrondoSynchroController::Instance();
  if (!synchro) return;
  if (synchro->IsReplayPaused()) {
    synchro->ResumeReplay();
  } else {
    synchro->PauseReplay();
  }
  // Init listens for changes of mode and of point, so a pause has to redraw the icons here. During
  // a replay this also brings its card back to the middle.
  ShowReplay();
}

}  // namespace orlax
