#include "ORU/Stage.h"

COMPONENT(Gong) { Call("Ring", &Self::Ring); }
