/*
 * Builds a page for trying out translated texts and touch controls. The builder of the page's
 * template lays out the controls and stores references to them in one Menu component, which also
 * receives their taps and changes. Menu uses these references from OnStart on, so the builder has
 * to fill them before that. A change of language comes back to Menu::Write, which fills the
 * dropdown anew and marks the language's button.
 */
#include <array>

#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Mask.h"
#include "engine/interface/Slider.h"
#include "gallery/GalleryPages.h"
#include "ui_kit/controls/CustomDropdown.h"
#include "ui_kit/controls/ScrollViewHelper.h"
#include "ui_kit/kit/BadgeView.h"
#include "ui_kit/kit/Kit.h"
#include "ui_kit/translations/MivoLocalization.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

using namespace Kit;

namespace {

// --- The list of statistics

const Template<CustomDropdownItem> StatisticTemplate("Statistic", [](SceneObject& p_row, CustomDropdownItem& p_view) {
  RowOn(p_row, {.ground = Ground::Raised, .pad = {12, 0}, .gap = 8, .height = 34});
  p_view.Label = Text(p_row, Type::Plain);
  Share(p_view.Label);
  p_view.Checkmark = Icon(p_row, Icons::Check, 16, Paint::Accent).Object();
  p_view.Button = ButtonOn(p_row);
  // The colours go to the row's own picture, which therefore has to be there already; RowOn gets
  // its ground above for this.
  p_view.Button->entries = {{.targetGraphicToColor = p_row.FindComponent<Picture>(),
                             .normalColor = Paint::Raised,
                             .highlightedColor = Paint::KeyPoint}};
});

/// Folds its list down over what comes after it.
const Template<CustomDropdown> StatisticsTemplate("Statistics", [](SceneObject& p_row, CustomDropdown& p_view) {
  RowOn(p_row, {.ground = Ground::Raised, .pad = {12, 0}, .gap = 8, .height = 40});
  p_view._Caption = Text(p_row, Type::Strong);
  Share(p_view._Caption);
  Icon(p_row, Icons::ChevronDown, 18, Paint::Soft);
  p_view._Trigger = ButtonOn(p_row);

  SceneObject& panel = Column(p_row);
  // A canvas with its own sorting order lets the open list be drawn over what comes later on the
  // page.
  panel.AddComponent<Canvas>().SetSortingOrder(5);
  PlaceAt(panel, Edge::Bottom, -4);
  // With the pivot at the top edge the panel keeps its upper end in place and grows downwards as
  // the list unfolds.
  panel.FindComponent<Rectangle>()->SetPivot({0.5f, 1});
  SceneObject& list = Column(panel, {.ground = Ground::Raised});
  list.FindComponent<Picture>()->SetCornerRadius(12);
  // The mask cuts the items off at the edge of the list.
  list.AddComponent<Mask>();
  list.AddComponent<CanvasGroup>();
  p_view._Panel = panel;
  p_view._Content = list.GetComponent<Rectangle>();
  p_view._ItemTemplate = StatisticTemplate;
});

// --- What changes with the language, or at a touch

constexpr std::array Statistics{"Stat_Heatmap", "Stat_First_Serves", "Stat_Returns", "Stat_Distance"};
constexpr std::array Players{"Åsa Lövdal",  "Hana Nakamura", "Inés Barrera", "Mia Okafor",
                             "Zoé Lambert", "Lena Brandt",   "Ana Ferreira", "Noor Haddad"};

// Holds what can be chosen on the page. A button's index in its list is the number its tap hands
// over, and player is the index of the chosen one in players.
struct Menu final : Component {
  Ref<CustomDropdown> statistics;
  std::vector<Ref<CustomHoverButton>> languages, sets, players;
  Ref<Label> speed;
  Ref<ScrollViewHelper> strip;
  std::size_t player = 0;

