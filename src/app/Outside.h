// What some releases have outside of the game, and others don't. Nothing speaks of what is missing: other words stand
// in for those about it (Outside.cpp lists them), and what is OnlyWith it isn't seen.
#pragma once

#include "app/Provided.h"
#include "runtime/render/Sprite.h"
#include "runtime/scene/Component.h"

namespace varnholt {

enum class Outside { Films, Friends, Accounts, Cloud, Reminders, GemPacks };

bool IsThere(Outside thing);

// The services answer.
class Surroundings : public Provided<Surroundings> {
public:
    virtual bool Has(Outside thing) const = 0;
};

// Of a text by key, or a numbered message: the one that is true here. None (an empty key, -1) if there is nothing to say.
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

// What fills the place of something that is missing.
class OnlyWithout : public runtime::Component {
public:
    Outside thing = Outside::Films;

protected:
    void OnCreate() override {
        if (IsThere(thing)) object().SetActive(false);
    }
};

}  // namespace varnholt
