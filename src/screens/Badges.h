// The dots on the buttons of the world map. Each asks the player's progress whether there is something to do
// behind its button.
#pragma once

#include "app/CustomComponent.h"

namespace varnholt {

class NotifyUnit : public Component {
public:
    OrderedEventDispatcher onShowNotify, onNotShowNotify;

    void CheckCondition();
    virtual bool ShouldShowNotify() const = 0;
};

class NotifyDailyTrial : public NotifyUnit {
public:
    bool ShouldShowNotify() const override;  // today's hardest mission is still open
};

class NotifyNextDailyTrial : public NotifyUnit {
public:
    bool ShouldShowNotify() const override;  // all is done, and tomorrow there is another one
};

class NotifyCup : public NotifyUnit {
public:
    bool ShouldShowNotify() const override;  // the prize of the last season waits
};

class NotifyFreeResources : public NotifyUnit {
public:
    bool ShouldShowNotify() const override;  // there are gems to be had for nothing
};

class NotifyGlobalUpgrade : public NotifyUnit {
public:
    bool ShouldShowNotify() const override;  // the free stars suffice for the next tier of a tower
};

class NotifyHeroCamp : public NotifyUnit {
public:
    bool ShouldShowNotify() const override;
    static bool CallsFor(int heroID);  // he can come, or learn a skill; a level for gems can wait
};

}  // namespace varnholt
