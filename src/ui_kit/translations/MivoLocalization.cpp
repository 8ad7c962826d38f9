/*
 * Chooses the language and makes the tables from which texts and tokens are read. All state is in
 * one process-wide Shared, so the static methods work without an instance, but OnStep of one is
 * needed for delayed updates. Sources and templates register themselves, which just marks an
 * update as pending. UpdateTranslations then loads the wanted files, settles which language is
 * shown, empties the tables, lets the sources fill them, and tells tokens, listeners and handlers,
 * in this order.
 */
#include "ui_kit/translations/MivoLocalization.h"

#include <map>

#include "engine/files/Device.h"
#include "engine/files/Preferences.h"
#include "ui_kit/translations/MivoLanguageJSON.h"
#include "ui_kit/translations/MivoToken.h"
#include "ui_kit/translations/MivoTranslation.h"
#include "ui_kit/translations/WriteTranslationInFile.h"

namespace orlax {

namespace {

using Table = std::map<std::string, MivoTranslation, std::less<>>;

/// Sources that nobody has to enable.
struct MivoTemplate {
  Ref<SceneObject> Root;
  std::vector<Ref<MivoSource>> Sources;
};

struct Shared {
  std::vector<MivoLanguage> languages;
  std::string currentLanguage;
  // Differs from currentLanguage while the texts of a newly chosen language are still missing.
  std::string shownLanguage;  // the tables are in this one
  std::vector<Ref<MivoSource>> sources;
  std::vector<MivoTemplate> templates;
  // The nodes of a map don't move, so a place handed out by RegisterTranslation stays valid while
  // other keys are added, until the next update clears the table.
  Table translations;
  Table securityTranslations;
  std::map<std::string, Ref<MivoToken>, std::less<>> tokens;
  Event<> changed;
  bool isUpdatePending = false;
  bool isLoading = false;
};
ProcessWide<Shared> s_shared;

constexpr const char* s_preference = "MivoLocalization.CurrentLanguage";

std::string DefaultLanguage() {
  const std::string& configured = TranslationsApiManager::TranslationsInfos().DefaultLanguage;
  return configured.empty() ? "English" : configured;
}

std::string TextFrom(const Table& p_table, std::string_view p_key, std::string_view p_fallback, bool p_format) {
  const auto found = p_table.find(p_key);
  // The fallback serves for an unknown key and for one whose data isn't a text, such as a sprite.
  // A text that is there but empty is returned as it is.
  const std::string* text = found == p_table.end() ? nullptr : std::get_if<std::string>(&found->second.Data);
  const std::string_view result = text ? std::string_view(*text) : p_fallback;
  return p_format ? MivoLocalization::FormatText(result) : std::string(result);
}

/// By its name, or by a culture. Empty when there is none.
std::string FindLanguageName(std::string_view p_nameOrCulture) {
  const auto& languages = s_shared->languages;
  // Searched from the back: when two languages share a culture, the one added last gets it.
  const auto found = std::find_if(languages.rbegin(), languages.rend(), [&](const MivoLanguage& p_language) {
    return p_language.Name == p_nameOrCulture || std::ranges::count(p_language.Cultures, p_nameOrCulture);
  });
  return found == languages.rend() ? "" : found->Name;
}

}  // namespace

// --- The language

void MivoLocalization::AddLanguage(std::string p_name, std::vector<std::string> p_cultures) {
  // Has to come before the push, which moves p_name away. Adding a known name again also puts it
  // last, where FindLanguageName looks first.
  std::erase_if(s_shared->languages, [&](const MivoLanguage& p_language) { return p_language.Name == p_name; });
  s_shared->languages.push_back({std::move(p_name), std::move(p_cultures)});
}

// The pointer leads into the vector, so it holds only until the next AddLanguage.
const MivoLanguage* MivoLocalization::TryGetLanguage(std::string_view p_name) {
  const auto& languages = s_shared->languages;
  const auto found = std::ranges::find(languages, p_name, &MivoLanguage::Name);
  return found == languages.end() ? nullptr : &*found;
}

const std::string& MivoLocalization::CurrentLanguage() {
  return s_shared->currentLanguage;
}

void MivoLocalization::SetCurrentLanguage(const std::string& p_language) {
  if (s_shared->currentLanguage == p_language) return;
  TakeLanguage(p_language);
  UpdateTranslations(true);
}

void MivoLocalization::TakeLanguage(const std::string& p_language) {
  s_shared->currentLanguage = p_language;
  // A detected language is saved as well, since UpdateCurrentLanguage also goes through here.
  if (const auto core = Instance(); core && core->SaveLanguage) Preferences::Set(s_preference, p_language);
  // One that failed before gets another chance.
  if (const auto file = FindLanguageFile(p_language); file && !file->HasTexts()) file->ClearLoadedTranslations();
}

// The present language goes first, then the saved one, then what the device tells. Without an
// instance nothing is read from the preferences, and the system language decides.
void MivoLocalization::UpdateCurrentLanguage() {
  const auto core = Instance();
  std::string language = s_shared->currentLanguage;
  if (language.empty() && core && core->SaveLanguage) language = Preferences::GetText(s_preference);
  if (language.empty()) {
    switch (core ? core->DetectLanguage : DetectType::SystemLanguage) {
      case DetectType::None:
        break;
      case DetectType::SystemLanguage:
        language = FindLanguageName(Device().language);
        break;
      case DetectType::CurrentCulture:
      case DetectType::CurrentUICulture:
        language = FindLanguageName(Device().culture);
        break;
    }
  }
  // Applies to each of the ways above: a saved language that the project no longer contains gives
  // way to the default, too.
  if (!TranslationsApiManager::ProjectContainsLanguage(language)) language = DefaultLanguage();
  if (language == s_shared->currentLanguage) return;
  TakeLanguage(language);
  DelayUpdateTranslations();  // whoever chooses it tells next where its texts are
}

void MivoLocalization::ClearSave() {
  Preferences::Remove(s_preference);
}

// Looks among the registered sources alone, not in templates; the first one with the language is
// taken.
Ref<MivoLanguageJSON> MivoLocalization::FindLanguageFile(std::string_view p_language) {
  for (const Ref<MivoSource>& source : s_shared->sources) {
    if (const auto file = source.As<MivoLanguageJSON>(); file && file->Language == p_language) return file;
  }
  return {};
}

bool MivoLocalization::CurrentLanguageIsRTL() {
  // Goes by what is shown, so that a page turns round together with its texts.
  const std::string& language = s_shared->shownLanguage.empty() ? s_shared->currentLanguage : s_shared->shownLanguage;
  const auto file = FindLanguageFile(language);
  return file && file->IsReverseLanguage;
}

std::string MivoLocalization::CurrentCultureInfo() {
  const MivoLanguage* language = TryGetLanguage(s_shared->currentLanguage);
  if (!language || language->Cultures.empty()) return "en";
  // With the cultures "fr-FR" and "fr-CA", a device set to "fr-CA" gives "fr-CA", and one set to
  // "de-DE" gives "fr-FR".
  return std::ranges::count(language->Cultures, Device().culture) ? Device().culture : language->Cultures.front();
}

// --- Texts

const MivoTranslation* MivoLocalization::GetTranslation(std::string_view p_key) {
  const auto found = s_shared->translations.find(p_key);
  return found == s_shared->translations.end() ? nullptr : &found->second;
}

std::string MivoLocalization::GetTranslationText(std::string_view p_key, std::string_view p_fallback, bool p_format) {
  WriteTranslationInFile::WriteInFile(p_key);
  return TextFrom(s_shared->translations, p_key, p_fallback, p_format);
}

std::string MivoLocalization::GetSecurityLanguageTranslationText(std::string_view p_key, std::string_view p_fallback,
                                                                 bool p_format) {
  return TextFrom(s_shared->securityTranslations, p_key, p_fallback, p_format);
}

// Goes through the text once, gathering letters either in the result or in a name. With a token
// "player" of the value "Ann", "Hi {player}!" becomes "Hi Ann!"; without it the braces are put
// back. In "{{player}" the second brace ends the name, so the result is "player". An empty "{}"
// vanishes. The value of a token isn't scanned again here.
std::string MivoLocalization::FormatText(std::string_view p_text) {
  std::string result;
  std::string name;
  bool isInName = false;
  for (const char letter : p_text) {
    if (letter == '{') {
      isInName = !isInName;  // a second one takes the first one back
      name.clear();
    } else if (letter == '}') {
      if (isInName && !name.empty()) {
        const auto token = FindToken(name);
        result += token ? token->Value() : "{" + name + "}";
      }
      isInName = false;
    } else {
      (isInName ? name : result) += letter;
    }
  }
  return result;
}

Event<>& MivoLocalization::OnLocalizationChanged() {
  return s_shared->changed;
}

// --- Tokens

Ref<MivoToken> MivoLocalization::FindToken(std::string_view p_name) {
  const auto found = s_shared->tokens.find(p_name);
  return found == s_shared->tokens.end() ? Ref<MivoToken>() : found->second;
}

namespace {
Ref<MivoToken> FindOrAddToken(const std::string& p_name, bool p_allowCreation) {
  const auto known = MivoLocalization::FindToken(p_name);
  const auto core = MivoLocalization::Instance();
  // A new token becomes a child of the instance's object, so without an instance none can be made
  // and the result is empty.
  if (known || !p_allowCreation || !core || p_name.empty()) return known;
  auto& token = SceneObject::Create(p_name, &core->Object()).AddComponent<MivoToken>();
  // Registered at once, so that it can be found before the next update makes the tables anew.
  MivoLocalization::RegisterToken(token);
  return token;
}
}  // namespace

void MivoLocalization::SetToken(const std::string& p_name, std::string p_value, bool p_allowCreation) {
  if (const auto token = FindOrAddToken(p_name, p_allowCreation)) token->SetConstantValue(std::move(p_value));
}

void MivoLocalization::SetDynamicToken(const std::string& p_name, std::string p_key, bool p_allowCreation) {
  if (const auto token = FindOrAddToken(p_name, p_allowCreation)) token->SetDynamicValue(std::move(p_key));
}

std::string MivoLocalization::GetToken(std::string_view p_name, std::string_view p_default) {
  const auto token = FindToken(p_name);
  return token ? token->Value() : std::string(p_default);
}

// --- Making the tables

void MivoLocalization::AddSource(MivoSource& p_source) {
  s_shared->sources.emplace_back(p_source);
  DelayUpdateTranslations();
}

void MivoLocalization::RemoveSource(const MivoSource& p_source) {
  std::erase_if(s_shared->sources, [&](const Ref<MivoSource>& p_other) { return p_other.Get() == &p_source; });
  DelayUpdateTranslations();
}

void MivoLocalization::AddTemplate(SceneObject& p_root) {
  auto& templates = s_shared->templates;
  if (std::ranges::count(templates, Ref<SceneObject>(p_root), &MivoTemplate::Root)) return;
  // The sources are gathered this one time; those put below the object later don't count.
  templates.push_back({p_root, p_root.GetComponentsInTree<MivoSource>(true)});
  DelayUpdateTranslations();
}

MivoTranslation* MivoLocalization::RegisterTranslation(const std::string& p_key) {
  // Makes the entry if there is none, so sources with the same key share one place and a key can
  // be known without having a text.
  return p_key.empty() ? nullptr : &s_shared->translations[p_key];
}

MivoTranslation* MivoLocalization::RegisterSecurityTranslation(const std::string& p_key) {
  return p_key.empty() ? nullptr : &s_shared->securityTranslations[p_key];
}

void MivoLocalization::RegisterToken(MivoToken& p_token) {
  // The first token with a name keeps it; emplace ignores later ones.
  if (!p_token.Name().empty()) s_shared->tokens.emplace(p_token.Name(), p_token);
}

void MivoLocalization::DelayUpdateTranslations() {
  // Many changes within a frame thus cost one update, made by the next OnStep.
  s_shared->isUpdatePending = true;
}

void MivoLocalization::ClearLoadedTranslations() {
  for (const Ref<MivoSource>& source : s_shared->sources) source->ClearLoadedTranslations();
}

void MivoLocalization::UpdateTranslations(bool p_force) {
  Shared& state = *s_shared;
  // While files are being loaded, even a forced call is turned away; the outer one goes on to
  // compile what they brought.
  if (state.isLoading || (!p_force && !state.isUpdatePending)) return;
  // Reset before the work begins, so that a change reported during it leads to another update.
  state.isUpdatePending = false;

  // Files that are on this device are read within the call, and would begin another update.
  state.isLoading = true;
  // Goes through a copy, since a load could change the list of sources.
  for (const Ref<MivoSource>& source : std::vector(state.sources)) {
    if (const auto file = source.As<MivoLanguageJSON>()) file->LoadIfWanted();
  }
  state.isLoading = false;

  // The texts that are shown serve until those of a new language are there.
  const auto hasTexts = [](const std::string& p_language) {
    const auto file = FindLanguageFile(p_language);
    return file && file->HasTexts();
  };
  // With English shown and French chosen but not loaded, English stays; the update that follows
  // the load of French switches over. When neither has texts, the chosen one is taken.
  if (hasTexts(state.currentLanguage) || !hasTexts(state.shownLanguage)) state.shownLanguage = state.currentLanguage;

  state.translations.clear();
  state.securityTranslations.clear();
  state.tokens.clear();
  const std::string secondary = DefaultLanguage();
  const auto compile = [&](const std::vector<Ref<MivoSource>>& p_sources) {
    for (const Ref<MivoSource>& source : std::vector(p_sources)) {
      if (source) source->Compile(state.shownLanguage, secondary);
    }
  };
  // Templates come first, so that sources of the scene can write over their texts.
  for (const MivoTemplate& fixed : state.templates) compile(fixed.Sources);
  compile(state.sources);
  // A token can stand for the text of a key, so the tables must be full by now. Listeners and
  // handlers come after it, as their texts may contain tokens.
  for (const auto& [name, token] : state.tokens) token->UpdateTranslation();
  state.changed.Raise();
  UpdateHandlers();
}

void MivoLocalization::OnDisable() {
  // The tables belong to the whole process, so a surplus instance must not empty them. Languages
  // and sources stay in any case, and the update that OnEnable asks for fills the tables again.
  if (IsSurplus()) return;
  s_shared->translations.clear();
  s_shared->securityTranslations.clear();
  s_shared->tokens.clear();
}

void MivoLocalization::UpdateHandlers() {
  for (const auto& handler : Scenes::Current().FindAll<ILocalizationHandler>()) {
    if (handler) handler->UpdateLocalization();
  }
}

}  // namespace orlax
