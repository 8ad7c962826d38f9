#pragma once

namespace orlax {

/// Lets tracking streams read their manifests from the match database, by info keys of the main data API. To be called
/// once, at the start of the application.
void OfferTrackingManifests();

}  // namespace orlax
