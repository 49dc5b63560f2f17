#include "app/launch.h"

int main(int count, char** arguments) { return LaunchGame({arguments + 1, arguments + count}); }
