#pragma once

#include <vector>

#include "stats3d/KrondoVisu.h"

namespace orlax {

/// Shows what has been chosen in the menu, without any data of a match: on each player's half of the court stands a
/// marker for each set, and those that the choice means can be seen. To try menu and frame with.
class TestVisuStat : public KrondoVisu {
 public:
  Template<SceneObject> MarkerTemplate;  // set by the scene

 protected:
  void AddMarkers(SceneObject& p_parent, float p_height);

 private:
  struct ObjectInfos {
    Ref<SceneObject> MarkerObject;
    PlayerSelected Player;
    FilterSetId Set;
  };
  void Draw(FilterSetId p_filter, PlayerSelected p_player) override;
  void Clear() override {}

  std::vector<ObjectInfos> _objects;
};

/// With things that stand on the court.
class TestVisuStat1 final : public TestVisuStat {
  void InitChild() override { AddMarkers(*Root(), 0.5f); }
};

/// With elements of the interface, on a canvas that lies on it.
class TestVisuStat2 final : public TestVisuStat {
 public:
  Template<SceneObject> RootCanvas;  // set by the scene

 private:
  void InitChild() override { AddMarkers(RootCanvas(Root()), 0.01f); }
};

}  // namespace orlax
