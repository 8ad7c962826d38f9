/*
 * Walks through a list of registrations and makes one listen or stop call for each, in the order
 * of the list. The fields of a registration choose between a filtered collection, a document and a
 * plain collection.
 */
#include "match_data/DatabaseApiV1Manager.h"

namespace orlax {

void DatabaseApiV1Manager::Replay(const std::vector<RegisterInfo>& p_registrations) {
  for (const RegisterInfo& info : p_registrations) {
    // Points into the registration, so it holds only while the list is left alone; null when the
    // registration names no match.
    const MatchConfig* match = info.MatchConfig ? &*info.MatchConfig : nullptr;
    // Checked before the document flag: a registration with a filter name or any filters is taken
    // as a filtered collection even if the flag is set.
    if (!info.FilterName.empty() || !info.Filters.empty()) {
      ListenToDataCollectionWithFilters(info.InfoId, info.FilterName, info.CallbackQuery, info.CallbackId, info.Filters,
                                        match);
    } else if (info.IsRegisteredToDocument) {
      ListenToDataDocument(info.InfoId, info.CallbackDocument, info.CallbackId, info.ValueId, match);
    } else {
      ListenToDataCollection(info.InfoId, info.CallbackQuery, info.CallbackId, match);
    }
  }
}

void DatabaseApiV1Manager::Stop(const std::vector<RegisterInfo>& p_registrations) {
  for (const RegisterInfo& info : p_registrations) {
    const MatchConfig* match = info.MatchConfig ? &*info.MatchConfig : nullptr;
    if (!info.FilterName.empty()) {
      StopListeningToDataCollectionWithFilters(info.InfoId, info.FilterName, info.CallbackId, match);
    } else if (info.IsRegisteredToDocument) {
      StopListeningToDataDocument(info.InfoId, info.CallbackId, info.ValueId, match);
    } else {
      StopListeningToDataCollection(info.InfoId, info.CallbackId, match);
    }
  }
}

}  // namespace orlax
