#pragma once

#include "engine/scene/Component.h"

namespace orlax {

/// A component that carries an id of something kept elsewhere, a text's key for one. Lets tools list who uses it.
template <class T>
class ComponentCanFindAllRefs : public Component {
 public:
  virtual bool CheckIfStatement(const T& p_value) const = 0;
};

}  // namespace orlax
