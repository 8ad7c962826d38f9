/*
 * Declares the translation between the client's own records and Firestore's protobuf messages, for
 * single reads and for listeners.
 */
#pragma once

#include <string>

#include "firestore_schema/firestore.pb.h"
#include "match_data/firestore/client/Connection.h"
#include "match_data/firestore/client/Query.h"

// Between our records and the messages of the wire. `p_database` is "projects/P/databases/(default)".
namespace orlax::firestore {

namespace wire = google::firestore::v1;

Value ReadValue(const wire::Value& p_value);
// `p_written` should be new, as list items are appended to those it has.
void WriteValue(const Value& p_value, wire::Value& p_written);
void AddDocument(const wire::Document& p_document, Documents& p_documents);
ListenMessage ReadMessage(const wire::ListenResponse& p_response);

// The path must lead to a document here, and to a collection below.
wire::BatchGetDocumentsRequest MakeDocumentRequest(const std::string& p_database, const Query& p_query);
wire::RunQueryRequest MakeQueryRequest(const std::string& p_database, const Query& p_query);
wire::Target MakeTarget(const std::string& p_database, const Query& p_query);

}  // namespace orlax::firestore
