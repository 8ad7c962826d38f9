/*
 * Keeps what all drawn elements share. A setter that gets a new value raises the version, and if
 * the value lies outside the quads it also tells the canvas.
 */
#include "engine/interface/Graphic.h"

#include "engine/interface/Canvas.h"

namespace orlax {

void Graphic::SetColor(const Color& p_color) {
  if (_color == p_color) return;
  _color = p_color;
  Redraw();
}

void Graphic::SetTint(const Color& p_tint) {
  if (_tint == p_tint) return;
  _tint = p_tint;
  Redraw();
}

void Graphic::SetCutOut(bool p_cutOut) {
  if (_cutOut == p_cutOut) return;
  _cutOut = p_cutOut;
  RedrawCanvas();
}

void Graphic::SetMaterial(std::shared_ptr<Material> p_material) {
  if (_material == p_material) return;
  _material = std::move(p_material);
  RedrawCanvas();
}

Rectangle& Graphic::GetRectangle() const {
  Rectangle* rectangle = Object().FindComponent<Rectangle>();
  // Adds the rectangle on demand; OnWake calls this so that one exists from then on.
  return rectangle ? *rectangle : Object().AddComponent<Rectangle>();
}

const std::shared_ptr<Texture>& Graphic::DrawnTexture() const {
  // The result is a reference, so the empty pointer has to outlive the call.
  static const std::shared_ptr<Texture> none;
  return none;
}

void Graphic::RedrawCanvas() {
  Redraw();
  // An inactive graphic needs no note here, as OnEnable sends one.
  if (IsActiveAndEnabled()) Canvas::NoteChange(Object());
}

void Graphic::OnWake() {
  GetRectangle();
}

void Graphic::OnEnable() {
  Canvas::NoteChange(Object());
}

void Graphic::OnDisable() {
  Canvas::NoteChange(Object());
}

}  // namespace orlax
