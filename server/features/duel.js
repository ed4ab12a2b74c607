// The duel: one against one for some hours, three times. Whoever has eaten more balloons by then gets the chest and goes on.
// "share duel" changes how it runs: { eventMinutes, phaseMinutes, searchSeconds, opensWhenAsked }; with the last one a won chest
// stays locked until the game asks for it. "duel 5 3" in a play script sets the scores of everybody who is online and plays,
// his own first.
import { card } from '../cards.js';
import { pack } from '../compressed.js';
import { edition, isOverAndTold } from '../editions.js';
import { refuse } from '../refusal.js';
import { chest, defaults, Duels } from '../world/duels.js';

const minute = 60_000;
const phases = 3;
const { locked, canClaim, claimed } = chest;

export const setUp = (server) => { Duels.of(server); };

// One that is over stays for a minute, in which its last outcome shows.
const isThrough = (event, now) => {
    const isUntouched = !event.isJoined && event.chests.every((one) => one === locked);
    return isUntouched || (isOverAndTold(event, now, minute) && !event.chests.includes(canClaim));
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
        const duels = Duels.of(context.server);
        await duels.search(context.player, event);
        if (!duels.of(context.player.code)) return refuse('The event has ended!');  // meanwhile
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
        Duels.of(context.server).openChest(eventOf(context));
    },
};

export const commands = {
    duel(server, mine, theirs) {
        const duels = Duels.of(server);
        for (const link of server.links) {
            const duel = link.player && duels.of(link.player.code);
            if (!duel) continue;
            for (const seat of duel.seats) seat.points = Number(seat.code === link.player.code ? mine : theirs);
            link.send('sc_get_duel_data', dataOf(link.context()));
        }
    },
};
