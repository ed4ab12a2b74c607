// Who is ahead. People of this world, real players and teams are ranked by one rule: ten points a won level.
import { edition } from '../editions.js';
import { Groups } from '../groups.js';
import { isPerson, levelOf as levelOfPerson, people } from '../people.js';
import { levelOf, profileOf } from '../profiles.js';
import { countWon, paceOf } from '../won.js';
import { Teams } from './teams.js';

const day = 24 * 60 * 60_000;
const pointsALevel = 10;
const longest = 100;
const seats = 50;

export const everybody = (server) => [...people, ...server.allPlayers().map(({ code }) => code)];

// [{ code, score, rank }], the best first; among equals the lower number.
export const ranked = (codes, scoreOf) => codes.map((code) => ({ code, score: scoreOf(code) }))
    .sort((a, b) => b.score - a.score || a.code - b.code)
    .map((one, i) => ({ ...one, rank: i + 1 }));

export const best = (ranking) => ranking.filter(({ rank }) => rank > 0).slice(0, longest);

// --- Since the beginning

export const pointsOf = (server, code) =>
    pointsALevel * ((isPerson(code) ? levelOfPerson(code, server.now()) : levelOf(server.player(code))) - 1);

const sumOf = (team, scoreOf) => team.members.reduce((sum, { code }) => sum + scoreOf(code), 0);
export const rankedTeams = (server, teams, scoreOf = (code) => pointsOf(server, code)) => {
    const byCode = new Map(teams.map((team) => [team.code, team]));
    return ranked([...byCode.keys()], (code) => sumOf(byCode.get(code), scoreOf));
};

export const countryOf = (server, code) => profileOf(server, code)?.country_code || 'US';
export const countryOfTeam = (server, team) => countryOf(server, team.members.find(({ role }) => role === 'owner').code);

// --- The week, from Monday on. Each player has a group of people who play as much as he does, the same until its end.

export const week = (server) => edition(server, 'week', { eventMinutes: 7 * 24 * 60 });

// Who hasn't won in it has no place.
const unrankLosers = (ranking) => ranking.map((one) => (one.score > 0 ? one : { ...one, rank: -1 }));

const wonPoints = (server, code, { start, end }) => pointsALevel * countWon(server, code, start, Math.min(server.now(), end));

export const rankedTeamsOfWeek = (server, { start, end } = week(server)) =>
    unrankLosers(rankedTeams(server, Teams.of(server).all, (code) => wonPoints(server, code, { start, end })));

// Those who have won about as much since its start, and go on at a like pace. So whoever joins late can climb too.
const companyOfWeek = (server, code) => {
    const { start } = week(server), now = server.now();
    const distance = (one, other) => Math.abs(Math.log(one / other));
    const won = countWon(server, code, start, now) + 3, pace = paceOf(server, code);
    return people.map((one) => [2 * distance(countWon(server, one, start, now) + 3, won) + distance(paceOf(server, one), pace), one])
        .sort(([a], [b]) => a - b).slice(0, seats - 1).map(([, one]) => one);
};

export class Weeks {
    // The one of this server.
    static of(server) {
        return (server.weeks ??= new Weeks(server));
    }

    constructor(server) {
        this.server = server;
        this.groups = new Groups(server, 'week', {
            seats, company: (code) => companyOfWeek(server, code),
            mayLeave: ({ code }, group) => wonPoints(server, code, group) === 0,
        });
    }

    // A finished week waits, with the player's place in it, until he has claimed its prize.
    finished(player) {
        return player.state('weeks', { finished: [] }).finished;
    }

    groupOf(player) {
        const { index, start, end } = week(this.server), group = this.groups.of(player.code);
        if (group?.index === index) return group;
        if (group) this.finish(player, group);
        return this.groups.join(player, { start, end, index });
    }

    finish(player, group) {
        const over = Math.min(group.end, week(this.server).start);
        const mine = this.standing({ ...group, end: over }).find(({ code }) => code === player.code);
        const team = Teams.of(this.server).ofMember(player.code);
        const myTeam = team && rankedTeamsOfWeek(this.server, { start: group.start, end: over }).find(({ code }) => code === team.code);
        if (mine.rank > 0) this.finished(player).push({ timeEnd: over, mine, myTeam });
        this.groups.leave(player.code);
    }

    standing(group) {
        const given = new Map(group.seats.filter(({ points }) => points !== undefined).map(({ code, points }) => [code, points]));
        return unrankLosers(ranked(group.seats.map(({ code }) => code), (code) => given.get(code) ?? wonPoints(this.server, code, group)));
    }

    // What the others have from now on: the first ones these points, the rest none.
    setRivals(points) {
        for (const player of this.server.allPlayers().filter(({ code }) => this.server.isOnline(code))) {
            const rivals = this.groupOf(player).seats.filter(({ code }) => isPerson(code));
            rivals.forEach((seat, i) => { seat.points = points[i] ?? 0; });
        }
        this.server.store.saveSoon();
    }
}
