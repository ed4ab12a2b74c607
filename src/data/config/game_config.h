/*
 * Declares the configuration keys with their types and defaults, so that a default-constructed
 * record is already a complete configuration. `Now` hands out the record in force, `BuiltIn` one
 * that holds just these defaults. Texts stay unparsed here; functions in GameConfigService split
 * some of them at each call and keep a few parsed for the whole run. Some defaults are copies of
 * others, which makes the order of the fields matter.
 */
#pragma once
// The remote-configuration record: one field a key, spelled as the configuration service spells it, with the
// value that holds until the service says otherwise. Every tunable of the game is here.
//
// Texts hold lists in small formats that their readers split: "|" between records; "#", "," or "_" between
// the fields of a record; "+" between an item number and its amount; ":" between a name and its value; "@"
// between two halves; "-" for a range; "x" inside a size; ">" between a value and its replacement; "/"
// between level ranges; ";" between A/B variants.
#include "data/config/orlek_config.h"

namespace talmo {

// The names of all shipped presets of one size class ("Huge", "Large", "Medium", "Small"), comma separated.
std::string PresetItems(std::string_view sizeClass);

// Fields are initialised in the order they are declared, so a default that names another field
// must stand below it. Such a default copies the text once, during construction; a new value in
// the source field afterwards leaves the copy as it was.
struct GameConfig : OrlekConfig {
    RECORD(GameConfig)
    static const GameConfig& Now();      // never keep the reference for longer than a call
    // This reference may be kept, unlike the one from `Now`: the object is a constant static.
    static const GameConfig& BuiltIn();  // for a key whose configured value is of no use

    // --- Version labels, A/B labels and test accounts
    FIELD(std::string, maxVersion) = "1.10";
    // A text, since a number would lose the final zero and make 1.10 equal to 1.1.
    FIELD(std::string, minVersion) = "1.10";
    FIELD(std::string, AB_LEVELS_VALUE) = "None";
    FIELD(std::string, USER_TYPE) = "None";
    FIELD(std::string, LIST_ACCOUNTS_TEST);

    // --- Lives
    FIELD(int, SECOND_TO_GET_NEW_LIFE) = 300;
    FIELD(std::string, PRICE_REFILL_LIVES) = "1000";
    FIELD(int, LIVES_QUANTITY_MAX) = 5;
    FIELD(int, MAX_LIVE_IN_PREMIUM_PASS) = 15;

    // --- Level flow, revive and in-level buttons
    FIELD(int, MAX_LEVEL_CONTINUE_PLAY) = 3;
    FIELD(int, LEVEL_SHOW_PREPLAY_POPUP) = 1;
    FIELD(int, FORCE_PLAY_LEVEL_EQUAL_UNDER) = 3;
    FIELD(int, PLAY_ON_PRICE) = 900;
    FIELD(bool, IS_USE_ADS_REVIVE_SECONDS) = true;
    FIELD(int, ADS_REVIVE_SECONDS) = 15;
    FIELD(int, REVIVE_SECONDS) = 60;
    FIELD(bool, EXP_BAR) = true;
    FIELD(bool, MINISHOP_BTN_INGAME) = true;

    // --- Gameplay, hole growth tables and win streak
    FIELD(int, DISABLE_SHADOW_BY_OBJECT_COUNT) = 350;
    FIELD(float, DISABLE_SHADOW_RATIO_BETWEEN_OBJECT_AND_TILE) = 1.5f;
    FIELD(int, COIN_SPAWN_LEVEL) = 11;
    FIELD(bool, MAGNET_PULLS_BOMBS) = true;
    FIELD(int, SPEED_UP_BONUS_VALUE) = 15;
    FIELD(bool, ENDGAME_EFFECT_ON_OFF) = false;
    FIELD(int, ENDGAME_MAGNET_SCALE) = 6;
    FIELD(int, ENDGAME_MAGNET_SPEED) = 2;
    FIELD(int, LEVEL_INFO_CAPTURE_SAMPLE_GAP_BY_SECONDS) = 1;
    FIELD(bool, AI_ANALYSIS_ENABLE) = true;
    FIELD(int, ZADU_SPEED_OF_TUTORIAL) = 70;
    FIELD(std::string, WIN_STREAK_REWARD_AMOUNT_LIST) = "0,1,2,3|0,1,2,3";
    // Holds 13 numbers, while the three tables below hold 11 each, so an index that is valid here,
    // such as 12, can be past the end there. Blanks follow the commas and belong to the pieces
    // until they are trimmed.
    FIELD(std::string, ZADU_LEVEL_EXP) = "0, 10, 20, 100, 200, 300, 410, 520, 650, 800, 980, 1200, 1500";
    // Matches CAMERA_SPACE and ZADU_SCALE in length: 11 numbers, the first two equal and the rest
    // rising. Change the length of one and the places no longer correspond.
    FIELD(std::string, ZADU_SPEED) = "0.7, 0.7, 0.9, 1.1, 1.25, 1.4, 1.5, 1.6, 1.8, 1.9, 2";
    FIELD(std::string, CAMERA_SPACE) = "0.725, 0.725, 0.9, 1.1, 1.3, 1.5, 1.65, 1.75, 1.85, 1.95, 2";
    FIELD(std::string, ZADU_SCALE) = "0.7, 0.7, 1.05, 1.5, 1.95, 2.35, 2.75, 3.05, 3.4, 3.75, 4.1";

