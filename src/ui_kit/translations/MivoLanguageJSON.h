#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/loop/Task.h"
#include "ui_kit/translations/MivoSource.h"
#include "ui_kit/translations/TranslationsApiManager.h"

namespace orlax {

/// The texts of one language, from a file with one JSON object: {"Live": "En direct", …}. It is loaded by itself when
/// its language is the current one.
///
/// A file counts only when it holds texts and nothing else, so that neither an empty answer nor the login page of a
/// network takes the place of a good copy. Otherwise the next place is asked.
///
/// Whoever publishes such a file may not know all our keys. Those that it lacks or leaves empty have the text that the
/// application is delivered with, in English where there is none in the language.
class MivoLanguageJSON final : public MivoSource {
 public:
  using LoadingStatus = TranslationsApiManager::LoadingStatus;

  /// Whether the texts of a language that isn't in use are kept.
  enum class CacheType { LoadImmediately, LazyLoad, LazyLoadAndUnload, LazyLoadAndUnloadPrimaryOnly };

  MivoLanguageJSON(std::string p_language, bool p_isReverseLanguage)
      : Language(std::move(p_language)), IsReverseLanguage(p_isReverseLanguage) {}

  const std::string Language;
  const bool IsReverseLanguage;  // written from right to left
  CacheType Cache = CacheType::LoadImmediately;
  std::string Source;               // a file's text that the scene brings along, for when there is no other
  bool IsSecurityLanguage = false;  // its texts are those of the second set

  /// Seconds for the download.
  void SetTimetoutTime(int p_seconds) { _timeoutTime = p_seconds; }
  LoadingStatus Status() const { return _status; }
  bool HasTexts() const { return !_entries.empty(); }

  /// Loads the file if it is wanted and hasn't been asked for.
  void LoadIfWanted();
  /// Asks for the file again at its next use. The present texts serve until then.
  void ClearLoadedTranslations() override;
  void Compile(const std::string& p_primaryLanguage, const std::string& p_secondaryLanguage) override;

 private:
  Task<> LoadFromSource(TranslationsApiManager::TranslationsPathInfos p_location);
  using Texts = std::vector<std::pair<std::string, std::string>>;  // key and text
  static Texts DeliveredTexts(const std::string& p_language);
  /// In a language that we don't speak, a text that nearly fits is better than an English one.
  static void AddRelatives(Texts& p_texts);
  /// None when the file holds anything else.
  static Texts ReadTexts(const std::string& p_json, const std::string& p_origin);

  Texts _entries;
  LoadingStatus _status = LoadingStatus::NotLoaded;
  int _timeoutTime = 3;
  Task<> _loading;
};

}  // namespace orlax
