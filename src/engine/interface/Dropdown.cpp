/*
 * Keeps a chosen index into a list of texts and builds the list of rows anew each time it opens.
 * Every change of the index goes through Set, which keeps it in range, updates the caption and
 * raises Changed if asked to. The open list hangs below the topmost rectangle, not below the
 * control, so the control has to remove it itself through Close.
 */
#include "engine/interface/Dropdown.h"

#include "engine/interface/Canvas.h"
#include "engine/interface/Label.h"
#include "engine/interface/LayoutGroups.h"
#include "engine/interface/Mask.h"
#include "engine/interface/Picture.h"
#include "engine/interface/ScrollView.h"

namespace orlax {

namespace {

constexpr int InFront = 30000;  // above all canvases of the application
constexpr int MostRows = 7;     // before the list scrolls
const Color ListColor = Color::Hex(0x1c2433);
const Color ChosenColor = Color::Hex(0x2f6bff);

}  // namespace

void Dropdown::SetOptions(std::vector<std::string> p_options) {
  // Open rows carry indices and texts of the old options, so the list goes first. Set then fits
  // the index to the new ones without raising Changed.
  Close();
  _options = std::move(p_options);
  Set(_value, false);
}

void Dropdown::SetCaption(const Ref<Label>& p_caption) {
  _caption = p_caption;
  Set(_value, false);
}

void Dropdown::Set(int p_value, bool p_notify) {
  // With three options an index of 5 becomes 2; with none it becomes 0 and the caption is emptied.
  // Options therefore have to be set before the value.
  const int value = std::clamp(p_value, 0, std::max(0, static_cast<int>(_options.size()) - 1));
  const bool isNew = std::exchange(_value, value) != value;
  if (_caption) _caption->SetText(_options.empty() ? "" : _options[static_cast<std::size_t>(value)]);
  if (isNew && p_notify) Changed.Raise(value);
}

/// A list right below the control, on a canvas that covers the screen: a touch beside the list closes it.
void Dropdown::Open() {
  const auto* own = Object().FindComponent<Rectangle>();
  SceneObject* root = &Object();
  while (root->Parent() && root->Parent()->FindComponent<Rectangle>()) root = root->Parent();
  const auto* area = root->FindComponent<Rectangle>();
  if (IsOpen() || _options.empty() || !own || !area) return;

  auto& cover = CreateElement<Picture>("Dropdown list", root);
  cover.Object().AddComponent<Canvas>().SetSortingOrder(InFront);
  cover.GetRectangle().Fill();
  cover.SetColor(Color::Clear());
  auto& outside = cover.Object().AddComponent<Button>();
  outside.SetTransition(ControlTransition::None);
  outside.Clicked.Add(*this, &Dropdown::Close);
  _list = cover.Object();

  const float rowHeight = own->Height();
  const float height = rowHeight * static_cast<float>(std::min(static_cast<int>(_options.size()), MostRows));
  const Vector3 corner = area->Object().ToLocal(own->WorldCorners()[0]);
  auto& frame = CreateElement<Picture>("Frame", &cover.Object());
  frame.SetColor(ListColor);
  frame.SetCornerRadius(12);
  frame.SetShadow(24, Color::Black().WithAlpha(0.5f), {0, -6});
  frame.Object().AddComponent<Mask>();
  Rectangle& frameArea = frame.GetRectangle();
  frameArea.SetPivot({0, 1});
  // Anchoring at the pivot of the area makes anchored positions count from the same origin as
  // `corner`.
  frameArea.SetAnchors(area->Pivot());
  frameArea.SetSize({own->Width(), height});
  // Above the control where there is no room below it.
  const bool hasRoom = corner.y - height >= area->Area().y;
  // The position is the frame's upper left corner. For rows of 40, a height of 280 and an area
  // that ends at -500, a corner at -200 opens below, from -204. A corner at -300 would reach -580,
  // so the frame starts at 24 and ends at -256, 4 above the control.
  frameArea.SetAnchoredPosition({corner.x, hasRoom ? corner.y - 4 : corner.y + rowHeight + height + 4});

  auto& content = CreateRectangle("Content", &frame.Object());
  content.SetPivot({0.5f, 1});
  content.SetAnchors({0, 1}, {1, 1});
  // Full height of all rows: ten rows of 40 give 400 to scroll within a frame of 280.
  content.SetSizeDelta({0, rowHeight * static_cast<float>(_options.size())});
  content.SetAnchoredPosition({});
  auto& scroll = frame.Object().AddComponent<ScrollView>();
  scroll.SetContent(content);

  // The texts stand below the chosen one.
  const float inset =
      _caption ? Object().ToLocal(_caption->GetRectangle().WorldCorners()[0]).x - own->Area().x : rowHeight * 0.4f;
  for (int i = 0; i < static_cast<int>(_options.size()); ++i) {
    auto& row = CreateElement<Picture>("Option", &content.Object());
    row.GetRectangle().SetAnchors({0, 1}, {1, 1});
    row.GetRectangle().SetPivot({0.5f, 1});
    row.GetRectangle().SetSizeDelta({0, rowHeight});
    row.GetRectangle().SetAnchoredPosition({0, -rowHeight * static_cast<float>(i)});
    row.SetColor(i == _value ? ChosenColor : ListColor);
    row.Object().AddComponent<Button>().Clicked.Add(*this, [this, i] {
      // Closing first lets the listeners of Changed find the list closed, so they may open it or
      // set new options.
      Close();
      SetValue(i);
    });
    auto& label = CreateElement<Label>("Text", &row.Object());
    label.GetRectangle().Fill(inset, 0, inset, 0);
    TextFormat format = _caption ? _caption->Format() : TextFormat();
    format.overflow = TextOverflow::Ellipsis;
    format.wrap = false;
    format.alignment = {TextRow::Middle, TextColumn::Left};
    label.SetFormat(format);
    label.SetText(_options[static_cast<std::size_t>(i)]);
  }
}

void Dropdown::Close() {
  if (_list) _list->Destroy();
  // Makes IsOpen false at once, whenever the destruction takes effect.
  _list = {};
}

void Dropdown::OnPointerClick(const PointerEvent& p_event) {
  // Only clicks are checked here; Open itself also works on a control that can't be used.
  if (p_event.button == MouseButton::Left && CanBeUsed()) Open();
}

void Dropdown::OnDisable() {
  Close();
  // The override hides the base method, which still has to reset the pointer state and the tint.
  Control::OnDisable();
}

}  // namespace orlax
