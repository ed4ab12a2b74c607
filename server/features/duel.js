// The duel: one against one for some hours, three times. Whoever has eaten more balloons by then gets the chest and goes on.
// "share duel" changes how it runs: { eventMinutes, phaseMinutes, searchSeconds }. "duel 5 3" in a play script sets the scores
// of everybody who is online and plays, his own first.
import { setTimeout as pause } from 'node:timers/promises';
import { card } from '../cards.js';
import { pack } from '../compressed.js';
import { edition, settingsOf } from '../editions.js';
import { Groups, standing } from '../groups.js';
import { chance, isPerson } from '../people.js';

const minute = 60_000;
const defaults = { eventMinutes: 3 * 24 * 60, phaseMinutes: 4 * 60, searchSeconds: 2.5 };
const shortestSearch = 2;  // so that everybody sees it
const locked = 0, canClaim = 1, claimed = 2;
const phases = 3;

// Two to four lie on each board.
const balloonsOf = (code, time) => 2 + Math.floor(3 * chance(code, 60, Math.floor(time / 1000) % 86_400));

export class Duels extends Groups {
    static of(server) {
        return (server.duels ??= new Duels(server));
    }

    constructor(server) {
        super(server, 'duel', {
            // Who joins is about to play, a person of this world only when he feels like it. So it takes one who plays more to
            // make it even: the player wins about six of ten.
            seats: 2, awake: true, times: 1.5, reach: Infinity, isReported: true,
            mayLeave: (_, duel) => duel.seats.some(({ code }) => this.searches.has(code)),
            tell: ({ code }, duel) => server.sendTo(code, 'sc_opponent_score', { score: this.scoresOf(code, duel).rival.points }),
        });
        this.searches = new Map();  // by code: { answer, meet }
    }

    begin(player, event) {
        const end = Math.min(event.end, this.server.now() + settingsOf(this.server, 'duel', defaults).phaseMinutes * minute);
        return super.begin(player, { end });
    }

    next(player, event) {
        this.leave(player.code);
        return this.join(player, event);
    }

    // Two real players who search at the same time get each other. One who asks twice searches once.
    search(player, event) {
        const { code } = player;
        const known = this.searches.get(code);
        if (known) return known.answer;
        const search = {};
        const met = new Promise((meet) => { search.meet = meet; });
        const duel = this.next(player, event);
        this.searches.set(code, search);
        if (!duel.seats.some((seat) => isPerson(seat.code))) for (const seat of duel.seats) this.searches.get(seat.code)?.meet();
        return (search.answer = this.waitFor(met).finally(() => this.searches.delete(code)));
    }
    async waitFor(met) {
        const { searchSeconds } = settingsOf(this.server, 'duel', defaults);
        const shortest = Math.min(shortestSearch, searchSeconds);
        await pause(shortest * 1000);
        await Promise.race([met, pause((searchSeconds - shortest) * 1000)]);
    }

    scoresOf(code, duel = this.of(code)) {
        const seats = standing(this.server, duel, { worth: balloonsOf });
        return { mine: seats.find((seat) => seat.code === code).points, rival: seats.find((seat) => seat.code !== code) };
    }

    // A duel is judged when it ends, whether its players are there or not. A tie is lost.
    judge(player) {
        const event = player.state('duel'), duel = this.of(player.code);
        if (!event.isJoined || event.outcome || !duel || duel.end > this.server.now()) return;
        const { mine, rival } = this.scoresOf(player.code);
        event.outcome = mine > rival.points ? 'won' : 'lost';
        if (event.outcome === 'lost') return;
        event.chests[event.phase] = canClaim;
        player.count('wins', 'duel');
    }
    watch() {
        super.watch();
        for (const code of Object.keys(this.kept.of)) {
            const player = this.server.player(code);
            if (player) this.judge(player);
        }
    }
}

export const setUp = (server) => { Duels.of(server); };

// One that is over stays for a minute, in which its last outcome shows, and as long as a chest waits. A claimed one is told
// once more, since the answer to the claim may have been lost.
const isThrough = (event, now) => {
    const isUntouched = !event.isJoined && event.chests.every((chest) => chest === locked);
    return isUntouched || (event.end + minute <= now && !event.chests.includes(canClaim) && now - event.toldAt >= minute);
};

