/*
 * Keeps the state of the on-device tools and shows the panel that belongs to it. Data gathers from
 * the moment the object wakes: log lines, start sequences, documents and menu items are stored in
 * plain members, whether or not anything is on the screen. The first state other than `CannotShow`
 * builds the widgets, which then catch up from those members. After that `SetState` alone decides
 * which button and which panel is active, so every change of visibility goes through it. The log
 * is the one part shared between threads, and has its own lock.
 */
#include "app_shell/debug/DebugOptionsController.h"

#include <algorithm>
#include <utility>

#include "app_shell/debug/DebugControls.h"
#include "engine/interface/Canvas.h"
#include "engine/text/RichText.h"
#include "foundation/SequenceLogger.h"
#include "tracking_api/TrackingApiManager.h"
#include "ui_kit/controls/UXInput.h"

namespace orlax {

using namespace Kit;

namespace {

// The log keeps this many lines; the next one pushes out the oldest.
constexpr std::size_t s_mostLines = 100;
constexpr int s_order = 2000;  // in front of all screens, also of those that say why nothing can be shown
constexpr IconShape s_tool{
    "M14.7 6.3a1 1 0 0 0 0 1.4l1.6 1.6a1 1 0 0 0 1.4 0l3.77-3.77a6 6 0 0 1-7.94 7.94l-6.91 6.91a2.12 2.12 0 0 1-3-3l"
    "6.91-6.91a6 6 0 0 1 7.94-7.94l-3.76 3.76z"};

/// Lists side by side, each as high as the room.
SceneObject& Columns(SceneObject& p_panel) {
  SceneObject& row = Row(p_panel, {.gap = 20});
  row.FindComponent<HorizontalGroup>()->SetStretchesChildren(false, true);
  Share(row);
  return row;
}

/// The start's log has colours for a bright ground.
std::string OnNight(std::string p_text) {
  for (const auto& [dark, light] :
       {std::pair<std::string, const char*>("=green>", "=#6fdc8c>"), {"=red>", "=#ff7b7d>"}}) {
    // The search goes on from the place just replaced. It comes to an end because no replacement
    // contains the text being looked for.
    for (auto at = p_text.find(dark); at != std::string::npos; at = p_text.find(dark, at)) {
      p_text.replace(at, dark.size(), light);
    }
  }
  return p_text;
}

// The line break goes in front of a line only once there is some text, so "a" and "b" give two
// lines, while empty lines at the very start vanish.
std::string Joined(const std::vector<std::string>& p_lines) {
  std::string text;
  for (const std::string& line : p_lines) text += (text.empty() ? "" : "\n") + line;
  return text;
}

}  // namespace

void DebugOptionsController::OnWake() {
  QuillmarSingleton::OnWake();
  // A surplus instance leaves before it registers any listener or menu item.
  if (IsSurplus()) return;
  // Lines can come from any thread, so this only stores them under the lock and raises a flag.
  // Widgets are touched in `WriteConsole`, which `OnStep` calls.
  _listener = std::make_unique<Log::Listener>([this](const LogLine& p_line) {
    const std::scoped_lock lock(_lock);
    _lines.push_front(p_line);
    if (_lines.size() > s_mostLines) _lines.pop_back();
    _hasNewLines = true;
  });
  // The flag is remembered because the choice that shows it is built later, in `BuildAppConfig`.
  SequenceLogger::Init({*this, [this](bool p_inConsole) { _logsInConsole = p_inConsole; }});
  // A new line arrives here with an empty old text, which makes `OnSequenceLog` append it; the
  // second listener brings the old text along to have it replaced.
  SequenceLogger::SetListeners({*this, [this](const std::string& p_line) { OnSequenceLog({}, p_line); }},
                               {*this, &DebugOptionsController::OnSequenceLog});
  AddMenuItem("Settings", [this](SceneObject& p_page) {
    std::vector<std::string> levels;
    for (const auto& [value, name] : EnumNamesOf(TrackingLogLevel())) levels.emplace_back(name);
    AddDebugChoice(p_page, "What the tracking writes to the log", levels, 0,
                   {*this, [](int p_level) {
                      // The chosen place is cast straight to the level, which holds as long as the
                      // names are listed in the enumerators' order and their values count up from
                      // 0.
                      TrackingApiManager::Instance()->SetLogLevel(static_cast<TrackingLogLevel>(p_level));
                    }});
  });
}

// --- Whether it is there

void DebugOptionsController::SetRemoteConfigAsReceived(bool p_isDebugDevice) {
  _isDebugDevice = p_isDebugDevice;
  if (!p_isDebugDevice) {
    SetState(DebugMenuState::CannotShow);
  } else {
    // Only a device that couldn't show the tools goes to `Hidden`. If the configuration comes
    // again while a panel is open, the panel stays open.
    SetState(_state == DebugMenuState::CannotShow ? DebugMenuState::Hidden : _state);
  }
}

// Can be called again with the same state to apply a changed button setting, as
// `OnButtonVisibilityChanged` and `SetHiddenButton` do.
void DebugOptionsController::SetState(DebugMenuState p_state) {
  _state = p_state;
  // `_button` also tells whether the widgets exist. A device that never gets past `CannotShow`
  // builds nothing and leaves at the next line.
  if (p_state != DebugMenuState::CannotShow && !_button) Build();
  if (!_button) return;
  const bool canShow = p_state != DebugMenuState::CannotShow;
  // At most one way in is active at the edge: the visible button, or the one for double taps. A
  // button of the scene takes the place of the visible one only.
  _button->SetActive(canShow && _isButtonVisible && !_sceneButton);
  if (_sceneButton) _sceneButton->SetActive(canShow && _isButtonVisible);
  _hiddenButton->SetActive(canShow && !_isButtonVisible);
  // `Hidden` and `CannotShow` have no panel, so either of them closes whatever is open.
  for (const auto& [state, panel] : _panels) panel->SetActive(state == p_state);
}

void DebugOptionsController::OnButtonVisibilityChanged(bool p_isVisible) {
  _isButtonVisible = p_isVisible;
  SetState(_state);
}

void DebugOptionsController::SetHiddenButton(Button& p_button) {
  p_button.Clicked.Add(*this, [this] { SetState(DebugMenuState::MenuOptions); });
  // Switched off here because `SetState` returns early while nothing is built, and would leave the
  // scene's button showing on a device without the tools.
  p_button.Object().SetActive(false);
  _sceneButton = p_button.Object();
  SetState(_state);
}

void DebugOptionsController::OnStep() {
  if (_state == DebugMenuState::Console) WriteConsole();
}

// --- On the screen

void DebugOptionsController::Build() {
  // Everything hangs below one child of this object. The panels start inactive, and the `SetState`
  // call that led here then activates the right one.
  SceneObject& root = SceneObject::Create("Debug menu", &Object());
  BuildButton(root);
  BuildOptions(root);
  BuildMenu(root);
  BuildAppConfig(root);
  BuildConsole(root);
}

void DebugOptionsController::BuildButton(SceneObject& p_root) {
  SceneObject& room = ScreenOn(SceneObject::Create("Button", &p_root), s_order);
  CustomHoverButton& open = OnTap(IconButton(room, Press::Quiet, s_tool, TextKey::Unchecked("Tools")), *this,
                                  &DebugOptionsController::SetState, DebugMenuState::MenuOptions);
  open.Object().SetName("Debug");
  PlaceAt(open, Spot::MiddleRight);
  _button = open.Object();
  // Lies at the same spot as the visible button but has no icon, and listens for a double tap
  // instead of a single one.
  SceneObject& hidden = Row(room, {.width = 44, .height = 44});
  hidden.SetName("Hidden debug");
  ButtonOn(hidden);
  hidden.AddComponent<UXInput>().doubleClick.Add(*this, [this] { SetState(DebugMenuState::MenuOptions); });
  PlaceAt(hidden, Spot::MiddleRight);
  _hiddenButton = hidden;
}

SceneObject& DebugOptionsController::AddPanel(SceneObject& p_root, DebugMenuState p_state, const std::string& p_title) {
  SceneObject& panel = SceneObject::Create(p_title, &p_root);
  panel.SetActive(false);
  // One above the button's order, so an open panel covers the button.
  SceneObject& room = ScreenOn(panel, s_order + 1, Paint::Night);
  panel.FindComponent<Picture>()->SetColor(Paint::Night.WithAlpha(0.97f));
  panel.FindComponent<Picture>()->SetTouchTarget(true);
  SceneObject& column = Column(room, {.gap = 8, .keepsSides = true});
  Cover(column);
  SceneObject& head = Row(column, {.height = 40});
  Text(head, Type::Title).SetText(p_title);
  Space(head);
  OnTap(IconButton(head, Press::Quiet, Icons::Close, "Close_Btn"), *this, &DebugOptionsController::SetState,
        DebugMenuState::Hidden)
      .Object()
      .SetName("Close tools");
  // Registers the panel with its state; `SetState` finds it only through this list.
  _panels.emplace_back(p_state, panel);
  return column;
}

void DebugOptionsController::BuildOptions(SceneObject& p_root) {
  SceneObject& panel = AddPanel(p_root, DebugMenuState::MenuOptions, "Tools");
  SceneObject& row = Row(panel, {.gap = 8});
  for (const auto& [state, name] : {std::pair(DebugMenuState::DebugMenu, "Settings"),
                                    {DebugMenuState::AppConfig, "Start and configuration"},
                                    {DebugMenuState::Console, "Log"}}) {
    AddDebugButton(row, name).Clicked.Add(*this, [this, state] { SetState(state); });
  }
  AddDebugChoice(panel, "The button at the edge of the screen", {"Visible", "Hidden: tap twice"}, 0,
                 {*this, [this](int p_choice) { OnButtonVisibilityChanged(p_choice == 0); }});
}

// --- Settings

void DebugOptionsController::BuildMenu(SceneObject& p_root) {
  SceneObject& columns = Columns(AddPanel(p_root, DebugMenuState::DebugMenu, "Settings"));
  _tabs = List(columns, {.gap = 6});
  SetSize(*_tabs->Parent(), 130, 0);
  _pages = List(columns, {.gap = 8});
  // Items added before the tools were built, such as the one from `OnWake`, get their tab and page
  // here.
  for (MenuItem& item : _items) ShowMenuItem(item);
}

void DebugOptionsController::AddMenuItem(const std::string& p_id, Page p_page) {
  if (std::ranges::count(_items, p_id, &MenuItem::id) > 0) {
    Log::Warning("Menu item " + p_id + " already exists");
    return;
  }
  MenuItem& item = _items.emplace_back(MenuItem{p_id, std::move(p_page), {}, {}});
  // Without `_tabs` the item just waits in the list until `BuildMenu` shows it.
  if (_tabs) ShowMenuItem(item);
}

// `p_item` refers into `_items`, so a page's fill function must not add menu items itself: the
// vector could move its elements meanwhile.
void DebugOptionsController::ShowMenuItem(MenuItem& p_item) {
  p_item.button = AddDebugButton(_tabs, p_item.id);
  // Captures the id and not the item, whose address changes when the vector grows.
  p_item.button->Clicked.Add(*this, [this, id = p_item.id] { SelectMenuItem(id); });
  p_item.page = Column(_pages, {.gap = 8});
  p_item.fill(*p_item.page);
  // The first item shown becomes the open one. Selecting again after each addition hides the new
  // page unless it is the open one.
  if (_shownItem.empty()) _shownItem = p_item.id;
  SelectMenuItem(_shownItem);
}

void DebugOptionsController::SelectMenuItem(const std::string& p_id) {
  _shownItem = p_id;
  for (const MenuItem& item : _items) {
    // While `BuildMenu` goes through the list, the later items have no button or page yet.
    if (!item.page) continue;
    item.button->SetSelectedManually(item.id == p_id);
    item.page->SetActive(item.id == p_id);
  }
}

// --- The start, and what the remote configuration says

void DebugOptionsController::BuildAppConfig(SceneObject& p_root) {
  SceneObject& columns = Columns(AddPanel(p_root, DebugMenuState::AppConfig, "Start and configuration"));
  SceneObject& start = List(columns, {.gap = 8});
  _sequenceText = AddDebugText(start);
  AddDebugChoice(start, "These lines in the application's log", {"No", "Yes"}, _logsInConsole ? 1 : 0,
                 {*this, [](int p_choice) { SequenceLogger::OnActivateLogsChanged(p_choice == 1); }});
  _documentList = List(columns, {.gap = 4});
  // The widgets exist from here on, so what arrived earlier is written now.
  WriteSequences();
  WriteDocuments();
}

// Replaces the first line equal to `p_old` and keeps its place. An empty or unknown `p_old`
// appends the new line instead, so no message is lost.
void DebugOptionsController::OnSequenceLog(const std::string& p_old, const std::string& p_new) {
  const auto old = std::ranges::find(_sequences, p_old);
  if (p_old.empty() || old == _sequences.end()) {
    _sequences.push_back(p_new);
  } else {
    *old = p_new;
  }
  WriteSequences();
}

void DebugOptionsController::WriteSequences() {
  if (_sequenceText) _sequenceText->SetRichText(OnNight(Joined(_sequences)));
}

// A known name keeps its position in the list and only gets the new text.
void DebugOptionsController::AddToScrollView(const std::string& p_name, const std::string& p_text) {
  const auto known = std::ranges::find(_documents, p_name, &Document::name);
  if (known == _documents.end()) {
    _documents.push_back({p_name, p_text});
  } else {
    known->text = p_text;
  }
  WriteDocuments();
}

void DebugOptionsController::WriteDocuments() {
  // Before the tools are built the documents just stay stored. The loop below needs children
  // destroyed at once, since it runs until the count reaches 0.
  if (!_documentList) return;
  while (_documentList->ChildCount() > 0) _documentList->Child(0).DestroyNow();
  for (const Document& document : _documents) {
    Text(_documentList, Type::Strong, Paint::Accent).SetText(document.name);
    AddDebugText(_documentList, document.text);
  }
}

// --- The application's log

void DebugOptionsController::BuildConsole(SceneObject& p_root) {
  _consoleText = AddDebugText(List(AddPanel(p_root, DebugMenuState::Console, "Log")));
}

void DebugOptionsController::WriteConsole() {
  std::vector<std::string> lines;
  {
    const std::scoped_lock lock(_lock);
    // The flag is cleared only when the console is written, so lines that came while another panel
    // was open appear at the first step after opening it. Without new lines the label isn't
    // touched.
    if (!std::exchange(_hasNewLines, false)) return;
    for (const LogLine& line : _lines) {
      // Escaped before the colour tags are added, so that markup inside a message shows as text
      // while the tags still work.
      const std::string text = RichText::Escape(line.text);
      if (line.level == LogLevel::Info) {
        lines.push_back(text);
      } else {
        lines.push_back((line.level == LogLevel::Error ? "<color=red>" : "<color=orange>") + text + "</color>");
      }
    }
  }
  // Runs after the lock is released, so threads that log needn't wait for the label.
  // `_consoleText` exists by now, because the `Console` state can't be reached without `Build`.
  _consoleText->SetRichText(OnNight(Joined(lines)));
}

}  // namespace orlax
