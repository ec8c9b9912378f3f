/*
 * Passes each set of settings from the phone on to RemoteSettings, and posts gift codes to a
 * server.
 */
#include "services/phone/PhoneSettings.h"

#include <nlohmann/json.hpp>

#include "runtime/base/Log.h"
#include "runtime/scene/Describe.h"
#include "services/ApplicationEntry.h"

namespace varnholt {

void RemoteSettingsAndroid::OnStart() {
    const std::function<void(Phone::Settings)> receive = [](const Phone::Settings& settings) {
        RemoteSettings::Receive(settings);
    };
    Phone::Instance().StartSettings(ear.Always(receive));
}

void GiftCodeServer::Post(const std::string& request, std::function<void(std::string)> callback) {
    Ask(Request::PostJson(address + "/v1/giftcode", request), std::move(callback));
}

// The callback is called on success and on failure alike. A failed request is answered in JSON
// too, so status 503 gives {"message":"status 503"}.
Routine GiftCodeServer::Ask(Request request, std::function<void(std::string)> callback) {
    co_await request;
    std::string error = request.Error();
    // An error of the connection itself is kept; the status counts only without one.
    if (error.empty() && request.Status() >= 400) error = "status " + std::to_string(request.Status());
    if (error.empty()) co_return callback(request.Body());
    Log::Error("gift code: " + error);
    callback(nlohmann::json{{"message", error}}.dump());
}

COMPONENT(RemoteSettingsAndroid) {}
COMPONENT(GiftCodeServer) { FIELDS(address); }

}  // namespace varnholt