    // --- Difficulty adaptation
    FIELD(int, LEVEL_CUSTOM_VER) = 2;
    FIELD(int, LEVEL_CUSTOM_TYPE) = 1;
    // A JSON array of 13 objects, in which "e" falls from 150 to 30 and "p" holds two lists of
    // five numbers. The second list of an object is the first list of the next: [2,22,8,-1,60]
    // ends the first object and opens the second. Keep that chain when editing a step. The raw
    // literals are joined with nothing between them, so a break may fall inside a list.
    FIELD(std::string, LEVEL_CUSTOM_CONFIG) =
        R"([{"e":150,"p":[[2,25,8,-1,60],[2,22,8,-1,60]]},{"e":150,"p":[[2,22,8,-1,60],[1,22,8,-1,)"
        R"(60]]},{"e":120,"p":[[1,22,8,-1,60],[1,22,8,3,45]]},{"e":120,"p":[[1,22,8,3,45],[1,20,5,3,)"
        R"(45]]},{"e":100,"p":[[1,20,5,3,45],[0,20,5,2,30]]},{"e":100,"p":[[0,20,5,2,30],[0,15,5,2,)"
        R"(30]]},{"e":80,"p":[[0,15,5,2,30],[0,10,5,1,0]]},{"e":80,"p":[[0,10,5,1,0],[0,10,5,1,0]]},)"
        R"({"e":60,"p":[[0,10,5,1,0],[0,10,3,1,0]]},{"e":60,"p":[[0,10,3,1,0],[0,5,3,1,0]]},)"
        R"({"e":40,"p":[[0,5,3,1,0],[0,0,3,0,0]]},{"e":40,"p":[[0,0,3,0,0],[0,5,3,1,0]]},{"e":30,)"
        R"("p":[[0,5,3,1,0],[0,0,3,0,0]]}])";
    FIELD(std::string, LC_1_CONFIG) = "50,2000,4,30,2,50,50";
    FIELD(std::string, LC_2_CONFIG) = "3,35,60";
    FIELD(int, LC_TOLERANCE) = 0;
    FIELD(std::string, LC_V2_NORM_CONFIG) = "1,20,15";
    // Starts as a copy of the 13 steps above but has its own key, so a value sent for
    // LEVEL_CUSTOM_CONFIG alone doesn't reach it.
    FIELD(std::string, LEVEL_CUSTOM_CONFIG_V2_NORM) = LEVEL_CUSTOM_CONFIG;
    FIELD(std::string, LC_V2_HARD_CONFIG) = "1,20,15";
    FIELD(std::string, LEVEL_CUSTOM_CONFIG_V2_HARD) = LEVEL_CUSTOM_CONFIG;
    FIELD(int, LC_V2_BLOCK_WS) = 3;
    FIELD(std::string, LC_V2_UPPER_BOUND_VALUES) = "4,50,120";

    // --- Boosters
    FIELD(std::string, BOOSTER_DURATION_CONFIG) =
        "SizeUp: 10, SpeedUp: 10, Freeze: 10, Compass: 15, Magnet: 10";
    FIELD(std::string, BOOSTER_LEVEL_CONFIG) = "3,5,7,9,11,13,15";
    FIELD(std::string, BOOSTER_LEVEL_CONFIG_NEW) = "3,5,7,9,11,13,14";
    FIELD(std::string, BOOSTER_TYPE_UNLOCK_LIST) = "SizeUp,SpeedUp,Freeze,Magnet,Compass,Lightning,Chrono";
    // Two variants, each with a name, seven boosters and seven numbers. Read by place, PELRO puts
    // SizeUp at 4 and Magnet at 6. KUVA spells out the defaults of BOOSTER_TYPE_UNLOCK_LIST and
    // BOOSTER_LEVEL_CONFIG_NEW again, so an edit there has to be repeated here to keep them alike.
    FIELD(std::string, BOOSTER_AB_CONFIGS) =
        "KUVA|SizeUp,SpeedUp,Freeze,Magnet,Compass,Lightning,Chrono|3,5,7,9,11,13,14;PELRO|"
        "SizeUp,Magnet,Compass,Freeze,SpeedUp,Lightning,Chrono|4,6,8,11,12,13,14";
    FIELD(std::string, BOOSTER_TUT_RW_COMPLETE) = "1,1,1,1,1";
    FIELD(std::string, PREBOOSTER_TUT_RW_COMPLETE) = "1,1";
    FIELD(int, DELAY_FOCUS_BOOSTER_BTN) = 30;
    FIELD(int, BOOSTER_PRICE) = 600;
    FIELD(int, BOOSTER_PRICE_X3) = 2000;
    // A count and a price: "5_3000" means 5 for 3000 coins. A part that is absent or no number is
    // replaced on its own, the count by 3 and the price by BOOSTER_PRICE_X3.
    FIELD(std::string, BOOSTER_NUM_PRICE);
    FIELD(int, LIGHTNING_POWER_EXP) = 10;
    FIELD(int, CHRONO_POWER_SECONDS) = 10;

    // --- Level types, clear rewards, coin maps and unlock levels
    FIELD(int, START_HANDLE_LEVEL_TYPE) = 15;
    // Beats both gap rules, but yields to SUPER_HARD_LEVEL_LIST, to START_HANDLE_LEVEL_TYPE and,
    // while the override below is on, to coin maps.
    FIELD(std::string, HARD_LEVEL_LIST);
    FIELD(int, HARD_LEVEL_START) = 5;
    // Start 5 and gap 5 hit 5, 10, 15 and so on, but levels under START_HANDLE_LEVEL_TYPE stay
    // normal, which makes 15 the first hard one. At 20 the coin map wins, at 30 the super hard
    // rule.
    FIELD(int, HARD_LEVEL_GAP) = 5;
    FIELD(std::string, SUPER_HARD_LEVEL_LIST);
    FIELD(int, SUPER_HARD_LEVEL_START) = 10;
    // Level 10 is too early and 20 is a coin map, so with the defaults 30 is the first super hard
    // level.
    FIELD(int, SUPER_HARD_LEVEL_GAP) = 10;
    // When off, a coin map follows the usual type rules: level 20 then comes out super hard, since
    // (20 - 10) % 10 is 0.
    FIELD(bool, BONUS_COIN_MAP_OVERRIDE_LEVEL_TYPE) = true;
    // Coins by level type, with the numeric LevelType value as the place. A type past the end of
    // the list earns 0, so a new type needs a new number here.
    FIELD(std::string, REWARD_CLEAR_LEVEL) = "10_15_20";
    // Unlike the two gaps above, 0 or less doesn't switch the rule off but counts as 20.
    FIELD(int, COIN_MAP_GAP) = 20;
    // Adds levels to the multiples of COIN_MAP_GAP. The default entries are multiples of 20
    // already, so they matter once the gap is changed; taking one out changes nothing while the
    // gap is 20.
    FIELD(std::string, COIN_MAP_LEVEL_LIST) = "20,40,60,80,100,120,140";
    FIELD(int, COIN_MAP_TIME_SECONDS) = 45;
    FIELD(std::string, LEVEL_UNLOCK_THEME) = "0_8_23_38_58";
    FIELD(int, LEVEL_UNLOCK_ZADU_LEVEL_3_ADS) = 5;
    FIELD(int, LEVEL_UNLOCK_WIN_STREAK) = 10;

