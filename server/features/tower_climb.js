// The tower climb: twenty climbers, 1,000 floors, five days. "share tower_climb" changes how it runs:
// { eventMinutes, seats, top, checkpoint }; for who joins from then on { dice, floor } that he begins with and { rivals: [4, 999] },
// floors on which the first ones stay; and { faces: [6, 1] }, what the next dice show.
import { card } from '../cards.js';
import { pack } from '../compressed.js';
import { edition, isOverAndTold, settingsOf } from '../editions.js';
import { Groups } from '../groups.js';
import { chance, isPerson } from '../people.js';
import { refuse } from '../refusal.js';
import { countWon } from '../won.js';

const minute = 60_000, day = 24 * 60 * minute;
const dicePerLevel = 3, away = 30 * minute, multipliers = [1, 3, 5, 10], remembered = 50;

const usual = { eventMinutes: 5 * 24 * 60, seats: 20, top: 1000, checkpoint: 100, dice: 0, floor: 0, rivals: [], faces: [] };
const settings = (server) => settingsOf(server, 'tower_climb', usual);
const between = (low, high, share) => low + Math.floor(share * (high - low + 1));

let groups;
export const setUp = (server) => {
    const hasMet = ({ fallen, stays }) => fallen > 0 || stays !== undefined;
    // Whoever joins on the same day comes into the same group.
    groups = new Groups(server, 'tower_climb', { seats: settings(server).seats, openMinutes: 24 * 60, reach: Infinity, mayLeave: (seat) => !hasMet(seat) });
};

// --- Where everybody stands

// Nobody of this world is at the top before the last day.
function highest(code, { since, end, top }, now) {
    const length = end - since, lastDay = end - Math.min(day, length / 5);
    const near = top * (0.8 + 0.17 * chance(code, 31));
    if (now < lastDay) return 20 + (near - 20) * (now - since) / (lastDay - since);
    return near + (top - near) * (now - lastDay) / ((end - lastDay) * (0.3 + 0.7 * chance(code, 32)));
}

function climbed(server, race, { code, since }, now) {
    let floors = 0;
    const dice = dicePerLevel * countWon(server, code, since, Math.min(now, race.end));
    for (let i = 0; i < dice; ++i) floors += between(1, 6, chance(code, 33, race.id, i));
    return Math.floor(Math.min(floors, highest(code, race, Math.min(now, race.end)), race.top));
}

const floorOf = (server, race, seat, now = server.now()) =>
    seat.stays ?? (isPerson(seat.code) ? Math.max(0, climbed(server, race, seat, now) - (seat.fallen ?? 0)) : seat.floor ?? 0);

const standing = (server, race) => race.seats.map((seat) => ({ seat, floor: floorOf(server, race, seat) }))
    .sort((a, b) => b.floor - a.floor || (a.seat.at ?? a.seat.since) - (b.seat.at ?? b.seat.since))
    .map((one, rank) => ({ ...one, rank }));

const isWon = (server, race) => race.seats.some((seat) => floorOf(server, race, seat) >= race.top);
const seatOf = (race, code) => race.seats.find((seat) => seat.code === code);

// --- The player's race

const stateOf = (player) => player.state('tower_climb', { left: 0 });
const rewardsOf = ({ top, checkpoint }) => Array.from({ length: Math.ceil(top / checkpoint) }, (_, i) => Math.min((i + 1) * checkpoint, top));
const hasEarned = (race, { code }, { claimed }) => rewardsOf(race).some((floor, i) => floor <= seatOf(race, code).floor && !claimed.includes(i));
const now = ({ server }) => edition(server, 'tower_climb', usual);

function raceOf(context) {
    const { server, player } = context, state = stateOf(player);
    const race = groups.of(player.code);
    if (!race) return undefined;
    const isKept = !isOverAndTold({ ...race, toldAt: state.toldAt }, context.now) || state.unconfirmed || hasEarned(race, player, state);
    if (race.index === now(context).index || isKept) return race;
    groups.leave(player.code);
    server.store.saveSoon();
    return undefined;
}

