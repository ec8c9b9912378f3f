/*
 * Makes Ring callable by name from templates and call lists.
 */
#include "ORU/Stage.h"

COMPONENT(Gong) { CALLS(Ring); }