    // --- Level file version, board and tiles
    FIELD(int, LEVEL_MAP_DATA_VERSION_OVERRIDE) = -1;
    FIELD(bool, USE_NEW_GENERATE_LEVEL) = true;
    FIELD(int, AB_TEST_NEW_THEME) = 1;
    // An item of theme 3 turns into theme 1003, one of theme 1004 into theme 4, and a theme that
    // isn't listed stays. The text is parsed at the first lookup and kept, so a value fetched
    // after that has no effect in the same run.
    FIELD(std::string, AB_TEST_REPLACE_ITEM) = "3>1003,1004>4,1000>0,1001>1,2>1002";
    FIELD(std::string, AB_TEST_REPLACE_TILE) = "3>5";
    // An override needs three numbers, a theme and the first and last of a range, such as
    // "4_10_50". The word "null" has one piece and therefore means no override.
    FIELD(std::string, TILE_OVERRIDE_CONFIG) = "null";
    FIELD(bool, RANDOM_TILE_EX_DEFAULT) = false;
    FIELD(std::string, RANDOM_TILE_RANGE) = "1_4";
    FIELD(int, TILE_THEME_REPLACE_DEFAULT) = 4;
    FIELD(bool, BORDER_LOOT) = true;
    FIELD(int, BORDER_COUNTER_FORCE) = 80;

