// Somebody who taps everything once, wherever it leads. Each button does something that can be seen.
#include <unistd.h>

#include <set>

#include "app/PriorityPopups.h"
#include "battle/BattleMode.h"
#include "battle/EndGameVideo.h"
#include "battle/GameData.h"
#include "battle/NewCards.h"
#include "battle/UIRootController.h"
#include "devtools/Balance.h"
#include "runtime/device/Device.h"
#include "runtime/ui/InputField.h"
#include "runtime/ui/Interface.h"
#include "runtime/ui/ScrollView.h"
#include "save/Heroes.h"
#include "screens/MapThemes.h"
#include "screens/Village.h"
#include "store/AskToBuy.h"
#include "towers/ui/BuildRegion.h"

using namespace varnholt;

namespace {

// What there is to be seen, by the paths of the objects.
using Sight = std::map<std::string, std::string>;

std::string Describe(const SceneObject& object) {
    std::string look;
    const auto add = [&](float value) { look += std::to_string(std::lround(value * 20)) + " "; };
    add(object.LocalPosition().x);
    add(object.LocalPosition().y);
    add(object.LocalScale().x);
    add(object.Rotation());
    for (const Component* component : object.Components()) {
        if (const auto* text = dynamic_cast<const Text*>(component)) look += text->text;
        if (const auto* graphic = dynamic_cast<const Graphic*>(component)) {
            add(graphic->color.r);
            add(graphic->color.a);
        }
        if (const auto* image = dynamic_cast<const Image*>(component); image && image->sprite)
            look += (image->overrideSprite ? image->overrideSprite : image->sprite).Path();
        if (const auto* control = dynamic_cast<const Control*>(component))
            look += control->interactable ? "on" : "off";
        if (const auto* toggle = dynamic_cast<const Toggle*>(component)) look += toggle->isOn ? "+" : "-";
        if (const auto* field = dynamic_cast<const InputField*>(component))
            look += field->HasFocus() ? "_" : "";
    }
    return look;
}
void Add(const SceneObject& object, const std::string& path, Sight& sight) {
    sight[path] += Describe(object);
    for (const SceneObject* child : object.Children())
        if (child->IsActive()) Add(*child, path + "/" + child->name, sight);
}

std::set<std::string> Changes(const Sight& before, const Sight& after) {
    std::set<std::string> changes;
    for (const auto& [from, to] : {std::pair(&before, &after), std::pair(&after, &before)})
        for (const auto& [path, look] : *from)
            if (const auto found = to->find(path); found == to->end() || found->second != look)
                changes.insert(path);
    return changes;
}

}  // namespace

class Curiosity : public Village {
protected:
    Curiosity() {
        for (const int hero : {1, 0}) ReadWriteDataHero::Instance().UnlockHero(hero);
        for (int item = 0; item < 9; ++item) ReadWriteDataPowerUpItem::Instance().Save(item, 3);
        Device::SetLinkOpener([](const std::string&) { ++links; });
    }
    ~Curiosity() override {
        Device::SetLinkOpener({});
        unsetenv("VARNHOLT_DEVELOPER");
    }

    static Sight Look() {
        Sight sight = {{"scene", Scenes::Active()},
                       {"speed", std::to_string(Clock::Scale())},
                       {"links", std::to_string(links)}};
        for (const SceneObject* root : SceneObject::Roots())
            if (root->IsActive()) Add(*root, root->name, sight);
        return sight;
    }

