#include "app/OpenMatch.h"

#include <cstdlib>
#include <fstream>

#include "app/Arguments.h"
#include "app_shell/host/HostApplication.h"
#include "engine/core/Error.h"
#include "engine/documents/Json.h"
#include "engine/documents/Record.h"
#include "engine/loop/Clock.h"
#include "engine/scene/Scenes.h"
#include "gallery/Gallery.h"
#include "match_data/ClientAsset.h"
#include "sample_match/ClientConfiguration.h"
#include "screens/StartScenes.h"

namespace orlax {

namespace {

Value ReadClient(const std::string& p_file) {
  // Not by `Files`: a person may well name a pipe here. A device without an end is no configuration.
  constexpr std::size_t longest = 1024 * 1024;
  std::string text(longest, 0);
  std::ifstream file(p_file, std::ios::binary);
  file.read(text.data(), longest);
  if (!file.eof()) throw ArgumentError("the client configuration " + p_file + " can't be read");
  text.resize(static_cast<std::size_t>(file.gcount()));
  try {
    return ParseJson(text);
  } catch (const FormatError& fault) {
    throw ArgumentError("the client configuration " + p_file + " can't be used: " + fault.what());
  }
}

}  // namespace

std::unique_ptr<SampleService> OpenSample(const Arguments& p_arguments) {
  if (!p_arguments.config.empty()) return nullptr;
  SampleService::Options options = p_arguments.sample;
  // The match goes by the application's clock, so that a capture sees it go on as fast as all the rest.
  options.now = [] { return Time::UtcNow(); };
  return std::make_unique<SampleService>(std::move(options));
}

void OpenScene(const Arguments& p_arguments, const SampleService* p_sample) {
  HostApplication& host = HostApplication::Current();
  for (const char* name : {"ORLAX_SDK_MATCH_ID", "ORLAX_SDK_COUNTRY_CODE"}) {
    if (const char* value = std::getenv(name)) host.LaunchParameters[name] = value;
  }
  // Only the sample's matches of other sports have the sport's name.
  const bool isAnothers = p_arguments.sport && !p_arguments.config.empty();
  if (!p_arguments.match.empty() && !isAnothers) host.LaunchParameters["ORLAX_SDK_MATCH_ID"] = p_arguments.match;

  const Value configuration =
      p_sample ? SampleClientConfiguration(p_sample->Url(), p_sample->Languages()) : ReadClient(p_arguments.config);
  const auto client = std::make_shared<ClientAsset>(ReadRecord<ClientAsset>(configuration, Reading::Strict));
  if (!p_arguments.loading.empty()) client->AppConfig.LoadingScreen = {true, p_arguments.loading};
  auto recipes = StartScenes(client, p_arguments.view, p_arguments.sport);
  Scenes& scenes = Scenes::Current();
  if (p_arguments.scene == "gallery") {
    // One of its pages opens the match.
    recipes.push_back({"gallery", &Gallery::Build});
    scenes.SetBuildList(std::move(recipes));
    Gallery::Choose(p_arguments.page - 1);
    scenes.Load("gallery");
  } else {
    scenes.SetBuildList(std::move(recipes));
    scenes.Load(0);
  }
}

}  // namespace orlax
