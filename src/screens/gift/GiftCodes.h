// Gift codes: the player types one, a service says what it brings, and it is given.
#pragma once

#include "app/Buttons.h"
#include "app/LifetimeCanvas.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Event.h"
#include "runtime/ui/InputField.h"
#include "services/GiftCodeService.h"

namespace varnholt {

// `bonus` is a document of its own, such as {"type": "GEMS", "gems": "10"}; empty: the code brings nothing.
struct ReceivedGiftCodeMessage {
    std::string bonus, message;
    int status = 0;
    DESCRIBED_RECORD();
};

struct GiftCodeRow {
    std::string giftcode;
    int curtain = -1;  // the scene whose curtain tells it
    ReceivedGiftCodeMessage answer;
    DESCRIBED_RECORD();
};

// The codes of the house. Each player can use each of them once.
class GiftCodeTable : public GiftCodeService {
public:
    std::vector<GiftCodeRow> codes;
    ReceivedGiftCodeMessage refused;

    void Post(const std::string& request, std::function<void(std::string answer)> callback) override;
    // Only letters and digits count, large or small; a letter that is repeated counts once.
    static std::string Essence(std::string_view code);
};

class GiftCodeManager : public CustomComponent {
public:
    std::string product_uuid;
    Ref<GiftCodeService> service;  // unless one outside is asked
    Event<const ReceivedGiftCodeMessage&> onGiftCodeSubmited;

    void SubmitGiftCode(const std::string& giftCode, const std::string& userID);

protected:
    void OnStart() override;

private:
    void Receive(const std::string& answer);
};

// Gives what the answer holds.
class GiftCodeHandler : public CustomComponent {
public:
    void GiftCodeManager_onGiftCodeSubmited(const ReceivedGiftCodeMessage& answer);

protected:
    void OnCreate() override;
};

class GiftCodePopupController : public GameplayPopupController {
public:
    Ref<InputField> inputField;

    void Init() override;
    void TryToSendGiftCode();
    void SendGiftCode();
    void CancelGiftCode() { CloseWithScaleAnimation(); }
    void CloseWithScaleAnimation() override;
    void TryAgain();  // whoever has misspelt the code goes on typing
};

class GiftCodeButtonController : public ButtonController {
public:
    void OnClick() override;
    void TryOpenPopupGiftCode();
};

}  // namespace varnholt
