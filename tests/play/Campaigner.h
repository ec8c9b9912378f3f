// Plays the whole game as a plain, sensible player does, evening after evening and by taps alone: with the gems, stars
// and levels that it really earned. It keeps a diary with a line for each battle. Parameters/README.md tells what came
// of it.
#pragma once

#include <set>

#include "play/Player.h"
#include "play/RulePlayer.h"

namespace varnholt {

class HeroesInputGroupController;

class Campaigner {
public:
    struct Entry {
        int day = 0;
        std::string battle;  // such as "map 3"
        bool won = false;
        int left = 0;  // lives; after a defeat, the waves that came
        float minutes = 0;
        int gems = 0, stars = 0, levels = 0;  // that it brought, chests and prizes included
        std::string heroes;                   // who fought, with their levels
        std::vector<std::string> news;        // met for the first time, or won
        std::vector<std::string> bought;      // with gems, stars and skill points, before the next battle
        int gemsLeft = 0;                     // after that

        std::string ToText() const;
    };
    std::vector<Entry> diary;
    std::function<void(const Entry&)> tell = [](const Entry&) {};  // once an entry is complete
    Player player;

    // From the program's start to its end. The caller has set the clock to that day.
    void SpendEvening(int battles);
    int Day() const { return day; }  // evenings that are over
    bool hasWon = false;             // the last map
    int staysAtHome = -1;            // a hero who is never taken along if there is another one

private:
    // --- at the world map
    void Settle();  // lessons, presents, and whatever else wants an answer
    void Shop();
    void TakeBreakfast();
    void ClaimErrands();
    void VisitCamp();
    void TrainHero(int hero);
    void SpendGems();
    void ImproveTowers();
    void OpenCountry();

    // --- battles
    void PlayCampaign();
    void PlayTrial();
    void PlayCup();
    void ChooseHeroes(const HeroesInputGroupController& lineUp, size_t places);
    void Fight(const Plan& plan);
    void VisitWhoStandsStill();
    void LeaveCampaign();
    void Begin(const std::string& battle);
    void End();
    void Complete();  // the last entry: what was bought after the battle

    void Note(std::vector<std::string>& list);  // what is there now and wasn't before

    int day = 0;
    bool triedToday = false;
    runtime::Vector2 lastSeen;  // the first of the enemies
    size_t told = 0;            // entries that are complete
    std::set<std::string> known;
    int gemsBefore = 0, starsBefore = 0, levelsBefore = 0;
};

}  // namespace varnholt
