// Hidden treasure lies in the player's own record. The server only says when it runs: six days, then a day without it, on
// which the last edition stays announced, so that rakes and chests that are left can still be used.
import { edition } from '../editions.js';

const day = 24 * 60;

export const requests = {
    cs_get_hidden_treasure_data({ server, now, send }) {
        const { start, end } = edition(server, 'hidden_treasure', { eventMinutes: 6 * day, pauseMinutes: day });
        send('sc_get_hidden_treasure_data', { status: 1, timeLeft: Math.max(0, end - now), startTime: start });
    },
};
