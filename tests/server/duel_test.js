import assert from 'node:assert/strict';
import test from 'node:test';
import { eventStatus, requests } from '../../server/features/duel.js';
import { unpack } from '../../server/compressed.js';
import { chance, habitsOf, people, winsOf } from '../../server/people.js';
import { Duels } from '../../server/world/duels.js';
import { FakeServer, day, minute } from './fake_server.js';

const evening = Date.UTC(2026, 9, 14, 18), hour = 60 * minute;

// What a game would see of it.
class Game {
    constructor(server, code) {
        this.server = server;
        this.player = server.addPlayer(code);
    }
    get context() {
        return { server: this.server, player: this.player, now: this.server.now(), send: (event, body) => { this.heard = body; } };
    }
    async ask(request, body) {
        this.heard = undefined;
        const answer = await requests[request](this.context, body);
        return this.heard ?? answer ?? { success: true };
    }
    get status() {
        const { rewards, ...status } = eventStatus(this.context).duelStatus;
        return { ...status, chests: unpack(rewards).map((chest) => chest.status) };
    }
    setScores(mine, theirs) {
        const duels = Duels.of(this.server), duel = duels.of(this.player.code);
        for (const seat of duel.seats) seat.points = seat.code === this.player.code ? mine : theirs;
    }
}

const begin = (time = evening) => {
    const server = new FakeServer(time);
    server.store.shared('duel').searchSeconds = 0.01;
    return server;
};

test('three phases are won, each answer twice, and claimed after the event', async () => {
    const server = begin(), game = new Game(server, 1001);
    assert.deepEqual([game.status.status, game.status.phase, game.status.chests], [0, 0, [0, 0, 0]]);
    const { timeEnd } = game.status;
    for (const phase of [0, 1, 2]) {
        if (phase === 0) for (let i = 0; i < 2; ++i) assert.notEqual((await game.ask('cs_join_duel')).success, false);
        const { endPhase, other } = await game.ask('cs_get_duel_data');
        assert.ok(endPhase <= server.now() + 4 * hour && endPhase <= timeEnd && other.info.code > 0);
        game.setScores(5, 4);
        await game.ask('cs_claim_duel_score', { score: 2 });
        assert.equal((await game.ask('cs_get_duel_data')).score, 7);
        server.time = endPhase;
        assert.equal((await game.ask('cs_claim_duel_score', { score: 2 })).success, false);
        assert.equal(game.status.chests[phase], 1);
        const next = (await game.ask('cs_finish_duel')).endPhase;
        assert.equal((await game.ask('cs_finish_duel')).endPhase, next);
        assert.equal(game.status.phase, phase + 1);
        if (phase === 2) assert.equal(next, timeEnd);
    }
    assert.equal(game.player.state('wins').duel, 3);

    server.time = timeEnd + 9 * day;
    assert.deepEqual(game.status.chests, [1, 1, 1]);
    for (const index of [0, 0, 1, 2]) assert.notEqual((await game.ask('cs_claim_duel_reward', { index })).success, false);
    assert.equal((await game.ask('cs_claim_duel_reward', { index: 3 })).success, false);
    server.time += day;
    assert.deepEqual(game.status.chests, [2, 2, 2], 'the answer to the last claim may have been lost');
    server.time += minute;
    assert.deepEqual(game.status.chests, [0, 0, 0]);
    assert.ok(game.status.timeEnd > server.now());
});

test('a tie is lost, and may be tried again', async () => {
    const server = begin(), game = new Game(server, 1001);
    await game.ask('cs_join_duel');
    game.setScores(7, 7);
    server.time += 4 * hour;
    assert.deepEqual([game.status.status, game.status.chests], [1, [0, 0, 0]]);
    for (let i = 0; i < 2; ++i) assert.equal((await game.ask('cs_finish_duel')).endPhase, -1);
    assert.deepEqual([game.status.status, game.status.phase], [0, 0]);
    assert.equal((await game.ask('cs_get_duel_data')).endPhase, 0);
    await game.ask('cs_join_duel');
    assert.equal((await game.ask('cs_get_duel_data')).score, 0);
});

test('players who search at the same time meet, and both see how it ended', async () => {
    const server = begin();
    server.store.shared('duel').searchSeconds = 0.2;
    const games = [1001, 1002, 1003].map((code) => new Game(server, code));
    await Promise.all(games.map((game) => game.ask('cs_join_duel')));
    const data = await Promise.all(games.map((game) => game.ask('cs_get_duel_data')));
    assert.deepEqual(data.slice(0, 2).map(({ other }) => other.info.code), [1002, 1001]);
    assert.ok(data[2].other.info.code <= 1000);
    assert.equal(data[0].endPhase, data[1].endPhase);

    await games[0].ask('cs_claim_duel_score', { score: 4 });
    assert.deepEqual(server.sent.findLast(({ code }) => code === 1002), { code: 1002, event: 'sc_opponent_score', body: { score: 4 } });
    await games[1].ask('cs_claim_duel_score', { score: 3 });
    server.time = data[0].endPhase;
    assert.ok((await games[0].ask('cs_finish_duel')).endPhase > 0);
    await games[0].ask('cs_claim_duel_score', { score: 9 });
    server.time += hour;
    const { score, other } = await games[1].ask('cs_get_duel_data');
    assert.deepEqual([score, other.score], [3, 4]);
    assert.equal((await games[1].ask('cs_finish_duel')).endPhase, -1);
});

// A thousand phases for each kind of player. He joins when he sits down to play, and plays as he does on other days.
test('who plays on as usual wins about six of ten, however much he plays, and never against nobody', (t) => {
    for (const [from, to] of [[2, 5], [5, 10], [10, 20], [20, 40]]) {
        const players = people.filter((code) => habitsOf(code).pace >= from && habitsOf(code).pace < to);
        let won = 0, tied = 0, points = 0, theirs = 0, idle = 0;
        for (let i = 0, count = 0; count < 1000; ++i) {
            const model = players[i % players.length], today = evening + (i % 14) * day;
            const firstWins = winsOf(model, today, today + 7 * day).filter((time, k, wins) => k === 0 || time - wins[k - 1] > 20 * minute);
            const server = begin(firstWins[Math.floor(chance(i, 1) * firstWins.length)] - 2 * minute), now = server.now();
            const player = server.addPlayer(2000 + i), duels = Duels.of(server);
            player.state('won', { level: 50, times: winsOf(model, now - 7 * day, now) });
            const duel = duels.next(player, { end: now + 3 * day });
            server.time = duel.end;
            if (duel.seats.some(({ code }) => code === model)) continue;
            ++count;
            duel.seats[duel.seats.findIndex(({ code }) => code === player.code)] = { code: model, since: now };
            const { mine, rival: { points: rival } } = duels.scoresOf(model, duel);
            won += mine > rival;
            tied += mine === rival;
            idle += rival === 0;
            points += mine;
            theirs += rival;
        }
        const who = `${from} to ${to} levels a day`;
        t.diagnostic(`${who}: won ${won}, tied ${tied}, ${points / 1000} to ${theirs / 1000} balloons, ${idle} idle rivals`);
        assert.ok(won > 500 && won < 700 && idle === 0, `${who}: ${won}, ${idle} idle rivals`);
    }
});