    // --- Level generator
    FIELD(int, maxTheme) = 5;
    FIELD(std::string, EXP_NEED_TO_GET_NEXT_ITEM) = "10,120,630";
    FIELD(std::string, GENERATE_LEVEL_OBJECTIVE_CONFIGS_NEW) =
        "5,0,0,0|0,4,0,0|2,2,0,0|1,2,1,0|0,2,2,0|0,0,4,0|0,2,3,0|1,2,2,1|0,0,3,1|0,1,3,2|1,1,2,2|1,1,1,2|"
        "0,0,3,2|1,1,2,2|0,0,0,2";
    // Has 15 records, like GENERATE_LEVEL_OBJECTIVE_CONFIGS_NEW above. Read by place, "Small_5"
    // goes with "5,0,0,0" and the sixth, "Large_4", with "0,0,4,0", so a record put into one list
    // shifts it against the other.
    FIELD(std::string, OBJECTIVE_HIGHEST_NUM_BY_TYPE) =
        "Small_5|Medium_4|Small_2|Small_1|Medium_2|Large_4|Medium_2|Small_1|Large_3|Medium_1|Small_1|"
        "Huge_3|Large_3|Medium_1|Huge_5";
    FIELD(float, GENERATE_LEVEL_VERY_HARD_TIME) = 3;
    FIELD(float, GENERATE_LEVEL_HARD_TIME) = 3;
    FIELD(float, GENERATE_LEVEL_MEDIUM_TIME) = 3.5f;
    FIELD(float, GENERATE_LEVEL_EASY_TIME) = 4;
    FIELD(float, GENERATE_FILL_PERCENT) = 0.6f;
    FIELD(bool, GENERATE_FILL_FULL) = true;
    // Built anew whenever a GameConfig is constructed. The argument must match a size class of the
    // drawings table letter for letter. For "Huge", five drawings times seven sets make 35 names.
    FIELD(std::string, PRESET_ITEMS_HUGE) = PresetItems("Huge");
    FIELD(std::string, PRESET_ITEMS_LARGE) = PresetItems("Large");
    FIELD(std::string, PRESET_ITEMS_MEDIUM) = PresetItems("Medium");
    FIELD(std::string, PRESET_ITEMS_SMALL) = PresetItems("Small");
    // Taken as Small, Medium, Large and Huge, these are the largest drawings in the table of
    // PresetItems. A larger one there calls for a look at this limit.
    FIELD(std::string, PRESET_MAX_SIZE) = "4x4,6x6,7x7,7x7";
    FIELD(std::string, PRESET_MIN_SIZE) = "2x2,2x2,3x3,3x3";
    FIELD(std::string, FOOD_SIZE_CONVERT) = "2,4,6,8,10,11,12,13";
    FIELD(std::string, OBJECTIVE_QUANTITY_CAP) = "200-300";
    // Three ranges, the last one open: "500" has no upper end and so no "-". A range holds eight
    // groups of three numbers; the first four groups add up to 100, as in 50 + 30 + 20, the last
    // four to 30.
    FIELD(std::string, OBJECTIVE_POSITION) =
        "0-200|50,30,20|30,50,20|20,30,50|20,30,50|10,10,10|10,10,10|10,10,10|10,10,10#"
        "200-500|50,30,20|30,50,20|20,30,50|20,30,50|10,10,10|10,10,10|10,10,10|10,10,10#"
        "500|50,30,20|30,50,20|20,30,50|20,30,50|10,10,10|10,10,10|10,10,10|10,10,10";
    FIELD(std::string, TYPE_OF_POSITION) = "2-7,8-14,15";
    FIELD(std::string, OBJECTIVE_BLACK_LIST_KEY) = "f.995.0_f.996.0_f.997.0_f.998.0_f.999.0_f.1000.0";
    FIELD(std::string, GENERATE_LEVEL_BOMB_CONFIG) = "25,5,15,1_1|50,8,20,1_2|100,10,30,1_3|100,15,40,1_3";
    // Repeats the text of GENERATE_LEVEL_BOMB_CONFIG under a key of its own; an edit of one
    // doesn't carry over.
    FIELD(std::string, LEVEL_GENERATE_BOMB_CONFIG) = "25,5,15,1_1|50,8,20,1_2|100,10,30,1_3|100,15,40,1_3";
    FIELD(std::string, GENERATE_LEVEL_MAP_ZADU) = "0_2|2x2_3x3";
    // From the outside in: "/" between three ranges, "_" after the range, "#" between its four
    // entries, "|" between the fields of an entry. "0|26x18|23x15|0,1,2,3" is a number, two sizes
    // and a list. The second size is smaller both ways, by 3 in the first range and by 2 in the
    // others.
    FIELD(std::string, GENERATE_LEVEL_MAP_POOL_CONFIG) =
        "0-200_0|26x18|23x15|0,1,2,3#1|28x20|25x17|0,1,2,3,4#2|30x22|27x19|0,1,2,3,4,5#"
        "3|32x24|29x21|0,1,2,3,4,5,6/200-500_0|30x22|28x20|0,1,2,3,4#1|32x24|30x22|0,1,2,3,4,5#"
        "2|34x26|32x24|0,1,2,3,4,5,6#3|36x28|34x26|0,1,2,3,4,5,6,7/500_0|35x27|33x25|0,1,2,3,4,5#"
        "1|37x29|35x27|0,1,2,3,4,5,6#2|41x34|39x32|0,1,2,3,4,5,6,7#3|45x37|43x35|0,1,2,3,4,5,6,7";
    // Nests differently from the pool above: "#" stands between the ranges and "_" between the
    // groups of a range. Splitting a range at "_" gives its limits and then four groups numbered 0
    // to 3. A group is its number and four records of nine numbers, the ninth being 200.
    FIELD(std::string, GENERATE_LEVEL_MAP_OBJECTIVE_CONFIG) =
        "0-200_0|3,2,1,0,0,0,0,0,200|1,1,1,0,0,0,0,0,200|2,2,1,1,0,0,0,0,200|1,1,1,1,0,0,0,0,200_1|"
        "2,2,2,0,0,0,0,0,200|1,1,1,1,0,0,0,0,200|1,2,2,1,0,0,0,0,200|1,2,1,1,0,0,0,0,200_2|"
        "2,3,1,1,0,0,0,0,200|1,1,2,2,0,0,0,0,200|0,1,2,3,0,0,0,0,200|1,1,2,2,0,0,0,0,200_3|"
        "0,2,2,2,0,0,0,0,200|0,1,2,3,0,0,0,0,200|1,1,1,3,0,0,0,0,200|0,1,2,3,0,0,0,0,200#"
        "200-500_0|3,2,1,0,0,0,0,0,200|1,1,1,0,0,0,0,0,200|2,2,1,1,0,0,0,0,200|1,1,1,1,0,0,0,0,200_1|"
        "2,2,2,0,0,0,0,0,200|1,1,1,1,0,0,0,0,200|1,2,2,1,0,0,0,0,200|1,2,1,1,0,0,0,0,200_2|"
        "2,3,1,1,0,0,0,0,200|1,2,1,2,0,0,0,0,200|2,1,1,2,0,0,0,0,200|1,1,2,2,0,0,0,0,200_3|"
        "1,1,2,2,0,0,0,0,200|1,1,2,2,0,0,0,0,200|2,1,1,2,0,0,0,0,200|1,1,2,2,0,0,0,0,200#"
        "500_0|3,2,1,0,0,0,0,0,200|1,1,1,0,0,0,0,0,200|2,2,1,1,0,0,0,0,200|1,1,1,1,0,0,0,0,200_1|"
        "2,2,2,0,0,0,0,0,200|1,1,1,1,0,0,0,0,200|1,2,2,1,0,0,0,0,200|1,2,1,1,0,0,0,0,200_2|"
        "2,2,1,1,0,0,0,0,200|1,1,2,2,0,0,0,0,200|1,0,2,3,0,0,0,0,200|1,2,0,3,0,0,0,0,200_3|"
        "2,2,1,1,0,0,0,0,200|1,1,2,2,0,0,0,0,200|1,0,2,3,0,0,0,0,200|1,2,0,3,0,0,0,0,200";