  // Listens for later changes of language and writes once for the present one. The two choices
  // mark the first set and the first player, so neither list may be empty by now.
  void OnStart() override {
    MivoLocalization::OnLocalizationChanged().Add(*this, &Menu::Write);
    Write();
    ChooseSet(0);
    ChoosePlayer(0);
  }
  void Write() {
    // The options are thrown away and added again in the new language, so the chosen index is kept
    // over this and put back. That works because the order of the keys stays the same, and it is
    // done without notice because the choice has not changed.
    const int chosen = statistics->Value();
    statistics->ClearOptions();
    std::vector<std::string> names;
    for (const char* key : Statistics) names.push_back(Translate(key));
    statistics->AddOptions(names);
    statistics->SetValueWithoutNotify(chosen);
    for (const auto& language : languages) {
      // Compares the object's name with the current language, so a button has to bear exactly the
      // name that its tap passes on.
      language->SetSelectedManually(language->Name() == TranslationsApiManager::CurrentLanguage());
    }
  }
  // Goes through all buttons and not just the new one, so that the one chosen before loses its
  // mark.
  static void Mark(const std::vector<Ref<CustomHoverButton>>& p_buttons, std::size_t p_chosen) {
    for (std::size_t i = 0; i < p_buttons.size(); ++i) p_buttons[i]->SetSelectedManually(i == p_chosen);
  }
  void ChooseSet(std::size_t p_set) { Mark(sets, p_set); }
  void ChoosePlayer(std::size_t p_player) {
    player = p_player;
    Mark(players, player);
    // Brings the chosen name to the middle of the strip, also when it was reached with the arrows
    // and may lie out of sight.
    strip->CenterScrollViewAnimationNew(*players[player]->GetComponent<Rectangle>(), true);
  }
  void Step(int p_by) {
    const int last = static_cast<int>(players.size()) - 1;
    // Calculates with signed numbers, since 0 - 1 would wrap round in an unsigned index. With
    // eight players, -1 at the first stays at 0 and +1 at the last stays at 7.
    ChoosePlayer(static_cast<std::size_t>(std::clamp(static_cast<int>(player) + p_by, 0, last)));
  }
  // The cast cuts the fraction off, so 187.9 shows as 187 km/h. The namespace is spelled out
  // because Menu's own Write would hide the function for labels.
  void ShowSpeed(float p_speed) { orlax::Write(*speed, std::to_string(static_cast<int>(p_speed)) + " km/h"); }
};

void AddLanguages(Element p_parent, Menu& p_menu) {
  SceneObject& row = Row(p_parent, {.gap = 8});
  const auto add = [&](const char* p_name, TextKey p_key) {
    CustomHoverButton& button = TextButton(row, Press::Quiet, p_key);
    button.Object().SetName(p_name);
    Share(button);
    // The tap keeps only the pointer to the name, which is fine for the string literals passed
    // below, as they live as long as the program.
    p_menu.languages.push_back(OnTap(button, p_menu, [p_name] {
      const auto delivered = TranslationsApiManager::FileLocationType::Relative_To_Streaming_Assets;
      TranslationsApiManager::UpdateCurrentLanguage(p_name, {delivered});
    }));
  };
  add("English", "Language_English");
  add("French", "Language_French");
  add("Arabic", "Language_Arabic");
}

void AddSpeed(Element p_parent, Menu& p_menu) {
  SceneObject& head = Row(p_parent, {.gap = 8});
  Share(Text(head, Type::Small, "Fastest_Serve", Paint::Soft));
  p_menu.speed = Text(head, Type::Strong);

  SceneObject& touch = Row(p_parent, {.height = 24});
  auto& slider = touch.AddComponent<Slider>();
  const auto bar = [&](Element p_on, Paint p_paint) -> Rectangle& {
    Picture& picture = GroundOn(Row(p_on), Ground::Row);
    picture.SetColor(p_paint);
    picture.SetCornerRadius(2);
    Cover(picture, {0, 10});
    return picture.GetRectangle();
  };
  // The clear ground draws nothing, but gives the slider a graphic that covers the full height of
  // the row, more than the thin bars do.
  GroundOn(touch, Ground::Row).SetColor(Color::Clear());
  slider.SetTargetGraphic(touch.GetComponent<Graphic>());
  // The order here is the order of drawing: the track, the filled part over it, and the handle on
  // top.
  bar(touch, Paint::Raised);
  slider.SetFill(bar(touch, Paint::Accent));
  Picture& handle = Photo(touch, 18);
  handle.SetColor(Paint::Ink);
  PlaceAt(handle, Spot::MiddleLeft);
  handle.GetRectangle().SetPivot({0.5f, 0.5f});
  slider.SetHandle(handle.GetRectangle());
  slider.SetRange(120, 240);
  // Joined before the first value is set, so that this value can reach the label too. ShowSpeed
  // writes through p_menu.speed, which is therefore filled at the top. In the range from 120 to
  // 240, 204 lies at (204 - 120) / 120 = 0.7 of the way.
  slider.Changed.Add(p_menu, &Menu::ShowSpeed);
  slider.SetValue(204);
}

void AddPlayers(Element p_parent, Menu& p_menu) {
  SceneObject& row = Row(p_parent, {.gap = 8, .height = 44});
  OnTap(IconButton(row, Press::Bare, Icons::ChevronLeft, TextKey::Unchecked("Previous player")), p_menu, &Menu::Step,
        -1);
  SceneObject& strip = Strip(row, {.pad = {16, 0}, .gap = 6, .height = 36});
  OnTap(IconButton(row, Press::Bare, Icons::ChevronRight, TextKey::Unchecked("Next player")), p_menu, &Menu::Step, 1);
  for (const char* name : Players) {
    SceneObject& chip = Row(strip, {.ground = Ground::Raised, .pad = {14, 0}, .height = 36});
    Label& label = Text(chip, Type::Plain);
    Write(label, name);
    // The size before the button is added is the index it will get: 0 for the first name, 7 for
    // the last. The tap and the list agree only as long as each button is added right after this.
    CustomHoverButton& button = OnTap(chip, p_menu, &Menu::ChoosePlayer, p_menu.players.size());
    ChoiceOn(chip, label);
    p_menu.players.emplace_back(button);
  }
  // The strip is the part that moves; the mask and the scrolling belong to its parent.
  strip.Parent()->FindComponent<Mask>()->SetFade({16, 0});
  p_menu.strip = strip.Parent()->AddComponent<ScrollViewHelper>();
}

const Template<Menu> LanguagesTemplate("Languages", [](SceneObject& p_root, Menu& p_menu) {
  SceneObject& screen = ScreenOn(p_root, 0, Paint::Night);
  SceneObject& page = Column(screen, {.pad = {0, 50, 0, 0}, .gap = 12});
  Cover(page);
  AddLanguages(page, p_menu);

  SceneObject& middle = Row(page, {.gap = 12, .align = Spot::UpperLeft});
  Share(middle);
  SceneObject& menu = Column(middle, {.ground = Ground::Card, .pad = 16, .gap = 12, .width = 290});
  Text(menu, Type::Title, "MainView_3DStats_Button");
  // Still without options here; Menu::Write adds them in the current language.
  p_menu.statistics = StatisticsTemplate(menu);
  SceneObject& sets = Row(menu, {.gap = 8, .height = 36});
  for (const char* set : {"1", "2", "3"}) {
    SceneObject& tab = Row(sets, {.ground = Ground::Raised, .height = 36, .align = Spot::MiddleCentre});
    Share(tab);
    Label& label = Text(tab, Type::Strong);
    label.SetText(set);
    // Gets its index in the same way as the players' buttons do, from the size of the list before
    // it is added.
    CustomHoverButton& button = OnTap(tab, p_menu, &Menu::ChooseSet, p_menu.sets.size());
    button._BounceEffect = true;
    ChoiceOn(tab, label, Paint::Raised, Paint::KeyPoint);
    p_menu.sets.emplace_back(button);
  }
  AddSpeed(menu, p_menu);

  SceneObject& right = Column(middle, {.gap = 12});
  Share(right);
  SceneObject& message = Column(right, {.ground = Ground::Card, .pad = 16, .gap = 10});
  Icon(Row(message), Icons::Offline, 28, Paint::Accent);
  Text(message, Type::Title, "Popup_Offline_Title");
  Text(message, Type::Body, "Popup_Offline_Desc", Paint::Soft);
  SceneObject& buttons = Row(message, {.gap = 8});
  Share(TextButton(buttons, Press::Main, "Retry_Btn", Icons::Reload));
  CustomHoverButton& back = TextButton(buttons, Press::Quiet, "Geoblocking_Button");
  Share(back);
  // Shows the button in its disabled state, next to one that can be pressed.
  back.DisableButton();
  AddPlayers(right, p_menu);
});

}  // namespace

void BuildLanguagesPage() {
  LanguagesTemplate.Make();
}

}  // namespace orlax
