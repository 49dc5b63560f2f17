#pragma once

// The shaders of celebrations: their light and shade, and the films' bodies and fires.
void AddEffectShaders();