    static Vector2 MiddleOf(const Control& control) {
        return control.transform().TransformPoint(RectTransform::Of(control.object())->LocalRect().Center());
    }
    // Screens share the names of their buttons.
    static std::string NameOfControl(const Control& control) {
        const SceneObject* top = &control.object();
        for (const Transform* t = top; t; t = t->Parent())
            if (const auto* popup = dynamic_cast<const Component*>(t->object().GetComponent<IPopup>()))
                return popup->Type().name + " " + control.object().Path();
        return control.object().Path();
    }
    static std::vector<Control*> ControlsThatCanBeTapped() {
        std::vector<Control*> controls;
        for (const SceneObject* root : SceneObject::Roots())
            for (Control* control : root->GetComponentsInChildren<Control>()) {
                if (!control->IsActiveAndEnabled() || !control->CanBeUsed() ||
                    dynamic_cast<ScrollView*>(control))
                    continue;
                const SceneObject* top = Interface::TopAt(MiddleOf(*control));
                if (Camera::View().Contains(MiddleOf(*control)) && top &&
                    top->IsChildOf(control->transform()))
                    controls.push_back(control);
            }
        return controls;
    }
    // A choice that is made already, a line that is being written, and the way out, which is taken when the frame is
    // over.
    static bool MayStay(const Control& control) {
        const std::string path = control.object().Path();
        const auto has = [&](std::string_view part) { return path.find(part) != path.npos; };
        return has("/Tabs/Tabs/") || control.GetComponent<SelectThemeButtonController>() ||
               has("screen(Clone)/Content/Heroes/") || dynamic_cast<const InputField*>(&control) ||
               (has("quit(Clone)") && App::IsQuitting());
    }

    // Taps all that is seen, and follows again the ways that led to the rest; `begin` leads back to where it began.
    void TapEverything(const std::function<void()>& begin) {
        begin();
        const std::string scene = Scenes::Active();
        for (int backs = 0; backs < 8;) {
            Control* next = Choose();
            if (next && taps[NameOfControl(*next)] == 0) backs = 0;
            if (next)
                TapOnce(*next);
            else if (++backs % 2)
                Back();
            else
                begin();
            if (Scenes::Active() != scene) begin();
        }
    }

    long Tapped() const {
        return std::ranges::count_if(taps, [](const auto& control) { return control.second > 0; });
    }

    bool HasTappedIn(std::string_view popup) const {
        return std::ranges::any_of(taps, [&](const auto& control) {
            return control.second > 0 && control.first.starts_with(popup);
        });
    }

    std::map<std::string, int> taps;
    static inline int links = 0;  // that were opened

private:
    Control* Choose() {
        std::map<std::string, Control*> seen;
        Control* next = nullptr;
        for (Control* control : ControlsThatCanBeTapped()) {
            const std::string name = NameOfControl(*control);
            seen[name] = control;
            openers.emplace(name, latest);
            if (taps[name] < 2 && (!next || taps[name] <= taps[NameOfControl(*next)])) next = control;
        }
        if (next) return next;
        for (const auto& [control, opener] : openers) {
            if (taps[control] > 0 || ++searches[control] > 20) continue;
            std::string way = opener;
            for (int steps = 0; steps < 5 && !way.empty(); ++steps, way = openers[way])
                if (seen.contains(way)) return seen[way];
        }
        return nullptr;
    }

