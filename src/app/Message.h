// The messages that code speaks of by name: their numbers in the tables "notification". Templates name theirs by number.
#pragma once

namespace varnholt {

enum class Message {
    LevelUp = 9,
    AskToBackup = 10,
    AskToRestore = 11,
    TopLevel = 16,
    NoKeyLeft = 17,
    FilmStarts = 18,
    NoFilm = 19,
    NotEnoughGems = 20,
    GemsSoFar = 21,
    Free = 22,
    TheyWait = 43,
    WhenPetsCome = 46,
    Day = 53,
    VictoryOnMap0 = 54,  // and one for each of the other maps
    AboutCup0 = 79,      // and one for each of the other cups
    Defeat = 85,         // the first of six
    NewTowers = 91,
    RatingThanks = 114,
    PetAtTopLevel = 115,
    FirstTheHero = 116,
    GiftsOffline = 118,
    Offline = 119,
    NoCodeTyped = 120,
    CodeBringsNothing = 121,
    HeroIsThere = 122,
    GemsForFavours = 123,
    SignInForGems = 124,
    InviteForGems = 128,
    WatchForGems = 129,
    FavourDone = 131,
    BackupDone = 132,
    SignInFirst = 133,
    CloudOffline = 134,
    RestoreDone = 135,
    WatchForLevel = 142,
    PetForHero = 144,
    NoName = 145,
    NothingFetched = 149,
    NoAnswer = 150,
    NotSaved = 151,
    NotRead = 152,
    OpenAlready = 153,
    KnownTowersGrow = 163,
    NobodyHere = 164,
    HeroIsInAChest = 166,
};

// One of a row of them.
constexpr Message operator+(Message first, int steps) { return Message(int(first) + steps); }

}  // namespace varnholt
