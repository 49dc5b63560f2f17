#pragma once

// RECORD_EACH(macro, a, b, c) becomes macro(a) macro(b) macro(c), for up to 256 names: the preprocessor does not
// recurse, but reading its own output again four times four times four times four ends the list.
#define RECORD_EACH(macro, ...) __VA_OPT__(RECORD_AGAIN_A(RECORD_STEP(macro, __VA_ARGS__)))
#define RECORD_STEP(macro, first, ...) macro(first) __VA_OPT__(RECORD_LATER RECORD_PARENS(macro, __VA_ARGS__))
#define RECORD_LATER() RECORD_STEP
#define RECORD_PARENS ()
#define RECORD_AGAIN_A(...) RECORD_AGAIN_B(RECORD_AGAIN_B(RECORD_AGAIN_B(RECORD_AGAIN_B(__VA_ARGS__))))
#define RECORD_AGAIN_B(...) RECORD_AGAIN_C(RECORD_AGAIN_C(RECORD_AGAIN_C(RECORD_AGAIN_C(__VA_ARGS__))))
#define RECORD_AGAIN_C(...) RECORD_AGAIN_D(RECORD_AGAIN_D(RECORD_AGAIN_D(RECORD_AGAIN_D(__VA_ARGS__))))
#define RECORD_AGAIN_D(...) RECORD_AGAIN_E(RECORD_AGAIN_E(RECORD_AGAIN_E(RECORD_AGAIN_E(__VA_ARGS__))))
#define RECORD_AGAIN_E(...) __VA_ARGS__