export const eventStatus = (context) => {
    const race = raceOf(context), { index, end } = now(context);
    // Who has finished a race waits for the next edition.
    const status = race ? 1 : stateOf(context.player).left === index ? 2 : 0;
    return { towerClimbStatus: { status, timeLeft: (race?.end ?? end) - context.now } };
};

export const eventTurn = (context) => {
    const race = raceOf(context), { towerClimbStatus: { status, timeLeft } } = eventStatus(context);
    return { tcl: { ie: Number(status < 2 && timeLeft > 0), j: Number(!!race), hr: Number(!!race && hasEarned(race, context.player, stateOf(context.player))) } };
};

// --- Pushing

const remember = (player, entry) => {
    const state = stateOf(player);
    state.history = [entry, ...state.history ?? []].slice(0, remembered);
};

// Never below the last checkpoint, where everybody is safe.
const landing = (race, floor, share) => Math.max(Math.floor(floor / race.checkpoint) * race.checkpoint, floor - between(5, 15, share));

function push(server, race, code, by) {
    const seat = seatOf(race, code), floor = floorOf(server, race, seat), lands = landing(race, floor, Math.random());
    if (seat.stays !== undefined) seat.stays = lands;
    else if (isPerson(code)) seat.fallen = (seat.fallen ?? 0) + floor - lands;
    else seat.floor = lands;
    const pushed = server.player(code), pusher = server.player(by);
    if (pushed) {
        remember(pushed, { code: by, kick: 1, floor: lands });
        stateOf(pushed).last = { floor: lands, by };
    }
    if (pusher) remember(pusher, { code, kick: 0, floor: lands });
}

// Somebody who climbed past him while he was away may have pushed him down.
function meetRivals({ server, player, now }, race) {
    const state = stateOf(player), since = state.visited ?? now, mine = seatOf(race, player.code).floor;
    state.visited = now;
    if (now - since < away || mine % race.checkpoint === 0 || isWon(server, race)) return;
    const passed = race.seats.filter((seat) => isPerson(seat.code) && seat.stays === undefined
        && floorOf(server, race, seat, since) < mine && floorOf(server, race, seat) >= mine);
    const by = passed.find(({ code }) => chance(code, player.code, 34, mine) < 0.5);
    if (by) push(server, race, player.code, by.code);
}

// --- Messages

const sendStatus = (context) => context.send('sc_get_tower_climb_status', eventStatus(context).towerClimbStatus);

// What a roll brought comes again until the game has confirmed it, always before newer data.
const sendResult = ({ send }, { unconfirmed }) => unconfirmed && send('sc_roll_tower_climb', { ...unconfirmed, r: 2 });

export const confirmed = ({ player }, id) => {
    const state = stateOf(player);
    if (state.unconfirmed?._id === id) delete state.unconfirmed;
};

function sendData(context) {
    const race = raceOf(context), { server, player } = context, state = stateOf(player);
    if (!race) return sendStatus(context);
    sendResult(context, state);
    meetRivals(context, race);
    const climber = ({ seat: { code }, floor, rank }) => ({ rank, data: card(server, code, 'row'), floor });
    const all = standing(server, race), mine = all.find(({ seat }) => seat.code === player.code);
    state.seen = Object.fromEntries(all.map(({ seat, floor }) => [seat.code, floor]));
    const { last } = state;
    delete state.last;
    state.toldAt ??= context.now;
    context.send('sc_get_tower_climb_data', { data: pack({
        myData: climber(mine),
        playerData: all.filter((one) => one !== mine).map(climber),
        rewardData: rewardsOf(race).map((floor, i) => ({ floor, claim: Number(state.claimed.includes(i)) })),
        totalPlayer: race.seats.length,
        lastStep: last?.floor ?? -1,
        playerKickData: last ? climber(all.find(({ seat }) => seat.code === last.by)) : null,
        dice: state.dice,
    }) });
}

