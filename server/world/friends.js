// Friends are two who asked each other. Some people of this world ask by themselves, some accept after a while, some never do.
import { chance, isPerson, people } from '../people.js';

const minute = 60_000, hour = 60 * minute;
const mostWaiting = 5;

const allAsked = (server) => server.store.shared('friendRequests');  // code: [whom he asked]
const asked = (server, code) => allAsked(server)[code] ?? [];
const note = (server, from, to) => {
    if (!asked(server, from).includes(to)) (allAsked(server)[from] ??= []).push(to);
};
const forget = (server, from, to) => { allAsked(server)[from] = asked(server, from).filter((one) => one !== to); };

// What people have decided by now.
const settle = (server) => {
    const coming = server.store.shared('friendAnswers', { all: [] });
    const isDue = ({ at }) => at <= server.now();
    for (const { from, to } of coming.all.filter(isDue)) if (asked(server, to).includes(from)) note(server, from, to);
    coming.all = coming.all.filter((one) => !isDue(one));
};

// 0: strangers, 1: he asked, 2: friends
export const friendStatus = (server, me, other) => {
    settle(server);
    if (!asked(server, me).includes(other)) return 0;
    return asked(server, other).includes(me) ? 2 : 1;
};

export const friendsOf = (server, code) => asked(server, code).filter((other) => friendStatus(server, code, other) === 2);

export function ask(server, from, to) {
    if (from === to || asked(server, from).includes(to)) return;
    note(server, from, to);
    const mood = chance(to, 30, from);
    if (isPerson(to) && mood < 0.7) server.store.shared('friendAnswers', { all: [] }).all.push({ from: to, to: from, at: server.now() + minute + mood * 4 * hour });
}

export function part(server, one, other) {
    forget(server, one, other);
    forget(server, other, one);
}

const waitingFor = (server, code) => Object.keys(allAsked(server)).map(Number)
    .filter((from) => asked(server, from).includes(code) && !asked(server, code).includes(from));

// Those who wait for the player's answer; about once a day somebody new asks.
export function requestsTo(server, player) {
    const { code } = player, now = server.now();
    settle(server);
    const seen = player.state('friends');
    seen.nextAsks ??= now + hour;
    for (; seen.nextAsks <= now; seen.nextAsks += (12 + 24 * chance(code, 31, seen.nextAsks / hour)) * hour) {
        const who = people[Math.floor(chance(code, 32, seen.nextAsks / hour) * people.length)];
        if (waitingFor(server, code).length < mostWaiting && !asked(server, code).includes(who)) note(server, who, code);
    }
    return waitingFor(server, code);
}

// False when nobody asked: an answer alone makes no friends.
export function answer(server, code, from, accepts) {
    if (!asked(server, from).includes(code)) return false;
    if (accepts) note(server, code, from);
    else forget(server, from, code);
    return true;
}
