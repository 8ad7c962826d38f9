/*
 * Builds a ranking of a thousand players with a card beside it for the chosen one. MakePlayer
 * derives a player from the index alone, so the rows and the card agree without a stored list. A
 * tap on a row goes through PlayerRows::Choose to PlayerCard::Show, which fills the card's
 * existing parts anew. The card has to be built before the rows, because building the rows chooses
 * the first one at once. Rows and card share a single texture with all the flags.
 */
#include <array>
#include <string>

#include "engine/animation/Tween.h"
#include "engine/interface/Button.h"
#include "engine/interface/Fitters.h"
#include "engine/interface/Mask.h"
#include "engine/interface/ScrollView.h"
#include "engine/interface/Scrollbar.h"
#include "engine/maths/Scalar.h"
#include "gallery/GalleryPages.h"
#include "gallery/GalleryParts.h"
#include "sample_match/Pictures.h"
#include "sample_match/SamplePeople.h"

namespace orlax {

using namespace Gallery;

namespace {

constexpr int PlayerCount = 1000;
constexpr float RowHeight = 56;

// The lengths 7 and 9 are also written out in MakePlayer's arithmetic, so they have to change
// together with it, as does the number of countries.
struct Country {
  const char* code;
  const char* name;
  std::array<const char*, 7> first;
  std::array<const char*, 9> last;
  // Puts the last name in front when the full name is put together.
  bool familyFirst = false;
};
// A country's index here is what Player::country holds, and it also decides where the flag lies in
// the shared texture. Each country code used by the sample people has to be in this table, because
// MakePlayer searches it until the code matches.
const std::array<Country, 6> Countries{{
    {"SWE",
     "Sweden",
     {"Nils", "Ebba", "Axel", "Signe", "Vidar", "Tyra", "Love"},
     {"Åkerblad", "Björnstam", "Dahlkvist", "Ekholt", "Frösell", "Granhed", "Hjortmark", "Lövdal", "Sjöbrand"}},
    {"ITA",
     "Italy",
     {"Dario", "Livia", "Tullio", "Noemi", "Ettore", "Flora", "Ivano"},
     {"Bellorini", "Cavastri", "Dorigatti", "Fumagani", "Grassenti", "Lovisano", "Morandelli", "Pestalotti",
      "Zanchino"}},
    {"FRA",
     "France",
     {"Rémi", "Solène", "Théo", "Maëlle", "Loïc", "Anaïs", "Édouard"},
     {"Aubertain", "Brécourt", "Chauvelin", "Delormeau", "Étiévant", "Fauconnet", "Garnerin", "Lefranchet",
      "Vauclair"}},
    {"NED",
     "Netherlands",
     {"Joost", "Fenna", "Ruben", "Sanne", "Daan", "Lotte", "Thijs"},
     {"van Aalst", "Boomgaard", "ter Doest", "Eikelboom", "Hoekzema", "de Kanter", "Molenveld", "Rietdijk",
      "Zandhoven"}},
    {"JPN",
     "Japan",
     {"蓮", "葵", "湊", "陽菜", "樹", "凛", "悠真"},
     {"朝倉", "泉川", "大森", "柏木", "桐島", "白鳥", "滝沢", "夏目", "三輪"},
     true},
    {"GHA",
     "Ghana",
     {"Kofi", "Esi", "Yaw", "Abena", "Kojo", "Akua", "Ekow"},
     {"Amponti", "Boadiwaa", "Dankwari", "Fosuhene", "Gyamerah", "Kwartemaa", "Nsiahene", "Opokuwa", "Tawiahene"}},
}};

// The country is an index into Countries. The picture is empty for invented players; otherwise it
// points to the id in the sample data and does not own it.
struct Player {
  std::string name;
  int country = 0;
  int points = 0;
  int change = 0;  // of the rank, since last week
  std::string_view picture;
};

/// The people of the sample match lead, and many others follow.
Player MakePlayer(int p_index) {
  Player player;
  // The unsigned product may wrap, which is well defined, and the shift drops its lower bits. The
  // same index gives the same number each time, so a row's arrow and the card's figure match.
  const auto noise = static_cast<unsigned>(p_index) * 2654435761u >> 8;
  // Falls with the rank, steeply at first: index 0 gets 11,480, index 20 gets 11,480 / 1.9, about
  // 6,042, and index 999 about 250.
  player.points = RoundToInt(11'480 / (1 + 0.045f * static_cast<float>(p_index)));
  // The remainder is 0 to 6, so the change lies between -3 and 3. The first three players keep
  // their rank.
  player.change = p_index < 3 ? 0 : static_cast<int>(noise % 7) - 3;
  if (p_index < static_cast<int>(std::size(sample::People))) {
    const sample::Person& person = sample::People[p_index];
    player.name = std::string(person.firstName) + " " + std::string(person.lastName);
    player.picture = person.id;
    while (Countries[static_cast<std::size_t>(player.country)].code != person.country) ++player.country;
    return player;
  }
  // Goes through all pairs of names in an order that looks like none.
  const std::size_t pair = static_cast<std::size_t>(p_index) * 149 % (6 * 7 * 9);
  // One number below 378 holds three choices: the remainder by 6 is the country, the next digit in
  // base 7 the first name, and the rest the last name. 158 gives country 2, first name 26 % 7 = 5
  // and last name 158 / 42 = 3. As 149 shares no factor with 378, names repeat only after 378
  // indices.
  player.country = static_cast<int>(pair % 6);
  const Country& country = Countries[pair % 6];
  const std::string first = country.first[pair / 6 % 7];
  const std::string last = country.last[pair / 42];
  player.name = country.familyFirst ? last + " " + first : first + " " + last;
  return player;
}

// Gives null if there is no picture of that name, so a caller has to be ready for that. The bytes
// are decoded straight from the file's string, which stays alive until the return.
std::shared_ptr<Texture> LoadPicture(const std::string& p_name) {
  const std::optional<std::string> file = sample::DrawPicture(p_name);
  if (!file) return nullptr;
  return Texture::Decode({reinterpret_cast<const std::uint8_t*>(file->data()), file->size()});
}

/// All flags in one texture, so that the whole list is drawn with it.
std::shared_ptr<Texture> MakeFlags() {
  constexpr int width = 48, height = 32;
  Image all(width * static_cast<int>(Countries.size()), height);
  for (std::size_t i = 0; i < Countries.size(); ++i) {
    // Read without a test for absence, so there has to be a flag picture for each country in the
    // table.
    const std::string file = *sample::DrawPicture("flags/" + std::string(Countries[i].code) + "-small.png");
    const auto flag = Image::Decode({reinterpret_cast<const std::uint8_t*>(file.data()), file.size()});
    // Copies row by row, four bytes to a pixel, which needs flags of at least 48 by 32. The flag
    // of country i starts at x = 48 * i, so the third begins at 96.
    for (int y = 0; y < height; ++y) std::copy_n(flag->At(0, y), width * 4, all.At(width * static_cast<int>(i), y));
  }
  return std::make_shared<Texture>(std::move(all));
}

Picture& AddFlag(SceneObject& p_parent, const std::shared_ptr<Texture>& p_flags, int p_country) {
  Picture& flag = AddPanel(p_parent, Color::White(), 3);
  Sprite sprite;
  sprite.texture = p_flags;
  // Cuts one flag out of the shared texture, in pixels. The shown size of 27 by 18 keeps the same
  // proportion of 3 to 2.
  sprite.area = {static_cast<float>(p_country) * 48, 0, 48, 32};
  flag.SetSprite(sprite);
  SetSize(flag, 27, 18);
  return flag;
}

// Sets one comma, which is enough below a million: 11480 becomes 11,480, and 250 stays as it is.
// The points here do not go above 11,480.
std::string Grouped(int p_number) {
  std::string text = std::to_string(p_number);
  if (text.size() > 3) text.insert(text.size() - 3, ",");
  return text;
}

/// Shows one player of the list: a photo, some figures, and the year's points.
class PlayerCard final : public Component {
 public:
  explicit PlayerCard(std::shared_ptr<Texture> p_flags) : _flags(std::move(p_flags)) {}

  // Makes the parts once, from top to bottom, and leaves the texts empty for Show to fill. The
  // object needs its vertical group and layout element beforehand, since this method and Fit use
  // them.
  void Build() {
    Object().FindComponent<VerticalGroup>()->SetSpacing(16);
    Picture& frame = AddPanel(Object(), Paint::Raised, 16);
    _frame = frame;
    frame.Object().AddComponent<Mask>();
    _photo = AddPanel(frame.Object(), Color::White());
    // The photo keeps its proportions and covers the whole frame; the frame's mask cuts off what
    // hangs over.
    _photo->Object().AddComponent<AspectFitter>().SetMode(AspectMode::EnvelopeParent);
    // Stands in for the photo when a player has none; Show leaves just one of the two visible.
    _letter = AddCaption(frame, "", 96, Color::White().WithAlpha(0.85f), Fonts::DisplayBold);
    _name = AddText(Object(), "", 28, Paint::Ink, Fonts::DisplayBold);
    _name->SetWrap(false);
    _name->SetAutoSize(18, 28);
    SetSize(*_name, 0, 34);
    SceneObject& home = Row(Object(), {.gap = 10});
    _flag = AddFlag(home, _flags, 0);
    _country = AddText(home, "", 16, Paint::Soft);

    SceneObject& figures = Row(Object(), {.gap = 12});
    figures.GetComponent<HorizontalGroup>()->SetStretchesChildren(true, false);
    // Pairs the address of each label's field with its caption, so that one loop can build the
    // three columns and store the labels.
    for (auto& [value, name] : {std::pair{&_rank, "Rank"}, {&_points, "Points"}, {&_change, "This week"}}) {
      SceneObject& column = Column(figures, {.gap = 2});
      *value = AddText(column, "", 24, Paint::Ink, Fonts::DisplayBold);
      AddText(column, name, 13, Paint::Soft);
    }
    SceneObject& months = Column(Object(), {.gap = 12});
    months.AddComponent<LayoutElement>().SetFlexibleHeight(1);
    _months = months;
    AddText(months, "Points won in each month", 13, Paint::Soft);
    SceneObject& chart = Row(months, {.gap = 6});
    auto& bars = *chart.FindComponent<HorizontalGroup>();
    bars.SetChildAlignment(ChildAlignment::LowerLeft);
    bars.SetStretchesChildren(true, true);
    chart.AddComponent<LayoutElement>().SetFlexibleHeight(1);
    for (Ref<Picture>& bar : _bars) {
      // The row's layout sets the size of this clear panel and not of the bar inside. That leaves
      // the bar's anchors free to be animated.
      Picture& room = AddPanel(chart, Color::Clear());
      bar = AddPanel(room.Object(), Paint::Accent, 4);
      bar->SetGradient(Gradient(Color::Hex(0x7fae1f), Color::White()), 90);
      // Both anchors lie at the bottom, so a bar starts with no height. Show then raises the upper
      // one to a share of the room.
      bar->GetRectangle().SetAnchors({0, 0}, {1, 0});
      bar->GetRectangle().SetSizeDelta({});
    }
    // Fit reads the frame and the months, so it comes after both are made. The listener handles
    // later sizes, the direct call the present one.
    Object().FindComponent<Rectangle>()->Resized.Add(*this, &PlayerCard::Fit);
    Fit();
  }

  void Show(const Player& p_player, int p_rank) {
    const Country& country = Countries[static_cast<std::size_t>(p_player.country)];
    _photo->SetTexture(
        p_player.picture.empty() ? nullptr : LoadPicture("players/" + std::string(p_player.picture) + "-head-big.png"));
    _photo->SetEnabled(!p_player.picture.empty());
    // A UTF-8 character tells its length in the first byte, and cutting it apart would leave
    // broken text. A plain N takes one byte, Å two and 蓮 three. The name must not be empty.
    const auto first = static_cast<unsigned char>(p_player.name[0]);
    const std::size_t letter = first >= 0xE0 ? 3 : first >= 0x80 ? 2 : 1;  // its bytes
    _letter->SetText(p_player.picture.empty() ? p_player.name.substr(0, letter) : "");
    _name->SetText(p_player.name);
    Sprite flag = _flag->GetSprite();
    // Only the cut-out moves along the shared texture; no other picture is loaded for the flag.
    flag.area.x = static_cast<float>(p_player.country) * 48;
    _flag->SetSprite(flag);
    _country->SetText(country.name);
    _rank->SetText(std::to_string(p_rank));
    _points->SetText(Grouped(p_player.points));
    _change->SetText(
        p_player.change == 0 ? "–" : (p_player.change > 0 ? "+" : "−") + std::to_string(std::abs(p_player.change)));
    for (std::size_t i = 0; i < _bars.size(); ++i) {
      // Depends on the rank and the month only, so a player shows the same bars each time.
      const auto noise = (static_cast<unsigned>(p_rank) * 97u + static_cast<unsigned>(i) * 31u) * 2654435761u >> 16;
      // Lies between 0.15 and 0.15 + 99 * 0.0085 = 0.9915, so each bar can be seen and none grows
      // out of its room.
      const float share = 0.15f + static_cast<float>(noise % 100) * 0.0085f;
      // A quick second choice could come while the bars still move. Ending the old movement first
      // keeps two of them from pulling at the same anchor; the new one starts a little later from
      // bar to bar, 0.165 seconds for the last.
      Tween::KillAllOf(_bars[i]->GetRectangle());
      Tween::To(_bars[i]->GetRectangle(), Animated::AnchorMax, {1, share}, 0.35f)
          .With(Ease::OutCubic)
          .After(0.015f * static_cast<float>(i));
    }
  }

 private:
  /// A low screen has no room for the months.
  void Fit() {
    // Only the height decides, while the wishes set below for the card concern its width. A
    // further resize caused by them therefore leads to the same answer.
    const bool isLow = Object().FindComponent<Rectangle>()->Height() < 480;
    SetSize(*_frame, 0, isLow ? 185.0f : 210.0f);
    const auto wish = GetComponent<LayoutElement>();
    wish->SetMinWidth(isLow ? 260 : 320);
    wish->SetPreferredWidth(isLow ? 260 : 320);
    _months->SetActive(!isLow);
  }

  std::shared_ptr<Texture> _flags;
  Ref<SceneObject> _months;
  Ref<Picture> _frame, _photo, _flag;
  Ref<Label> _letter, _name, _country, _rank, _points, _change;
  std::array<Ref<Picture>, 12> _bars;
};

/// The list's rows; one of them is chosen.
class PlayerRows final : public Component {
 public:
  PlayerRows(std::shared_ptr<Texture> p_flags, PlayerCard& p_card) : _flags(std::move(p_flags)), _card(p_card) {}

  void Build() {
    // Adds one child for each player in order, so a child's index is the player's index. Choose
    // relies on this; any other child among the rows would shift it.
    for (int i = 0; i < PlayerCount; ++i) AddPlayer(i);
    // Fills the card at once, which is why the card has to be built by now.
    Choose(0);
  }

 private:
  void AddPlayer(int p_index) {
    const Player player = MakePlayer(p_index);
    Picture& row = AddPanel(Object(), Color::Clear(), 12);
    SetSize(row, 0, RowHeight);
    auto& group = row.Object().AddComponent<HorizontalGroup>();
    group.SetChildAlignment(ChildAlignment::MiddleLeft);
    group.SetPadding({14, 0, 26, 0});
    group.SetSpacing(14);
    auto& button = row.Object().AddComponent<Button>();
    // The row's colour belongs to Choose, so the button must not tint it by itself.
    button.SetTransition(ControlTransition::None);
    button.Clicked.Add(*this, [this, p_index] { Choose(p_index); });

    Label& rank = AddText(row.Object(), std::to_string(p_index + 1), 17, Paint::Ink, Fonts::SemiBold);
    SetSize(rank, 40, 0);
    rank.SetAlignment({TextRow::Middle, TextColumn::Right});
    const char* arrow = player.change > 0 ? "▲" : player.change < 0 ? "▼" : "";
    // Without a change the text is empty, but the label keeps its width of 10, so the flags stay
    // in one column.
    Label& change = AddText(row.Object(), arrow, 10, player.change > 0 ? Color::Hex(0x46d08a) : Paint::Live);
    SetSize(change, 10, 0);
    AddFlag(row.Object(), _flags, player.country);
    Label& name = AddText(row.Object(), player.name, 18);
    TextFormat format = name.Format();
    // A long name stays on one line and ends in dots, because the rows have a fixed height.
    format.wrap = false;
    format.overflow = TextOverflow::Ellipsis;
    name.SetFormat(format);
    Share(name);
    Label& points = AddText(row.Object(), Grouped(player.points), 17, Paint::Ink, Fonts::SemiBold);
    points.SetAlignment({TextRow::Middle, TextColumn::Right});
    SetSize(points, 64, 0);
  }

  void Choose(int p_index) {
    // Nothing is chosen on the first call. After that the old row is cleared before the new one is
    // coloured, so tapping the same row twice leaves it marked.
    if (_chosen) _chosen->SetColor(Color::Clear());
    _chosen = Object().Child(p_index).GetComponent<Picture>();
    _chosen->SetColor(Paint::Raised);
    _card->Show(MakePlayer(p_index), p_index + 1);
  }

  std::shared_ptr<Texture> _flags;
  Ref<PlayerCard> _card;
  Ref<Picture> _chosen;
};

// Repeats the padding, the gap of 14 and the rank's width of 40 from the rows, so that the
// headings stand above their columns. A change to one has to be made in the other.
void AddHead(SceneObject& p_card) {
  SceneObject& head = Row(p_card, {.gap = 14});
  head.FindComponent<HorizontalGroup>()->SetPadding({14, 0, 26, 0});
  Label& rank = AddText(head, "Rank", 13, Paint::Soft, Fonts::SemiBold);
  rank.SetAlignment({TextRow::Middle, TextColumn::Right});
  rank.SetWrap(false);
  SetSize(rank, 40, 0);
  Label& player = AddText(head, "Player", 13, Paint::Soft, Fonts::SemiBold);
  // Makes up for the arrow's column, which has no heading: its width of 10 and one gap of 14 give
  // 24, so the word starts above the flags.
  player.SetMargins({24, 0, 0, 0});
  Share(player);
  AddText(head, "Points", 13, Paint::Soft, Fonts::SemiBold);
}

void AddScrollbar(ScrollView& p_scroll, SceneObject& p_view) {
  Picture& bar = AddPanel(p_view, Color::Clear(), 3);
  bar.GetRectangle().SetAnchors({1, 0}, {1, 1});
  bar.GetRectangle().SetPivot({1, 0.5f});
  // The bar is wider than the handle drawn in it, which makes it easier to catch; the margins
  // below set how thin the visible part is.
  bar.GetRectangle().SetSizeDelta({16, -8});
  bar.GetRectangle().SetAnchoredPosition({});
  auto& scrollbar = bar.Object().AddComponent<Scrollbar>();
  Rectangle& handle = CreateRectangle("Handle", &bar.Object());
  handle.SetSizeDelta({});
  Picture& shown = AddPanel(handle.Object(), Paint::Soft.WithAlpha(0.6f), 3);
  shown.GetRectangle().Fill(6, 0, 4, 0);
  scrollbar.SetHandle(handle);
  p_scroll.SetScrollbar(Axis::Vertical, scrollbar, ScrollbarVisibility::AutoHide);
}

}  // namespace

void BuildListPage() {
  SceneObject& page = AddPage();
  auto& both = page.AddComponent<HorizontalGroup>();
  both.SetSpacing(Gap);
  both.SetStretchesChildren(false, true);
  SceneObject& list = AddCard(page, "", 0);
  // A preferred width of 0 with a flexible one lets the list take what the card leaves over,
  // however long its texts are.
  list.FindComponent<LayoutElement>()->SetPreferredWidth(0);
  list.FindComponent<LayoutElement>()->SetFlexibleWidth(1);
  list.FindComponent<VerticalGroup>()->SetPadding({10, 18, 10, 10});
  AddHead(list);

  Picture& view = AddPanel(list, Color::Clear(), 10);
  view.Object().AddComponent<LayoutElement>().SetFlexibleHeight(1);
  // The panel is clear but still takes touches, so the list can also be dragged where no row lies.
  view.SetTouchTarget(true);
  view.Object().AddComponent<Mask>();
  auto& scroll = view.Object().AddComponent<ScrollView>();
  Rectangle& rows = CreateRectangle("Rows", &view.Object());
  rows.SetAnchors({0, 1}, {1, 1});
  // The rows hang from the top edge, and the size fitter sets their height from the content, so
  // they grow downwards: 1000 rows of 56 make 56,000 units.
  rows.SetPivot({0.5f, 1});
  rows.SetSizeDelta({});
  rows.SetAnchoredPosition({});
  rows.Object().AddComponent<VerticalGroup>().SetStretchesChildren(true, false);
  rows.Object().AddComponent<SizeFitter>().SetVerticalFit(SizeFit::Preferred);
  scroll.SetContent(rows);
  AddScrollbar(scroll, view.Object());

  const std::shared_ptr<Texture> flags = MakeFlags();
  SceneObject& side = AddCard(page, "", 320);
  side.FindComponent<LayoutElement>()->SetFlexibleWidth(0);
  auto& card = side.AddComponent<PlayerCard>(flags);
  card.Build();
  rows.Object().AddComponent<PlayerRows>(flags, card).Build();
  // On a narrow screen the list has it all.
  const auto fit = [&side, &area = *page.FindComponent<Rectangle>()] { side.SetActive(area.Width() > 800); };
  // Stays in use after this function has ended; it refers to objects of the scene and not to local
  // values. The call below applies it to the present width.
  page.FindComponent<Rectangle>()->Resized.Add(side, fit);
  fit();
}

}  // namespace orlax
