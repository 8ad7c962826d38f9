#pragma once

#include "sample_match/SampleService.h"

namespace orlax {

/// Runs the sample service alone until the process is told to end, and prints the client configuration that opens it.
int RunSampleService(const SampleService::Options& p_options);

}  // namespace orlax
