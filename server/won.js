// What anybody has won, a person of this world or a real player, by one rule.
//
//     won(server, code, monday, now).length      the week's levels
//     paceOf(server, code)                       levels a day
//
// Of a real player it is what the server was told: each beaten level at once, and those that were beaten without a link with
// the next report or saved record.
import { countWins, habitsOf, isPerson, winsOf } from './people.js';

const day = 24 * 60 * 60_000;
const kept = 2000;
const newcomersPace = 12;

const stateOf = (player) => player.state('won', { level: 0, times: [] });

// A win counts when the level that he plays next grows, whether the win's own report or a saved record tells it first. The
// first news of him begins the count.
export function noteLevel(player, level, now) {
    const state = stateOf(player);
    const count = state.level > 0 ? Math.min(level - state.level, kept) : 0;
    if (count > 0) state.times = [...state.times, ...Array(count).fill(now)].slice(-kept);
    state.level = Math.max(state.level, level);
}
export function noteWin(player, level, now) {
    noteLevel(player, level, now);
    noteLevel(player, level + 1, now);
}

// When he won within this time, oldest first.
export const won = (server, code, from, to = server.now()) => {
    if (isPerson(code)) return winsOf(code, from, to);
    const player = server.player(code);
    return player ? stateOf(player).times.filter((time) => time > from && time <= to) : [];
};

export const countWon = (server, code, from, to = server.now()) =>
    (isPerson(code) ? countWins(code, from, to) : won(server, code, from, to).length);

// The days of the last week on which he played, since nobody is slower for a holiday.
export const paceOf = (server, code) => {
    if (isPerson(code)) return habitsOf(code).pace;
    const now = server.now();
    const wins = won(server, code, now - 7 * day, now);
    const days = new Set(wins.map((time) => Math.floor((now - time) / day)));
    const known = days.size ? wins.length / days.size : 0;
    return days.size > 1 ? known : Math.max(known, newcomersPace);
};
