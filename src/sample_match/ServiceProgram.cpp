#include "sample_match/ServiceProgram.h"

#include <signal.h>

#include <iostream>

#include "engine/documents/Json.h"
#include "sample_match/ClientConfiguration.h"

namespace orlax {

int RunSampleService(const SampleService::Options& p_options) {
  // Before any thread starts, so that all of them leave these signals to this one.
  sigset_t ends;
  sigemptyset(&ends);
  for (const int signal : {SIGINT, SIGTERM, SIGHUP}) sigaddset(&ends, signal);
  pthread_sigmask(SIG_BLOCK, &ends, nullptr);
  try {
    const SampleService service(p_options);
    std::cout << WriteJson(SampleClientConfiguration(service.Url(), service.Languages()), JsonStyle::Indented)
              << std::endl;
    int signal = 0;
    sigwait(&ends, &signal);
  } catch (const std::exception& failure) {
    std::cerr << failure.what() << std::endl;
    return 1;
  }
  return 0;
}

}  // namespace orlax
