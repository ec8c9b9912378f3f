// Somebody who taps everything, wherever it leads. Each button does something that can be seen, and none takes gems, stars
// or things by a tap that was meant for something else. What is seen is what is so, also after something has changed.
#include <unistd.h>

#include <set>

#include "app/PriorityPopups.h"
#include "battle/BattleMode.h"
#include "battle/EndGameVideo.h"
#include "battle/GameData.h"
#include "battle/NewCards.h"
#include "battle/UIRootController.h"
#include "devtools/Balance.h"
#include "play/Player.h"
#include "runtime/device/Device.h"
#include "runtime/ui/InputField.h"
#include "runtime/ui/Interface.h"
#include "runtime/ui/ScrollView.h"
#include "save/Heroes.h"
#include "save/Prices.h"
#include "screens/cup/TournamentPopup.h"
#include "screens/guide/GuideTowers.h"
#include "screens/HeroLineUp.h"
#include "screens/LevelSelect.h"
#include "screens/MapThemes.h"
#include "screens/UserProfilePopup.h"
#include "screens/Village.h"
#include "services/Purchases.h"
#include "services/Services.h"
#include "store/AskToBuy.h"
#include "towers/ui/BuildRegion.h"
#include "towers/ui/NewTowerPopup.h"

using namespace varnholt;

