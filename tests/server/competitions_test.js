// The race and the star tournament of the stand-in server: their rules, and how often one wins there.
import assert from 'node:assert/strict';
import test from 'node:test';
import { unpack } from '../../server/compressed.js';
import * as race from '../../server/features/race.js';
import * as tournament from '../../server/features/star_tournament.js';
import { chance, isPerson, nextWin, people } from '../../server/people.js';
import { noteWin } from '../../server/won.js';
import { FakeServer, day, minute } from './fake_server.js';

const start = Date.UTC(2026, 0, 5) + 60 * day;  // when both events begin anew

function begin(feature, time = start) {
    const server = new FakeServer(time);
    feature.setUp(server);
    server.ask = (player, event, body = {}) =>
        feature.requests[event]({ server, player, now: server.now(), send: (name, sent) => server.sendTo(player.code, name, sent) }, body);
    server.last = ({ code }) => unpack(server.sent.findLast((one) => one.code === code && one.body.data).body.data);
    return server;
}
const isRefused = (answer) => answer?.success === false;
const claimed = (prizes, claim) => Array.from({ length: prizes }, (_, rank) => rank).find((rank) => !isRefused(claim(rank)));

test('a race counts reported wins, pays a prize once and keeps it until it is claimed', () => {
    const server = begin(race);
    const [mia, leo] = [1001, 1002].map((code) => server.addPlayer(code));
    server.ask(mia, 'cs_join_race');
    server.ask(mia, 'cs_join_race');
    server.ask(leo, 'cs_join_race');
    server.ask(leo, 'cs_win_race_level');
    const seats = server.last(mia).players_data;
    assert.equal(seats.length, 5);
    assert.deepEqual(seats.filter(({ code }) => !isPerson(code)).map(({ code, rank, point }) => [code, rank, point]).sort(), [[1001, 4, 0], [1002, 0, 1]]);

    assert.ok(isRefused(server.ask(mia, 'cs_get_race_reward', { reward_index: 1 })));
    for (let i = 0; i < 6; ++i) server.ask(mia, 'cs_win_race_level');
    server.time += 4 * day;
    assert.ok(isRefused(server.ask(leo, 'cs_win_race_level')), 'the race is over');
    server.ask(mia, 'cs_finish_race');
    assert.deepEqual(race.eventTurn({ server, player: mia }).dr, { ie: 1, j: 1, hr: 1 });
    assert.ok(isRefused(server.ask(mia, 'cs_get_race_reward', { reward_index: 1 })));
    assert.ok(!isRefused(server.ask(mia, 'cs_get_race_reward', { reward_index: 0 })));
    assert.ok(isRefused(server.ask(mia, 'cs_get_race_reward', { reward_index: 0 })));
    assert.equal(mia.state('wins').race, 1);
    server.ask(leo, 'cs_finish_race');
    assert.equal(race.eventStatus({ server, player: leo, now: server.now() }).raceStatus.status, 0);
});

test('a tournament lasts a day, at most until the event ends, and then gives each chest once', () => {
    const server = begin(tournament, start + 2.5 * day);
    const mia = server.addPlayer(1001);
    server.ask(mia, 'cs_join_star_tournament');
    server.ask(mia, 'cs_claim_star_tournament_score', { score: 2000 });
    assert.ok(isRefused(server.ask(mia, 'cs_claim_star_tournament_score', { score: 0 })));
    server.ask(mia, 'cs_get_star_tournament_data');
    const { playersData, timeLeftOfPhase } = server.last(mia);
    assert.deepEqual([playersData.length, playersData[0].code, playersData[0].score, timeLeftOfPhase], [10, 1001, 2000, day / 2]);
    assert.ok(isRefused(server.ask(mia, 'cs_claim_star_tournament_reward', { index: 0 })), 'it still runs');
    server.time += day;
    assert.ok(isRefused(server.ask(mia, 'cs_claim_star_tournament_score', { score: 3 })));
    server.ask(mia, 'cs_finish_star_tournament');
    assert.ok(!isRefused(server.ask(mia, 'cs_claim_star_tournament_reward', { index: 0 })));
    assert.ok(isRefused(server.ask(mia, 'cs_claim_star_tournament_reward', { index: 0 })));
});

const count = 1000;
const shares = (ranks) => Object.fromEntries([0, 1, 2, undefined].map((rank) => [rank ?? 'none', ranks.filter((one) => one === rank).length / ranks.length]));
const isAbout = (share, wanted) => assert.ok(Math.abs(share - wanted) < 0.07, `${share} in place of ${wanted}`);

test('who wins five levels in one go gets a prize in two of three races, and is first in one of four', (t) => {
    const ranks = [], tomorrow = [];
    for (let i = 0; i < count; ++i) {
        const server = begin(race, start + chance(i, 1) * 2 * day);
        const player = server.addPlayer(1001);
        const pace = 3 * 10 ** chance(i, 2), level = (2 + 1.5 * chance(i, 3)) * minute;
        for (let win = 0; win < 6 * pace; ++win) noteWin(player, win + 1, server.now() - (1 + win % 6) * day);
        server.ask(player, 'cs_join_race');
        for (let win = 0; win < 5; ++win) {
            server.time += level;
            server.ask(player, 'cs_win_race_level');
        }
        const { players_data } = server.last(player);
        const { rank } = players_data.find(({ code }) => code === player.code);
        ranks.push(rank < 3 ? rank : undefined);
        server.time += 20 * 60 * minute;
        server.ask(player, 'cs_get_race_data_compress');
        tomorrow.push(server.last(player).players_data.filter(({ code, point }) => code !== player.code && point === 5).length >= 3);
    }
    const table = shares(ranks);
    t.diagnostic(`Races: ${JSON.stringify(table)}, over by tomorrow: ${tomorrow.filter(Boolean).length / count}`);
    isAbout(table[0], 1 / 4);
    isAbout(1 - table.none, 2 / 3);
    assert.ok(tomorrow.filter(Boolean).length > 0.95 * count);
});

test('who plays at his usual pace gets a chest in one of three tournaments', (t) => {
    const ranks = people.slice(0, count).map((code) => {
        const server = begin(tournament, nextWin(code, start + chance(code, 1) * day) - 3 * minute);
        const player = { server, code, count() {} };
        server.ask(player, 'cs_join_star_tournament');
        server.time += day;
        return claimed(3, (index) => server.ask(player, 'cs_claim_star_tournament_reward', { index }));
    });
    const table = shares(ranks);
    t.diagnostic(`Tournaments: ${JSON.stringify(table)}`);
    isAbout(1 - table.none, 1 / 3);
});
