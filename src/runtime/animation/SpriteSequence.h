// Several pictures shown one after the other, from the first whenever its object becomes active: an
// explosion, a coin that turns. The last one fades out, unless they go round.
#pragma once

#include "runtime/render/SpriteRenderer.h"

namespace runtime {

class SpriteSequence : public SpriteRenderer {
public:
    std::vector<Sprite> pictures;
    float seconds = 0.1f;  // for each
    bool loops = false;
    bool unscaled = false;  // goes on while the game is paused

    void Draw(Painter& painter) override;

protected:
    void OnEnable() override;

private:
    double Now() const { return unscaled ? Clock::RealTime() : Clock::Time(); }
    double since = 0;
};

}  // namespace runtime