    // --- Home screen, chests, daily login, rating prompt and cosmetics
    FIELD(int, EXCLUSIVE_VALUE) = 300;
    FIELD(int, RATE_POPUP_LEVEL_UNLOCK) = 20;
    FIELD(int, RATE_POPUP_REWARD_COIN) = 100;
    FIELD(bool, RATE_POPUP_CHEAT_1TO4) = true;
    FIELD(std::string, DAILY_LOGIN_CONFIG) = "0#1+15|0#0+100|0#8+15|0#4+1|0#9+15|0#5+1|2#0+300,6+1,7+1";
    FIELD(bool, DAILY_LOGIN_RESET) = false;
    FIELD(int, DAILY_LOGIN_TIME) = 0;
    FIELD(bool, DAILY_LOGIN_SECRET) = true;
    FIELD(int, DAILY_LOGIN_LEVEL_UNLOCK) = 10;
    // An entry can have a third number, as in "10+1+2", so splitting at "+" gives two or three
    // parts.
    FIELD(std::string, STAR_CHEST_CONFIG_NEW) =
        "0+50,1+15,10+1+0|0+40,1+30,10+1+0|0+30,2+1,10+1+0|0+50,2+1,10+1+1|0+40,3+1,10+1+0|0+30,3+1,10+1+2";
    FIELD(std::string, LEVEL_CHEST_CONFIG_NEW) = "0+50,1+30,10+1+1|0+50,8+15,10+1+0|0+50,9+15,10+1+0";
    FIELD(int, STAR_MAX_PROGRESS) = 20;
    FIELD(int, LEVEL_MAX_PROGRESS) = 10;
    FIELD(std::string, STAR_CHEST_LEVEL) = "5_100000_100000";
    FIELD(int, DELAY_SPAM_POPUP) = 300;
    FIELD(int, MAX_SPAM_IAP_PACK) = 10;
    FIELD(std::string, BG_TIME) = "5,8,17,20";
    FIELD(std::string, SSE_CONFIG_NEW) = "0|3|2";
    // 18 records of six fields, the first being the record's own place from 0 to 17. The sixth can
    // be words, as "Starter Pack" shows, so it can't be parsed as a number throughout.
    FIELD(std::string, SKIN_PRICE_CONFIG) =
        "0,2,0,0,0,0|1,2,0,0,100,0|2,2,0,0,100,0|3,2,0,0,100,0|4,0,2000,0,0,0|5,3,0,0,0,Starter Pack|"
        "6,0,2500,0,0,0|7,2,0,0,200,0|8,0,3000,0,0,0|9,0,2000,0,0,0|10,0,3500,0,0,0|11,0,4000,0,0,0|"
        "12,0,2000,0,0,0|13,0,4500,0,0,0|14,0,2000,0,0,0|15,0,4500,0,0,0|16,0,5000,0,0,0|17,0,5000,0,0,0";
    FIELD(int, MAX_BTN_ANIM_WHILE_NOT_NOTI) = 1;
    FIELD(int, MAX_LEVEL_OFFER_RMADS_MENU) = 50;
    FIELD(bool, CONTROLL_EVENT_UNLOCK_BUTTON) = true;
    FIELD(bool, CONTROL_OVERFLOW_BUTTONS) = true;

    // --- Shop, packs and offers
    FIELD(std::string, BUNDLE_PACK_GOLD_CONFIG_NEW) = "3000,14000,28000,70000,135000,150000";
    FIELD(std::string, GOLD_PACK_VALUE_CONFIG) = "3000,6000,15000,30000,90000,200000";
    FIELD(std::string, COMBO_PACK_REWARD_CONFIG) = "2,6,20";
    FIELD(std::string, FREE_GOLD_PACK_NEW) = "0_100_120_1";
    FIELD(std::string, FREE_GOLD_PACK_V2_CONFIG) = "0_100_120";
    FIELD(std::string, WEEKEND_LOOP_PACK_DATA) = "7-8_1";
    FIELD(int, SUPER_OFFER_TIME_OFFER) = 15;
    FIELD(int, PIGGYBANK_LEVEL_UNLOCK) = 30;
    FIELD(std::string, PIGGYBANK_COIN_MILESTONE) = "8000,8000,10000,25000,50000,100000";
    // Six numbers, one for each milestone above, which is 8 or 10 times as large: 8000 / 1000 = 8,
    // 25000 / 2500 = 10.
    FIELD(std::string, PIGGYBANK_COIN_FILL) = "1000,1000,1000,2500,5000,10000";
    FIELD(int, PIGGYBANK_TIME_OFFER) = 72;
    FIELD(int, PIGGYBANK_TIME_COOLDOWN) = 72;
    FIELD(int, PIGGYBANK_MAX_OFFER) = 2;
    FIELD(std::string, TC_OFFER_CONFIG) =
        "1+5000,2+1,20+1,4+1,5+1,6+1,3+1,7+1,10+60,12+60|1+10000,2+2,20+2,4+2,5+2,6+2,3+2,7+2,10+720,"
        "12+720|1+25000,2+4,20+4,4+4,5+4,6+4,3+4,7+4,10+1440,12+1440,11+720";

