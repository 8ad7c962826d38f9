#pragma once

#include <map>
#include <string>

#include "engine/loop/Task.h"

namespace orlax {

/// Which tracking stream of the match a mode means by a name such as "3D": the match names them once. A stream is a
/// document of the key "matchDependantInfosChunk".
namespace TrackingStreams {

/// Reads the names, unless they are known. Goes on asking while the database can't be reached.
Task<> Init();
bool IsInit();
/// Forgets them, for the next match.
void Destroy();

/// The id of the stream's document: the name itself when the match doesn't list it.
std::string GetTrackingStream(const std::string& p_name);
std::string GetTrackingStream(const std::string& p_name, const std::string& p_default);

}  // namespace TrackingStreams

}  // namespace orlax
