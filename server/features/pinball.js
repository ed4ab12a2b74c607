// The pinball event: editions follow one another. "share pinball" changes how long one lasts: { eventMinutes }.
const day = 24 * 60 * 60_000;
const settings = (server) => ({ eventMinutes: 5 * 24 * 60, ...server.store.shared('pinball') });

// No two begin on one day, or games would take the second for the first.
function edition({ server, now }) {
    const length = settings(server).eventMinutes * 60_000;
    const start = now - (now % Math.max(length, day));
    return { start, end: start + length };
}

// How somebody plays, from what the server has seen of his last days.
function habits({ player, now }) {
    const seen = player.state('habits', { visits: 0, wins: 0, since: now });
    const days = Math.max(1, Math.ceil((now - seen.since) / day));
    return seen.visits < 3 ? { avr_session: 2, avr_level: 4 } : { avr_session: seen.visits / days, avr_level: seen.wins / seen.visits };
}

export const eventStatus = (context) => {
    const { start, end } = edition(context);
    return { pinballData: { timeStart: start, ...habits(context), timeLeft: Math.max(0, end - context.now) } };
};

export const eventTurn = (context) => {
    const { start, end } = edition(context);
    const { timeStart, ball, score, progress } = context.player.record?.eventData?.pinBallData ?? {};
    const hasPlayed = timeStart === start && ball + score + progress > 0;
    return { pb: { ie: Number(end > context.now), j: Number(hasPlayed), hr: 0 } };
};
