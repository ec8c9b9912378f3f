// A step that changes several files of the player's progress, such as a purchase: gems go from one, a hero comes to
// another. If the program is killed in the middle, the next start takes the whole step back.
//
//     const WholeStep step;
//     purse.ChangeGem(-30, true);
//     items.ChangeItemQuantity(2, 1);
#pragma once

namespace varnholt {

class WholeStep {
public:
    WholeStep();  // within another one it belongs to that
    ~WholeStep();
    WholeStep(const WholeStep&) = delete;

    static void TakeBackUnfinished();

private:
    static inline int depth = 0;
};

}  // namespace varnholt
