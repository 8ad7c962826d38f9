#pragma once

#include <string>

#include "engine/documents/Value.h"
#include "match_data/DataDocument.h"
#include "match_data/DataFilter.h"
#include "match_data/DataRequest.h"

// The messages of the document-store service. Each is a socket.io event with one JSON argument:
//
//   "fetch", "subscribe"     to the service      {requestId, request: {type, table, query, id}}
//   "fetch"                  its answer          {requestId, status, data}
//   "subscribe"              its answer          {requestId, status, data, watchChannel}
//   the watch channel's name a change            {type, _id, newVal, newOffset, oldOffset}
//   "unsubscribe"            to the service      {watchChannel}
namespace orlax::document_store {

/// What a request asks for. Conditions that the service doesn't know are left out, with a warning.
Value MakeRequest(const std::string& p_path, const DataRequest& p_request);

/// Why a request failed; empty when it succeeded.
std::string ErrorOf(const Value& p_answer);

/// From {_id, content}; one that doesn't exist from anything else. With an error there is no data.
DataDocument ReadDocument(const Value& p_data, const std::string& p_error = {});
DataCollection ReadCollection(const Value& p_data, const std::string& p_error = {});
DataAnswer ReadAnswer(bool p_isDocument, const Value& p_data, const std::string& p_error);

/// The document after a change.
DataDocument ReadChangedDocument(const Value& p_change);
/// Applies a change in place. One that doesn't fit the collection changes nothing, and gives false.
bool ApplyChange(const Value& p_change, DataCollection& p_collection);

}  // namespace orlax::document_store
