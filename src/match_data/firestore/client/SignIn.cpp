/*
 * Gets and renews the token of an anonymous user over HTTP. Token() hands out the stored one until
 * its time is up or ForgetToken() has emptied it; then it waits for Renew(), which fills the
 * token, the refresh token and the time of the next renewal together.
 */
#include "match_data/firestore/client/SignIn.h"

#include <cstdlib>
#include <utility>

#include "engine/core/Error.h"
#include "engine/documents/Json.h"
#include "engine/loop/Clock.h"
#include "engine/network/Http.h"

namespace orlax::firestore {

namespace {

constexpr int LongestRequest = 10;  // seconds
// Seconds too: a token given for 3600 seconds is renewed after 3300.
constexpr double RenewalMargin = 300;

HttpRequest MakePost(const std::string& p_url, const std::string& p_contentType, std::string p_body) {
  HttpRequest request(p_url, LongestRequest);
  request.method = "POST";
  request.headers = {{"Content-Type", p_contentType}};
  request.body = std::move(p_body);
  return request;
}

/// The service's own words, which are in the body.
Error MakeError(const HttpResponse& p_answer) {
  // A message in the JSON body goes first, then the transport's error, then the bare status.
  std::string text = p_answer.error;
  try {
    const Value body = ParseJson(p_answer.body);
    if (body["error"]["message"].IsText()) text = body["error"]["message"].AsText();
  } catch (const FormatError&) {
  }
  return Error(text.empty() ? "status " + std::to_string(p_answer.status) : text);
}

}  // namespace

SignIn::SignIn(std::string p_apiKey, const std::string& p_emulator) : _apiKey(std::move(p_apiKey)) {
  // An emulator takes the cloud's host name as the first part of the path.
  const std::string start = p_emulator.empty() ? "https://" : "http://" + p_emulator + "/";
  _signUpUrl = start + "identitytoolkit.googleapis.com/v1/accounts:signUp?key=" + _apiKey;
  _renewalUrl = start + "securetoken.googleapis.com/v1/token?key=" + _apiKey;
}

Task<std::string> SignIn::Token() {
  if (_token.empty() || Time::RealSinceStart() > _renewAt) {
    if (!_renewing.IsRunning()) _renewing = Renew();
    const Task<> renewing = _renewing;  // shared by all who wait
    co_await renewing;
  }
  co_return _token;
}

Task<> SignIn::Renew() {
  HttpResponse answer;
  if (!_refreshToken.empty()) {
    const HttpCall renewal = Http::Send(MakePost(_renewalUrl, "application/x-www-form-urlencoded",
                                                 "grant_type=refresh_token&refresh_token=" + _refreshToken));
    answer = co_await renewal;
    // Stops before the sign-up, or a lost connection would swap the user for a new one.
    if (answer.outcome == HttpOutcome::ConnectionError) throw MakeError(answer);
  }
  if (!answer.Succeeded()) {  // the first time, or the user is gone
    const Task<HttpResponse> signUp =
        Http::Ask(MakePost(_signUpUrl, "application/json", R"({"returnSecureToken":true})"));
    answer = co_await signUp;
    if (!answer.Succeeded()) throw MakeError(answer);
  }

  // The two answers name the same things differently.
  const Value body = ParseJson(answer.body);
  // Sign-up says "idToken" where renewal says "id_token".
  const auto read = [&](const char* p_name, const char* p_otherName) {
    const Value* value = body.Find(p_name);
    return (value ? *value : body[p_otherName]).AsText();
  };
  // Comes as text. Where atof gives 0, _renewAt lies 300 seconds back and the next Token() renews
  // again.
  const double lifetime = std::atof(read("expiresIn", "expires_in").c_str());
  _refreshToken = read("refreshToken", "refresh_token");
  _token = read("idToken", "id_token");
  _renewAt = Time::RealSinceStart() + lifetime - RenewalMargin;
}

}  // namespace orlax::firestore
