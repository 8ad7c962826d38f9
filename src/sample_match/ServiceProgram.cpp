#include "sample_match/ServiceProgram.h"

#include <signal.h>

#include <charconv>
#include <iostream>
#include <string>
#include <string_view>

#include "engine/core/Error.h"
#include "engine/documents/Json.h"
#include "sample_match/ClientConfiguration.h"
#include "sample_match/SampleService.h"

namespace orlax {

namespace {

/// Raises ArgumentError that names what it can't use.
SampleService::Options ReadOptions(int p_count, char** p_texts) {
  SampleService::Options options;
  for (int i = 1; i < p_count; ++i) {
    const std::string_view option = p_texts[i];
    const auto number = [&](auto& p_value) {
      const std::string_view text = ++i < p_count ? p_texts[i] : "nothing";
      const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), p_value);
      if (error != std::errc() || end != text.data() + text.size())
        throw ArgumentError(std::string(option) + " can't be " + std::string(text));
    };
    if (option == "--live") {
      options.face = SampleService::Face::Live;
    } else if (option == "--not-started") {
      options.face = SampleService::Face::NotStarted;
    } else if (option == "--port") {
      std::uint16_t port = 0;
      number(port);
      options.port = port;
    } else if (option == "--seed") {
      number(options.seed);
    } else {
      throw ArgumentError("the sample service knows no option " + std::string(option));
    }
  }
  return options;
}

}  // namespace

int RunSampleService(int p_argumentCount, char** p_arguments) {
  // Before any thread starts, so that all of them leave these signals to this one.
  sigset_t ends;
  sigemptyset(&ends);
  for (const int signal : {SIGINT, SIGTERM, SIGHUP}) sigaddset(&ends, signal);
  pthread_sigmask(SIG_BLOCK, &ends, nullptr);
  try {
    const SampleService service(ReadOptions(p_argumentCount, p_arguments));
    std::cout << WriteJson(SampleClientConfiguration(service.Url()), JsonStyle::Indented) << std::endl;
    int signal = 0;
    sigwait(&ends, &signal);
  } catch (const std::exception& failure) {
    std::cerr << failure.what() << std::endl;
    return 1;
  }
  return 0;
}

}  // namespace orlax
