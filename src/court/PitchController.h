#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "court/PitchData.h"
#include "engine/scene/Template.h"
#include "tracked_players/skeleton/IPitchController.h"

namespace orlax {

/// The courts that there are, one for a sport and a type.
struct PitchTemplatesAsset {
  struct PitchTemplates {
    orlax::Sport Sport;
    PitchType Type;
    Template<PitchData> PitchTemplate;
  };
  std::vector<PitchTemplates> Templates;
};

struct PitchOptions final : Options {
  std::optional<Vector2> PitchSize;  // of the real court in metres: along x, along z
  Vector2 TrackedShare{1, 1};        // see `IPitchController`
  orlax::Sport Sport = Sport::Tennis;
  PitchType Type = PitchType::Home;
  orlax::Style Style = orlax::Style::Default;
  std::shared_ptr<const PitchTemplatesAsset> Templates;
  Ref<SceneObject> Root;  // none puts the court at the top of the scene

  /// Size, templates and root don't count.
  bool Equals(const Options* p_other) const override;
};

/// The court of one instance ("3D"): made from a template, sized, in one of its styles, and hidden until it is shown.
class PitchController : public IPitchController {
 public:
  void Init(const Options* p_options) override;
  void OnDestroy() override;

  /// Shows one style and hides the others; the default one stands in for a style that the court doesn't have.
  void SetStyle(Style p_style);
  void SetActive(bool p_active) {
    if (_root) _root->SetActive(p_active);
  }

  const Ref<SceneObject>& Root() const { return _root; }
  // None without a court, which `Init` has reported
  Ref<SceneObject> PitchRoot() const override { return PartOf(&PitchData::PitchRoot); }
  Ref<SceneObject> TrackingRoot() const override { return PartOf(&PitchData::TrackingRoot); }
  Ref<SceneObject> VisualizationsRoot() const { return PartOf(&PitchData::VisualisationsRoot); }
  const Ref<PitchData>& GetPitchData() const { return _pitchData; }

  std::optional<Vector2> GetFieldSizeScaled() const override;
  std::optional<Vector2> GetFieldSizeUnScaled() const override;
  Vector2 TrackedShare() const override { return _trackedShare; }
  Vector3 CalculateRatioScalePitch() const override { return RatioOf(GetFieldSizeScaled()); }
  Vector3 CalculateRatioScalePitchUnscaled() const override { return RatioOf(GetFieldSizeUnScaled()); }

 private:
  Ref<SceneObject> PartOf(Ref<SceneObject> PitchData::*p_part) const {
    return _pitchData ? (*_pitchData).*p_part : Ref<SceneObject>();
  }
  bool HasPitchData() const;
  Vector3 RatioOf(const std::optional<Vector2>& p_fieldSize) const;

  Ref<PitchData> _pitchData;
  Ref<SceneObject> _root;
  std::optional<Vector2> _realPitchSize;
  Vector2 _trackedShare{1, 1};
};

}  // namespace orlax
