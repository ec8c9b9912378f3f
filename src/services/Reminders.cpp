/*
 * Cancels all reminders when the component starts and then schedules them anew: three that call
 * the player back after 2, 3 and 5 days, and up to two for the cup, timed by stored stamps. The
 * cancelling has to come first, or it would take the new ones too.
 */
#include "services/Reminders.h"

#include "app/GameTools.h"
#include "app/Localization.h"
#include "runtime/base/Format.h"
#include "runtime/base/Log.h"
#include "runtime/scene/Describe.h"
#include "services/Services.h"

namespace varnholt {

static INotification& Reminders() { return Services().GameNotification(); }

void NotificationDispatcher::OnStart() {
    Reminders().CancelAllNotify();
    SendNotify_ComeBackGame();
    SendNotify_Tournament();
}

void NotificationDispatcher::SendNotify_ComeBackGame() {
    constexpr int kDay = 86400;
    for (const int days : {2, 3, 5})
        Reminders().PushNotify(GameTools::GetLocalization("NOTIFY_COME_BACK_GAME"), days * kDay);
}

// The cup has left word when these moments are.
void NotificationDispatcher::SendNotify_Tournament() {
    const struct {
        std::string_view stamp, text, log;
        int minutesLater;
    } moments[] = {{"NEXTFTKEY", "NOTIFY_FREE_TOUR", "noti next free tourplay in (hour)", 0},
                   {"ENDSSTKEY", "NOTIFY_END_TOUR_SEASON", "noti end season in (hour)", 15}};
    for (const auto& [stamp, text, log, minutesLater] : moments) {
        // The season's end is told 15 minutes late: ending in 10 minutes gives 600 + 900 = 1500
        // seconds, and one that ended 10 minutes ago still gives 300.
        const double seconds =
            (GameTools::ReadTimeStamp(stamp) - DateTime::DeviceNow()).TotalSeconds() + minutesLater * 60;
        // Moments that have passed or are at most a minute away get no reminder.
        if (seconds <= 60) continue;
        Reminders().PushNotify(GameTools::GetLocalization(text), int(seconds));
        Log::Info(std::string(log) + ToText(float(seconds / 3600)));
    }
}

COMPONENT(NotificationDispatcher) {}

}  // namespace varnholt