function eventOf({ server, player, now }) {
    const duels = Duels.of(server), event = player.state('duel');
    duels.judge(player);
    const { index, end } = edition(server, 'duel', defaults);
    if (event.index === undefined || (event.index !== index && isThrough(event, now))) {
        duels.leave(player.code);
        // outcome: of the phase that is over, '' while one runs
        Object.assign(event, { index, end, isJoined: false, phase: 0, chests: Array(phases).fill(locked), outcome: '', toldAt: 0 });
    }
    return event;
}

const isOver = (event, now) => event.end <= now || event.phase >= phases;
const refuse = (message) => ({ success: false, message });

const statusOf = (context) => {
    const event = eventOf(context);
    event.toldAt ??= context.now;
    return {
        status: Number(event.isJoined || event.end <= context.now),
        timeEnd: event.end,
        rewards: pack(event.chests.map((status, i) => ({
            rewardDatas: [{ rewardType: 'Coin', quantity: 25 * 2 ** i, form: 0, expiration: -1 }], chestType: `Duel_${i + 1}`, status,
        }))),
        phase: event.phase,
    };
};

// Somebody without a duel gets an empty one.
function dataOf({ server, player: { code } }) {
    const duels = Duels.of(server), duel = duels.of(code);
    if (!duel || !server.player(code).state('duel').isJoined) return { score: 0, other: { rank: 0, score: 0, info: { code: 0, name: '' } }, endPhase: 0 };
    const { mine, rival } = duels.scoresOf(code);
    return { score: mine, other: { rank: rival.points < mine ? 2 : 1, score: rival.points, info: card(server, rival.code, 'info') }, endPhase: duel.end };
}

export const eventStatus = (context) => ({ duelStatus: statusOf(context) });

export const eventTurn = (context) => {
    const event = eventOf(context), runs = !isOver(event, context.now);
    return { du: { ie: Number(runs), j: Number(runs && event.isJoined), hr: Number(event.chests.includes(canClaim)) } };
};

export const requests = {
    cs_get_duel_status(context) {
        context.send('sc_get_duel_status', statusOf(context));
    },
    cs_get_duel_data(context) {
        eventOf(context);
        context.send('sc_get_duel_data', dataOf(context));
    },
    cs_opponent_score(context) {
        eventOf(context);
        context.send('sc_opponent_score', { score: dataOf(context).other.score });
    },
    async cs_join_duel(context) {
        const event = eventOf(context);
        if (event.isJoined) return;
        if (isOver(event, context.now)) return refuse('The event has ended!');
        await Duels.of(context.server).search(context.player, event);
        event.isJoined = true;
        event.outcome = '';
    },
    // The same answer however often it is asked for.
    cs_finish_duel(context) {
        const { server, player, now, send } = context;
        const event = eventOf(context), duels = Duels.of(server);
        if (event.outcome === 'lost') {
            event.isJoined = false;
            event.outcome = '';
            duels.leave(player.code);
        } else if (event.outcome === 'won') {
            ++event.phase;
            event.outcome = isOver(event, now) ? 'through' : '';
            if (!event.outcome) duels.next(player, event);
        }
        send('sc_finish_duel', { endPhase: !event.isJoined ? -1 : event.outcome === 'through' ? event.end : duels.of(player.code).end });
    },
    cs_claim_duel_score(context, { score }) {
        const event = eventOf(context), duels = Duels.of(context.server), { code } = context.player;
        if (!event.isJoined || event.outcome) return refuse('This phase is over!');
        if (!(Number.isInteger(score) && score > 0)) return refuse('No balloons');
        duels.score(context.player, duels.scoresOf(code).mine + score);
    },
    cs_claim_duel_reward(context, { index }) {
        const event = eventOf(context);
        if (event.chests[index] === claimed) return;  // the first answer was lost
        if (event.chests[index] !== canClaim) return refuse('There is nothing to claim');
        event.chests[index] = claimed;
        delete event.toldAt;
    },
    cs_check_duel_reward(context) {
        eventOf(context);
    },
};

export const commands = {
    duel(server, mine, theirs) {
        const duels = Duels.of(server);
        for (const { player } of server.links) {
            const duel = player && duels.of(player.code);
            if (!duel) continue;
            for (const seat of duel.seats) seat.points = Number(seat.code === player.code ? mine : theirs);
            duels.changed(duel);
        }
    },
};
