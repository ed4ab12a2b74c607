#pragma once

namespace talmo {

// The whole run, from the command line to the exit status: 0, 1 when a play script failed, 2 when the command
// line, a script or a content file is faulty.
int Launch(int argumentCount, char** arguments);

}  // namespace talmo
