#pragma once

#include <string>

#include "match_data/DataDocument.h"
#include "match_data/DataFilter.h"
#include "match_data/firestore/client/Query.h"

// Between the match database's filters and documents and those of the cloud database.
namespace orlax::firestore {

/// Raises `ArgumentError` for a cursor that lacks a field of the order.
Query MakeQuery(const std::string& p_path, const DataFilters& p_filters);

/// All documents in the query's order.
DataCollection MakeCollection(const Query& p_query, const Documents& p_documents);
/// What became of them: first those that are gone, then the new ones, then the changed ones.
DataCollection MakeChanges(const Query& p_query, const Documents& p_before, const Documents& p_now);

}  // namespace orlax::firestore
