#pragma once

void AddScreenEditors(); // of the home at a desk, and of My Profile