    void TapOnce(Control& control) {
        const std::string name = NameOfControl(control);
        const Ref<Control> tapped = control;
        ++taps[name];
        latest = name;
        const Sight earlier = Look();
        Wait(0.5f);
        const Sight before = Look();
        if (!tapped || !tapped->CanBeUsed()) return;
        hand::Tap(MiddleOf(control));
        std::set<std::string> changes;
        for (const float later : {0.05f, 0.05f, 0.5f}) {  // some only shake their heads
            Wait(later);
            changes.merge(Changes(before, Look()));
        }
        for (const std::string& path : Changes(earlier, before)) changes.erase(path);  // that moves anyway
        EXPECT_FALSE(changes.empty() && !MayStay(control)) << name << " does nothing";
        // The cup's news come from afar.
        for (int i = 0; i < 100 && IsSeen("cup(Clone)/Content/Loading"); ++i) {
            usleep(10'000);
            Wait(0.05f);
        }
    }

    std::string latest;
    std::map<std::string, std::string> openers;  // of each control the one whose tap showed it first
    std::map<std::string, int> searches;
};

TEST_F(Curiosity, FindsNoDeadButtonForDevelopers) {
    setenv("VARNHOLT_DEVELOPER", "1", 1);
    TapEverything([] { Open("MainMenu"); });
    EXPECT_GT(Tapped(), 40);
}

TEST_F(Curiosity, FindsNoDeadButtonInTheMenu) {
    TapEverything([] { Open("MainMenu"); });
    EXPECT_GT(Tapped(), 20);
}

TEST_F(Curiosity, FindsNoDeadButtonOnTheWorldMap) {
    for (const auto& [victories, gems] : {std::pair(1, 0), std::pair(7, 5000)}) {
        taps.clear();
        TapEverything([&, victories = victories, gems = gems] { Arrive(victories, gems); });
        EXPECT_GT(Tapped(), 120);
    }
}

TEST_F(Curiosity, FindsNoDeadButtonInWhatComesByItself) {
    const auto queue = [](Ref<SceneObject> PriorityPopupManager::*popup) {
        return [popup] {
            PriorityPopupManager& manager = PriorityPopupManager::Instance();
            manager.CreatePopup(*(manager.*popup), PopupPriorityEnum::Normal);
        };
    };
    const auto ask = [](void (AskToBuyPopupController::*question)(const std::string&)) {
        return [question] {
            ReadWriteDataHero::Instance().UnlockHero(4);
            (LifetimeCanvas::Instance().askToBuyPopupController().*question)("vh.sale.bundle.golem");
        };
    };
    const std::function<void()> sights[] = {
        queue(&PriorityPopupManager::offerStarterPopup), queue(&PriorityPopupManager::offerTwoGodPopup),
        ask(&AskToBuyPopupController::InitBuyHeroLevel), ask(&AskToBuyPopupController::InitBuyHeroPet),
        [] { StoreDoor::Instance().OfferHero(5); },      [] { RatingRequest::Instance().CreatePopup(); },
    };
    for (const auto& open : sights)
        TapEverything([&] {
            Arrive(7, 500);
            while (SceneObject::FindFirst<GameplayPriorityPopupController>()) Back();  // of the sight before
            open();
            Wait(1.5f);
        });
    for (const char* popup : {"SpecialOfferPriorityPopup", "AskToBuyPopupController",
                              "SingleHeroOfferController", "AskToRatePopupController"})
        EXPECT_TRUE(HasTappedIn(popup)) << popup;
}

TEST_F(Curiosity, FindsNoDeadButtonInBattle) {
    using Gameplay::UIRootController;
    const auto end = [](GameMode mode, BattleStatus status) {
        return [=] {
            ModeManager::Instance().gameMode = mode;
            Open("Gameplay");
            BattleMode::Current().ShowEnd(status);
            Wait(5);
        };
    };
    const std::function<void()> sights[] = {
        [] {},
        [] { hand::Tap(Vector2(BuildRegionManager::Instance().Region(0).transform().Position())); },
        [] { UIRootController::Instance().NewEnemyInformationPopup().Init(3); },
        [] { UIRootController::Instance().GameplayTipPopup().Init(4); },
        [] { UIRootController::Instance().endGameVideoController().Init(); },  // leads to the defeat
        end(GameMode::CampaignMode, BattleStatus::Victory),
        end(GameMode::DailyTrialMode, BattleStatus::Defeat),
    };
    for (const auto& open : sights)
        TapEverything([&] {
            ModeManager::Instance().gameMode = GameMode::CampaignMode;
            MiddleDelivery::Instance().MapIDSelected = 5;
            MiddleDelivery::Instance().ListHeroesIdsSelected = {2, 1, 0};
            Open("Gameplay");
            for (int news = 0; news < 3; ++news) Back();
            GameData::Instance().IncreaseMoney(5000);
            open();
            Wait(0.5f);
        });
    for (const char* popup :
         {"BuyTowerPopupController", "NewEnemyInformationPopup", "GameplayTipInformationPopup",
          "EndGameVideoController", "EndGamePopupController", "DailyTrialResultPopupController"})
        EXPECT_TRUE(HasTappedIn(popup)) << popup;
}

TEST_F(Curiosity, FindsNoDeadButtonInTheWorkshop) {
    setenv("VARNHOLT_DEVELOPER", "1", 1);
    TapEverything([this] {
        Open("Workshop");
        SceneObject::FindFirst<BalanceUIManager>()->folder = folder;
    });
    TapEverything([] { Open("Shots"); });
    EXPECT_GT(Tapped(), 40);
}
