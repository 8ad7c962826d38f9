#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <string>

#include "engine/core/Callback.h"
#include "foundation/QuillmarSingleton.h"
#include "foundation/picture/TextureLoader.h"

namespace orlax {

class Picture;

/// Loads pictures of players, flags and clubs from the web.
///
///   ImageLoader::LoadInto(*_photo, url, placeholder);
///
/// Nothing has to be released: a texture ends with the last element that shows it.
class ImageLoader final : public QuillmarSingleton<ImageLoader> {
 public:
  /// Each kind has a queue of its own.
  enum class TextureType { Small, Normal };

  /// Shows the picture in the element as soon as it is there, or the placeholder when it can't be had; an empty path
  /// has none. Until then the element keeps the picture that it has; one without any shows the placeholder. A new call
  /// for the same element takes the place of the earlier one. The callback gets true when the placeholder is shown.
  ///
  /// When only the network or the server had trouble, it is asked for again while the element is on, and the callback
  /// hears of the picture, too.
  static void LoadInto(Picture& p_image, std::string p_path, std::shared_ptr<Texture> p_placeHolder,
                       Callback<bool> p_callback = {}, TextureType p_textureType = TextureType::Small);

  /// Seconds for each download of this kind. Numbers below 1 are ignored, here and below.
  static void SetTimeout(int p_timeout, TextureType p_textureType);
  /// How many downloads of this kind run at once.
  static void SetMaxLoadCount(int p_count, TextureType p_textureType);

  /// For the first three see Cache::SetLimits. Nothing is kept before this.
  void Init(int p_cacheMaxSize, int p_cacheAdmissibleSize, int p_timeBetweenCacheSizeCheck, int p_defaultMaxLoadCount,
            int p_defaultTimeout);
  /// Forgets all requests; none of them calls back.
  void Clear() { _requests.clear(); }

 private:
  TextureLoader& GetLoader(TextureType p_textureType) { return _loaders[static_cast<std::size_t>(p_textureType)]; }
  struct Request {
    Ref<Picture> image;
    std::string path;
    std::shared_ptr<Texture> placeHolder;
    Callback<bool> callback;
    TextureType textureType;
    bool wasAnswered = false;
  };
  Task<> Load(Request p_request);
  /// Gives whether there is nothing more to ask for.
  Task<bool> Ask(Request& p_request);

  Cache _cache{"ImageCache"};
  std::array<TextureLoader, 2> _loaders{TextureLoader("small pictures", _cache), TextureLoader("pictures", _cache)};
  std::map<std::int64_t, TaskGroup> _requests;  // by element
};

}  // namespace orlax