namespace {

// What there is to be seen, by the paths of the objects.
using Sight = std::map<std::string, std::string>;

// Puts all that can be seen of one object into a text, so that two looks can be compared as
// strings. Numbers are rounded to twentieths: an alpha of 0.50 or 0.52 gives 10, and 0.53 gives
// 11, so tiny drifts aren't changes. Without places, an object may have moved and still look the
// same.
std::string Describe(const SceneObject& object, bool withPlace) {
    std::string look;
    const auto add = [&](float value) { look += std::to_string(std::lround(value * 20)) + " "; };
    if (withPlace) {
        add(object.LocalPosition().x);
        add(object.LocalPosition().y);
        add(object.LocalScale().x);
        add(object.Rotation());
    }
    for (const Component* component : object.Components()) {
        if (const auto* text = dynamic_cast<const Text*>(component)) look += text->text;
        if (const auto* graphic = dynamic_cast<const Graphic*>(component)) {
            add(graphic->color.r);
            add(graphic->color.a);
        }
        // A sprite that overrides the usual one is what is drawn, so its path is taken.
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
void Add(const SceneObject& object, const std::string& path, bool withPlaces, Sight& sight) {
    // Siblings may share a name and so a path. Their looks are joined in order instead of
    // replacing each other, and a change in one of them still shows.
    sight[path] += Describe(object, withPlaces);
    // Children that are off are left out with all below them, so hiding something makes its paths
    // vanish, which Changes notices.
    for (const SceneObject* child : object.Children())
        if (child->IsActive()) Add(*child, path + "/" + child->name, withPlaces, sight);
}

// Compares both ways, because one way alone would miss what is found only in the other sight. From
// {a, b} to {a, c}, with a unchanged, the first round finds b and the second c. What differs in
// both is found twice, but the set keeps it once.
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
    // Gives the player three heroes in the line-up and three of each thing, so that buttons that
    // need them can be used. Links are only counted, never opened, and the count makes such a tap
    // visible to Look.
    Curiosity() {
        for (const int hero : {1, 0}) ReadWriteDataHero::Instance().UnlockHero(hero);
        ReadWriteDataHeroPrepare::Instance().Save({2, 1, 0});
        for (int item = 0; item < 9; ++item) ReadWriteDataPowerUpItem::Instance().Save(item, 3);
        Device::SetLinkOpener([](const std::string&) { ++links; });
    }
    // These settings are global and would reach the next test.
    ~Curiosity() override {
        Device::SetLinkOpener({});
        ModeManager::Instance().gameMode = GameMode::CampaignMode;
        setenv("VARNHOLT_DEVELOPER", "", 1);
    }

    static Sight Look(bool withPlaces = true) {
        // Scene, speed and links belong to no object. Without these lines, a tap that changes only
        // one of them would count as a dead button.
        Sight sight = {{"scene", Scenes::Active()},
                       {"speed", std::to_string(Clock::Scale())},
                       {"links", std::to_string(links)}};
        for (const SceneObject* root : SceneObject::Roots())
            if (root->IsActive()) Add(*root, root->name, withPlaces, sight);
        return sight;
    }

    // The middle of the box, not the object's own position, which may lie at an edge. The test for
    // what is on top and the tap itself must use the same point.
    static Vector2 MiddleOf(const Control& control) {
        return control.transform().TransformPoint(RectTransform::Of(control.object())->LocalRect().Center());
    }
    // Screens share the names of their buttons.
    static std::string NameOfControl(const Control& control) {
        const SceneObject* top = &control.object();
        // The nearest popup above the control puts its type in front of the path. HasTappedIn
        // relies on that, since it compares the beginning of the name.
        for (const Transform* t = top; t; t = t->Parent())
            if (const auto* popup = dynamic_cast<const Component*>(t->object().GetComponent<IPopup>()))
                return popup->Type().name + " " + control.object().Path();
        return control.object().Path();
    }
    // Finds what a finger could hit now: in use, with its middle in view, and with nothing foreign
    // on top of that middle, so buttons below an open page drop out. The pointers hold only until
    // something changes; a tap may remove any of them, so callers ask again.
    static std::vector<Control*> ControlsThatCanBeTapped() {
        std::vector<Control*> controls;
        for (const SceneObject* root : SceneObject::Roots())
            for (Control* control : root->GetComponentsInChildren<Control>()) {
                if (!control->IsActiveAndEnabled() || !control->CanBeUsed() ||
                    !Camera::View().Contains(MiddleOf(*control)) || dynamic_cast<ScrollView*>(control))
                    continue;
                const SceneObject* top = Interface::TopAt(MiddleOf(*control));
                if (top && top->IsChildOf(control->transform())) controls.push_back(control);
            }
        return controls;
    }
    // A choice that is made already, as is what was loaded last; a line that is being written; and the way out, which is
    // taken when the frame is over.
    static bool MayStay(const Control& control) {
        const std::string path = control.object().Path();
        const auto has = [&](std::string_view part) { return path.find(part) != path.npos; };
        return has("/Tabs/Tabs/") || control.GetComponent<SelectThemeButtonController>() ||
               has("screen(Clone)/Content/Heroes/") || has("Workshop/Tools/Load") ||
               dynamic_cast<const InputField*>(&control) || (has("quit(Clone)") && App::IsQuitting());
    }

    static void Fight(const std::function<void()>& open) {
        // Mode, map and heroes are set before the scene is opened, so that the battle begins with
        // them. The money comes afterwards, as it belongs to the running battle.
        ModeManager::Instance().gameMode = GameMode::CampaignMode;
        MiddleDelivery::Instance().MapIDSelected = 5;
        MiddleDelivery::Instance().ListHeroesIdsSelected = {2, 1, 0};
        Open("Gameplay");
        Wait(1.5f);
        if (ScenePopups::Of<NewTowerInformationPopup>().isOpen) Back();
        GameData::Instance().IncreaseMoney(5000);
        open();
        Wait(1);
    }
    static void ReceiveOnTheMap(const std::function<void()>& open) {
        Arrive(7, 500);
        while (SceneObject::FindFirst<GameplayPriorityPopupController>()) Back();  // of the sight before
        open();
        Wait(1.5f);
    }

    static std::vector<std::function<void()>> WhatComesByItself(), WhatABattleShows();

    // Taps all that is seen, and follows again the ways that led to the rest; `begin` leads back to where it began.
    void TapEverything(const std::function<void()>& begin) {
        begin();
        const std::string scene = Scenes::Active();
        for (int backs = 0; backs < 8;) {
            Control* next = Choose();
            // Has to be asked before the tap, which raises the count. Only a control that is new
            // proves progress; tapping a known one again doesn't.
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
        // Choose makes entries with 0 for controls that it has only seen, so the size of the map
        // would be too large.
        return std::ranges::count_if(taps, [](const auto& control) { return control.second > 0; });
    }

    bool HasTappedIn(std::string_view popup) const {
        return std::ranges::any_of(taps, [&](const auto& control) {
            return control.second > 0 && control.first.starts_with(popup);
        });
    }

    // What a player has, and how it is called.
    using Belongings = std::map<std::string, int>;
    // All that can be lost or won, under readable names. A hero who is bought adds new names, so
    // comparing two such maps notices him too.
    static Belongings Count() {
        ReadWriteDataPlayerCurrency& purse = ReadWriteDataPlayerCurrency::Instance();
        ReadWriteDataHero& heroes = ReadWriteDataHero::Instance();
        Belongings all = {{"gems", purse.GetCurrentGem()},
                          {"stars", UpgradeStarCalculator::GetCurrentStar()}};
        for (int tower = 0; tower < 4; ++tower)
            all["steps of tower " + std::to_string(tower)] =
                ReadWriteDataGlobalUpgrade::Instance().GetCurrentUpgradeLevel(tower);
        for (int item = 0; item < ReadWriteDataPowerUpItem::totalPowerupItem; ++item)
            all["things " + std::to_string(item)] =
                ReadWriteDataPowerUpItem::Instance().GetCurrentItemQuantity(item);
        for (const int hero : heroes.GetListHeroIDOwned()) {
            const std::string whose = " of hero " + std::to_string(hero);
            all["level" + whose] = heroes.GetCurrentHeroLevel(hero);
            for (int skill = 0; skill < 4; ++skill)
                all["skill " + std::to_string(skill) + whose] = heroes.GetSkillPoint(hero, skill);
        }
        // Gold exists only during a battle, so the name is missing elsewhere.
        if (Scenes::Active() == "Gameplay") all["gold"] = GameData::Instance().Money;
        return all;
    }

    // --- what is seen agrees with what is so ---

    // What moves by itself is left out.
    template <class Looking>
    static Sight AtRest(const Looking& look) {
        Wait(1);
        Sight sight = look();
        Wait(0.7f);
        for (const std::string& path : Changes(sight, look())) sight[path] = kMoving;
        return sight;
    }
    // Both sights are copies, because reading a missing path with [] adds it as an empty text.
    // Something seen on one side only is thus reported against "".
    static void ExpectSame(Sight earlier, Sight anew, const std::string& what) {
        std::string faults;
        for (const std::string& path : Changes(earlier, anew))
            if (earlier[path] != kMoving && anew[path] != kMoving)
                faults += "\n" + path + ": \"" + earlier[path] + "\" is \"" + anew[path] + "\"";
        EXPECT_TRUE(faults.empty()) << what << " left an old sight:" << faults;
    }

    using Pages = std::set<std::string>;
    // The set is sorted, which the calls of std::ranges::includes below depend on.
    static Pages OpenPages() {
        Pages pages;
        for (const SceneObject* root : SceneObject::Roots())
            for (const Component* part : root->GetComponentsInChildren<Component>())
                if (const auto* popup = dynamic_cast<const IPopup*>(part);
                    popup && popup->isOpen && part->IsActiveAndEnabled())
                    pages.insert(std::string(part->Type().name) + " " + part->object().Path());
        return pages;
    }
    // What was tapped on pages that are closed now led nowhere.
    void Shorten(const Pages& open) {
        const auto isGone = [&](const Step& step) { return !std::ranges::includes(open, step.pages); };
        way.erase(std::ranges::find_if(way, isGone), way.end());
    }
    void RememberWay(const Control& control, const Pages& open) {
        const std::string row = control.transform().Parent()->object().Path();
        // Buttons with the same parent, such as tabs, replace each other as long as the same pages
        // are open. After the first tab and then the third, only the third has to be tapped again.
        std::erase_if(way, [&](const Step& step) { return step.row == row && step.pages == open; });
        way.push_back({NameOfControl(control), row, open});
    }
    // Controls are searched by name, as the scene has been opened anew and the old objects are
    // gone. A step that isn't found is passed over; Compare notices when other pages are open at
    // the end.
    void Walk() const {
        for (const Step& step : way) {
            for (const Control* control : ControlsThatCanBeTapped())
                if (NameOfControl(*control) == step.control) {
                    hand::Tap(MiddleOf(*control));
                    // The tap may have removed controls from the list, so it isn't used any
                    // further.
                    break;
                }
            Wait(0.9f);
            WaitForTheCup();
        }
    }
    // The heroes in the order of their places, or nothing where no line-up is shown. TapOnce
    // compares this with the heroes who really go into battle.
    static std::vector<int> LineUp() {
        std::vector<int> heroes;
        for (const SceneObject* root : SceneObject::Roots())
            for (const auto* place : root->GetComponentsInChildren<HeroSlotController>())
                if (place->filledView->IsActive()) heroes.push_back(place->heroID);
        return heroes;
    }

    // A tap has changed something: all that was open before looks as if it were opened just now.
    void Compare(const std::string& tapped, const Pages& before) {
        Wait(1);  // what it brings has come
        // Closes what the tap itself has opened, such as a greeting, until no page is open that
        // wasn't open before, with three tries at most.
        for (int i = 0; i < 3 && !std::ranges::includes(before, OpenPages()); ++i) Back();
        const Pages open = OpenPages();
        Shorten(open);
        const auto look = [] { return Look(false); };
        const Sight earlier = AtRest(look);
        Open(Scenes::Active());
        Walk();
        if (OpenPages() != open) return;  // whoever led there is bought now
        ExpectSame(earlier, AtRest(look), tapped);
        // Only comparisons that were carried through count. The test of the world map asks for
        // more than 50, so it can't pass merely because the ways were lost.
        ++compared;
    }

    // All that the scene has, one over the other. What the cup and the profile tell is as old as their opening.
    static std::vector<SceneObject*> AllPages() {
        std::vector<SceneObject*> pages;
        for (const SceneObject* root : SceneObject::Roots())
            for (const ScenePopups* group : root->GetComponentsInChildren<ScenePopups>())
                for (const Ref<SceneObject>& page : group->popups)
                    if (page->IsTemplate() && !page->GetComponent<TournamentPopupController>() &&
                        !page->GetComponent<UserProfilePopupController>())
                        pages.push_back(&ScenePopups::Made(*page));
        return pages;
    }
    static void OpenAllPages() {
        // The choice of a level needs a map and gets map 5; the other pages open without an
        // argument.
        for (const SceneObject* page : AllPages())
            if (auto* map = page->GetComponent<MapLevelSelectPopupController>())
                map->Init(5);
            else
                page->GetComponent<IPopup>()->Init();
        // A tower whose steps change what the book tells.
        auto& book = *SceneObject::FindFirst<GuideTowerController>();
        book.Select(*book.listSelectTower.at(2).at(0));
        Wait(1);
    }
    static void CloseAllPages() {
        for (int i = 0; i < 50 && !OpenPages().empty(); ++i) Back();
    }
    // Reads each page by itself and not through the screen, so pages that cover each other are all
    // seen.
    static Sight LookAtAllPages() {
        return AtRest([] {
            Sight sight;
            for (const SceneObject* page : AllPages()) Add(*page, page->name, false, sight);
            return sight;
        });
    }

    // How often somebody taps a control. Whatever is touched, it counts in `taps`.
    virtual int Tries() const { return 2; }
    // Looks, taps, and looks again. A control that changes nothing fails unless MayStay excuses
    // it. If belongings or the language have changed, the pages are compared with fresh ones; if
    // only the sight has changed, the tap is remembered as part of the way.
    virtual void TapOnce(Control& control) {
        const std::string name = NameOfControl(control);
        // The control may be destroyed while time passes or by its own tap. The reference tells
        // that afterwards, where a plain one would dangle.
        const Ref<Control> tapped = control;
        // Counted before any return, so that a control which vanishes or can't be used isn't
        // chosen forever.
        Remember(name);
        const Sight earlier = Look();
        Wait(0.7f);
        // The difference between this look and the earlier one arose without a tap. Those paths
        // are taken out of the result below, so an animation can't make a dead button look alive.
        const Sight before = Look();
        EXPECT_EQ(FindWrongNumbers(), "");
        if (!tapped || !tapped->CanBeUsed()) return;
        const std::vector<int> lineUp = LineUp();
        const Belongings owned = Count();
        const std::string language = Config::Instance().LanguageID(), scene = Scenes::Active();
        const Pages open = OpenPages();
        Shorten(open);
        hand::Tap(MiddleOf(control));
        std::set<std::string> changes;
        // Looks after 0.05, 0.1 and 0.6 seconds and joins the changes, so a short shake that is
        // over by the last look still counts as an answer.
        for (const float later : {0.05f, 0.05f, 0.5f}) {  // some only shake their heads
            Wait(later);
            changes.merge(Changes(before, Look()));
        }
        for (const std::string& path : Changes(earlier, before)) changes.erase(path);  // that moves anyway
        EXPECT_FALSE(changes.empty() && !MayStay(control)) << name << " does nothing";
        WaitForTheCup();
        if (!lineUp.empty() && Loading::Instance().IsLoading()) {
            EXPECT_EQ(MiddleDelivery::Instance().ListHeroesIdsSelected, lineUp) << "those who were seen go";
        }
        // During a battle, while loading or in another scene there is nothing to compare: the old
        // pages are gone, or a fresh start would be a different battle.
        if (Scenes::Active() != scene || scene == "Gameplay" || Loading::Instance().IsLoading()) return;
        if (Count() != owned || Config::Instance().LanguageID() != language) {
            // Choose may use a control more often than Tries() as a way to others. Those extra
            // taps don't start the slow comparison again.
            if (taps[name] <= Tries()) Compare(name, open);
        } else if (tapped && !OpenPages().empty()) {
            RememberWay(control, OpenPages());
        }
    }

    void Remember(const std::string& name) {
        ++taps[name];
        // Choose takes this as the opener of all controls that it sees for the first time
        // afterwards.
        latest = name;
    }
    // Its news come from afar.
    static void WaitForTheCup() {
        for (int i = 0; i < 100 && IsSeen("cup(Clone)/Content/Loading"); ++i) {
            usleep(10'000);
            Wait(0.05f);
        }
    }

    std::map<std::string, int> taps;
    // Static, since both the link opener and Look() work without an object. It isn't set back
    // between tests; only its changes matter.
    static inline int links = 0;  // that were opened
    int compared = 0;             // pages

private:
    // Takes the visible control with the fewest taps, the last one among equals. If all of them
    // have had their share, it looks for one that was seen but never tapped, and returns a visible
    // control on the way to it.
    Control* Choose() {
        std::map<std::string, Control*> seen;
        Control* next = nullptr;
        for (Control* control : ControlsThatCanBeTapped()) {
            const std::string name = NameOfControl(*control);
            seen[name] = control;
            // emplace keeps the first opener and ignores later ones. What is there from the
            // beginning has an empty opener, where the search below stops.
            openers.emplace(name, latest);
            if (taps[name] < Tries() && (!next || taps[name] <= taps[NameOfControl(*next)])) next = control;
        }
        if (next) return next;
        for (const auto& [control, opener] : openers) {
            // Twenty searches for each hidden control, then it is given up; it may have gone for
            // good after a purchase.
            if (taps[control] > 0 || ++searches[control] > 20) continue;
            std::string way = opener;
            // Goes back from opener to opener. If c was shown by b and b by a, and only a is
            // visible now, a is returned and a later round finds b. Reading openers[way] may add
            // an entry during the loop, which leaves the iterators of a std::map valid. This `way`
            // is a local text and hides the member.
            for (int steps = 0; steps < 5 && !way.empty(); ++steps, way = openers[way])
                if (seen.contains(way)) return seen[way];
        }
        return nullptr;
    }

    // A tap that changed nothing but what is seen, and what was open after it. Of a row only the last one counts.
    struct Step {
        std::string control, row;
        Pages pages;
    };
    std::vector<Step> way;  // to what is open
    static constexpr const char* kMoving = "moving";

    std::string latest;
    std::map<std::string, std::string> openers;  // of each control the one whose tap showed it first
    std::map<std::string, int> searches;
};

TEST_F(Curiosity, FindsNoDeadButtonForDevelopers) {
    // Set before the scene is opened, so that the menu is built with the switch on; the destructor
    // empties it again.
    setenv("VARNHOLT_DEVELOPER", "1", 1);
    TapEverything([] { Open("MainMenu"); });
    EXPECT_GT(Tapped(), 40);
}

TEST_F(Curiosity, FindsNoDeadButtonInTheMenu) {
    TapEverything([] { Open("MainMenu"); });
    EXPECT_GT(Tapped(), 20);
}

TEST_F(Curiosity, FindsNoDeadButtonOnTheWorldMap) {
    // A beginner without gems and a player with some progress see different buttons.
    for (const auto& [victories, gems] : {std::pair(1, 0), std::pair(7, 5000)}) {
        // Without this the second player would find his buttons used up by the first, as Choose
        // passes over those that have had their taps.
        taps.clear();
        TapEverything([&, victories = victories, gems = gems] { Arrive(victories, gems); });
        EXPECT_GT(Tapped(), 120);
    }
    EXPECT_GT(compared, 50);
}

// What happens elsewhere is seen on every page: on those that are opened after it, and on those that are open below the shop
// or at midnight.
TEST_F(Curiosity, SeesNoOldPages) {
    // `whileOpen` says whether the pages stay open during the deed or are closed before it and
    // opened again after it.
    struct Deed {
        const char* name;
        bool whileOpen;
        std::function<void()> happen;
    };
    const Deed deeds[] = {
        {"steps of the towers", false,
         [] {
             for (int tower = 0; tower < 4; ++tower) ReadWriteDataGlobalUpgrade::Instance().Save(tower, 4);
         }},
        {"gems", false, [] { ReadWriteDataPlayerCurrency::Instance().ChangeGem(900, true); }},
        {"a basket with a hero", true,
         [] { Services().InApPurchase().PurchaseSaleBundle("vh.sale.bundle.starter"); }},
        {"midnight", true,
         [] {
             DateTime::SetNow(DateTime(2026, 12, 26, 0, 1));
             Wait(60);
         }},
    };
    Arrive(7, 100);
    for (const auto& [name, whileOpen, happen] : deeds) {
        // The pages are opened before the deed in both cases, so that they have already shown the
        // old state and could keep some of it.
        OpenAllPages();
        if (!whileOpen) CloseAllPages();
        happen();
        if (!whileOpen) OpenAllPages();
        const Sight earlier = LookAtAllPages();
        // A new scene makes new pages, which serve as the measure. The deeds add up: each one
        // starts from what the earlier ones have left.
        Open(Scenes::Active());
        OpenAllPages();
        ExpectSame(earlier, LookAtAllPages(), name);
        CloseAllPages();
    }
}

// What nobody has asked for.
std::vector<std::function<void()>> Curiosity::WhatComesByItself() {
    // The member pointer is kept and the manager is fetched only when the function runs, so the
    // list can be made before any scene is open.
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
    // ThriftWhenSomethingComes picks from this list by number, so its range has to grow with it;
    // now there are six.
    return {
        queue(&PriorityPopupManager::offerStarterPopup), queue(&PriorityPopupManager::offerTwoGodPopup),
        queue(&PriorityPopupManager::ratePopupTemplate), ask(&AskToBuyPopupController::InitBuyHeroLevel),
        ask(&AskToBuyPopupController::InitBuyHeroPet),   [] { StoreDoor::Instance().OfferHero(5); },
    };
}

TEST_F(Curiosity, FindsNoDeadButtonInWhatComesByItself) {
    for (const auto& open : WhatComesByItself()) TapEverything([&] { ReceiveOnTheMap(open); });
    for (const char* popup : {"SpecialOfferPriorityPopup", "AskToBuyPopupController",
                              "SingleHeroOfferController", "AskToRatePopupController"})
        EXPECT_TRUE(HasTappedIn(popup)) << popup;
}

// Whoever taps on without looking means GO ON, LOVELY! or START in the middle, or the buttons of the map at both sides.
TEST_F(Curiosity, BuysNothingOnTheWayToTheNextBattle) {
    for (const auto& open : WhatComesByItself())
        for (const float x : {396.f, 490.f, 640.f, 790.f, 980.f, 1076.f}) {
            ReceiveOnTheMap(open);
            // Set after the sight has appeared, so that only the tap below can change the sum.
            ReadWriteDataPlayerCurrency::Instance().Save(2000);
            hand::Tap(x, 664);
            Wait(0.7f);
            EXPECT_EQ(Gems(), 2000) << x;
        }
}

std::vector<std::function<void()>> Curiosity::WhatABattleShows() {
    using Gameplay::UIRootController;
    // Mode and status are copied into the function, which runs long after this call is over. The
    // mode has to be set before the scene is opened, because Fight has just put it back to the
    // campaign.
    const auto end = [](GameMode mode, BattleStatus status) {
        return [=] {
            ModeManager::Instance().gameMode = mode;
            Open("Gameplay");
            BattleMode::Current().ShowEnd(status);
            Wait(5);
        };
    };
    // ThriftInBattle picks from this list by number and has to cover its seven entries. The first
    // one adds nothing to the plain battle.
    return {
        [] {},
        [] { hand::Tap(Vector2(BuildRegionManager::Instance().Region(0).transform().Position())); },
        [] { UIRootController::Instance().NewEnemyInformationPopup().Init(3); },
        [] { UIRootController::Instance().GameplayTipPopup().Init(4); },
        [] { UIRootController::Instance().endGameVideoController().Init(); },  // leads to the defeat
        end(GameMode::CampaignMode, BattleStatus::Victory),
        end(GameMode::DailyTrialMode, BattleStatus::Defeat),
    };
}

// Nor does whoever taps on there until he is back on the map.
TEST_F(Curiosity, BuysNothingOnTheWayOutOfABattle) {
    constexpr int kTaps = 15;
    for (size_t sight = 0; sight < WhatABattleShows().size(); ++sight)
        for (const float x : {490.f, 640.f, 790.f}) {
            Fight(WhatABattleShows()[sight]);
            ReadWriteDataPlayerCurrency::Instance().Save(2000);
            // Stops as soon as the battle has been left, or after 15 taps, about 12 seconds. More
            // gems than before are fine here; fewer at any moment are not.
            for (int tap = 0; tap < kTaps && Scenes::Active() == "Gameplay"; ++tap) {
                hand::Tap(x, 664);
                Wait(0.8f);
                ASSERT_GE(Gems(), 2000) << "sight " << sight << ", " << x << ", tap " << tap;
            }
        }
}

TEST_F(Curiosity, FindsNoDeadButtonInBattle) {
    for (const auto& open : WhatABattleShows()) TapEverything([&] { Fight(open); });
    for (const char* popup :
         {"BuyTowerPopupController", "NewEnemyInformationPopup", "GameplayTipInformationPopup",
          "EndGameVideoController", "EndGamePopupController", "DailyTrialResultPopupController"})
        EXPECT_TRUE(HasTappedIn(popup)) << popup;
}

TEST_F(Curiosity, FindsNoDeadButtonInTheWorkshop) {
    setenv("VARNHOLT_DEVELOPER", "1", 1);
    TapEverything([this] {
        Open("Workshop");
        // The workshop is pointed to the test's own folder, so that what is saved by tapping stays
        // there.
        SceneObject::FindFirst<BalanceUIManager>()->folder = folder;
    });
    TapEverything([] { Open("Shots"); });
    EXPECT_GT(Tapped(), 40);
}

// --- nothing is spent by mistake ------------------------------------------------------------------------------------

// Taps twice in quick succession, everywhere. Whatever is lost by that was lost on a button that had shown its price for
// half a second.
class Thrift : public Curiosity {
protected:
    // The same for what is seen at the beginning, without the ways that lead on.
    void TapAllOnTop(const std::function<void()>& begin) {
        begin();
        const size_t count = ControlsThatCanBeTapped().size();
        EXPECT_GT(count, 0);
        // Each control has its turn once for every place in its box: 4 controls give 12 rounds,
        // and the first one is tapped in rounds 0, 4 and 8. Every round starts afresh, so no tap
        // builds on another.
        for (size_t i = 0; i < count * std::size(kPlaces); ++i) {
            if (i > 0) begin();
            const std::vector<Control*> controls = ControlsThatCanBeTapped();
            if (!controls.empty()) TapOnce(*controls[i % controls.size()]);
        }
    }

    // One turn for each place, so TapEverything chooses each control three times.
    int Tries() const override { return int(std::size(kPlaces)); }
    void TapOnce(Control& control) override {
        const std::string name = NameOfControl(control);
        // Read before Remember raises the count: the first turn goes to the middle, the next two
        // to places near the edges.
        const Vector2 part = kPlaces[size_t(taps[name]) % std::size(kPlaces)];
        Remember(name);
        if (name.find("/Cloud/") != name.npos) return;  // what was kept may be less
        const Rect box = RectTransform::Of(control.object())->LocalRect();
        const Vector2 place =
            control.transform().TransformPoint({box.x + box.width * part.x, box.y + box.height * part.y});
        // Taken anew here, so that what `begin` has set isn't judged as a loss.
        owned = Count();
        // Longer than the half second that Judge asks for, so a purchase by the first tap is
        // allowed if the button has been there all the time.
        Pass(0.7f);
        // The taps fall at 0, 0.1, 0.25 and 0.45 seconds. A button that slides under the finger
        // after the first one has been seen for less than half a second even at the last, so if it
        // takes anything, Judge fails.
        for (const float pause : {0.1f, 0.15f, 0.2f, 0.35f}) TapAt(place, pause);
        WaitForTheCup();
        // The grid is slow, so each set of buttons gets it only once.
        if (grids.insert(Signature()).second) TapAGrid();
        for (int i = 0; i < 50 && Loading::Instance().IsLoading(); ++i) Wait(0.1f);
    }

private:
    // Which screen this is: all that can be tapped.
    static std::string Signature() {
        // The set sorts the names, so the same screen gives the same text whatever the order of
        // its controls.
        std::set<std::string> names;
        for (const Control* control : ControlsThatCanBeTapped()) names.insert(NameOfControl(*control));
        std::string all;
        for (const std::string& name : names) all += name + " ";
        return all;
    }

    // From place to place, as quick as a finger can.
    void TapAGrid() {
        constexpr float kStep = 80;
        // Starts half a step from the edge: 9 rows with 16 places each, 144 taps in all. Once
        // something loads, the remaining rows pass without taps.
        for (float y = kStep / 2; y < 720; y += kStep)
            for (float x = kStep / 2; x < 1280 && !Loading::Instance().IsLoading(); x += kStep)
                TapAt(Camera::ScreenToWorld({x, y}), 0.05f);
    }

    // Notes what lies under the finger before it taps, because afterwards the button may be gone
    // or say something else. The losses that Pass then finds are put down to this note.
    void TapAt(const Vector2& place, float pause) {
        tapped = "";
        for (const Transform* t = Interface::TopAt(place); t && tapped.empty(); t = t->Parent())
            if (const auto* control = t->object().GetComponent<Control>()) {
                tapped = Words(*control);
                // Quantities are read from all that shares the button's parent, so a basket is
                // known by what stands beside its price.
                contents.clear();
                for (const GeneralItem* item :
                     control->transform().Parent()->object().GetComponentsInChildren<GeneralItem>())
                    if (item->itemQuantity->IsActiveAndEnabled())
                        contents.insert(std::atoi(item->itemQuantity->text.c_str()));
            }
        // For a button this is how long it has looked as it does; beside any button it is the time
        // since one was last tapped. One that Pass hasn't met yet has 0 seconds.
        secondsShown = tapped.empty() ? sinceAButton : shown[tapped];
        if (!tapped.empty()) sinceAButton = 0;
        hand::Tap(place);
        Pass(pause);
    }

    // Frame by frame: how long each button has looked as it does, and what is lost.
    void Pass(float seconds) {
        constexpr float kFrame = 0.05f;
        for (; seconds > kFrame / 2; seconds -= kFrame) {
            App::Frame(kFrame);
            sinceAButton += kFrame;
            std::map<std::string, float> now;
            for (const Control* control : ControlsThatCanBeTapped()) {
                const std::string words = Words(*control);
                const auto earlier = shown.find(words);
                // A text that appears starts at 0, and one that is missing for a frame is dropped
                // with the old map. Since the key holds the words, a new price on the same button
                // starts the time again as well.
                now[words] = earlier == shown.end() ? 0 : earlier->second + kFrame;
            }
            shown = std::move(now);
            const Belongings before = std::exchange(owned, Count());
            // Names that are missing on either side are passed over, so gold that disappears with
            // the battle isn't a loss.
            for (const auto& [what, count] : owned)
                if (const auto had = before.find(what); had != before.end() && had->second > count)
                    Judge(what, had->second - count);
            JudgeBasket(before);
        }
    }
    static std::string Words(const Control& control) {
        std::string words = NameOfControl(control) + ":";
        for (const Text* text : control.GetComponentsInChildren<Text>()) words += " " + text->text;
        return words;
    }

    // Some things are chosen in the bag first, and the next tap on the map says where.
    void Judge(const std::string& what, int lost) {
        const bool onTheMap = tapped.empty() && what.starts_with("things"),
                   hasPrice = what == "gems" || what == "stars" || what == "gold";
        EXPECT_GE(secondsShown, onTheMap ? 0.3f : 0.5f)
            << lost << " " << what << " went to \"" << tapped << "\"";
        const bool isRight = !hasPrice || HighestNumber(tapped) == lost || !contents.empty();
        EXPECT_TRUE(onTheMap || (!tapped.empty() && isRight))
            << lost << " " << what << " went to \"" << tapped << "\"";
    }
    // What came for the gems, other gems included, is what was seen beside the price.
    void JudgeBasket(const Belongings& before) {
        // This is the price less the gems that came with the basket. For a price of 500 with 100
        // gems and 3 of a thing inside, 400 are missing; 500 - 400 gives back the 100, and {3,
        // 100} must be what was shown. A multiset keeps two equal quantities apart.
        const int paid = before.at("gems") - owned.at("gems");
        if (paid <= 0 || contents.empty()) return;
        std::multiset<int> got;
        if (const int gems = HighestNumber(tapped) - paid) got.insert(gems);
        for (const auto& [what, count] : owned)
            if (what.starts_with("things") && count > before.at(what)) got.insert(count - before.at(what));
        EXPECT_EQ(got, contents) << "for \"" << tapped << "\"";
    }
    // Takes the highest run of digits, and 0 if there is none. Any other sign ends a number, so "3
    // of 250" gives 250, but "1 200" gives 200. Digits in the control's path are read too.
    static int HighestNumber(const std::string& words) {
        int highest = 0, number = 0;
        for (const char letter : words) {
            number = std::isdigit(letter) ? number * 10 + letter - '0' : 0;
            highest = std::max(highest, number);
        }
        return highest;
    }

    // Parts of a control's box: its middle, and near its edges, where a neighbour may come to lie.
    static constexpr Vector2 kPlaces[] = {{0.5f, 0.5f}, {0.1f, 0.2f}, {0.9f, 0.8f}};

    std::string tapped;           // last: the button and what it said
    std::multiset<int> contents;  // of the basket beside it: how many of each thing
    float secondsShown = 0;       // for how long
    float sinceAButton = 0;       // was tapped
    // Seconds for each button by its words; replaced as a whole in every frame.
    std::map<std::string, float> shown;
    Belongings owned;
    std::set<std::string> grids;  // screens that have been tapped all over
};

// A rich player, who has won so many maps.
class ThriftOnTheMap : public Thrift, public testing::WithParamInterface<int> {};
INSTANTIATE_TEST_SUITE_P(Victories, ThriftOnTheMap, testing::Values(2, 7, 17));
TEST_P(ThriftOnTheMap, LosesNothingByMistake) {
    TapEverything([] { Arrive(GetParam(), 100'000); });
    EXPECT_GT(Tapped(), 60);
}

class ThriftWhenSomethingComes : public Thrift, public testing::WithParamInterface<int> {};
INSTANTIATE_TEST_SUITE_P(Sights, ThriftWhenSomethingComes, testing::Range(0, 6));
TEST_P(ThriftWhenSomethingComes, LosesNothingByMistake) {
    TapAllOnTop([] {
        ReceiveOnTheMap([] {
            // Saved inside the function, for ReceiveOnTheMap arrives with 500 gems first and would
            // undo it.
            ReadWriteDataPlayerCurrency::Instance().Save(100'000);
            // at() fails loudly if the range above goes beyond the list.
            WhatComesByItself().at(size_t(GetParam()))();
        });
    });
}

class ThriftInBattle : public Thrift, public testing::WithParamInterface<int> {};
INSTANTIATE_TEST_SUITE_P(Sights, ThriftInBattle, testing::Range(0, 7));
TEST_P(ThriftInBattle, LosesNothingByMistake) {
    TapEverything([] {
        // Filled up at each new beginning, so that earlier purchases don't leave the later buttons
        // without anything to spend.
        ReadWriteDataPlayerCurrency::Instance().Save(100'000);
        for (int item = 0; item < 9; ++item) ReadWriteDataPowerUpItem::Instance().Save(item, 20);
        Fight(WhatABattleShows().at(size_t(GetParam())));
    });
    // One sight may show very few controls, so it is enough that something was tapped.
    EXPECT_GT(Tapped(), 0);
}
