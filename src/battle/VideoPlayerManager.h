#pragma once

#include <functional>

#include "app/Singleton.h"

namespace varnholt::Gameplay {

// The films of a battle. Whoever offers one asks first whether there is one.
class VideoPlayerManager : public Singleton<VideoPlayerManager> {
public:
    bool CheckIfVideoExits() const;

    void playVideoGameplay_ForMoney();
    void playVideoGameplay_ForLife();
    void playVideoGameplay_ForOpenChestOffer();
    void playVideoEndGame(std::function<void()> watched);  // to go on after a defeat

    // Now and then, on the way back to the world map.
    void TryToShowInterstitialAds_EndGame();
};

}  // namespace varnholt::Gameplay
