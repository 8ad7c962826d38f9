/*
 * Fills a Picture from an address, a list of images or the match data, with placeholders for what
 * is lacking. Requests pass through WhenActive, which drops the one before and runs the new one
 * now or in OnEnable. Lists go on to LoadFitting, which waits for the layout and picks a size;
 * player and club pictures first go through Follow, which looks them up again when the data
 * changes. Load hands the address to ImageLoader and reports the outcome.
 */
#include "ui_kit/controls/ImageLoaderHelper.h"

#include "engine/interface/Canvas.h"
#include "engine/interface/Picture.h"
#include "engine/loop/Waits.h"
#include "engine/render/Camera.h"
#include "engine/render/Texture.h"
#include "foundation/picture/Placeholders.h"
#include "match_data/receivers/LineupsController.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"

namespace orlax {

namespace {

/// White shapes on a quiet ground, sharp at the size of a photo on a card.
std::shared_ptr<Texture> Draw(bool (*p_isShape)(float p_x, float p_y)) {
  // Each pixel is asked at 16 points, and the share of hits mixes the two colours, so 8 hits give
  // an even blend and edges look smooth.
  constexpr int size = 128;
  constexpr int samples = 4;  // along each side of a pixel
  Image image(size, size);
  for (int y = 0; y < size; ++y) {
    for (int x = 0; x < size; ++x) {
      int hits = 0;
      for (int i = 0; i < samples * samples; ++i) {
        const auto place = [](int p_pixel, int p_sample) {
          return (static_cast<float>(p_pixel) + (static_cast<float>(p_sample) + 0.5f) / samples) / size * 2 - 1;
        };
        // Both coordinates run from -1 to 1: pixel 0, sample 0 gives 0.125 / 128 * 2 - 1, about
        // -0.998. The sign of y is turned so that shapes are described with y growing upwards.
        hits += p_isShape(place(x, i % samples), -place(y, i / samples));
      }
      const float share = static_cast<float>(hits) / (samples * samples);
      const Color color = Lerp(Color::Hex(0x263457), Color::Hex(0x7f93b5), share);
      const float parts[] = {color.r, color.g, color.b, 1};
      for (int i = 0; i < 4; ++i) image.At(x, y)[i] = static_cast<std::uint8_t>(std::lround(parts[i] * 255));
    }
  }
  return std::make_shared<Texture>(std::move(image));
}

constexpr float Square(float p_value) {
  return p_value * p_value;
}

/// For what the scenes don't bring.
struct PlainShapes : PlaceholdersAsset {
  PlainShapes() {
    PlayerPlaceholder = Draw([](float p_x, float p_y) {  // head and shoulders
      // The shoulders are an ellipse centred on the lower edge, so only its upper half shows, up
      // to -0.38; the head ends at -0.22, which leaves a gap between them.
      return Square(p_x / 0.34f) + Square((p_y - 0.18f) / 0.4f) < 1 ||
             Square(p_x / 0.72f) + Square((p_y + 1) / 0.62f) < 1;
    });
    FlagPlaceholder = Draw([](float p_x, float) { return std::abs(p_x) < 1 / 3.0f; });  // three stripes
    ClubPlaceholderBig = Draw([](float p_x, float p_y) {                                // a shield
      // Straight sides above the middle; below it they close along an ellipse, with a half width
      // of 0.56 at 0, about 0.48 at -0.36 and 0 at -0.72. The max keeps the root from a negative
      // number further down.
      const float width = p_y > 0 ? 0.56f : 0.56f * std::sqrt(std::max(0.0f, 1 - Square(p_y / 0.72f)));
      return p_y < 0.62f && std::abs(p_x) < width;
    });
  }
};
ProcessWide<PlainShapes> s_shapes;
ProcessWide<std::shared_ptr<Texture>> s_hidden;

const std::shared_ptr<Texture>& Placeholder(std::shared_ptr<Texture> PlaceholdersAsset::*p_which) {
  const std::shared_ptr<Texture>& brought = PlaceholdersAsset::Current().*p_which;
  return brought ? brought : *s_shapes.*p_which;
}

}  // namespace

const std::shared_ptr<Texture>& ImageLoaderHelper::GetHiddenPlaceholder() {
  if (!*s_hidden) *s_hidden = Texture::FromColor(Color::Clear());
  return *s_hidden;
}

const std::shared_ptr<Texture>& ImageLoaderHelper::GetPlayerPlaceholder() {
  return Placeholder(&PlaceholdersAsset::PlayerPlaceholder);
}

const std::shared_ptr<Texture>& ImageLoaderHelper::GetFlagPlaceholder() {
  return Placeholder(&PlaceholdersAsset::FlagPlaceholder);
}

// --- Choosing a picture

void ImageLoaderHelper::ChangeImage(const std::string& p_url, std::shared_ptr<Texture> p_placeholder) {
  WhenActive([this, p_url, p_placeholder] { Load(p_url, p_placeholder); });
}

void ImageLoaderHelper::ChangeImage(std::vector<match::Image> p_images, int p_type,
                                    std::shared_ptr<Texture> p_placeholder) {
  // The task is kept so that the next request can cancel it while it waits.
  WhenActive([=, this, images = std::move(p_images)] { _fitting = LoadFitting(images, p_type, p_placeholder); });
}

void ImageLoaderHelper::ChangePlayerImage(const std::string& p_playerId) {
  ChangeLineupImage(p_playerId, match::Lineup::Head, GetPlayerPlaceholder());
}

void ImageLoaderHelper::ChangeFlagImage(const std::string& p_playerId) {
  ChangeLineupImage(p_playerId, match::Lineup::Flag, GetFlagPlaceholder());
}

void ImageLoaderHelper::ChangeLineupImage(const std::string& p_playerId, int p_type,
                                          const std::shared_ptr<Texture>& p_placeholder) {
  const auto find = [p_playerId, p_type]() -> std::optional<Portrait> {
    const match::LineupsById& lineups = LineupsCoreController::Lineups();
    const auto lineup = lineups.find(p_playerId);
    return lineup == lineups.end() ? std::nullopt : std::optional(Portrait{lineup->second->images, p_type});
  };
  WhenActive([this, find, p_playerId, p_placeholder] {
    Follow(LineupsCoreController::LineupPlayersChangedEvent(), find, p_placeholder);
    // WhenActive has cleared _shown, so it is still empty only if the lookup found nobody. The
    // subscription remains, and a later change of the lineups can still bring the picture.
    if (_shown) return;
    Log::Error("Cannot load image since player id not in lineups", *this);
    Log::Info("It is the image of " + p_playerId, *this);
    Picture& picture = *GetComponent<Picture>();
    if (!picture.GetTexture()) picture.SetTexture(p_placeholder);
  });
}

void ImageLoaderHelper::ChangeClubImage(bool p_isHome) {
  const auto find = [p_isHome]() -> std::optional<Portrait> {
    const match::TwoTeamsMatchInfosModel* infos = TwoTeamsStaticMatchInfosController::Current().MatchInfos();
    // Without match infos an empty team is used, so there is always a portrait and ShowPortrait
    // gets as far as the placeholder.
    const match::Team team = !infos ? match::Team() : p_isHome ? infos->home : infos->away;
    using Type = match::Team::TeamLogoType;
    const bool hasLogo = !team.GetImageUrl(Type::Logo, -1, true).empty();
    return Portrait{team.images, static_cast<int>(hasLogo ? Type::Logo : Type::Flag)};
  };
  WhenActive([this, find] {
    Follow(TwoTeamsStaticMatchInfosController::Current().TeamsChanged, find,
           Placeholder(&PlaceholdersAsset::ClubPlaceholderBig));
  });
}

void ImageLoaderHelper::Follow(Event<>& p_changes, std::function<std::optional<Portrait>()> p_find,
                               const std::shared_ptr<Texture>& p_placeholder) {
  _find = std::move(p_find);
  _placeholder = p_placeholder;
  // Removing first keeps one subscription however often this runs. One to the other event may
  // remain from an earlier request; it merely makes ShowPortrait ask the present _find again.
  p_changes.Remove(*this, &ImageLoaderHelper::ShowPortrait);
  p_changes.Add(*this, &ImageLoaderHelper::ShowPortrait);
  ShowPortrait();
}

void ImageLoaderHelper::ShowPortrait() {
  if (!_find) return;
  // The change is kept for OnEnable. This can't displace a waiting request, because WhenActive
  // clears _find and the method has then already returned.
  if (!IsActiveAndEnabled()) {
    _pending = [this] { ShowPortrait(); };
    return;
  }
  auto portrait = _find();
  // A failed lookup keeps the present picture, and equal data isn't loaded again.
  if (!portrait || portrait == _shown) return;
  _shown = std::move(portrait);
  _fitting = LoadFitting(_shown->images, _shown->type, _placeholder);
}

void ImageLoaderHelper::ChangeClubImage(const std::string& p_teamId) {
  // The side is settled now, not when the object becomes active or the teams change.
  ChangeClubImage(TwoTeamsStaticMatchInfosController::Current().IsHomeTeam(p_teamId));
}

ImageLoaderHelper& ImageLoaderHelper::CreateImage(Picture& p_image, const std::string& p_url,
                                                  std::shared_ptr<Texture> p_placeholder) {
  // A second call for the same Picture finds the same helper and so replaces the earlier request.
  auto& helper = p_image.Object().GetOrAddComponent<ImageLoaderHelper>();
  helper.ChangeImage(p_url, std::move(p_placeholder));
  return helper;
}

ImageLoaderHelper& ImageLoaderHelper::CreateImage(Picture& p_image, std::vector<match::Image> p_images, int p_type,
                                                  std::shared_ptr<Texture> p_placeholder) {
  auto& helper = p_image.Object().GetOrAddComponent<ImageLoaderHelper>();
  helper.ChangeImage(std::move(p_images), p_type, std::move(p_placeholder));
  return helper;
}

ImageLoaderHelper& ImageLoaderHelper::CreatePlayerImage(Picture& p_image, const std::string& p_playerId) {
  auto& helper = p_image.Object().GetOrAddComponent<ImageLoaderHelper>();
  helper.ChangePlayerImage(p_playerId);
  return helper;
}

ImageLoaderHelper& ImageLoaderHelper::CreateFlagImage(Picture& p_image, const std::string& p_playerId) {
  auto& helper = p_image.Object().GetOrAddComponent<ImageLoaderHelper>();
  helper.ChangeFlagImage(p_playerId);
  return helper;
}

ImageLoaderHelper& ImageLoaderHelper::CreateClubImage(Picture& p_image, bool p_isHome) {
  auto& helper = p_image.Object().GetOrAddComponent<ImageLoaderHelper>();
  helper.ChangeClubImage(p_isHome);
  return helper;
}

ImageLoaderHelper& ImageLoaderHelper::LoadSponsorImage(Picture& p_image, const std::string& p_url,
                                                       Callback<bool> p_done, std::shared_ptr<Texture> p_placeholder) {
  auto& helper = p_image.Object().GetOrAddComponent<ImageLoaderHelper>();
  // Goes round ChangeImage to pass p_done on; while the object is inactive, nothing is loaded and
  // p_done waits too.
  helper.WhenActive([=, &helper] { helper.Load(p_url, p_placeholder, p_done); });
  return helper;
}

// --- Loading it

void ImageLoaderHelper::WhenActive(std::function<void()> p_request) {
  // Clears what the earlier request left, also when the new one must wait; otherwise an old lookup
  // or a delayed load could still put its picture here. Of several requests made while inactive,
  // the last one runs.
  _find = nullptr;
  _shown.reset();
  _fitting.Cancel();
  if (IsActiveAndEnabled()) {
    _pending = nullptr;
    p_request();
  } else {
    _pending = std::move(p_request);
  }
}

void ImageLoaderHelper::OnEnable() {
  if (const auto pending = std::exchange(_pending, nullptr)) pending();
}

// Compares the longer side in screen pixels with the limits. On a screen canvas at scale 2, 30
// units are 60 pixels and give Small, while 100 units are 200 and give Medium. Elsewhere the main
// camera, if there is one, projects the corners, and Small isn't chosen.
int ImageLoaderHelper::FittingSize() const {
  using match::Team;
  constexpr float small = 64, medium = 256;  // pixels that such pictures have at least, as a rule
  const Canvas* canvas = Canvas::Of(Object());
  const Rectangle& place = GetComponent<Picture>()->GetRectangle();
  float pixels = std::max(place.Width(), place.Height());
  if (canvas && canvas->Space() == CanvasSpace::Screen) {
    pixels *= canvas->ScaleFactor();
    if (pixels <= small) return Team::Small;
  } else if (const Ref<Camera> camera = Camera::Main()) {  // which may come nearer
    const auto corners = place.WorldCorners();
    const auto seen = [&](std::size_t p_corner) { return camera->WorldToScreen(corners[p_corner]); };
    pixels = std::max(Distance(seen(0), seen(1)), Distance(seen(0), seen(3)));
  }
  return pixels <= medium ? Team::Medium : Team::Big;
}

Task<> ImageLoaderHelper::LoadFitting(std::vector<match::Image> p_images, int p_type,
                                      std::shared_ptr<Texture> p_placeholder) {
  Picture& picture = *GetComponent<Picture>();
  if (!picture.GetTexture()) picture.SetTexture(p_placeholder);
  co_await EndOfFrame();  // then its place has been laid out
  // Chosen only now: a place not yet laid out could measure 0 and would ask for Small on a screen
  // canvas.
  Load(match::FindSharpImageUrl(p_images, p_type, FittingSize()), p_placeholder);
}

void ImageLoaderHelper::Load(const std::string& p_url, std::shared_ptr<Texture> p_placeholder,
                             const Callback<bool>& p_done) {
  // ImageLoader says whether the placeholder was used; OnImageLoaded and p_done get the opposite,
  // true for the wanted picture.
  const Callback<bool> done(*this, [this, p_done](bool p_hasPlaceholder) {
    OnImageLoaded.Raise(!p_hasPlaceholder);
    p_done(!p_hasPlaceholder);
  });
  ImageLoader::LoadInto(*GetComponent<Picture>(), p_url, std::move(p_placeholder), done, _textureType);
}

}  // namespace orlax
