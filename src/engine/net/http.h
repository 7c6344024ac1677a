#pragma once

#include "engine/object/callback.h"

#include <cstdint>
#include <string>
#include <vector>

namespace engine {

// Bytes posted to a server. It is reached by https, its certificate checked, and redirects are not followed.
struct HttpRequest {
    std::string url;
    std::vector<std::string> headers; // "name: value"
    std::vector<uint8_t> body;
    float seconds = 45;              // for the whole exchange
    size_t answerLimit = 64 << 20;   // a longer answer is a network failure
    bool allowPlainLoopback = false; // http too, but only to this very machine
};

struct HttpResult {
    enum class Kind {
        NetworkFailure, // nothing usable came: no connection, time out, a bad certificate, a forbidden address
        Refused,        // the server answered with a status other than 2xx
        Answered,
    };

    Kind kind = Kind::NetworkFailure;
    int status = 0;
    std::vector<uint8_t> body;
    std::string reason; // of a network failure, for the log
};

// Any number may run at once. The result comes at the beginning of a later frame, never inside this call, and is
// dropped when the callback's owner is gone by then.
void SendHttp(HttpRequest request, Callback<void(const HttpResult&)> done);

} // namespace engine
