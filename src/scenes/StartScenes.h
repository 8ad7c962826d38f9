#pragma once

#include <memory>
#include <vector>

namespace orlax {

struct ClientAsset;
struct SceneRecipe;
enum class MatchView;

/// The scenes of the application, in their order: the first one leads through the start into the match.
///
///   Scenes::Current().SetBuildList(StartScenes(client));
///   Scenes::Current().Load(0);
std::vector<SceneRecipe> StartScenes(std::shared_ptr<const ClientAsset> p_client, MatchView p_view = {});

}  // namespace orlax
