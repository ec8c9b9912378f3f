// How a battle of the cup reaches the cloud: into the player's own record and into a group, which it chooses for a
// player who has none. Until the cloud has confirmed it, the result waits on the device, also for the next start.
#pragma once

#include <string>
#include <vector>

namespace varnholt::TournamentResult {

// Only the best time of the season counts.
void Keep(int milliseconds, const std::vector<int>& heroes);

enum class State { Nothing, OnItsWay, Failed };  // of the result that waits; Nothing once it has arrived
State GetState();
void SendAgain();
// The same after a start. Answers whether there was one of that season and player; an older one is too late.
bool SendWhatIsLeft(int seasonNumber);

// --- the choice of a group; all of it follows from how many play in each

bool IsMyTeamPremium(const std::vector<int>& heroes);
int GetNewGroupId(int groups);
int PickNewGroup(const std::vector<int>& heroes);  // and counts the player there

}  // namespace varnholt::TournamentResult
