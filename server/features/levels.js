// Level sets: the files "12.txt" in the data folder's levels/ go to every game that does not hold so many yet.
import fs from 'node:fs';
import path from 'node:path';

const readLevels = (folder) => {
    if (!fs.existsSync(folder)) return {};
    const files = fs.readdirSync(folder).filter((name) => /^\d+\.txt$/.test(name));
    return Object.fromEntries(files.map((name) => [parseInt(name), fs.readFileSync(path.join(folder, name), 'utf8')]));
};

// The magnet leaves bombs alone. Generated levels have few of them, and hard ones have them all in one place, so that
// whoever slips now and then finds a way round. The times fit the levels' length. tools/levels/rate plays by this too.
export const configuration = {
    MAGNET_PULLS_BOMBS: 'false',
    GENERATE_LEVEL_BOMB_CONFIG: '25,1,15,1_1|50,1,20,1_1|100,3,30,3_3|100,4,40,4_4',
    GENERATE_LEVEL_MEDIUM_TIME: '4',
    GENERATE_LEVEL_VERY_HARD_TIME: '2.6',
};

export const setUp = (server) => { Object.assign(server.gateway.response.configs, configuration); };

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