// Where one of the six faces lands on somebody whom the player sees there, it comes every other time.
function throwDie({ server, player }, race, dice) {
    const { faces } = settings(server), { floor } = seatOf(race, player.code), { seen } = stateOf(player);
    const metAt = (face) => {
        const target = floor + face * dice;
        if (target % race.checkpoint === 0 || target >= race.top) return [];
        return race.seats.filter((seat) => seat.code !== player.code && seen?.[seat.code] === target && floorOf(server, race, seat) === target);
    };
    const pick = (some) => some[Math.floor(Math.random() * some.length)];
    const all = [1, 2, 3, 4, 5, 6], meeting = all.filter((face) => metAt(face).length), free = all.filter((face) => !metAt(face).length);
    const often = (server.gateway.response.configs.TOWER_CLIMB_RANDOM_KICK ?? 50) / 100;
    const face = faces.shift() ?? pick(meeting.length && (!free.length || Math.random() < often) ? meeting : free);
    return { face, met: metAt(face).map(({ code }) => code) };
}

export const requests = {
    cs_get_tower_climb_status: sendStatus,
    cs_get_tower_climb_data: sendData,
    cs_join_tower_climb(context) {
        const { server, player } = context, { index, end, isOn } = now(context), state = stateOf(player);
        if (raceOf(context)) return refuse('You are in a race already');
        if (!isOn || state.left === index) return refuse('This race is over');
        const { seats, dice, floor, rivals, top, checkpoint } = settings(server);
        groups.seats = seats;
        const race = groups.join(player, { end, index, top, checkpoint });
        const passed = rewardsOf(race).filter((reward) => reward <= floor);
        Object.assign(state, { dice, claimed: [...passed.keys()], history: [], seen: {}, visited: context.now });
        delete state.toldAt;
        delete state.last;
        Object.assign(seatOf(race, player.code), { floor, at: context.now });
        race.seats.filter(({ code }) => isPerson(code)).slice(0, rivals.length).forEach((seat, i) => { seat.stays = rivals[i]; });
    },
    cs_change_dice_tower_climb(context, { dice }) {
        const race = raceOf(context);
        if (!race || race.end <= context.now) return refuse('This race is over');
        if (!Number.isInteger(dice) || dice < 1 || dice > 1000) return refuse('Nobody wins so many dice');
        stateOf(context.player).dice += dice;
    },
    cs_roll_tower_climb(context, { dice, floor }) {
        const race = raceOf(context), { server, player } = context, state = stateOf(player);
        if (!race || race.end <= context.now || isWon(server, race)) return refuse('This race is over');
        const seat = seatOf(race, player.code);
        // The game knows older data, or hasn't seen its last result: it then asks anew.
        if (state.unconfirmed || floor !== seat.floor || !multipliers.includes(dice) || dice > state.dice) return refuse();
        const { face, met } = throwDie(context, race, dice);
        state.dice -= dice;
        Object.assign(seat, { floor: Math.min(seat.floor + face * dice, race.top), at: context.now });
        for (const code of met) {
            push(server, race, code, player.code);
            delete state.seen[code];
        }
        state.unconfirmed = { _id: `roll-${race.id}-${player.code}-${state.rolls = (state.rolls ?? 0) + 1}`, step: face * dice, playerko: met };
        sendResult(context, state);
    },
    cs_claim_tower_climb_reward(context, { index }) {
        const race = raceOf(context), state = stateOf(context.player);
        if (!race) return refuse('There is nothing to claim');
        const floor = rewardsOf(race)[index];
        if (!(floor <= seatOf(race, context.player.code).floor) || state.claimed.includes(index)) return refuse('There is nothing to claim');
        state.claimed.push(index);
        delete state.toldAt;
    },
    cs_get_tower_climb_history({ server, player, send }) {
        const historyData = (stateOf(player).history ?? []).map(({ code, kick, floor }) => ({ data: card(server, code, 'row'), kick, floor }));
        send('sc_get_tower_climb_history', { history: pack({ historyData }) });
    },
    cs_finish_tower_climb(context) {
        const race = raceOf(context), { player } = context, state = stateOf(player);
        if (!race) return undefined;
        if (!isWon(context.server, race) && race.end > context.now) return refuse('The race still runs');
        if (hasEarned(race, player, state) || state.unconfirmed) return refuse('A reward waits to be claimed');
        state.left = race.index;
        groups.leave(player.code);
    },
};