    // --- Ads and banners
    FIELD(bool, SHOW_BANNER) = true;
    FIELD(int, MIN_LEVEL_SHOW_BANNER) = 5;
    FIELD(bool, ONLY_SHOW_BANNER_INGAME) = true;
    FIELD(int, BOOSTER_ANCHOR_WITHOUT_BANNER) = 50;
    FIELD(std::string, ADS_LEVEL_RECOMMEND) = "15,50,90,150";
    FIELD(int, ADS_MAX_RECOMMEND) = 2;
    // Nine records of twelve flags before the "@" and nine of five flags after it.
    // ADS_LIMIT_CONFIG, ADS_REFOCUS_CONFIG and FIRST_INTER_CONFIG have nine records too, so a
    // record added here alone puts the places out of step. Some line breaks fall inside a record;
    // the literals are joined without a gap.
    FIELD(std::string, ADS_ON_OFF_CONFIG) =
        "1#1#1#1#1#1#1#1#1#1#1#1|1#1#1#1#1#1#1#1#1#1#1#1|1#1#1#1#1#1#1#1#1#1#1#1|1#1#1#1#1#1#1#1#1#1#1#1|1#"
        "1#1#1#1#1#1#1#1#1#1#1|1#1#1#1#1#1#1#1#1#1#1#1|1#1#1#1#1#1#1#1#1#1#1#1|1#1#1#1#1#1#1#1#1#1#1#1|1#1#"
        "1#1#1#1#1#1#1#1#1#1@1#1#1#1#1|1#1#1#1#1|1#1#1#1#1|1#1#1#1#1|1#1#1#1#1|1#1#1#1#1|1#1#1#1#1|1#1#1#1#"
        "1|1#1#1#1#1";
    FIELD(std::string, ADS_LIMIT_CONFIG) =
        "10#0#180#1#5|10#0#180#1#5|10#0#180#1#5|10#0#180#1#5|10#0#180#0#5|10#0#120#0#5|10#0#90#0#5|10#0#60#"
        "0#5|10#0#60#0#5";
    FIELD(std::string, ADS_REFOCUS_CONFIG) = "0|0|0|0|0|0|0|0|0";
    FIELD(int, ADS_REFOCUS_COIN) = 30;
    FIELD(std::string, FIRST_INTER_CONFIG) =
        "180#1#0|180#1#0|180#1#0|180#1#0|180#1#0|120#0#0|90#0#0|60#0#0|60#0#0";
    FIELD(int, FIRST_INTER_INTERVAL) = 120;
    FIELD(std::string, LIST_CP_ID_IAA);
    // A value sent for ADS_ON_OFF_CONFIG doesn't change this copy, which has its own key.
    FIELD(std::string, ADS_ON_OFF_CONFIG_CP_ID_IAA) = ADS_ON_OFF_CONFIG;
    FIELD(std::string, ADS_LIMIT_CONFIG_CP_ID_IAA) =
        "10#0#180#1#0|10#0#180#1#0|10#0#180#1#0|10#0#180#1#0|10#0#30#1#0|10#0#30#0#0|10#0#30#0#0|10#0#30#0#"
        "0|10#0#30#0#0";
    FIELD(int, MIN_LEVEL_SHOW_BANNER_IAA) = 0;
    FIELD(bool, SHOW_BANNER_IAA) = true;
    FIELD(std::string, LIST_CP_ID_HB);
    FIELD(std::string, ADS_ON_OFF_CONFIG_CP_ID_HB) =
        "1#1#1#1#1#1#1#1#1#1#1#1|1#1#1#1#1#1#1#1#1#1#1#1|1#1#1#1#1#1#1#1#1#1#1#1|1#1#1#1#1#1#1#1#1#1#1#1|1#"
        "1#1#1#1#1#1#1#1#1#1#1|1#1#1#1#1#1#1#1#1#1#1#1|1#1#1#1#1#1#1#1#1#1#1#1|1#1#1#1#1#1#1#1#1#1#1#1|1#1#"
        "1#1#1#1#1#1#1#1#1#1@1#1#0#0#0|1#1#0#0#0|1#1#0#0#0|1#1#0#0#0|1#1#0#0#0|1#1#0#0#0|1#1#1#0#0|1#1#1#1#"
        "0|1#1#1#1#1";
    FIELD(std::string, ADS_LIMIT_CONFIG_CP_ID_HB) =
        "10#0#180#1#8|10#0#180#1#8|10#0#180#1#8|10#0#180#1#8|10#0#180#1#8|10#0#120#0#8|10#0#90#0#8|10#0#60#"
        "0#8|10#0#60#0#8";
    FIELD(int, MIN_LEVEL_SHOW_BANNER_HB) = 5;
    FIELD(bool, SHOW_BANNER_HB) = false;
    FIELD(std::string, LIST_CP_ID_IAP);
    // Before the "@" the first six records set the flags at places 8 to 11 and the last three set
    // all twelve. After it the first five records set one flag, and the last one sets all five.
    FIELD(std::string, ADS_ON_OFF_CONFIG_CP_ID_IAP) =
        "0#0#0#0#0#0#0#1#1#1#1#0|0#0#0#0#0#0#0#1#1#1#1#0|0#0#0#0#0#0#0#1#1#1#1#0|0#0#0#0#0#0#0#1#1#1#1#0|0#"
        "0#0#0#0#0#0#1#1#1#1#0|0#0#0#0#0#0#0#1#1#1#1#0|1#1#1#1#1#1#1#1#1#1#1#1|1#1#1#1#1#1#1#1#1#1#1#1|1#1#"
        "1#1#1#1#1#1#1#1#1#1@1#0#0#0#0|1#0#0#0#0|1#0#0#0#0|1#0#0#0#0|1#0#0#0#0|1#1#0#0#0|1#1#1#0#0|1#1#1#1#"
        "0|1#1#1#1#1";
    FIELD(std::string, ADS_LIMIT_CONFIG_CP_ID_IAP) =
        "0#0#180#1#16|0#0#180#1#16|0#0#180#1#16|0#0#180#1#16|0#0#150#1#16|0#0#120#0#16|1#0#90#0#16|1#0#60#"
        "0#16|2#0#30#0#16";
    FIELD(int, MIN_LEVEL_SHOW_BANNER_IAP) = 5;
    FIELD(bool, SHOW_BANNER_IAP) = false;
    FIELD(std::string, LIST_CP_ID_CPI);
    // Copies the HB field, which therefore has to stay above this one, as does
    // ADS_LIMIT_CONFIG_CP_ID_HB for the next line.
    FIELD(std::string, ADS_ON_OFF_CONFIG_CP_ID_CPI) = ADS_ON_OFF_CONFIG_CP_ID_HB;
    FIELD(std::string, ADS_LIMIT_CONFIG_CP_ID_CPI) = ADS_LIMIT_CONFIG_CP_ID_HB;
    FIELD(int, MIN_LEVEL_SHOW_BANNER_CPI) = 5;
    FIELD(bool, SHOW_BANNER_CPI) = false;

    // --- Player segmentation, analytics values and push messages
    FIELD(std::string, COUNTRY_HIGH_CONVERSION_RATE);
    FIELD(std::string, CAMPAIGN_HIGH_CONVERSION_RATE);
    FIELD(std::string, IAA_LEVEL_CONFIG) = "15|30|80|100";
    FIELD(std::string, SEGMENT_IAP_RULES) = "0.5|1.2|0.1|0.5|10|1|1|0.5";
    // The four weights add up to 1: 0.35 + 0.25 + 0.3 + 0.1.
    FIELD(std::string, IAP_WEIGHT_CONFIG) = "0.35|0.25|0.3|0.1";
    FIELD(std::string, IAP_POINT_CONFIG) = "3|6|8";
    FIELD(std::string, ITEM_DOLAR_COST) =
        "0.0001|0.66|0.66|0.66|0.66|0.66|0.66|0.20|7.99|0.05|0.05|0.01|0.01";
    FIELD(std::string, dataTachiV2) =
        R"({"key": "taichi2_v1","dct_data_tachi_v2":{"cb_tc2_default": 0.01}})";
    FIELD(std::string, dataBambo) =
        R"({ "key": "bamboo_v1", "dct_data_bambo": { "cb_bb_lower": { "Item1": 10,)"
        R"( "Item2": 0.0 }, "cb_bb_avg":   { "Item1": 15, "Item2": 0.0 } } })";
    FIELD(std::string, dataTachiV3);
    FIELD(int, SEND_CDIT_LOG) = 1;
    FIELD(bool, auto_push_notification) = true;
    FIELD(std::string, PUSH_NOTI_EVENTS);

