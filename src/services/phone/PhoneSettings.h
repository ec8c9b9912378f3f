// What a phone's game hears from the maker's own servers: settings for everybody, and what gift codes bring.
#pragma once

#include "runtime/net/Request.h"
#include "runtime/time/Routine.h"
#include "services/GiftCodeService.h"
#include "services/phone/PhoneEar.h"

namespace varnholt {

// Hands on all settings whenever new ones have arrived.
class RemoteSettingsAndroid : public runtime::Component {
protected:
    void OnStart() override;
    void OnFrame() override { ear.Listen(); }

private:
    PhoneEar ear;
};

class GiftCodeServer : public GiftCodeService {
public:
    std::string address;  // a setting of each release; without one the codes of the house hold

    void Post(const std::string& request, std::function<void(std::string answer)> callback) override;

private:
    runtime::Routine Ask(runtime::Request request, std::function<void(std::string answer)> callback);
};

}  // namespace varnholt
