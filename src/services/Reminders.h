// Calls an absent player back: after some days, when the cup can be entered free of charge, and when it is over.
#pragma once

#include "app/SingletonComponent.h"
#include "runtime/base/DateTime.h"

namespace varnholt {

// Makes the whole schedule anew whenever its scene opens.
class NotificationDispatcher : public SingletonComponent<NotificationDispatcher> {
public:
    void SendNotify_ComeBackGame();
    void SendNotify_Tournament();

protected:
    void OnStart() override;
};

}  // namespace varnholt
