// The people of the stand-in server's world, and who of them is put together.
import assert from 'node:assert/strict';
import test from 'node:test';
import { edition } from '../../server/editions.js';
import { Groups, standing } from '../../server/groups.js';
import { countWins, isAwake, levelOf, people, winsOf } from '../../server/people.js';
import { countWon, noteLevel, noteWin, paceOf } from '../../server/won.js';
import { Weeks } from '../../server/world/rankings.js';
import { FakeServer, day, minute } from './fake_server.js';

const now = Date.UTC(2026, 9, 14, 18);

test('people win while they are awake, and what they have won only grows', () => {
    for (const code of people) {
        const wins = winsOf(code, now - 3 * day, now);
        assert.equal(wins.length, countWins(code, now - 3 * day, now));
        assert.ok(wins.every((time) => isAwake(code, time)), `${code} plays in his sleep`);
        assert.ok(wins.every((time, i) => i === 0 || time >= wins[i - 1]));
        assert.equal(levelOf(code, now) - levelOf(code, now - 3 * day), wins.length);
    }
});

test('a real player has won each level once, with his record saved before, after or without its report', () => {
    const server = new FakeServer(now);
    const player = server.addPlayer(1001), weeks = Weeks.of(server);
    noteLevel(player, 41, now);
    server.time += minute;
    const news = { before: ['record', 'report'], after: ['report', 'record'], reportAlone: ['report'], recordAlone: ['record'], none: [] };
    for (let level = 41; level <= 70; ++level) {
        for (const one of level === 70 ? ['record'] : Object.values(news)[level % 5]) {
            if (one === 'report') noteWin(player, level, server.time);
            else noteLevel(player, level + 1, server.time);
        }
    }
    assert.equal(weeks.standing(weeks.groupOf(player)).find(({ code }) => code === player.code).score, 300);
    noteLevel(player, 50, server.time);  // an older record of his
    noteWin(player, 50, server.time);
    assert.equal(countWon(server, player.code, now), 30);

    for (let i = 0; i < 60; ++i) noteWin(player, 71 + i, now - (i % 2) * day);
    assert.equal(paceOf(server, player.code), 45);
});

test('a group has seats for real players until somebody there has won', () => {
    const server = new FakeServer(now);
    const heard = [];
    const races = new Groups(server, 'race', { seats: 5, isNow: true, tell: ({ code }) => heard.push(code) });
    const [mia, leo, late] = [1001, 1002, 1003].map((code) => server.addPlayer(code));
    const race = races.join(mia, { end: now + day });
    assert.equal(races.join(mia, { end: now + day }), race);
    const before = race.seats.map(({ code }) => code);
    assert.equal(races.join(leo, { end: now + day }), race);
    assert.equal(race.seats.filter(({ code }, i) => code !== before[i]).length, 1);
    assert.deepEqual(heard, [1001]);

    server.time += 11 * minute;
    assert.notEqual(races.join(late, { end: now + day }), race);
    races.score(leo, 2);
    server.time += 1000;
    races.score(mia, 2);
    const codes = standing(server, race, { most: 2 }).map(({ code }) => code);
    assert.ok(codes.indexOf(1002) < codes.indexOf(1001), 'whoever was there first is ahead');
});

test('editions have one number and one end for everybody, also when a script makes them short', () => {
    const server = new FakeServer(now);
    const usual = { eventMinutes: 3 * 1440, pauseMinutes: 1440 };
    const first = edition(server, 'race', usual);
    assert.ok(first.start <= now && now < first.next);
    server.time = first.end;
    assert.deepEqual(edition(server, 'race', usual), { ...first, isOn: false });
    server.time = first.next;
    assert.equal(edition(server, 'race', usual).index, first.index + 1);

    server.store.shared('race').eventMinutes = 5;
    server.store.shared('race').pauseMinutes = 0;
    const short = edition(server, 'race', usual);
    assert.deepEqual([short.index, short.end - server.time], [first.index + 2, 5 * minute]);
    server.time += 12 * minute;
    assert.equal(edition(server, 'race', usual).index, first.index + 4);
});
