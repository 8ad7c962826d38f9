#pragma once

#include <algorithm>
#include <array>
#include <cstddef>
#include <cstdint>

#include "engine/render/Mesh.h"
#include "tracked_players/body/AthleteBones.h"

namespace orlax::athlete {

/// Shares of bones on one point, before the four largest are taken.
class Shares {
 public:
  explicit Shares(bool p_isLeft) : _isLeft(p_isLeft) {}

  /// Bones are those of the right side; for a point on the left their counterparts are meant.
  void Add(int p_bone, float p_share, bool p_onOtherSide = false) {
    if (p_share <= 0.0f) return;
    if (p_bone >= BoneIndex::Clavicle && _isLeft != p_onOtherSide) p_bone += BoneIndex::Side;
    for (std::size_t i = 0; i < _count; ++i) {
      if (_bones[i] == p_bone) {
        _shares[i] += p_share;
        return;
      }
    }
    _bones[_count] = p_bone;
    _shares[_count++] = p_share;
  }

  BoneWeights Largest() const {
    auto shares = _shares;
    BoneWeights result;
    float sum = 0;
    for (std::size_t i = 0; i < 4; ++i) {
      const auto best = static_cast<std::size_t>(std::max_element(shares.begin(), shares.end()) - shares.begin());
      result.bones[i] = static_cast<std::uint8_t>(shares[best] > 0.0f ? _bones[best] : 0);
      result.weights[i] = shares[best];
      sum += shares[best];
      shares[best] = 0.0f;
    }
    for (float& weight : result.weights) weight /= sum;
    return result;
  }

 private:
  bool _isLeft;
  std::array<int, 32> _bones{};
  std::array<float, 32> _shares{};
  std::size_t _count = 0;
};

}  // namespace orlax::athlete
