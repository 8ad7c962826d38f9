/*
 * Splits an address into its parts with libcurl's URL parser and tells from the host alone,
 * without a lookup, whether it is this machine.
 */
#include "engine/network/Url.h"

#include <arpa/inet.h>
#include <curl/curl.h>

#include <memory>

#include "engine/core/Text.h"

namespace orlax {

std::optional<Url> Url::Parse(const std::string& p_text) {
  const std::unique_ptr<CURLU, void (*)(CURLU*)> parser(curl_url(), &curl_url_cleanup);
  if (curl_url_set(parser.get(), CURLUPART_URL, p_text.c_str(), CURLU_NON_SUPPORT_SCHEME) != CURLUE_OK) {
    return std::nullopt;
  }
  const auto part = [&](CURLUPart p_part) {
    char* text = nullptr;
    // A part that isn't there is reported as an error and becomes an empty string.
    if (curl_url_get(parser.get(), p_part, &text, 0) != CURLUE_OK) return std::string();
    const std::unique_ptr<char, void (*)(void*)> owned(text, &curl_free);
    return std::string(text);
  };
  Url url;
  url.scheme = part(CURLUPART_SCHEME);
  url.host = part(CURLUPART_HOST);
  // "[::1]" has 5 characters; the 3 from the second on are "::1".
  if (url.host.starts_with('[')) url.host = url.host.substr(1, url.host.size() - 2);
  url.port = part(CURLUPART_PORT);
  url.path = part(CURLUPART_PATH);
  url.query = part(CURLUPART_QUERY);
  return url;
}

bool Url::IsOnThisMachine() const {
  in_addr version4{};
  if (inet_pton(AF_INET, host.c_str(), &version4) == 1) return ntohl(version4.s_addr) >> 24 == 127;
  in6_addr version6{};
  if (inet_pton(AF_INET6, host.c_str(), &version6) == 1) return IN6_IS_ADDR_LOOPBACK(&version6);
  return EqualInAnyCase(host, "localhost");
}

}  // namespace orlax
