#pragma once

#include <string>

#include "engine/core/Ref.h"
#include "engine/loop/Task.h"

namespace orlax::firestore {

/// An anonymous user of the cloud application, and the token that it shows with each call.
class SignIn : public Referable {
 public:
  /// `p_emulator` is the "host:port" of an emulator, or empty for the cloud's own servers.
  SignIn(std::string p_apiKey, const std::string& p_emulator);

  /// One that still holds for some minutes. Signs in or renews it first when there is none.
  Task<std::string> Token();
  /// The service doesn't take it any more.
  void ForgetToken() { _token.clear(); }

 private:
  Task<> Renew();

  std::string _apiKey;
  std::string _signUpUrl;
  std::string _renewalUrl;
  std::string _token;
  std::string _refreshToken;
  double _renewAt = 0;
  Task<> _renewing;
};

}  // namespace orlax::firestore
