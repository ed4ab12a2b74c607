import assert from 'node:assert/strict';
import test from 'node:test';
import { unpack } from '../../server/compressed.js';
import { eventStatus, requests } from '../../server/features/party.js';
import { FakeServer, day, minute } from './fake_server.js';

test('a claim whose answer got lost is told again, however late, and for an hour', () => {
    const server = new FakeServer(Date.UTC(2026, 9, 14, 18)), player = server.addPlayer(1001);
    const context = () => ({ server, player, now: server.now() });
    const told = () => unpack(eventStatus(context()).partyData.data);
    assert.equal(told().status, 0);
    requests.cs_join_party(context());
    requests.cs_claim_party_score(context(), { score: 10 });
    server.time += 9 * day;
    assert.equal(told().progress, 10, 'an earned chest waits');
    assert.equal(requests.cs_claim_party_reward(context(), { index: 0 }), undefined);
    for (const wait of [9 * day, 59 * minute]) {
        server.time += wait;
        assert.equal(told().rewards[0].claimed, true);
    }
    server.time += minute;
    assert.deepEqual([told().rewards[0].claimed, told().timeLeft], [false, 3 * day]);
});
