// The pinball event: editions of five days, one after another. "share pinball" changes their length: { eventMinutes }.
import { edition } from '../editions.js';
import { countWon } from '../won.js';

const day = 24 * 60 * 60_000;

// A game takes an edition for a new one when it begins on a later day than the one before, wherever the player lives.
function current({ server }) {
    const { index, start, end } = edition(server, 'pinball', { eventMinutes: 5 * 24 * 60 });
    const known = server.store.shared('pinballEdition', { index, start });
    if (known.index !== index) Object.assign(known, { index, start: Math.max(start, known.start + 25 * 60 * 60_000) });
    return { start: known.start, end };
}

// How often a day somebody starts the game, and how many levels he wins each time. On his first day nobody knows.
function habits({ server, player, now }) {
    const { since = now, visits = 0 } = player.state('visits');
    const days = (now - since) / day;
    if (days < 1) return { avr_session: 2, avr_level: 4 };
    return { avr_session: visits / days, avr_level: countWon(server, player.code, since, now) / visits };
}

export const requests = {
    cs_login({ player, now }) {
        const seen = player.state('visits');
        seen.since ??= now;
        seen.visits = (seen.visits ?? 0) + 1;
    },
};

export const eventStatus = (context) => {
    const { start, end } = current(context);
    return { pinballData: { timeStart: start, ...habits(context), timeLeft: end - context.now } };
};

export const eventTurn = (context) => {
    const { timeStart, ball, score, progress } = context.player.record?.eventData?.pinBallData ?? {};
    const hasPlayed = timeStart === current(context).start && ball + score + progress > 0;
    return { pb: { ie: 1, j: Number(hasPlayed), hr: 0 } };
};
