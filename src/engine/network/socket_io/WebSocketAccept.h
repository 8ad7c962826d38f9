#pragma once

// Only for the few sources that speak to Beast.

#include <boost/beast/http/message.hpp>
#include <boost/beast/http/string_body.hpp>
#include <functional>
#include <memory>

#include "engine/network/socket_io/ByteStream.h"
#include "engine/network/socket_io/WebSocket.h"

namespace orlax {

using HttpMessage = boost::beast::http::request<boost::beast::http::string_body>;

/// Goes on with a connection whose last request asked for a WebSocket.
void AcceptWebSocket(ByteStream p_stream, HttpMessage p_request, std::size_t p_mostBytes, std::size_t p_mostUnsentBytes,
                     const std::function<WebSocket::Events(std::shared_ptr<WebSocket>)>& p_makeEvents);

}  // namespace orlax
