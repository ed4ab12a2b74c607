// The day that a server is given.
import assert from 'node:assert/strict';
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import test from 'node:test';
import { GameServer } from '../../server/game_server.js';
import { givenToday } from '../../server/today.js';

// As tests/engine/core/today_test.cpp has it.
test('it is a minute of universal time, or is refused', () => {
    assert.equal(givenToday(''), undefined);
    assert.equal(givenToday('2028-02-29T23:59'), 1_835_481_540_000);
    for (const wrong of ['monday', '1785747600', '2026-08-03', '2026-8-3T9:00', '2026-08-03T09:00Z', '2027-02-29T09:00',
        '2026-08-03T24:00', '1969-12-31T23:59']) assert.throws(() => givenToday(wrong), /TALMO_TODAY/, wrong);
});

test('a new server begins on it, and one with accounts keeps its own clock', () => {
    const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'talmo-'));
    const dayOfServer = (today) => {
        process.env.TALMO_TODAY = today;
        const server = new GameServer({ folder });
        server.store.save();
        return new Date(server.now()).toISOString().slice(0, 10);
    };
    assert.equal(dayOfServer('2031-05-06T09:00'), '2031-05-06');
    assert.equal(dayOfServer('2026-08-03T09:00'), '2031-05-06');
    fs.rmSync(folder, { recursive: true });
});
