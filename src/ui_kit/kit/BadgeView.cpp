/*
 * Sets a badge's word, ink and ground before switching its object on, and switches it off to hide
 * it.
 */
#include "ui_kit/kit/BadgeView.h"

#include "ui_kit/kit/Kit.h"

namespace orlax {

void BadgeView::Show(TextKey p_key, Paint p_ground, Paint p_ink) {
  Kit::Translate(*_text, p_key);
  _text->SetColor(p_ink);
  Object().FindComponent<Picture>()->SetColor(p_ground);
  Object().SetActive(true);
}

void BadgeView::Hide() {
  Object().SetActive(false);
}

}  // namespace orlax
