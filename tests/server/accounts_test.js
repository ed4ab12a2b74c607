// Two devices of one player: the record that comes first may hold what the next one lacks.
import assert from 'node:assert/strict';
import test from 'node:test';
import { pack, unpack } from '../../server/compressed.js';
import { requests } from '../../server/features/accounts.js';
import { Player } from '../../server/player.js';
import { day } from './fake_server.js';

const now = Date.UTC(2026, 2, 16), end = 639_100_000_000_000_000n;  // ticks
const claim = (step, edition = '5', date = now) => ({ of: 'party', edition: String(edition), step, date });
const record = (save, purchases = [], claims = []) => ({
    sequence: 5, save, userData: { code: 7 },
    gameData: { level: 3, productPurchased: purchases.map((transessionId) => ({ transessionId })), settledClaims: claims },
});
const playerWith = (kept) => {
    const player = new Player({ store: { saveSoon() {} } }, { code: 7, sequence: 0 });
    player.record = kept;
    return player;
};
// Whether the kept record goes back to the game.
const bring = (player, data) => {
    const sent = [];
    const send = (event, body) => { sent.push([event, unpack(body.data).save]); };
    assert.equal(requests.cs_update_data_compress({ player, send }, { data: pack(data) }), undefined);
    if (!sent.length) return assert.equal(player.record.save, data.save), false;
    assert.deepEqual(sent, [['sc_update_all_data_compress', player.record.save]]);
    return true;
};

test('what only the kept record knows goes to the game that brings another one', () => {
    for (const [what, kept, brought, isSentBack] of [
        ['a purchase', record('a', ['1', '2']), record('b', ['2', '3']), true],
        ['an old purchase without a number', record('a', ['']), record('b'), false],
        ['nothing', record('a', ['1'], [claim('1')]), record('b', ['1'], [claim('1')]), false],
        ['a purchase, for a game that can\'t merge', record('a', ['1']), record(undefined), false],
        ['a claim', record('a', [], [claim('1'), claim('2')]), record('b', [], [claim('1')]), true],
        ['a claim that the other device has settled, too', record('a', [], [claim('1', end)]), record('b', [], [claim('1', end + 20_000_000n, now + 1)]), false],
        ['a claim of the next edition', record('a', [], [claim('1', end)]), record('b', [], [claim('1', end + 864_000_000_000n)]), true],
        ['a claim that the game has forgotten', record('a', [], [claim('1')]), record('b', [], [claim('2', '5', now + 28 * day)]), false],
        ['a claim that names no edition', record('a', [], [claim('1', '', 1)]), record('b', [], [claim('1', '', 2)]), true],
        ['a claim without a date', record('a', [], [claim('1', '', 0)]), record('b', [], [claim('2')]), true],
    ]) assert.equal(bring(playerWith(kept), brought), isSentBack, what);
});

test('it goes back three times at most, also to a game that has not heard it and played on', () => {
    const player = playerWith(record('a', ['1']));
    for (const [brought, isSentBack] of [
        [record('b'), true], [record('c'), true], [record('d', ['1', '2']), false],
        [record('e'), true], [record('e'), true], [record('f'), true], [record('f'), false],
    ]) assert.equal(bring(player, brought), isSentBack, brought.save);
});
