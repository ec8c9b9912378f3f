// How often the main thread asks for memory while something runs: in a quiet frame of the game, never.
#pragma once

#include <functional>

int AllocationsDuring(const std::function<void()>& action);
