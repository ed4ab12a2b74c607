// Who is put together: a race, a tournament, a duel, a tower, a week's board. People of the player's pace fill the seats, and
// a real player takes the seat of one of them who has won nothing yet, in a group that has just begun.
//
//     const races = new Groups(server, 'race', { seats: 5, isNow: true, tell: (player, race) => {...} });
//     const race = races.join(player, { end });      // joining twice is joining once
//     races.of(player.code)                          // { since, end, seats: [{ code, since }] }, or nothing
//     standing(server, race, { most: 5 })            // [{ code, points, at }], the first one first
//     races.leave(player.code)
//
// A point is a won level; "worth" says what else one brings somebody of this world. An event that counts what real players
// report gives them their points: races.score(player, points), and with isReported they have none but these. What else a
// feature writes into a group or a seat is kept. "tell" is called for each real player of the group who is online as soon as
// anything changes, also when somebody of this world has won.
import { chance, isAwake, isPerson, nextWin, people } from './people.js';
import { paceOf, won } from './won.js';

const hour = 60 * 60_000;

// People who win about as many levels a day, or "times" as many. With "awake" they don't sleep now, with isNow they sit down
// to some levels.
export function companyOf(server, code, { count, times = 1, isNow = false, awake = isNow, except = [] }) {
    const now = server.now(), pace = times * paceOf(server, code);
    const distance = (one) => Math.abs(Math.log(paceOf(server, one) / pace)) + 0.3 * chance(one, code, Math.floor(now / 1000))
        + (isNow ? 7 * (nextWin(one, now, 5) - now) / hour : 0);
    return people.filter((one) => one !== code && !except.includes(one) && (!awake || isAwake(one, now)))
        .map((one) => [distance(one), one]).sort(([a], [b]) => a - b).slice(0, count).map(([, one]) => one);
}

const pointsOf = (server, { since, end }, seat, most, worth = () => 1) => {
    if (seat.points !== undefined) return { points: Math.min(seat.points, most), at: seat.at };
    const wins = won(server, seat.code, seat.since ?? since, Math.min(server.now(), end)).slice(0, most);
    return { points: wins.reduce((sum, time) => sum + worth(seat.code, time), 0), at: wins.at(-1) ?? 0 };
};

// Among equals whoever was there first is ahead. Nobody gets more than "most", so that who has arrived stays where he is.
export const standing = (server, group, { most = Infinity, worth } = {}) =>
    group.seats.map((seat) => ({ ...seat, ...pointsOf(server, group, seat, most, worth) })).sort((a, b) => b.points - a.points || a.at - b.at);

// "reach" is how many times as fast real players of one group may be, as a power of e.
export class Groups {
    constructor(server, name, {
        seats, times = 1, isNow = false, awake = isNow, openMinutes = 10, reach = 1, isReported = false, mayLeave, company, tell = () => {},
    }) {
        Object.assign(this, { server, seats, openMinutes, reach, isReported, tell });
        this.company = company ?? ((code) => companyOf(server, code, { count: this.seats - 1, times, isNow, awake }));
        // Whose seat a real player may take
        this.mayLeave = mayLeave ?? ((seat, group) => pointsOf(server, group, seat, 1).points === 0);
        this.kept = server.store.shared('groups')[name] ??= { last: 0, all: {}, of: {} };
        this.seen = server.now();
        server.everySecond(() => this.watch());
    }

    of(code) {
        return this.kept.all[this.kept.of[code]];
    }

    seat(code, since) {
        return { code, since, ...(this.isReported && !isPerson(code) && { points: 0, at: 0 }) };
    }

    join(player, { end, ...more }) {
        return this.of(player.code) ?? this.takeSeat(player) ?? this.begin(player, { end, ...more });
    }

    takeSeat({ code }) {
        const { server } = this, now = server.now(), pace = paceOf(server, code);
        const isNear = (seat) => isPerson(seat.code) || Math.abs(Math.log(paceOf(server, seat.code) / pace)) < this.reach;
        for (const group of Object.values(this.kept.all)) {
            if (group.end <= now || now - group.since >= this.openMinutes * 60_000 || !group.seats.every(isNear)) continue;
            const place = group.seats.findIndex((seat) => isPerson(seat.code) && this.mayLeave(seat, group));
            if (place < 0) continue;
            group.seats[place] = this.seat(code, now);
            this.kept.of[code] = group.id;
            this.changed(group, code);
            return group;
        }
    }

    // The others were there before him, so that he is behind them until he has a point.
    begin({ code }, { end, ...more }) {
        const since = this.server.now(), id = ++this.kept.last;
        this.kept.of[code] = id;
        return (this.kept.all[id] = { ...more, id, since, end, seats: [...this.company(code, end), code].map((one) => this.seat(one, since)) });
    }

    // His seat and what he reached stay for the others.
    leave(code) {
        const group = this.of(code);
        delete this.kept.of[code];
        if (group && !group.seats.some((seat) => this.of(seat.code) === group)) delete this.kept.all[group.id];
    }

    score({ code }, points) {
        const group = this.of(code);
        const seat = group?.seats.find((one) => one.code === code);
        if (!seat || seat.points === points) return;
        Object.assign(seat, { points, at: this.server.now() });
        this.changed(group);
    }

    // Tells everybody in it but one.
    changed(group, except) {
        for (const { code } of group.seats)
            if (code !== except && this.of(code) === group && this.server.isOnline(code)) this.tell(this.server.player(code), group);
        this.server.store.saveSoon();
    }

    watch() {
        const from = this.seen, now = (this.seen = this.server.now());
        const hasWon = ({ code, since }) => isPerson(code) && won(this.server, code, Math.max(from, since), now).length > 0;
        for (const group of Object.values(this.kept.all)) {
            const isWatched = group.seats.some(({ code }) => this.server.isOnline(code));
            if (isWatched && from < group.end && group.seats.some(hasWon)) this.changed(group);
        }
    }
}