    // --- Season pass
    FIELD(int, BATTLE_PASS_LEVEL_UNLOCK) = 30;
    FIELD(bool, QUORELL_PASS_SHOW_TUT_ONCE) = false;
    FIELD(bool, ZERURIR_PASS_NOTICE_NEW) = true;
    FIELD(int, CARDPACK_CONVERT_COIN) = 50;

    // --- Competitive live events
    FIELD(int, RACE_LEVEL_UNLOCK) = 15;
    FIELD(std::string, RACE_RW_CONFIG) = "1+80,11+15,6+1,18+1+2|1+40,11+15,18+1+1|1+20,18+1+0";
    FIELD(int, ST_LEVEL_UNLOCK) = 35;
    FIELD(std::string, ST_ITEMS_SPAWN) = "2,4";
    FIELD(std::string, ST_RW_CONFIG) =
        "1+100,11+15,20+1,4+1,5+1,18+1+2|1+50,20+1,5+1,18+1+1|1+25,20+1,18+1+0";
    FIELD(int, SJ_LEVEL_UNLOCK) = 40;
    FIELD(int, DUEL_LEVEL_UNLOCK) = 35;
    FIELD(std::string, DUEL_ITEMS_SPAWN) = "2,4";
    // Starts with the smallest reward, where RACE_RW_CONFIG and ST_RW_CONFIG start with the
    // largest, so the same place means different things in these tables.
    FIELD(std::string, DUEL_RW_CONFIG) = "1+25,11+15,18+1+0|1+50,10+15,12+15,18+1+1|1+100,20+1,5+1,18+1+2";
    FIELD(int, TOWER_CLIMB_LEVEL_UNLOCK) = 50;
    FIELD(std::string, TOWER_CLIMB_REWARD_CONFIG) =
        "1+50,11+15|10+10,12+10,18+1+0|1+100,20+1|5+1,18+1+0|1+150,10+15,12+15|6+1,18+1+1|1+200,3+1|"
        "4+1,18+1+2|1+250,7+1,2+1|1+1000,20+1,3+1,4+1,5+1,18+1+3";
    FIELD(std::string, TOWER_CLIMB_ITEMS_SPAWN) = "3,3";
    FIELD(int, TOWER_CLIMB_KICK_REWARD) = 25;
    FIELD(int, TOWER_CLIMB_RANDOM_KICK) = 50;

