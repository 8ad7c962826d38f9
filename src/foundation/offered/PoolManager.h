#pragma once

#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/Template.h"
#include "foundation/offered/Pool.h"

namespace orlax {

enum class SceneType { OnceLoad, DontDestroy };

/// Named pools of copies of a template, for the whole process.
class PoolManager final : public Component {
 public:
  SceneType TypeLoad = SceneType::OnceLoad;
  Ref<PoolManager> instance;  // another one that makes this one superfluous

  template <class T>
  static void PoolInstaller(const Template<T>& p_template, int p_size, const std::string& p_idGroup,
                            SceneObject* p_poolParent = nullptr) {
    Install(
        p_template.Name(), [=] { return Ref<SceneObject>(p_template.Make().Object()); }, p_size, p_idGroup,
        p_poolParent);
  }
  /// None for an unknown id.
  static Ref<SceneObject> GetFromPool(const std::string& p_idGroup);
  static void BackToPool(const Ref<SceneObject>& p_item, const std::string& p_idGroup);

  void OnWake() override;

 private:
  static void Install(const std::string& p_name, const std::function<Ref<SceneObject>()>& p_make, int p_size,
                      const std::string& p_idGroup, SceneObject* p_poolParent);
};

/// One list of copies of one template. An inactive copy is a free one.
class SimplePooling final : public Component {
 public:
  template <class T>
  explicit SimplePooling(const Template<T>& p_template)
      : _make([=] { return Ref<SceneObject>(p_template.Make().Object()); }) {}

  void PoolInstaller(int p_size);
  Ref<SceneObject> InstantiateObject();
  Ref<SceneObject> Spawn();
  void BackToPool(const Ref<SceneObject>& p_object) { p_object->SetActive(false); }

 private:
  std::function<Ref<SceneObject>()> _make;
  std::vector<Ref<SceneObject>> _pool;
};

}  // namespace orlax
