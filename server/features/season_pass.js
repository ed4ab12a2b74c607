// The season pass: a month by universal time, the same for everybody. "share season_pass" { seconds } makes short ones that
// follow each other, from now on; the running short one goes on with its new end.
function pass({ server, now }) {
    const short = server.store.shared('season_pass');
    if (!short.seconds) {
        const today = new Date(now), month = today.getUTCMonth(), year = today.getUTCFullYear();
        return { eId: `${month + 1}_${year}`, expired: Date.UTC(year, month + 1) };
    }
    const length = short.seconds * 1000;
    if (short.length !== length) Object.assign(short, { length, number: short.number ?? 0, since: now });
    const gone = Math.floor((now - short.since) / length);
    short.number += gone;
    short.since += gone * length;
    return { eId: `${short.number % 12 + 1}_short_${short.number}`, expired: short.since + length };
}

export const setUp = (server) => { server.gateway.response.configs.PUSH_NOTI_EVENTS = 'quorell pass'; };

export const eventStatus = (context) => ({ quorellpassInfo: pass(context) });

export const requests = {
    cs_quorell_pass_info(context) { context.send('sc_quorell_pass_info', pass(context)); },
};
