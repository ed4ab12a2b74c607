import assert from 'node:assert/strict';
import test from 'node:test';
import { unpack } from '../../server/compressed.js';
import { eventStatus, eventTurn, requests } from '../../server/features/space_jump.js';
import { FakeServer, day, minute } from './fake_server.js';

const evening = Date.UTC(2026, 9, 14, 18);

function game() {
    const server = new FakeServer(evening);
    const player = server.addPlayer(1001);
    let told;
    const context = () => ({ server, player, now: server.now(), send: (_, { data }) => { told = unpack(data); } });
    const ask = (name, body = {}) => requests[`cs_${name}`](context(), body);
    return {
        server, ask,
        accepts: (name) => ask(name)?.success !== false,
        status: () => eventStatus(context()).jumpStatus,
        turn: () => eventTurn(context()).spj,
        run: () => (told = undefined, ask('get_space_jump_data'), told),
        win() {
            ask('start_space_jump_level');
            ask('win_space_jump_level', { win: 1 });
        },
    };
}

test('the others jump in step with the player, and about four arrive with him', () => {
    const arrived = [];
    for (let hour = 0; hour < 20; ++hour) {
        const one = game();
        one.server.time += hour * 60 * minute;
        one.ask('join_space_jump');
        let before = 49;
        for (let streak = 1; streak <= 7; ++streak) {
            one.win();
            const { myData, botData } = one.run();
            const left = botData.filter((bot) => bot.streak === streak).length;
            assert.equal(myData.streak, streak);
            assert.ok(left < before && left >= before * 0.6 - 1, `${before} to ${left}`);
            assert.ok(botData.every((bot) => bot.streak <= streak));
            before = left;
        }
        arrived.push(before);
    }
    assert.ok(arrived.every((count) => count >= 2 && count <= 6), String(arrived));
});

test('an accepted start opens a level, and one outcome closes it', () => {
    const one = game();
    assert.equal(one.accepts('start_space_jump_level'), false);
    one.ask('join_space_jump');
    assert.equal(one.accepts('join_space_jump'), false);
    one.ask('win_space_jump_level', { win: 1 });
    assert.equal(one.run().myData.streak, 0);
    one.ask('start_space_jump_level');
    one.win();
    one.ask('win_space_jump_level', { win: 1 });
    one.ask('win_space_jump_level', { win: 0 });
    assert.equal(one.run().myData.streak, 1);
    one.ask('start_space_jump_level');
    one.ask('win_space_jump_level', { win: 0 });
    assert.equal(one.status().status, 0);
    assert.ok(one.accepts('join_space_jump'));
});

test('a run ends with its event, an earned prize waits for its claim', () => {
    const one = game();
    one.ask('join_space_jump');
    one.win();
    assert.equal(one.accepts('claim_space_jump_reward'), false);
    one.server.time += 3 * day;
    assert.equal(one.status().status, 0);
    one.ask('join_space_jump');
    for (let i = 0; i < 7; ++i) one.win();
    assert.equal(one.accepts('start_space_jump_level'), false);
    one.server.time += 10 * day;
    assert.deepEqual([one.status().status, one.status().timeLeft, one.turn().hr], [1, 0, 1]);
    assert.ok(one.accepts('claim_space_jump_reward'));
    assert.equal(one.accepts('claim_space_jump_reward'), false);
    assert.deepEqual([one.status().status, one.status().cooldownLeft], [2, day]);
    assert.equal(one.accepts('join_space_jump'), false);
    one.server.time += day;
    assert.ok(one.accepts('join_space_jump'));
});
