#pragma once

#include <memory>
#include <optional>
#include <vector>

namespace orlax {

struct ClientAsset;
struct SceneRecipe;
enum class MatchView;
enum class Sport;

/// The scenes of the application, in their order: the first one leads through the start into the match, which is one of
/// tennis unless another sport is given.
///
///   Scenes::Current().SetBuildList(StartScenes(client));
///   Scenes::Current().Load(0);
std::vector<SceneRecipe> StartScenes(std::shared_ptr<const ClientAsset> p_client, MatchView p_view = {},
                                     std::optional<Sport> p_sport = {});

}  // namespace orlax
