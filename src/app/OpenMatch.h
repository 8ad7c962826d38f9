#pragma once

#include <memory>

namespace orlax {

struct Arguments;
class SampleService;

/// The sample match as the arguments want it. None when they name another service.
std::unique_ptr<SampleService> OpenSample(const Arguments& p_arguments);

/// Loads the first scene: of the match that a service has, or the gallery.
void OpenScene(const Arguments& p_arguments, const SampleService* p_sample);

}  // namespace orlax
