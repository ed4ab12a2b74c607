// The season pass: a month by universal time, the same for everybody. "share season_pass" { eventMinutes } makes passes of
// that length, which follow each other and take the months' colours in turn.
import { edition } from '../editions.js';

const century = 100 * 365 * 24 * 60;

function pass({ server, now }) {
    if (server.store.shared('season_pass').eventMinutes) {
        const { index, end } = edition(server, 'season_pass', { eventMinutes: century });
        return { eId: `${(index - 1) % 12 + 1}_short_${index}`, expired: end };
    }
    const today = new Date(now), month = today.getUTCMonth(), year = today.getUTCFullYear();
    return { eId: `${month + 1}_${year}`, expired: Date.UTC(year, month + 1) };
}

export const setUp = (server) => { server.gateway.response.configs.PUSH_NOTI_EVENTS = 'quorell pass'; };

export const eventStatus = (context) => ({ quorellpassInfo: pass(context) });

export const requests = {
    cs_quorell_pass_info(context) { context.send('sc_quorell_pass_info', pass(context)); },
};
