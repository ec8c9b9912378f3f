// What some releases have outside of the game, and others don't. Nothing speaks of what is missing: other words stand
// in for those about it (Outside.cpp lists them), and what is OnlyWith it isn't seen.
#pragma once

#include "app/Provided.h"
#include "runtime/render/Sprite.h"
#include "runtime/scene/Component.h"

namespace varnholt {

enum class Outside { Films, Friends, Accounts, Cloud, Reminders };

bool IsThere(Outside thing);

// The services answer.
class Surroundings : public Provided<Surroundings> {
public:
    virtual bool Has(Outside thing) const = 0;
};

// Of a text by key, or a numbered message: the one that is true here.
std::string_view TrueText(std::string_view key);
int TrueMessage(int message);

// Hides its object where something is missing; a picture may show another one instead.
class OnlyWith : public runtime::Component {
public:
    Outside thing = Outside::Films;
    runtime::Sprite otherwise;

protected:
    void OnCreate() override;
};

}  // namespace varnholt
