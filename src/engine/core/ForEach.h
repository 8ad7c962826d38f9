#pragma once

// ORLAX_FOR_EACH(macro, fixed, a, b, c) expands to macro(fixed, a) macro(fixed, b) macro(fixed, c), for up to 255
// items.

#define ORLAX_PARENS ()
#define ORLAX_EXPAND(...) ORLAX_EXPAND4(ORLAX_EXPAND4(ORLAX_EXPAND4(ORLAX_EXPAND4(__VA_ARGS__))))
#define ORLAX_EXPAND4(...) ORLAX_EXPAND3(ORLAX_EXPAND3(ORLAX_EXPAND3(ORLAX_EXPAND3(__VA_ARGS__))))
#define ORLAX_EXPAND3(...) ORLAX_EXPAND2(ORLAX_EXPAND2(ORLAX_EXPAND2(ORLAX_EXPAND2(__VA_ARGS__))))
#define ORLAX_EXPAND2(...) ORLAX_EXPAND1(ORLAX_EXPAND1(ORLAX_EXPAND1(ORLAX_EXPAND1(__VA_ARGS__))))
#define ORLAX_EXPAND1(...) __VA_ARGS__

#define ORLAX_FOR_EACH(macro, fixed, ...) __VA_OPT__(ORLAX_EXPAND(ORLAX_FOR_EACH_STEP(macro, fixed, __VA_ARGS__)))
#define ORLAX_FOR_EACH_STEP(macro, fixed, first, ...) \
  macro(fixed, first) __VA_OPT__(ORLAX_FOR_EACH_AGAIN ORLAX_PARENS(macro, fixed, __VA_ARGS__))
#define ORLAX_FOR_EACH_AGAIN() ORLAX_FOR_EACH_STEP
