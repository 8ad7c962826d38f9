/*
 * Picks image addresses and works out the state of a tennis match from documents that may leave
 * parts out. What a document names comes first, and the score or the clock fills in. `Winner`
 * counts sets through `WinnerOfSet`, which in turn asks `GetCurrentSetNumber` whether a set is
 * behind; that one must not call back, or they would recurse without end.
 */
#include "match_data/models/MatchInfosModels.h"

#include <algorithm>
#include <cctype>
#include <cstdlib>
#include <span>
#include <tuple>

#include "engine/core/Number.h"

namespace orlax::match {

namespace {

/// The sizes of the first image of a type.
std::span<const ImageSize> SizesOf(const std::vector<Image>& p_images, int p_type) {
  const auto image = std::ranges::find(p_images, p_type, [](const Image& p_image) { return p_image.type.id; });
  if (image == p_images.end()) return {};
  // A view into the image's own list, valid only while the caller's images stay alive and
  // unchanged.
  return image->resources;
}

}  // namespace

std::string FindImageUrl(const std::vector<Image>& p_images, int p_type, int p_size, bool p_allowOtherSize) {
  const auto sizes = SizesOf(p_images, p_type);
  const auto exact = std::ranges::find(sizes, p_size, [](const ImageSize& p_resource) { return p_resource.size.id; });
  if (exact != sizes.end()) return exact->url;
  // Size -1 takes the first size whatever `p_allowOtherSize` says. With sizes 1 and 3, asking for
  // 2 gives size 1, or nothing if others aren't allowed.
  return sizes.empty() || (p_size != -1 && !p_allowOtherSize) ? "" : sizes.front().url;
}

std::string FindSharpImageUrl(const std::vector<Image>& p_images, int p_type, int p_size) {
  const auto sizes = SizesOf(p_images, p_type);
  const auto rank = [&](const ImageSize& p_resource) {
    const int size = p_resource.size.id;
    // Compared from left to right, false first: an address, then being large enough, then
    // closeness. Of sizes 2 and 4, a request for 3 takes 4.
    return std::tuple(p_resource.url.empty(), size < p_size, std::abs(size - p_size));
  };
  const auto nearest = std::ranges::min_element(sizes, {}, rank);
  return nearest == sizes.end() ? "" : nearest->url;
}

SkeletonModels::OnlineUrlType SkeletonModels::GetOnlineUrlType() const {
  if (url.empty() || type.id < TYPE_DEFAULT || type.id > TYPE_REALISTIC) return OnlineUrlType::None;
  return static_cast<OnlineUrlType>(type.id);
}

bool TennisMatchInfosModel::IsAhead(std::int64_t p_now) const {
  constexpr std::int64_t usualDelay = 10 * 60'000;
  if (IsMatchOver()) return false;
  if (period.id != 0) return period.id == PERIOD_ID_PRE_GAME;
  // Reached only without a period. A kickoff at 12:00 with no status either counts as ahead until
  // 12:10.
  return status.id != 0 ? IsIncoming() : p_now < GetKickoff() + usualDelay;
}

bool TennisMatchInfosModel::IsOver() const {
  static constexpr int over[] = {4, 5, 8, 9, 10};
  return std::ranges::find(over, status.id) != std::end(over);
}

std::string TennisMatchInfosModel::Winner() const {
  if (winner == "A" || winner == "B") return winner;
  if (!IsMatchOver()) return {};
  const auto setsOf = [this](std::string_view p_side) {
    // Goes through side A's sets only, as `WinnerOfSet` needs a set on both sides anyway.
    return std::ranges::count(contestantA.score.set, p_side,
                              [this](const SetScore& p_set) { return WinnerOfSet(p_set.id); });
  };
  constexpr std::ptrdiff_t fewest = 2;  // that decide a match; who leads with one may have given up
  const auto a = setsOf("A"), b = setsOf("B");
  if (std::max(a, b) < fewest || a == b) return {};
  return a > b ? "A" : "B";
}

namespace {

/// Whether a set is over after so many games. Tie-breaks are played at six all, or at twelve all.
bool IsPlayed(int p_ofA, int p_ofB) {
  const int most = std::max(p_ofA, p_ofB), lead = std::abs(p_ofA - p_ofB);
  // 6-4, 7-6 and 13-12 are over; 6-5 and 12-12 are not.
  return most >= 6 && (lead >= 2 || most == 7 || most == 13);
}

}  // namespace

std::string TennisMatchInfosModel::WinnerOfSet(std::string_view p_setId) const {
  const auto a = std::ranges::find(contestantA.score.set, p_setId, &SetScore::id);
  const auto b = std::ranges::find(contestantB.score.set, p_setId, &SetScore::id);
  if (a == contestantA.score.set.end() || b == contestantB.score.set.end()) return {};
  // Flags decide only when they differ; otherwise the games do.
  if (a->isWinner != b->isWinner) return a->isWinner ? "A" : "B";
  const int ofA = NumberFromText<int>(a->games).value_or(0), ofB = NumberFromText<int>(b->games).value_or(0);
  if (ofA == ofB) return {};
  // The next set has begun, or this one was the last and wasn't given up.
  const bool isLast = IsMatchOver() && IsPlayed(ofA, ofB);
  // While set "2" is current, 5-3 in it gives no winner, but 6-4 in set "1" does.
  if (p_setId >= GetCurrentSetNumber() && !isLast) return {};  // of one digit each
  return ofA > ofB ? "A" : "B";
}

std::string TennisMatchInfosModel::GetCurrentSetNumber() const {
  if (!current.set.empty()) return current.set;
  const auto &a = contestantA.score.set, &b = contestantB.score.set;
  const auto gamesAt = [](const std::vector<SetScore>& p_sets, std::size_t p_index) {
    return p_index < p_sets.size() ? NumberFromText<int>(p_sets[p_index].games).value_or(0) : 0;
  };
  std::size_t latest = 1;
  bool isPlayed = false;
  for (std::size_t i = 0; i < std::max(a.size(), b.size()); ++i) {
    const int ofA = gamesAt(a, i), ofB = gamesAt(b, i);
    if (ofA + ofB == 0) continue;  // yet to be played, or never was
    latest = i + 1;
    isPlayed = IsPlayed(ofA, ofB);
  }
  // `latest` counts from one, so as an index it points at the following set. After 6-4, a
  // following "0" makes the result "2", an empty text leaves "1".
  const bool hasNextBegun = isPlayed && !IsMatchOver() && latest < a.size() && !a[latest].games.empty();
  return std::to_string(hasNextBegun ? latest + 1 : latest);
}

bool TennisMatchInfosModel::IsContestantA(std::string_view p_contestantId) const {
  const auto lower = [](char p_letter) { return std::tolower(static_cast<unsigned char>(p_letter)); };
  // Without the check for empty, an empty id would match a player who isn't known yet.
  return !p_contestantId.empty() && std::ranges::equal(contestantA.player1.id, p_contestantId, {}, lower, lower);
}

}  // namespace orlax::match
