/*
 * Keeps a client's list of services in step with the catalogue, matching entries by name: two
 * methods change single entries, and the third rebuilds the whole list.
 */
#include "match_data/ClientAsset.h"

#include <algorithm>

namespace orlax {

void ClientAsset::OnServiceCreated(const ServiceData& p_service) {
  const bool isListed = std::ranges::find(ServicesInfos, p_service.Name, &ServiceData::Name) != ServicesInfos.end();
  // A name already listed keeps its entry unchanged, and services of type Client are not added
  // here.
  if (!isListed && p_service.ServiceType != ServiceTypesEnum::Client) ServicesInfos.push_back(p_service);
}

void ClientAsset::OnServiceDeleted(const ServiceData& p_service) {
  const auto found = std::ranges::find(ServicesInfos, p_service.Name, &ServiceData::Name);
  if (found != ServicesInfos.end()) ServicesInfos.erase(found);
}

void ClientAsset::LoadExistingServices(const std::vector<ServiceData>& p_catalogue) {
  // Earlier entries go, along with any exclusions set on them.
  ServicesInfos.clear();
  for (const ServiceData& service : p_catalogue) {
    if (service.Name == SelfServiceInfos.Name) continue;
    ServicesInfos.push_back(service);
    // Marks the copy in the list; the catalogue stays as it was.
    if (service.ServiceType == ServiceTypesEnum::Client) ServicesInfos.back().IsExcluded = true;
  }
}

}  // namespace orlax
