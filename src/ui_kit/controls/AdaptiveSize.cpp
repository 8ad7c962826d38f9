/*
 * Sizes or scales interface elements by the state of the screen. On start, each component
 * subscribes to the resolution checker and applies the current state at once; later changes come
 * through the same OnResolutionChanged. The rectangles are settled in OnWake, before that first
 * call.
 */
#include "ui_kit/controls/AdaptiveSize.h"

#include "engine/interface/Layout.h"
#include "ui_kit/kit/Kit.h"

namespace orlax {

namespace {

template <class T>
void Follow(T& p_component) {
  const auto checker = ResolutionChecker::Instance();
  if (!checker) return;
  checker->OnResolutionChanged.Add(p_component, &T::OnResolutionChanged);
  p_component.OnResolutionChanged(checker->CurrentState());
}

}  // namespace

void AdaptiveButtonSize::OnWake() {
  if (!RectToResize) RectToResize = GetComponent<Rectangle>();
}

void AdaptiveButtonSize::OnStart() {
  Follow(*this);
}

void AdaptiveButtonSize::OnResolutionChanged(ScreenState p_state) const {
  if (!RectToResize) return;
  // Just one bonus is ever added: with the defaults a main button is 44, and 48 on a medium or a
  // big screen.
  float size = IsMainBtn ? MainBtnSize : SecondaryBtnSize;
  if (p_state == ScreenState::Medium) size += MediumScreenBonus;
  if (p_state == ScreenState::Big) size += BigScreenBonus;
  RectToResize->SetSize({ResizeInHeightOnly ? RectToResize->Width() : size, size});
  // Where a group gives out the room, it has to know.
  if (RectToResize->GetComponent<LayoutElement>()) Kit::SetSize(RectToResize, ResizeInHeightOnly ? 0 : size, size);
}

void AdaptiveRectScale::OnWake() {
  // A list that was filled beforehand stays as it is, without the own rectangle.
  if (!RectsToScale.empty()) return;
  if (const auto own = GetComponent<Rectangle>()) RectsToScale.push_back(own);
}

void AdaptiveRectScale::OnStart() {
  Follow(*this);
}

float AdaptiveRectScale::GetScale(ScreenState p_state) const {
  if (p_state == ScreenState::Big) return BigScale;
  // Whatever is neither Big nor Medium gets SmallScale.
  return p_state == ScreenState::Medium ? MediumScale : SmallScale;
}

void AdaptiveRectScale::OnResolutionChanged(ScreenState p_state) const {
  const float scale = GetScale(p_state);
  for (const Ref<Rectangle>& rectangle : RectsToScale) {
    if (rectangle) rectangle->Object().SetLocalScale({scale, scale, 1});
  }
}

}  // namespace orlax