    // --- Collection and progress live events
    FIELD(int, TREASURE_HUNT_UNLOCK_LEVEL) = 5;
    // Amount range, scale range and hours: 3 to 5 items, a scale from 1 to 2, 72 hours. The
    // handler reads it once, together with the keys before and after it.
    FIELD(std::string, TREASURE_HUNT_ITEM_PROPS) = "3,5|1,2|72";
    FIELD(std::string, TREASURE_HUNT_EXP_LIST) =
        "0,2,4,6,8,10,12,14,16,18,20,22,24,26,28,30,32,34,36,38,40,42,44,46,48,50";
    // The numbers before "_" are running totals of TREASURE_HUNT_EXP_LIST: 2, 2 + 4 = 6, 6 + 6 =
    // 12 and so on to 650. An edit of one table alone breaks that match. The "15:" stands once, in
    // front of the first record.
    FIELD(std::string, GOLDEN_TREASURE_RW_DATA) =
        "15:2_0|11+15#6_0|1+100#12_0|10+10#20_0|3+1#30_0|11+15#42_0|12+10#56_0|2+1#72_0|1+200#90_0|11+30#"
        "110_0|5+1#132_0|1+400#156_0|10+15#182_0|3+1#210_0|12+15#240_0|4+1#272_0|3+2#306_0|5+2#342_0|1+600#"
        "380_0|11+45#420_0|3+3#462_0|12+30#506_0|11+60#552_0|2+3#600_0|10+30#650_0|1+2000";
    FIELD(int, HT_LEVEL_UNLOCK) = 25;
    FIELD(std::string, HT_PHASE_HIDDEN) =
        "0+3,1+1,10+1|0+2,1+2,8+1,9+1|0+3,1+2,10+1,6+1,3+1|0+4,1+3,7+1,4+1,9+1|0+4,1+4,2+1,3+1,4+1,5+1,8+1";
    FIELD(std::string, HT_PHASE_HIDDEN_VALUE) = "10,25,1,1,1,1,1,1,15,15,15";
    FIELD(std::string, HT_PHASE_RW) = "2+1|1+15,3+1|4+1,8+15|2+1,5+1,9+15|0+300,1+30,6+1,7+1";
    // The numbers after "_" add up to 100: 60 + 25 + 15.
    FIELD(std::string, HT_RAKE_CONFIG) = "1_60,2_25,3_15";
    FIELD(int, PB_LEVEL_UNLOCK) = 25;
    FIELD(std::string, PB_NORMAL_RW) =
        "1#11+15,10+15|0#1+50|0#10+15|0#1+100|2#10+20,12+20|0#2+1|0#100+15|3#1+100,10+20|0#4+1|4#"
        "11+30,1+120|0#100+35|0#3+1|0#5+1|0#1+150|5#1+200,10+45,12+45";
    FIELD(std::string, PB_SPECIAL_RW) = "5#11+15,1+100,3+1|5#11+15,1+150,5+1";
    FIELD(std::string, PB_SPECIAL_MILESTONE_RW) = "2,6";
    FIELD(std::string, PB_MIN_MAX_BALL) = "4,8";
    FIELD(std::string, PB_MIN_MAX_LEVEL) = "2,4_4,8";
    FIELD(std::string, PB_ROLL_CONFIG) = "2,2,2,5,5,5,5,5,10,10|5,5,2,2,2,2,2,1,1,1|2,2,2,1,1,1,1,1,1";
    FIELD(std::string, PB_PIN_CONFIG) = "5_11,6_8,7_13,8_8,9_5,10_7,20_48";
    FIELD(std::string, PB_MILESTONE_CONFIG) = "1000_1300";
    FIELD(int, PARTY_LEVEL_UNLOCK) = 30;
    FIELD(std::string, PARTY_ITEMS_SPAWN) = "2,4";
    FIELD(std::string, PARTY_RW_CONFIG) = "1+50,10+15,18+1+0|1+100,10+15,12+15,18+1+1|1+300,4+1,5+1,18+1+2";
    FIELD(std::string, INDEPENDENCE_STREAK_RW_DATA) =
        "1:30:2_2|LivesUnlimited+15|Dandelion+1#5_2|Coin+50|LightningUnlimited+15#"
        "8_2|Freeze+1|ChronoUnlimited+15#11_3|Coin+200|SizeUp+1|Dandelion+1#"
        "15_2|LivesUnlimited+30|Magnet+1#20_2|Lightning+1|Compass+1#25_2|Chrono+1|Freeze+1#"
        "30_4|Coin+400|SizeUp+1|LightningUnlimited+30|Dandelion+1#35_2|Magnet+1|ChronoUnlimited+30#"
        "40_3|LivesUnlimited+60|Compass+1#50_5|Coin+600|Lightning+1|Chrono+1|Freeze+1";
    // Here "/" and ":" belong to the two times and separate no fields. The month comes first, as
    // the 18 in second place shows.
    FIELD(std::string, ENDLESS_CONFIG) = "20|06/18/2024 00:00:00|06/13/2025 00:00:00";
    FIELD(int, COLLECTION_LEVEL_UNLOCK) = 75;
    FIELD(std::string, COLLECTION_GROUP_REWARD_CONFIG) =
        "Coin_500,Lightning_2,Chrono_2,Compass_2,Coin_800,SizeUp_2,Magnet_2,Freeze_2,Coin_1000";
    FIELD(std::string, COLLECTION_GRAND_REWARD_CONFIG) = "Magnet_5,SizeUp_5,Coin_5000,Compass_5,Freeze_5";
    FIELD(std::string, CARD_CHEST_PACK_1) = "150|CardPackGreen_1,Chrono_1,Lightning_1";
    FIELD(std::string, CARD_CHEST_PACK_2) = "300|CardPackBlue_1,Chrono_1,Lightning_1,Compass_1,Freeze_1";
    FIELD(std::string, CARD_CHEST_PACK_3) =
        "500|CardPackGold_1,Chrono_1,Lightning_1,Compass_1,Freeze_1,SizeUp_1,Magnet_1";
    // A record is a number, five numbers and a list of pairs. The second number of the pairs rises
    // to 100 within a record, 3, 9, 27, 54, 100 in the first, so it is a running total and not a
    // share: the pair "7_9" adds 9 - 3 = 6.
    FIELD(std::string, RANDOM_CARD_RATIO_CONFIG) =
        "2|14_7_3_2_1|1_3,7_9,21_27,28_54,36_100#3|12_6_3_2_1|1_5,6_15,18_30,24_60,30_100#"
        "4|10_4_3_2_1|1_7,5_21,15_63,20_100#5|4_4_4_4_4|1_15,4_66,8_100#6|4_4_4_4_4|1_100";
    FIELD(std::string, COLLECTION_CURRENCY_CONFIG) = "2,4,6,10,15";

    // --- Teams, team collection, leaderboards and social login
    FIELD(int, TEAM_UNLOCK_LEVEL) = 50;
    FIELD(int, TEAM_CREATION_FEE) = 2000;
    FIELD(int, TIME_REQUEST_HELP) = 4;
    FIELD(int, COIN_HELP_REWARD) = 5;
    FIELD(std::string, TEAM_CONTRIBUTION_CONFIG) = "5|1";
    FIELD(std::string, WEEKLY_RANKING_REWARD) =
        "1+500,20+1,2+1,3+1,4+1,5+1|1+300,20+1,2+1,3+1|1+200,2+1,3+1|1+100,2+1|1+100,2+1";
    FIELD(int, LB_LEVEL_UNLOCK) = 10;
    FIELD(bool, LB_EDIT_NAME_FORCE) = false;
    FIELD(int, LB_EDIT_NAME_REWARD) = 50;
    FIELD(int, LOGIN_FB_COIN_REWARD) = 50;
    FIELD(int, TC_LEVEL_UNLOCK) = 60;
    // The pairs of HT_RAKE_CONFIG in reverse order, with "|" instead of "," between them.
    FIELD(std::string, TC_ITEM_RATIO) = "3_15|2_25|1_60";
    FIELD(std::string, TC_BONUS_CONFIG) = "21+30,11+15|21+60,11+30|21+90,11+60";
    FIELD(std::string, TC_PROGRESS_RW_CONFIG) =
        "11+15,10+15,12+15|11+30,10+30,12+30|1+1000,6+1,7+1,20+1,2+1,3+1,4+1,5+1,18+1+2";
    FIELD(std::string, TC_TOP_RW_CONFIG) = "4+1,5+1,20+1";
};

// Made once, in game_config.cpp: a description of so many fields takes the compiler more than a second.
template <>
const GameConfig& OrlekConfig::Instance<GameConfig>();

}  // namespace talmo
