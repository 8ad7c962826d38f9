/*
 * Flips the horizontal layout of single elements when the writing direction changes. Enabling an
 * element and a change of localization both lead to `Refresh`, which compares the direction with
 * the last one seen and calls `Mirror` only when they differ. Since the same `Mirror` serves both
 * ways, each one must restore the former state when it runs a second time.
 */
#include "ui_kit/offered/UIAlign.h"

#include "engine/interface/Label.h"
#include "engine/interface/LayoutGroups.h"

namespace orlax {

void UIAlign::Refresh() {
  const bool isRightToLeft = MivoLocalization::CurrentLanguageIsRTL();
  // The remembered direction starts as left to right, so elements are expected to be laid out that
  // way, and the first call changes nothing in such a language.
  if (isRightToLeft == _wasLastRightToLeft) return;
  _wasLastRightToLeft = isRightToLeft;
  Mirror();
}

void UIAlign::OnEnable() {
  RefreshContent::OnEnable();
  Refresh();
}

void AnchorAlign::Mirror() {
  Rectangle& rectangle = *GetComponent<Rectangle>();
  const Vector2 min = rectangle.AnchorMin(), max = rectangle.AnchorMax();
  const Vector2 position = rectangle.AnchoredPosition();
  rectangle.SetPivot({1 - rectangle.Pivot().x, rectangle.Pivot().y});
  // Minimum and maximum trade places so that they stay in order: 0.1 to 0.3 becomes 0.7 to 0.9.
  rectangle.SetAnchors({1 - max.x, min.y}, {1 - min.x, max.y});
  rectangle.SetAnchoredPosition({-position.x, position.y});
}

void ImageAlign::Mirror() {
  const Vector3 scale = Object().LocalScale();
  Object().SetLocalScale({-scale.x, scale.y, scale.z});
}

void ScrollViewContentAlign::Mirror() {
  if (!_ChangeAnchor) return;
  Rectangle& rectangle = *GetComponent<Rectangle>();
  // Taken from the pivot before it is overwritten: 0 gives 1, and the next call gives 0 again.
  const float edge = 1 - rectangle.Pivot().x;
  rectangle.SetAnchors({edge, 0}, {edge, 1});
  rectangle.SetPivot({edge, 0.5f});
}

void TextAlign::Mirror() {
  Label& label = *GetComponent<Label>();
  TextFormat format = label.Format();
  if (_ChangeAlignement) format.alignment = format.alignment.Mirrored();
  if (_ChangeMargins) std::swap(format.margins.left, format.margins.right);
  label.SetFormat(format);
}

namespace {

/// Both enumerations name the left side first and the right side last in each of their rows.
ChildAlignment Mirrored(ChildAlignment p_alignment) {
  const int place = static_cast<int>(p_alignment);
  // Finds the start of the row and counts back from its end: 3 becomes 5, 4 stays 4, 5 becomes 3.
  return static_cast<ChildAlignment>(place - place % 3 + 2 - place % 3);
}
GridCorner Mirrored(GridCorner p_corner) {
  // Flipping the lowest bit swaps 0 with 1 and 2 with 3.
  return static_cast<GridCorner>(static_cast<int>(p_corner) ^ 1);
}

void MirrorPlaces(const Component& p_align) {
  LayoutGroup& group = *p_align.GetComponent<LayoutGroup>();
  group.SetChildAlignment(Mirrored(group.ChildAlignment()));
  if (auto* grid = dynamic_cast<GridGroup*>(&group)) grid->SetStartCorner(Mirrored(grid->StartCorner()));
}

}  // namespace

void HorizontalLayoutAlign::Mirror() {
  const int moving = _ChangeChildOrder ? Object().ChildCount() : 0;
  // Moving each child to the front in turn reverses them: A B C becomes B A C, then C B A.
  for (int i = 0; i < moving; ++i) Object().Child(i).SetSiblingIndex(0);
  if (_ChangeChildAlignement) MirrorPlaces(*this);
}

void VerticalLayoutAlign::Mirror() {
  if (_ChangeChildAlignement) MirrorPlaces(*this);
}

}  // namespace orlax
