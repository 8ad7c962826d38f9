#pragma once

#include <algorithm>

#include "engine/interface/Rectangle.h"

namespace orlax {

/// Keeps a ground as wide as the content that lies on it, but no wider than another element.
class BackgroundFillContentSizeWithMaxSize final : public Component {
 public:
  Ref<Rectangle> _MaxWidth;
  Ref<Rectangle> _Content;

  /// Runs by itself at the start, and when the content changes its size.
  void FillContentSize() {
    Rectangle& ground = *GetComponent<Rectangle>();
    ground.SetSizeDelta({std::min(_Content->Width(), _MaxWidth->Width()), ground.SizeDelta().y});
  }
  void OnStart() override {
    _Content->Resized.Add(*this, &BackgroundFillContentSizeWithMaxSize::FillContentSize);
    FillContentSize();
  }
};

}  // namespace orlax
