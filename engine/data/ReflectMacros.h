#pragma once
// The preprocessor half of type tables: calls a macro for each field of a list. Plain fields and fields with options
// in brackets go to different macros. Up to 320 fields.

// ENGINE_EACH(Plain, WithOptions, T, a, (b, Key{"c"})) gives Plain(T, a) WithOptions(T, b, Key{"c"})
#define ENGINE_EACH(plain, options, T, ...) __VA_OPT__(ENGINE_AGAIN_20(ENGINE_STEP_1(plain, options, T, __VA_ARGS__)))

#define ENGINE_ITEM(plain, options, T, item)                                                                           \
    ENGINE_THIRD(ENGINE_IN_BRACKETS item, ENGINE_ITEM_OPTIONS, ENGINE_ITEM_PLAIN)(plain, options, T, item)
#define ENGINE_IN_BRACKETS(...) ,
#define ENGINE_THIRD(...) ENGINE_THIRD_OF(__VA_ARGS__, )
#define ENGINE_THIRD_OF(a, b, c, ...) c
#define ENGINE_ITEM_PLAIN(plain, options, T, item) plain(T, item)
#define ENGINE_ITEM_OPTIONS(plain, options, T, item) ENGINE_CALL(options, (T, ENGINE_UNWRAP item))
#define ENGINE_UNWRAP(...) __VA_ARGS__
#define ENGINE_CALL(macro, arguments) macro arguments

// A macro cannot call itself, so sixteen steps stand side by side and every further row waits for another scan.
#define ENGINE_STEP_1(p, o, T, a, ...) ENGINE_ITEM(p, o, T, a) __VA_OPT__(ENGINE_STEP_2(p, o, T, __VA_ARGS__))
#define ENGINE_STEP_2(p, o, T, a, ...) ENGINE_ITEM(p, o, T, a) __VA_OPT__(ENGINE_STEP_3(p, o, T, __VA_ARGS__))
#define ENGINE_STEP_3(p, o, T, a, ...) ENGINE_ITEM(p, o, T, a) __VA_OPT__(ENGINE_STEP_4(p, o, T, __VA_ARGS__))
#define ENGINE_STEP_4(p, o, T, a, ...) ENGINE_ITEM(p, o, T, a) __VA_OPT__(ENGINE_STEP_5(p, o, T, __VA_ARGS__))
#define ENGINE_STEP_5(p, o, T, a, ...) ENGINE_ITEM(p, o, T, a) __VA_OPT__(ENGINE_STEP_6(p, o, T, __VA_ARGS__))
#define ENGINE_STEP_6(p, o, T, a, ...) ENGINE_ITEM(p, o, T, a) __VA_OPT__(ENGINE_STEP_7(p, o, T, __VA_ARGS__))
#define ENGINE_STEP_7(p, o, T, a, ...) ENGINE_ITEM(p, o, T, a) __VA_OPT__(ENGINE_STEP_8(p, o, T, __VA_ARGS__))
#define ENGINE_STEP_8(p, o, T, a, ...) ENGINE_ITEM(p, o, T, a) __VA_OPT__(ENGINE_STEP_9(p, o, T, __VA_ARGS__))
#define ENGINE_STEP_9(p, o, T, a, ...) ENGINE_ITEM(p, o, T, a) __VA_OPT__(ENGINE_STEP_10(p, o, T, __VA_ARGS__))
#define ENGINE_STEP_10(p, o, T, a, ...) ENGINE_ITEM(p, o, T, a) __VA_OPT__(ENGINE_STEP_11(p, o, T, __VA_ARGS__))
#define ENGINE_STEP_11(p, o, T, a, ...) ENGINE_ITEM(p, o, T, a) __VA_OPT__(ENGINE_STEP_12(p, o, T, __VA_ARGS__))
#define ENGINE_STEP_12(p, o, T, a, ...) ENGINE_ITEM(p, o, T, a) __VA_OPT__(ENGINE_STEP_13(p, o, T, __VA_ARGS__))
#define ENGINE_STEP_13(p, o, T, a, ...) ENGINE_ITEM(p, o, T, a) __VA_OPT__(ENGINE_STEP_14(p, o, T, __VA_ARGS__))
#define ENGINE_STEP_14(p, o, T, a, ...) ENGINE_ITEM(p, o, T, a) __VA_OPT__(ENGINE_STEP_15(p, o, T, __VA_ARGS__))
#define ENGINE_STEP_15(p, o, T, a, ...) ENGINE_ITEM(p, o, T, a) __VA_OPT__(ENGINE_STEP_16(p, o, T, __VA_ARGS__))
#define ENGINE_STEP_16(p, o, T, a, ...)                                                                                \
    ENGINE_ITEM(p, o, T, a) __VA_OPT__(ENGINE_NEXT_ROW ENGINE_LATER()(p, o, T, __VA_ARGS__))
#define ENGINE_NEXT_ROW() ENGINE_STEP_1
#define ENGINE_LATER() ()
#define ENGINE_AGAIN_20(...) ENGINE_AGAIN_5(ENGINE_AGAIN_5(ENGINE_AGAIN_5(ENGINE_AGAIN_5(__VA_ARGS__))))
#define ENGINE_AGAIN_5(...) ENGINE_AGAIN(ENGINE_AGAIN(ENGINE_AGAIN(ENGINE_AGAIN(ENGINE_AGAIN(__VA_ARGS__)))))
#define ENGINE_AGAIN(...) __VA_ARGS__
