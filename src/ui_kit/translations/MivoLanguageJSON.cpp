/*
 * Loads the texts of one language and writes them into the tables of MivoLocalization.
 * LoadIfWanted starts LoadFromSource, which stacks layers in one list: delivered texts first, then
 * a download, its kept copy or the text of the scene. Nothing is merged by key; a later entry wins
 * because Compile writes the list in order. A load that succeeds replaces _entries and asks for
 * new tables.
 */
#include "ui_kit/translations/MivoLanguageJSON.h"

#include <algorithm>

#include "engine/documents/Json.h"
#include "engine/files/Files.h"
#include "engine/network/Http.h"
#include "ui_kit/translations/MivoLocalization.h"
#include "ui_kit/translations/MivoTranslation.h"

namespace orlax {

namespace {

/// Texts that a service may not know, each with one that says nearly the same: what one player does, a pair does, and
/// what a shot is, a serve is.
constexpr std::pair<std::string_view, std::string_view> s_relatives[] = {
    {"Postmatch_Defeat", "Postmatch_Defeats"},         {"Timeline_Winners_Set1", "Timeline_Winner_Set1"},
    {"Timeline_Winners_Set2", "Timeline_Winner_Set2"}, {"Timeline_Winners_Set3", "Timeline_Winner_Set3"},
    {"Timeline_Winners_Set4", "Timeline_Winner_Set4"}, {"Timeline_Winners_Match", "Timeline_Winner_Match"},
    {"Shot_Pin_Serve_Fault", "Shot_Pin_Fault"}};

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
  // The status stays NotLoaded while a load runs, hence the look at _loading. After Fail nothing
  // starts again until the status is reset.
  if (!isWanted || _status != LoadingStatus::NotLoaded || _loading.IsRunning()) return;
  if (const auto* location = TranslationsApiManager::LocationOf(*this)) {
    _loading = LoadFromSource(*location);
  } else {
    Log::Error("Failed to load translations because api is not built");
  }
}

void MivoLanguageJSON::ClearLoadedTranslations() {
  // A load that went on would later overwrite the NotLoaded that is set here.
  _loading.Cancel();
  _status = LoadingStatus::NotLoaded;
  MivoLocalization::DelayUpdateTranslations();
}

Task<> MivoLanguageJSON::LoadFromSource(TranslationsApiManager::TranslationsPathInfos p_location) {
  using Type = TranslationsApiManager::FileLocationType;
  // An empty address means no texts at all, neither delivered ones nor those of the scene. Assets
  // skips the delivered ones and leaves just Source.
  const bool hasPlace = p_location.Type != Type::Url || !p_location.Path.empty();
  const bool takesDelivered = hasPlace && p_location.Type != Type::Assets;
  Texts texts = takesDelivered ? DeliveredTexts(Language) : Texts();
  const bool isForeign = texts.empty();
  if (takesDelivered && isForeign) texts = DeliveredTexts("English");
  auto status = texts.empty() ? LoadingStatus::Fail : LoadingStatus::LoadedLocal;
  const auto take = [&](const std::string& p_json, const std::string& p_origin, LoadingStatus p_status) {
    Texts own = ReadTexts(p_json, p_origin);
    // A refusal leaves texts and status as they are, so that the next place can be tried.
    if (own.empty()) return false;
    // Whoever has copied a text of ours doesn't mean to replace what took its place.
    std::erase_if(own, [&](const auto& p_text) { return std::ranges::find(texts, p_text) != texts.end(); });
    // Comes after the erasing, so a key whose text was a mere copy of the English one counts as
    // lacking and can take that of its relative.
    if (isForeign) AddRelatives(own);
    // The latest text of a key is the one that counts.
    texts.insert(texts.end(), std::make_move_iterator(own.begin()), std::make_move_iterator(own.end()));
    status = p_status;
    return true;
  };
  if (p_location.Type == Type::Url && hasPlace) {
    const std::filesystem::path copy = Files::PersistentFolder() / "Translations" / Language;
    HttpRequest request(p_location.Path, _timeoutTime);
    request.mostBytes = 1024 * 1024;  // ten times what we have to say
    const HttpResponse answer = co_await Http::Send(std::move(request));
    if (!answer.Succeeded()) Log::Warning("Translations from " + p_location.Path + ": " + answer.error);
    // An answer that `take` refuses leads to the kept copy, just as a failed download does, and is
    // never written over that copy.
    if (answer.Succeeded() && take(answer.body, p_location.Path, LoadingStatus::LoadedOnline)) {
      KeepCopy(copy, answer.body);
    } else if (const auto kept = Files::ReadText(copy)) {
      take(*kept, copy, LoadingStatus::LoadedCache);
    }
  }
  if (hasPlace && status == LoadingStatus::Fail && !Source.empty()) {
    take(Source, "the scene", LoadingStatus::LoadedLocal);
  }
  _status = status;
  if (status == LoadingStatus::Fail) {
    Log::Error("There are no translations for " + Language);
  } else {
    // Replaced on success alone; after a failed load the earlier texts go on serving.
    _entries = std::move(texts);
    // Without a download this can run inside UpdateTranslations, which turns the nested call away
    // and compiles these entries itself.
    MivoLocalization::UpdateTranslations(true);
  }
}

MivoLanguageJSON::Texts MivoLanguageJSON::DeliveredTexts(const std::string& p_language) {
  const auto path = Files::AssetFolder() / "Translations" / (p_language + "Translations.txt");
  const auto file = Files::ReadText(path);
  Texts texts = file ? ReadTexts(*file, path) : Texts();
  // With the pair (A, B), a file {"A": "old", "B": "new"} gives A old, B new, A new. The last one
  // counts, so A shows "new". The old entry stays so that LoadFromSource can recognise a copy of
  // it.
  for (const auto& [key, other] : TranslationsApiManager::ReplacedTexts()) {
    const auto own = std::ranges::find(texts, other, &Texts::value_type::first);
    if (own != texts.end()) texts.emplace_back(key, std::string(own->second));
  }
  return texts;
}

void MivoLanguageJSON::AddRelatives(Texts& p_texts) {
  for (const auto& [key, relative] : s_relatives) {
    const auto known = std::ranges::find(p_texts, relative, &Texts::value_type::first);
    // Fills gaps only: a file with Shot_Pin_Fault but without Shot_Pin_Serve_Fault gets the latter
    // with the text of the former.
    if (known == p_texts.end() || std::ranges::count(p_texts, key, &Texts::value_type::first) > 0) continue;
    p_texts.emplace_back(key, std::string(known->second));
  }
}

MivoLanguageJSON::Texts MivoLanguageJSON::ReadTexts(const std::string& p_json, const std::string& p_origin) {
  try {
    const Value file = ParseJson(p_json);
    Texts texts;
    texts.reserve(file.Size());
    for (const auto& [key, text] : file.Members()) {
      if (text.IsNull() || text.AsText().empty()) continue;  // nobody has translated it yet
      texts.emplace_back(key, text.AsText());
    }
    if (texts.empty()) throw FormatError("there is no text in it");
    return texts;
  } catch (const FormatError& fault) {
    Log::Warning("Translations from " + p_origin + " can't be used: " + fault.what());
    return {};
  }
}

void MivoLanguageJSON::Compile(const std::string& p_primaryLanguage, const std::string& p_secondaryLanguage) {
  const bool isPrimary = Language == p_primaryLanguage;
  const bool isSecondary = Language == p_secondaryLanguage;
  const bool isInUse = isPrimary || (isSecondary && Cache != CacheType::LazyLoadAndUnloadPrimaryOnly);
  if (!isInUse && Cache != CacheType::LoadImmediately) {
    // LazyLoad keeps its texts for later. The unloading kinds drop them, and the reset status lets
    // them load again.
    if (Cache == CacheType::LazyLoad || _loading.IsRunning()) return;
    _entries.clear();
    _status = LoadingStatus::NotLoaded;
    return;
  }
  for (const auto& [key, text] : _entries) {
    MivoTranslation* place = IsSecurityLanguage ? MivoLocalization::RegisterSecurityTranslation(key)
                                                : MivoLocalization::RegisterTranslation(key);
    if (!place) continue;
    // Whichever of the two languages compiles first, the result is the same: the primary
    // overwrites what the secondary wrote, and the secondary leaves a place marked Primary alone.
    if (isPrimary || IsSecurityLanguage || (isSecondary && !place->Primary)) place->Data = text;
    place->Primary |= isPrimary;
  }
}

}  // namespace orlax
