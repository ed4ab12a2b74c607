import assert from 'node:assert/strict';
import test from 'node:test';
import { eventStatus, eventTurn, requests } from '../../server/features/pinball.js';
import { noteWin } from '../../server/won.js';
import { FakeServer, day, minute } from './fake_server.js';

const evening = Date.UTC(2026, 9, 14, 18);
const statusOf = (server, player) => eventStatus({ server, player, now: server.now() }).pinballData;

test('an edition keeps its start, and no two start on one day', () => {
    const server = new FakeServer(evening);
    const player = server.addPlayer(1001);
    const starts = new Set();
    for (let hour = 0; hour < 24 * 20; ++hour, server.time += 60 * minute) {
        const { timeStart, timeLeft } = statusOf(server, player);
        starts.add(timeStart);
        assert.ok(timeLeft > 0 && timeLeft <= 5 * day);
    }
    assert.ok(starts.size === 5 || starts.size === 4);
    server.store.shared('pinball').eventMinutes = 10;
    for (let i = 0; i < 5; ++i, server.time += 10 * minute) starts.add(statusOf(server, player).timeStart);
    const days = [...starts].map((start) => new Date(start).toDateString());
    assert.equal(new Set(days).size, starts.size);
    assert.deepEqual([...starts], [...starts].sort((a, b) => a - b));
});

test('it knows how a player plays, and whether he has joined', () => {
    const server = new FakeServer(evening);
    const player = server.addPlayer(1001);
    let level = 30;
    const visit = (wins) => {
        requests.cs_login({ player, now: server.now() });
        for (let i = 0; i < wins; ++i) noteWin(player, level++, server.now() + 1);
        server.time += day / 4;
    };
    visit(3);
    assert.deepEqual([statusOf(server, player).avr_session, statusOf(server, player).avr_level], [2, 4]);
    for (let i = 0; i < 7; ++i) visit(5);
    assert.equal(statusOf(server, player).avr_session, 4);
    assert.equal(statusOf(server, player).avr_level, 38 / 8);

    const joined = (pinBallData) => eventTurn({ server, player: { ...player, record: { eventData: { pinBallData } } }, now: server.now() }).pb.j;
    const { timeStart } = statusOf(server, player);
    assert.equal(joined({ timeStart, ball: 0, score: 0, progress: 0 }), 0);
    assert.equal(joined({ timeStart, ball: 0, score: 5, progress: 0 }), 1);
    assert.equal(joined({ timeStart: timeStart - 5 * day, ball: 3, score: 5, progress: 0 }), 0);
});
