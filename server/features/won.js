// What real players win, for everybody who counts it.
import { noteLevel, noteWin } from '../won.js';

export const requests = {
    cs_complete_level({ player, now }, { level }) {
        noteWin(player, level, now);
    },
    cs_update_data_compress({ player, now }) {
        const level = player.record?.gameData?.level;
        if (Number.isInteger(level)) noteLevel(player, level, now);
    },
};
