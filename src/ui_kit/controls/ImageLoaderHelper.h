#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/loop/Task.h"
#include "foundation/picture/ImageLoader.h"
#include "match_data/models/CommonModels.h"

namespace orlax {

/// Shows pictures from the web in the picture on its object: players, flags, clubs.
///
///   ImageLoaderHelper::CreatePlayerImage(*_photo, playerId);
///
/// Until a picture comes, and when there is none, the one of PlaceholdersAsset stands in for it, or else a plain shape.
/// What is asked for while the object is inactive is loaded when it becomes active; only the last wish counts.
class ImageLoaderHelper final : public Component {
 public:
  using TextureType = ImageLoader::TextureType;

  /// One clear pixel.
  static const std::shared_ptr<Texture>& GetHiddenPlaceholder();
  /// For somebody without a photo.
  static const std::shared_ptr<Texture>& GetPlayerPlaceholder();
  /// The plain flag of whoever has none.
  static const std::shared_ptr<Texture>& GetFlagPlaceholder();

  explicit ImageLoaderHelper(TextureType p_textureType = TextureType::Small) : _textureType(p_textureType) {}

  void ChangeImage(const std::string& p_url, std::shared_ptr<Texture> p_placeholder = GetHiddenPlaceholder());
  /// The one of a type, as large as its place needs it.
  void ChangeImage(std::vector<match::Image> p_images, int p_type,
                   std::shared_ptr<Texture> p_placeholder = GetHiddenPlaceholder());
  /// By the ids of the lineups. For an unknown one the present picture stays until the player is known. These and the
  /// clubs' follow corrections.
  void ChangePlayerImage(const std::string& p_playerId);
  void ChangeFlagImage(const std::string& p_playerId);
  /// The logo of a team, else its flag.
  void ChangeClubImage(bool p_isHome);
  void ChangeClubImage(const std::string& p_teamId);
  void ChangeClubImage(const char* p_teamId) { ChangeClubImage(std::string(p_teamId)); }  // which would count as a flag

  /// After each request: whether the picture is there. False when the placeholder stands in for it.
  Event<bool> OnImageLoaded;

  // --- The same for a picture that may have no helper yet

  static ImageLoaderHelper& CreateImage(Picture& p_image, const std::string& p_url,
                                        std::shared_ptr<Texture> p_placeholder = GetHiddenPlaceholder());
  static ImageLoaderHelper& CreateImage(Picture& p_image, std::vector<match::Image> p_images, int p_type,
                                        std::shared_ptr<Texture> p_placeholder = GetHiddenPlaceholder());
  static ImageLoaderHelper& CreatePlayerImage(Picture& p_image, const std::string& p_playerId);
  static ImageLoaderHelper& CreateFlagImage(Picture& p_image, const std::string& p_playerId);
  static ImageLoaderHelper& CreateClubImage(Picture& p_image, bool p_isHome);
  /// Also tells whether the picture came, unless another one is asked for before.
  static ImageLoaderHelper& LoadSponsorImage(Picture& p_image, const std::string& p_url, Callback<bool> p_done,
                                             std::shared_ptr<Texture> p_placeholder = GetHiddenPlaceholder());

  void OnEnable() override;

 private:
  /// The pictures of a player or a club, and the type of the one that is wanted.
  struct Portrait {
    std::vector<match::Image> images;
    int type;
    bool operator==(const Portrait&) const = default;
  };

  void ChangeLineupImage(const std::string& p_playerId, int p_type, const std::shared_ptr<Texture>& p_placeholder);
  void Follow(Event<>& p_changes, std::function<std::optional<Portrait>()> p_find,
              const std::shared_ptr<Texture>& p_placeholder);
  void ShowPortrait();
  /// What of `match::Team::Small` to `Big` is sharp in its place.
  int FittingSize() const;
  Task<> LoadFitting(std::vector<match::Image> p_images, int p_type, std::shared_ptr<Texture> p_placeholder);
  void Load(const std::string& p_url, std::shared_ptr<Texture> p_placeholder, const Callback<bool>& p_done = {});
  /// Now, or at the next activation.
  void WhenActive(std::function<void()> p_request);

  TextureType _textureType;
  std::function<void()> _pending;
  Task<> _fitting;
  std::function<std::optional<Portrait>()> _find;  // which may come later, and be corrected
  std::optional<Portrait> _shown;
  std::shared_ptr<Texture> _placeholder;
};

}  // namespace orlax
