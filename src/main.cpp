/*
 * Hands the command line to Launch and returns its result as exit code.
 */
#include "app/launch/launch.h"

int main(int argumentCount, char** arguments) { return talmo::Launch(argumentCount, arguments); }
