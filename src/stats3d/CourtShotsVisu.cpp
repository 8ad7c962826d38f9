/*
 * Shows single shots and zone shares of both players from one document. Draw clears the court,
 * shows the document it already holds and starts listening if it doesn't yet; each receipt runs
 * ShowShots again. ShowShots reads the shots on a worker, then sets up zones, shares and what the
 * derived class adds, and last the shots. Clear also drops the document, so that the next Draw
 * waits for a receipt.
 */
#include "stats3d/CourtShotsVisu.h"

#include <algorithm>
#include <charconv>

#include "engine/loop/Waits.h"
#include "ui_kit/controls/Accessibility.h"
#include "ui_kit/translations/TranslateNumber.h"

namespace orlax {

const Color CourtShotsVisu::Yellow = Color::Hex(0xf1ec47);
const Color CourtShotsVisu::Pink = Color::Hex(0xf04cff);
const std::array<Color, 3> CourtShotsVisu::ZoneColors{Color::Hex(0xc4d0e4), Color::Hex(0x38e08c), Color::Hex(0x6fc0ff)};

namespace {

struct ZoneShare {
  struct ZoneId {
    int id = 0;
    ORLAX_RECORD(ZoneId, id)
  };
  float value = 0;
  ZoneId id;
  ORLAX_RECORD(ZoneShare, value, id)
};

// Ends with a dot, since the filter's prefix and the name of the field are appended directly.
const char* PlayerField(int p_player) {
  return p_player == 0 ? "contestantA.player1." : "contestantB.player1.";
}

}  // namespace

void CourtShotsVisu::InitChild() {
  _marks = SceneObject::Create("Shots", Root().Get()).AddComponent<StatisticsMarks>();
  for (const int player : {0, 1}) {
    Side& side = _sides[static_cast<std::size_t>(player)];
    side.ground = SceneObject::Create("Zones", Root().Get()).AddComponent<StatisticsMarks>();
    side.ground->order = -1;  // below the shots
    // Starts hidden, so that ShowZones finds it inactive the first time and calls Come.
    side.ground->Object().SetActive(false);
    side.zones = Zones(player);
    for (const Zone& zone : side.zones) {
      constexpr float gap = 0.08f;
      // Each patch is 8 cm shorter than its zone both ways, which leaves a visible line between
      // neighbours.
      side.ground->AddGround(zone.centre, {zone.size.x - gap, zone.size.y - gap}, zone.color);
      CourtChip& chip = AddChip(player, ChipTemplate, zone.chip, {.along = zone.alongZone});
      chip.Ground->SetBorder(1.5f, zone.color);
      // Same order as side.zones: WriteShares matches chips and zones by index.
      side.chips.emplace_back(chip);
    }
  }
}

CourtChip& CourtShotsVisu::AddChip(int p_player, const Template<CourtChip>& p_template, Vector3 p_place,
                                   const CourtLabels::Option& p_option) {
  CourtChip& chip = p_template(SignsOf(p_player));
  Labels()->Add(chip.Object(), p_place, p_option);
  // Stays hidden until ShowZones or the derived class has something to show in it.
  chip.Object().SetActive(false);
  return chip;
}

/// A player's figures lie in his half of the court. A service may tell his shots where they came down in play.
static match::ARVisuShot InOwnHalf(int p_player, match::ARVisuShot p_shot) {
  for (auto* place : {&p_shot.coordinates.bounce, &p_shot.coordinates.hit}) {
    // Player 1 has the positive x, player 0 the negative. Both signs change together, a half turn
    // about the middle of the court, so left and right stay the player's own: for player 0, (0.3,
    // 0.1) becomes (-0.3, -0.1). Missing places are passed over.
    if (!*place || ((*place)->x > 0) == (p_player == 1)) continue;
    (*place)->x = -(*place)->x;
    (*place)->y = -(*place)->y;
  }
  return p_shot;
}

void CourtShotsVisu::Clear() {
  _listening.Stop();
  _document = {};
  Erase();
}

void CourtShotsVisu::Erase() {
  // Before the marks are cleared, so that a run still waiting for its worker can't put old shots
  // back.
  _showing.Cancel();
  _marks->Clear();
  for (const int player : {0, 1}) HidePlayer(player);
}

void CourtShotsVisu::Draw(FilterSetId, PlayerSelected) {
  Erase();
  if (_document.Exists) _showing = ShowShots();
  if (!_listening) _listening = Listen<DataDocument>(VisuId(), {*this, &CourtShotsVisu::OnShotsReceived});
}

void CourtShotsVisu::OnShotsReceived(const Received<DataDocument>& p_document) {
  // Without a new document the last one is kept and shown again.
  if (p_document) _document = *p_document;  // else it may still come
  _showing = ShowShots();
}

Task<> CourtShotsVisu::ShowShots() {
  // Document and choice are taken before the wait. Shots and shares then belong together, even if
  // the members change while the worker reads.
  const DataDocument document = _document;
  const std::string prefix = FromFilterIdToPrefix(Choices().Filter());
  const std::array<bool, 2> isShown = {IsShown(0), IsShown(1)};
  const auto read = [document, prefix, isShown] {
    Shots shots;
    for (const std::size_t player : {0u, 1u}) {
      // Leaves his list empty, so the loop over the shots adds none for him.
      if (!isShown[player]) continue;
      shots[player] = document.GetClassValueOrSetDefault<std::vector<match::ARVisuShot>>(
          PlayerField(static_cast<int>(player)) + prefix + "shots");
    }
    return shots;
  };
  const Shots shots = co_await OnWorker(read);
  _marks->Renew();
  for (const int player : {0, 1}) {
    // For hidden players too: a receipt comes here without Erase, and what the derived class
    // showed for the last document must go.
    HidePlayer(player);
    ShowZones(player, isShown[static_cast<std::size_t>(player)]);
    if (!isShown[static_cast<std::size_t>(player)]) continue;
    const std::string base = PlayerField(player) + prefix + "stats.";
    WriteShares(_sides[static_cast<std::size_t>(player)], document, base);
    // Has to come before AddShot, which may compare each shot with what is read here, as
    // ServicePlacementsVisu does with the fastest serve.
    DrawPlayer(player, document, base);
  }
  // In turn, so that both sides fill at once.
  for (std::size_t i = 0; i < std::max(shots[0].size(), shots[1].size()); ++i) {
    for (const int player : {0, 1}) {
      const auto& own = shots[static_cast<std::size_t>(player)];
      // The longer list goes on alone: with 3 and 1 shots the order is A, B, A, A.
      if (i < own.size()) AddShot(player, InOwnHalf(player, own[i]));
    }
  }
  _marks->Come();
}

void CourtShotsVisu::ShowZones(int p_player, bool p_show) {
  const Side& side = _sides[static_cast<std::size_t>(p_player)];
  // Only when the ground was hidden; a new document for visible zones just changes their numbers.
  if (p_show && !side.ground->Object().IsActive()) side.ground->Come();
  side.ground->Object().SetActive(p_show);
  for (const Ref<CourtChip>& chip : side.chips) chip->Object().SetActive(p_show);
}

void CourtShotsVisu::WriteShares(const Side& p_side, const DataDocument& p_document, const std::string& p_base) const {
  std::vector<ZoneShare> shares;
  for (const std::string& list : ZoneLists()) {
    const auto part = p_document.GetClassValueOrSetDefault<std::vector<ZoneShare>>(p_base + list);
    shares.insert(shares.end(), part.begin(), part.end());
  }
  for (std::size_t i = 0; i < p_side.zones.size(); ++i) {
    // A zone that no list names gets 0. If an id comes twice, the first in the order of ZoneLists
    // counts.
    const auto share =
        std::ranges::find(shares, p_side.zones[i].id, [](const ZoneShare& p_share) { return p_share.id.id; });
    char percent[32];
    // Writes the shortest form, 33 as "33" and 12.5 as "12.5", with a point in every locale. It
    // sets no closing zero, so the text is passed on as a range.
    char* end = std::to_chars(std::begin(percent), std::end(percent), share == shares.end() ? 0 : share->value).ptr;
    p_side.chips[i]->Value->SetText(TranslateNumber({percent, end}));
  }
}

}  // namespace orlax
