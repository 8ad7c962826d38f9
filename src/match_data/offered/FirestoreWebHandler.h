#pragma once

#include <string>

#include "engine/core/Callback.h"
#include "engine/scene/Component.h"

namespace orlax {

/// Where a web page hands over what its own client of the cloud database says, by the name of the object and of an
/// operation. Each text goes to the callback of its kind, if somebody has set it.
class FirestoreWebHandler final : public Component {
 public:
  using TextCallback = Callback<const std::string&>;

  TextCallback CallbackSignedIn, CallbackErrorSignedIn;
  TextCallback CallbackDocumentReceived, CallbackDocumentError;
  TextCallback CallbackListenDocumentReceived, CallbackListenDocumentError;
  TextCallback CallbackCollectionReceived, CallbackCollectionError;
  TextCallback CallbackCollectionFilteredDataReceived, CallbackCollectionFilteredError;
  TextCallback CallbackListenCollectionReceived, CallbackListenCollectionError;
  TextCallback CallbackListenFilteredCollectionReceived, CallbackListenFilteredCollectionError;

  void SignedIn(const std::string& p_text) const { CallbackSignedIn(p_text); }
  void ErrorInSignIn(const std::string& p_text) const { CallbackErrorSignedIn(p_text); }
  void DocumentDataReceived(const std::string& p_text) const { CallbackDocumentReceived(p_text); }
  void DocumentError(const std::string& p_text) const { CallbackDocumentError(p_text); }
  void OnListenDocumentReceived(const std::string& p_text) const { CallbackListenDocumentReceived(p_text); }
  void OnListenDocumentError(const std::string& p_text) const { CallbackListenDocumentError(p_text); }
  void CollectionDataReceived(const std::string& p_text) const { CallbackCollectionReceived(p_text); }
  void CollectionDataError(const std::string& p_text) const { CallbackCollectionError(p_text); }
  void CollectionFilterDataReceived(const std::string& p_text) const { CallbackCollectionFilteredDataReceived(p_text); }
  void CollectionFilteredDataError(const std::string& p_text) const { CallbackCollectionFilteredError(p_text); }
  void OnListenCollectionReceived(const std::string& p_text) const { CallbackListenCollectionReceived(p_text); }
  void OnListenCollectionError(const std::string& p_text) const { CallbackListenCollectionError(p_text); }
  void OnListenFilteredCollectionReceived(const std::string& p_text) const {
    CallbackListenFilteredCollectionReceived(p_text);
  }
  void OnListenFilteredCollectionError(const std::string& p_text) const {
    CallbackListenFilteredCollectionError(p_text);
  }
  /// For what needs no answer.
  void NoCallback(const std::string&) const {}
};

}  // namespace orlax
