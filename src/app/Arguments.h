#pragma once

#include <optional>
#include <string>

#include "app/Capture.h"
#include "sample_match/SampleService.h"
#include "screens/MatchMode.h"

namespace orlax {

enum class Sport;

/// What the command line asks for.
struct Arguments {
  /// All switches in a few words each.
  static const char* const Help;

  /// Raises ArgumentError that names what it can't use. Switches that would do nothing, because of another one or for
  /// want of it, are refused: whoever gives them expects something.
  static Arguments Read(int p_count, char** p_texts);

  bool isService = false;         // offers the sample match and shows nothing
  SampleService::Options sample;  // what it is like

  std::string scene = "match";
  int page = 1;       // of the gallery
  std::string match;  // empty for the one that the service names
  MatchView view = MatchView::Broadcast;
  std::optional<Sport> sport;  // none for tennis
  std::string config;          // empty for the sample
  std::string loading;         // empty for the client's

  int width = 1280;
  int height = 720;
  float density = 96;
  std::string capture;  // empty for a window
  bool isRead = false;
  CapturePlan plan;
};

}  // namespace orlax
