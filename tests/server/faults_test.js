// What control makes of the way between a game and the server.
import assert from 'node:assert/strict';
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import test, { after, before } from 'node:test';
import { GameServer } from '../../server/game_server.js';
import { enter } from './game_link.js';

const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'talmo-'));
let server, game;

before(async () => {
    server = new GameServer({ folder });
    const { port } = await server.start({ host: '127.0.0.1', port: 0, udpPort: 0 });
    game = await enter(port, { code: 0, device_id: 'a' });
    await game.heard('sc_new_account');
});
after(async () => {
    game.leave();
    await server.stop();
    fs.rmSync(folder, { recursive: true });
});

// The answer's _id is asked for last, so that all before it has arrived.
let asked = 0;
const ask = (event) => game.say(event, { _id: String(++asked), r: 2 });
const heard = async () => {
    ask('cs_end');
    const ids = [];
    do ids.push((await game.heard('cs_sc_response'))._id); while (ids.at(-1) !== String(asked));
    return ids.slice(0, -1).map(Number);
};
const receivedOf = (event) => server.control.received.all.filter(({ name }) => name === event).length;

test('what a game is told has been written before', async () => {
    for (const [request, party] of [['cs_join_party', { status: 1, progress: 0 }], ['cs_claim_party_score', { status: 1, progress: 5 }]]) {
        game.say(request, { score: 5, _id: '1', r: 2 });
        await game.heard('cs_sc_response');
        const [{ features }] = Object.values(JSON.parse(fs.readFileSync(server.store.file)).players);
        assert.deepEqual({ status: features.party.status, progress: features.party.progress }, party);
    }
});

test('requests and answers get lost, come twice or late', async () => {
    for (const [fault, received, answered] of [
        ['drop 1 cs_one', 1, ['second']], ['drop 1 answer to cs_one', 2, ['second']], ['repeat 1 cs_one', 3, ['first', 'first', 'second']],
        ['repeat 1 answer to cs_one', 2, ['first', 'first', 'second']],
    ]) {
        server.control.run('forget');
        server.control.run(fault);
        const first = asked + 1;
        ask('cs_one');
        ask('cs_one');
        assert.deepEqual((await heard()).map((id) => (id === first ? 'first' : 'second')), answered, fault);
        assert.equal(receivedOf('cs_one'), received, fault);
    }
    for (const late of ['cs_late', 'answer to cs_late']) {
        server.control.run(`delay 200 ${late}`);
        ask('cs_late');
        assert.deepEqual(await heard(), [], late);
        assert.equal((await game.heard('cs_sc_response'))._id, String(asked - 1), late);
        server.control.run(`delay 0 ${late}`);
    }
});
