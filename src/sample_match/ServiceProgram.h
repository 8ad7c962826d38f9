#pragma once

namespace orlax {

/// Runs the sample service alone until the process is told to end, and prints the client configuration that opens it.
/// Takes "--port N", "--seed N", "--live" and "--not-started".
int RunSampleService(int p_argumentCount, char** p_arguments);

}  // namespace orlax
