// Level sets: the files "12.txt" in the data folder's levels/ go to every game that does not hold so many yet.
import fs from 'node:fs';
import path from 'node:path';

const readLevels = (folder) => {
    if (!fs.existsSync(folder)) return {};
    const files = fs.readdirSync(folder).filter((name) => /^\d+\.txt$/.test(name));
    return Object.fromEntries(files.map((name) => [parseInt(name), fs.readFileSync(path.join(folder, name), 'utf8')]));
};

// How many presets of small, medium, large and huge food an easy, normal, hard and very hard generated level asks for. The
// rows of one kind take about as long as each other, so that one time fits them all.
const presetRows = [
    ['1,1', '0,2,1', '1,0,1', '0,3'],
    ['1,2', '0,2,2', '0,3,1', '1,1'],
    ['1,1,2,1', '1,2,1,1', '1,1,1,1', '1,0,2,1'],
    ['0,2,2,2', '0,1,2,3', '0,3,1,2', '0,2,1,3'],
];
const overFill = 200;  // percent: so much more to grow on than the hole needs
const presetsOf = (rows, kind) => [kind, ...rows.map((row) => `${row},${overFill}`)].join('|');

// By level, for the same four kinds: the ground's size and that of the food on it. Larger boards would want more time.
const boards = [
    ['0-200', '26x18|23x15', '28x20|25x17', '30x22|27x19', '32x24|29x21'],
    ['200', '30x22|28x20', '32x24|30x22', '34x26|32x24', '36x28|34x26'],
];
const poolOf = ([levels, ...sizes]) => `${levels}_${sizes.map((size, kind) => `${kind}|${size}|0,1,2,3`).join('#')}`;

// What threatens on hard generated levels is the clock: whoever slips now and then would lose most of them to more bombs
// than one. The hardest ones have few, and ask for what is rare: it costs a clumsy player the longer way. The clocks that a
// win streak brings are short, so that a first try and the next one are alike. The magnet leaves bombs alone.
// tools/levels/rate plays by this too.
export const configuration = {
    MAGNET_PULLS_BOMBS: 'false',
    CHRONO_POWER_SECONDS: '5',
    GENERATE_LEVEL_BOMB_CONFIG: '20,1,15,1_1|35,1,20,1_1|25,1,30,1_1|15,1,40,1_1',
    GENERATE_LEVEL_MAP_POOL_CONFIG: boards.map(poolOf).join('/'),
    GENERATE_LEVEL_MAP_OBJECTIVE_CONFIG: ['0', ...presetRows.map(presetsOf)].join('_'),
    GENERATE_LEVEL_MEDIUM_TIME: '4',
    GENERATE_LEVEL_HARD_TIME: '2.75',
    GENERATE_LEVEL_VERY_HARD_TIME: '2.05',
    OBJECTIVE_QUANTITY_CAP: '200-300,200-300,200-300,5-10',
};

// From which level on what opens: never more than two things within five levels. A later level than before would take an
// event away from whoever takes part in it.
const balloonChests = [
    '2_2|LivesUnlimited+15|Dandelion+1',
    '5_2|Coin+50|LightningUnlimited+15',
    '8_2|Freeze+1|ChronoUnlimited+15',
    '11_3|Coin+200|SizeUp+1|Dandelion+1',
    '15_2|LivesUnlimited+30|Magnet+1',
    '20_2|Lightning+1|Compass+1',
    '25_2|Chrono+1|Freeze+1',
    '30_4|Coin+400|SizeUp+1|LightningUnlimited+30|Dandelion+1',
    '35_2|Magnet+1|ChronoUnlimited+30',
    '40_3|LivesUnlimited+60|Compass+1',
    '50_5|Coin+600|Lightning+1|Chrono+1|Freeze+1',
];
const openings = {
    RACE_LEVEL_UNLOCK: '15',
    INDEPENDENCE_STREAK_RW_DATA: `1:17:${balloonChests.join('#')}`,
    HT_LEVEL_UNLOCK: '20',
    BATTLE_PASS_LEVEL_UNLOCK: '22',
    PB_LEVEL_UNLOCK: '25',
    PARTY_LEVEL_UNLOCK: '27',
    PIGGYBANK_LEVEL_UNLOCK: '30',
    ST_LEVEL_UNLOCK: '32',
    DUEL_LEVEL_UNLOCK: '35',
    SJ_LEVEL_UNLOCK: '40',
    TOWER_CLIMB_LEVEL_UNLOCK: '50',
    TC_LEVEL_UNLOCK: '60',
};

export const setUp = (server) => { Object.assign(server.gateway.response.configs, configuration, openings); };

const noted = () => {};

export const requests = {
    cs_check_all_levels({ server, send }, { max_level_get_from_server, ab_levels_value }) {
        const levels = readLevels(path.join(server.folder, 'levels'));
        const isNew = Object.keys(levels).length > max_level_get_from_server;
        send('sc_levels', {
            level2Data: isNew ? levels : {},
            level2Param: {},
            level2Difficulty: {},
            filterId: '',
            abVariant: ab_levels_value ?? '',
        });
    },
    cs_level_verify_req: noted,
    cs_level_ready: noted,
    cs_level_start: noted,
    cs_complete_level({ player }, { tryTime }) {
        if (tryTime === 1) player.count('wins', 'firstTry');
    },
    cs_level_play_info: noted,
    cs_level_md5_data_rsp: noted,
    cs_level_data_rsp: noted,
    cs_level_error: noted,
};
