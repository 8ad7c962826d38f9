#include "ui_kit/translations/MivoLanguageJSON.h"

#include "engine/documents/Json.h"
#include "engine/files/Files.h"
#include "engine/network/Http.h"
#include "ui_kit/translations/MivoLocalization.h"
#include "ui_kit/translations/MivoTranslation.h"

namespace orlax {

namespace {

/// Keeps a text for when the network is away. Goes on by itself.
Task<> KeepCopy(std::filesystem::path p_path, std::string p_text) {
  try {
    const auto write = [path = std::move(p_path), text = std::move(p_text)] { Files::Write(path, text); };
    co_await OnWorker(write);
  } catch (...) {
    Log::Exception("A copy of the translations", std::current_exception());
  }
}

}  // namespace

void MivoLanguageJSON::LoadIfWanted() {
  const bool isWanted = IsSecurityLanguage || Language == MivoLocalization::CurrentLanguage();
  if (!isWanted || _status != LoadingStatus::NotLoaded || _loading.IsRunning()) return;
  if (const auto* location = TranslationsApiManager::LocationOf(*this)) _loading = LoadFromSource(*location);
}

void MivoLanguageJSON::ClearLoadedTranslations() {
  _loading.Cancel();
  _status = LoadingStatus::NotLoaded;
  MivoLocalization::DelayUpdateTranslations();
}

Task<> MivoLanguageJSON::LoadFromSource(TranslationsApiManager::TranslationsPathInfos p_location) {
  using Type = TranslationsApiManager::FileLocationType;
  auto status = LoadingStatus::Fail;
  const auto tryFile = [&](const std::filesystem::path& p_path, LoadingStatus p_status) {
    if (status != LoadingStatus::Fail) return;
    const auto text = Files::ReadText(p_path);
    if (text && TakeTexts(*text, p_path)) status = p_status;
  };
  if (p_location.Type == Type::Url && !p_location.Path.empty()) {
    const std::filesystem::path copy = Files::PersistentFolder() / "Translations" / Language;
    HttpRequest request(p_location.Path, _timeoutTime);
    request.mostBytes = 1024 * 1024;  // ten times what we have to say
    const HttpResponse answer = co_await Http::Send(std::move(request));
    if (!answer.Succeeded()) {
      Log::Warning("Translations from " + p_location.Path + ": " + answer.error);
    } else if (TakeTexts(answer.body, p_location.Path)) {
      status = LoadingStatus::LoadedOnline;
      KeepCopy(copy, answer.body);
    }
    tryFile(copy, LoadingStatus::LoadedCache);
  }
  const bool hasPlace = p_location.Type != Type::Url || !p_location.Path.empty();
  if (hasPlace && p_location.Type != Type::Assets) {
    tryFile(Files::AssetFolder() / "Translations" / (Language + "Translations.txt"), LoadingStatus::LoadedLocal);
  }
  if (hasPlace && status == LoadingStatus::Fail && !Source.empty() && TakeTexts(Source, "the scene")) {
    status = LoadingStatus::LoadedLocal;
  }
  _status = status;
  if (status == LoadingStatus::Fail) {
    Log::Error("There are no translations for " + Language);
  } else {
    MivoLocalization::UpdateTranslations(true);
  }
}

bool MivoLanguageJSON::TakeTexts(const std::string& p_json, const std::string& p_origin) {
  try {
    const Value file = ParseJson(p_json);
    decltype(_entries) entries;
    entries.reserve(file.Size());
    for (const auto& [key, text] : file.Members()) entries.emplace_back(key, text.AsText());
    if (entries.empty()) throw FormatError("there is no text in it");
    _entries = std::move(entries);
    return true;
  } catch (const FormatError& fault) {
    Log::Warning("Translations from " + p_origin + " can't be used: " + fault.what());
    return false;
  }
}

void MivoLanguageJSON::Compile(const std::string& p_primaryLanguage, const std::string& p_secondaryLanguage) {
  const bool isPrimary = Language == p_primaryLanguage;
  const bool isSecondary = Language == p_secondaryLanguage;
  const bool isInUse = isPrimary || (isSecondary && Cache != CacheType::LazyLoadAndUnloadPrimaryOnly);
  if (!isInUse && Cache != CacheType::LoadImmediately) {
    if (Cache == CacheType::LazyLoad || _loading.IsRunning()) return;
    _entries.clear();
    _status = LoadingStatus::NotLoaded;
    return;
  }
  for (const auto& [key, text] : _entries) {
    MivoTranslation* place = IsSecurityLanguage ? MivoLocalization::RegisterSecurityTranslation(key)
                                                : MivoLocalization::RegisterTranslation(key);
    if (!place) continue;
    if (isPrimary || IsSecurityLanguage || (isSecondary && !place->Primary)) place->Data = text;
    place->Primary |= isPrimary;
  }
}

}  // namespace orlax
